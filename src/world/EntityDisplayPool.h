#pragma once
#include <vector>

#include "world/Frustum2D.h"

class AbstractSceneNode;
class Camera;
class Group;
class ParticleInstance;
class Transform3D;
class VisibleNode;

// Copies (nodes) of one model or effect, assigned to items while they are in view. Free nodes are hidden and
// reused; they stay in the group until the pool is destroyed.
class EntityDisplayPool {
public:
    // If `eye` is given, items fade out when that camera comes near. Models need a BrushwoodShader for this.
    // In the scope view, where everything looks near, the alpha is at least `alphaInScope`.
    EntityDisplayPool(Ref<Group> parent, Ref<AbstractSceneNode> protoNode, Frustum2D frustum, int nodes,
                      Ref<const Camera> eye = {}, double alphaInScope = 0);
    EntityDisplayPool(const EntityDisplayPool&) = delete;
    ~EntityDisplayPool();

    void apply(uint32_t handler, double radius, Ref<Transform3D> transform, double most = 1);
    bool release(uint32_t handler);  // false if the item isn't in this pool
    void update(double dt);

    size_t numItems() const { return _items.size(); }

private:
    struct PoolItem {
        uint32_t handler;
        double radius;
        Ref<Transform3D> transform;
        double most;                  // the highest alpha
        VisibleNode* node = nullptr;  // null while out of view
        double time = 0;
        bool inView = false;
        double alpha = 1;
    };
    VisibleNode& addNode();
    VisibleNode& takeNode();
    void giveBack(PoolItem& item);
    static void fade(PoolItem& item, double alpha);

    const Ref<Group> _parent;
    const Ref<AbstractSceneNode> _protoNode;
    const ParticleInstance* const _effect;  // the prototype, or null if it is a model
    const Frustum2D _frustum;
    const Ref<const Camera> _eye;
    const double _alphaInScope;
    std::vector<PoolItem> _items;
    std::vector<Ref<VisibleNode>> _nodes;
    std::vector<VisibleNode*> _free;
};
