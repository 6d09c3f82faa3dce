#pragma once
#include <map>
#include <string>

#include "shell/Single.h"
#include "world/EntityDisplayPool.h"

class World;

// Pools of the models and effects that a world shows often or briefly: pickups, shadows, wrecks, flashes,
// smoke. Keep a lasting item in a PoolSlot; for an effect that ends by itself, `apply` is enough.
//
// A loader calls `preload...`, waits for the resource library, and calls `load...`.
class EntityDisplayManager : public OnDemand<EntityDisplayManager> {
public:
    void preloadAll(const World& battle);
    void loadAll(const World& battle);
    void preloadUIEntity();
    void loadUIEntity(const World& hangar);
    void releaseAll();

    // Adds an item that follows `transform`, and is shown while a circle of `radius` around it is in view.
    // Returns a unique handle, or 0 if there is no such pool.
    uint32_t apply(std::string_view name, double radius, Ref<Transform3D> transform, double alpha = 1);
    void release(uint32_t handle);  // does nothing if the item no longer exists
    void update(double dt);

    size_t numItems(std::string_view name) const;

private:
    void addPool(const std::string& name, const Ref<AbstractSceneNode>& protoNode, const World& world,
                 int nodes);

    std::map<std::string, EntityDisplayPool, std::less<>> _pools;
    uint32_t _handles = 0;
};
