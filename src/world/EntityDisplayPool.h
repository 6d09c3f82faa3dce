#pragma once
#include <vector>

#include "world/Frustum2D.h"

class AbstractSceneNode;
class Camera;
class Group;
class ParticleInstance;
class Transform3D;
class VisibleNode;

// Copies of one model or effect, lent to its items while they are in view. Nodes are hidden and used again,
// and leave the group only with the pool.
class EntityDisplayPool {
public:
    // With an `eye`, items give way to it when it comes near; a model needs a BrushwoodShader for it. A scope
    // brings all near, and still shows so much of them.
    EntityDisplayPool(Ref<Group> parent, Ref<AbstractSceneNode> protoNode, Frustum2D frustum, int nodes,
                      Ref<const Camera> eye = {}, double inScope = 0);
    EntityDisplayPool(const EntityDisplayPool&) = delete;
    ~EntityDisplayPool();

    void apply(uint32_t handler, double radius, Ref<Transform3D> transform, double most = 1);
    bool release(uint32_t handler);  // false for one that is not here
    void update(double dt);

    size_t numItems() const { return _items.size(); }

private:
    struct PoolItem {
        uint32_t handler;
        double radius;
        Ref<Transform3D> transform;
        double most;                  // of its alpha
        VisibleNode* node = nullptr;  // null out of view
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
    const ParticleInstance* const _effect;  // the prototype, where it is one
    const Frustum2D _frustum;
    const Ref<const Camera> _eye;
    const double _inScope;
    std::vector<PoolItem> _items;
    std::vector<Ref<VisibleNode>> _nodes;
    std::vector<VisibleNode*> _free;
};
