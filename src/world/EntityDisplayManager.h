#pragma once
#include <map>
#include <string>

#include "shell/Single.h"
#include "world/EntityDisplayPool.h"

class World;

// Pools of models and effects that are shown often or only for a moment: items to pick up, shadows, wrecks,
// explosions, smoke. Use a PoolSlot for an item that you must remove later, and `apply` for an effect that
// ends by itself.
//
// Loading screens call `preload...`, wait until the resource library has loaded the files, and call
// `load...`.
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
