/*
 * Keeps the handle of one pool item, where 0 means none, and gives the old item back before it
 * takes another.
 */
#include "world/PoolSlot.h"

#include "world/EntityDisplayManager.h"

void PoolSlot::apply(std::string_view pool, double radius, double alpha) {
    release();
    _handle = EntityDisplayManager::instance()->apply(pool, radius, transform, alpha);
}

void PoolSlot::release() {
    const uint32_t handle = std::exchange(_handle, 0);
    auto* pools = Single<EntityDisplayManager>::instance();  // null if already destroyed at the program's end
    if (handle && pools) pools->release(handle);
}
