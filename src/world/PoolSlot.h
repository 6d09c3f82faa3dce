#pragma once
#include <string_view>

#include "engine/scene/Transform3D.h"
#include "runtime/base/Ref.h"

// Shows at most one item from the pools of EntityDisplayManager, until it is released or ends by itself.
//
//     _fire.transform->setTo(x, 1, z);
//     _fire.apply("burning", 10);
class PoolSlot {
public:
    PoolSlot() : transform(make<Transform3D>()) {}
    explicit PoolSlot(Ref<Transform3D> shared) : transform(std::move(shared)) {}
    PoolSlot(const PoolSlot&) = delete;
    PoolSlot& operator=(const PoolSlot&) = delete;
    ~PoolSlot() { release(); }

    const Ref<Transform3D> transform;

    // Replaces the current item. `alpha` is the maximum opacity, which only pickups support.
    void apply(std::string_view pool, double radius, double alpha = 1);
    void release();
    explicit operator bool() const { return _handle != 0; }  // true from `apply` to `release`

private:
    uint32_t _handle = 0;
};
