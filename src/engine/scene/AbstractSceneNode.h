#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/render/Space.h"
#include "engine/scene/Animated.h"
#include "engine/scene/Controller.h"
#include "shell/Signal.h"

// Something in the 3D scene. It stands where SceneNodeUtils::setLocalToWorld has last put it: nothing walks
// the tree for that, and `transform` only says where it lies in a group that is put somewhere.
class AbstractSceneNode : public Animated, public std::enable_shared_from_this<AbstractSceneNode> {
public:
    AbstractSceneNode(const AbstractSceneNode&) = delete;
    ~AbstractSceneNode() override;

    std::string name;
    mat4 transform{1};

    Signal<AbstractSceneNode&, Group&> added{"AbstractSceneNode.added"};
    Signal<AbstractSceneNode&, Group&> removed{"AbstractSceneNode.removed"};  // from the group that it left
    Signal<AbstractSceneNode&, Controller&> controllerAdded{"AbstractSceneNode.controllerAdded"};
    Signal<AbstractSceneNode&, Controller&> controllerRemoved{"AbstractSceneNode.controllerRemoved"};

    Group* parent() const { return _parent; }
    void setParent(Group* parent);  // to its end; null takes the node out
    AbstractSceneNode& root() const;
    Scene* scene() const;

    // The parts of `transform`, the turns in radians.
    double translationZ() const { return transform[3].z; }
    double rotationY() const { return decompose(transform).rotate.y; }
    double scaleX() const { return decompose(transform).scale.x; }
    double scaleY() const { return decompose(transform).scale.y; }
    double scaleZ() const { return decompose(transform).scale.z; }
    void setTranslationZ(double z) { transform[3].z = static_cast<float>(z); }
    void setRotationY(double angle) { place(&Placement::rotate, 1, angle); }
    void setScaleX(double scale) { place(&Placement::scale, 0, scale); }
    void setScaleY(double scale) { place(&Placement::scale, 1, scale); }
    void setScaleZ(double scale) { place(&Placement::scale, 2, scale); }

    AbstractSceneNode& addController(Ref<Controller> controller);
    AbstractSceneNode& removeController(const Ref<Controller>& controller);
    const Ref<Controller>& getController(size_t index) const { return _controllers.at(index); }
    size_t numControllers() const { return _controllers.size(); }
    template <class T>
    std::vector<Ref<T>> getControllersByType() const {
        std::vector<Ref<T>> found;
        for (const auto& controller : _controllers) {
            if (auto wanted = std::dynamic_pointer_cast<T>(controller)) found.push_back(std::move(wanted));
        }
        return found;
    }

    // A copy of everything below and of the controllers, outside of any scene.
    Ref<AbstractSceneNode> clone();

    const mat4& getLocalToWorldTransform() const { return _localToWorld; }
    const mat4& getWorldToLocalTransform() const;
    vec3 localToWorld(vec3 point, bool skipTranslation = false) const;
    vec3 worldToLocal(vec3 point, bool skipTranslation = false) const;
    uint32_t placed() const { return _placed; }  // how often it was put somewhere

    Setter animatedProperty(std::string_view /*path*/) override { return {}; }

protected:
    explicit AbstractSceneNode(std::string_view type);  // the name of the class
    virtual Ref<AbstractSceneNode> cloneNode();         // without the controllers
    // Told from the top down, before those who listen to this node.
    virtual void addedBelow(Group& ancestor) { added.execute(*this, ancestor); }
    virtual void removedBelow(Group& ancestor) { removed.execute(*this, ancestor); }

private:
    friend class Group;
    friend class SceneNodeUtils;
    void place(dvec3 Placement::*part, int axis, double value);
    void setLocalToWorld(const mat4& matrix);

    Group* _parent = nullptr;
    std::vector<Ref<Controller>> _controllers;
    mat4 _localToWorld{1};
    mutable mat4 _worldToLocal{1};
    uint32_t _placed = 0;
    mutable uint32_t _inverted = 0;  // _placed when _worldToLocal was made
};

// The one way to put something in the world.
class SceneNodeUtils {
public:
    // A group passes the matrix on to what is visible in it and stays as it was.
    static void setLocalToWorld(AbstractSceneNode* node, const mat4& matrix);

private:
    static void placeBelow(AbstractSceneNode& child, const mat4& parent);
};
