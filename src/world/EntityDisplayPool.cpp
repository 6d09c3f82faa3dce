#include "world/EntityDisplayPool.h"

#include <algorithm>

#include "engine/particle/ParticleInstance.h"
#include "engine/render/BasicProperties.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Mesh.h"
#include "engine/scene/Transform3D.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"

EntityDisplayPool::EntityDisplayPool(Ref<Group> parent, Ref<AbstractSceneNode> protoNode, Frustum2D frustum,
                                     int nodes, Ref<const Camera> eye, double alphaInScope)
    : _parent(std::move(parent)),
      _protoNode(std::move(protoNode)),
      _effect(dynamic_cast<ParticleInstance*>(_protoNode.get())),
      _frustum(std::move(frustum)),
      _eye(std::move(eye)),
      _alphaInScope(alphaInScope) {
    for (int i = 0; i < nodes; ++i) _free.push_back(&addNode());
}

EntityDisplayPool::~EntityDisplayPool() {
    for (const auto& node : _nodes) node->setParent(nullptr);
}

VisibleNode& EntityDisplayPool::addNode() {
    const auto node = std::static_pointer_cast<VisibleNode>(_protoNode->clone());
    node->setVisible(false);
    _parent->addChild(node);
    return *_nodes.emplace_back(node);
}

// For effects, takes a random free copy: each copy has its own random values, so explosions look different.
VisibleNode& EntityDisplayPool::takeNode() {
    if (_free.empty()) return addNode();
    if (_effect) std::swap(_free[size_t(rt().app.random() * _free.size())], _free.back());
    VisibleNode& node = *_free.back();
    _free.pop_back();
    return node;
}

void EntityDisplayPool::fade(PoolItem& item, double alpha) {
    if (std::exchange(item.alpha, alpha) == alpha) return;
    const auto* group = dynamic_cast<Group*>(item.node);
    const auto self = std::dynamic_pointer_cast<Mesh>(item.node->shared_from_this());
    for (const Ref<Mesh>& mesh : group ? group->getDescendantsByType<Mesh>() : std::vector{self}) {
        PropertySet& look = mesh->properties.setProperty("brushwoodFactor", alpha);
        if (alpha < 1) {
            look.setProperty(BasicProperties::BLENDING, GpuBlending::Alpha);
        } else {
            look.removeProperty(BasicProperties::BLENDING);
        }
    }
}

void EntityDisplayPool::giveBack(PoolItem& item) {
    if (!item.node) return;
    fade(item, 1);
    item.node->setVisible(false);
    _free.push_back(std::exchange(item.node, nullptr));
}

void EntityDisplayPool::apply(uint32_t handler, double radius, Ref<Transform3D> transform, double most) {
    _items.push_back({handler, radius, std::move(transform), most});
}

bool EntityDisplayPool::release(uint32_t handler) {
    const auto item = std::ranges::find(_items, handler, &PoolItem::handler);
    if (item == _items.end()) return false;
    giveBack(*item);
    _items.erase(item);
    return true;
}

void EntityDisplayPool::update(double dt) {
    const auto over = [this](const PoolItem& item) { return _effect && !_effect->isValid(item.time); };
    // Frees all unused nodes before taking any, so that the pool only grows when it must.
    for (PoolItem& item : _items) {
        item.time += dt;
        item.inView = !over(item) && _frustum.testCircle(vec3(item.transform->translate()), item.radius);
        if (!item.inView) giveBack(item);
    }
    std::erase_if(_items, over);

    for (PoolItem& item : _items) {
        if (!item.inView) continue;
        const bool fresh = !item.node;
        if (fresh) item.node = &takeNode();
        item.node->setVisible(true);  // first, since hidden nodes can't be moved
        auto* const effect = _effect ? static_cast<ParticleInstance*>(item.node) : nullptr;
        if (effect && fresh) effect->reset();
        SceneNodeUtils::setLocalToWorld(item.node, item.transform->matrix4x4());
        if (effect) effect->seek(item.time);
        if (_eye) {
            // An item is invisible up to Gone metres from the camera, and fully visible from Whole metres on.
            // These distances are for the hangar's field of view; in a narrower one, items count as nearer.
            // In battle, the player's own tank counts as 23 m away, so items at it are fully visible.
            constexpr double Gone = 18, Whole = 20;
            const double away = glm::distance(_eye->position(), vec3(item.transform->translate()));
            const auto shareBy = [away](double lens) {
                return std::clamp((away * lens / Configuration::GARAGE_FOV - Gone) / (Whole - Gone), 0., 1.);
            };
            const double share = shareBy(_eye->fieldOfView()),
                         shown = std::max(share, std::min(shareBy(Configuration::BATTLE_FOV), _alphaInScope));
            _effect ? item.node->setVisible(share > .5) : fade(item, std::min(shown, item.most));
        }
    }
}
