#pragma once
#include <map>
#include <string>

#include "shell/Single.h"
#include "world/EntityDisplayPool.h"

class World;

// The pools of all that a world shows often or briefly: pickups, shadows, wrecks, flashes, smoke. Whoever
// keeps an item for a while holds it in a PoolSlot; an effect that ends by itself is just applied.
//
// A loader calls `preload...`, waits for the resource library, and calls `load...`.
class EntityDisplayManager : public OnDemand<EntityDisplayManager> {
public:
    void preloadAll(const World& battle);
    void loadAll(const World& battle);
    void preloadUIEntity();
    void loadUIEntity(const World& hangar);
    void releaseAll();

    // The item follows the transform, and is shown while a circle of that radius around it is in view. No
    // handle is given twice, and 0 stands for none: it is the answer where there is no such pool.
    uint32_t apply(std::string_view name, double radius, Ref<Transform3D> transform, double alpha = 1);
    void release(uint32_t handle);  // of anything else than a living item, nothing
    void update(double dt);

    size_t numItems(std::string_view name) const;

private:
    void addPool(const std::string& name, const Ref<AbstractSceneNode>& protoNode, const World& world,
                 int nodes);

    std::map<std::string, EntityDisplayPool, std::less<>> _pools;
    uint32_t _handles = 0;
};
