#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/render/Space.h"
#include "engine/scene/Animated.h"
#include "engine/scene/Controller.h"
#include "shell/Signal.h"

// A node of the 3D scene. `transform` is its position within its parent group. Changing `transform` or the
// parent doesn't move the node yet: it moves when SceneNodeUtils::setLocalToWorld is called for the group.
class AbstractSceneNode : public Animated, public std::enable_shared_from_this<AbstractSceneNode> {
public:
    AbstractSceneNode(const AbstractSceneNode&) = delete;
    ~AbstractSceneNode() override;

    std::string name;
    mat4 transform{1};

    Signal<AbstractSceneNode&, Group&> added{"AbstractSceneNode.added"};
    // The second parameter is the group that the node has left.
    Signal<AbstractSceneNode&, Group&> removed{"AbstractSceneNode.removed"};
    Signal<AbstractSceneNode&, Controller&> controllerAdded{"AbstractSceneNode.controllerAdded"};
    Signal<AbstractSceneNode&, Controller&> controllerRemoved{"AbstractSceneNode.controllerRemoved"};

    Group* parent() const { return _parent; }
    void setParent(Group* parent);  // appends the node to `parent`; null removes it
    AbstractSceneNode& root() const;
    Scene* scene() const;

    // The components of `transform`; angles are in radians.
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

    // Returns a copy with all descendants and controllers, which is in no scene.
    Ref<AbstractSceneNode> clone();

    const mat4& getLocalToWorldTransform() const { return _localToWorld; }
    const mat4& getWorldToLocalTransform() const;
    vec3 localToWorld(vec3 point, bool skipTranslation = false) const;
    vec3 worldToLocal(vec3 point, bool skipTranslation = false) const;
    uint32_t matrixRevision() const { return _matrixRevision; }  // incremented when the world matrix is set

    Setter animatedProperty(std::string_view /*path*/) override { return {}; }

protected:
    explicit AbstractSceneNode(std::string_view type);  // `type` is the class name
    virtual Ref<AbstractSceneNode> cloneNode();         // without the controllers
    // Called when this node or one of its ancestors has been added to `ancestor` or removed from it. Parents
    // are called before their children.
    virtual void addedBelow(Group& ancestor) { added.execute(*this, ancestor); }
    virtual void removedBelow(Group& ancestor) { removed.execute(*this, ancestor); }

private:
    friend class Group;
    friend class SceneNodeUtils;
    void place(dvec3 Placement::* part, int axis, double value);
    void setLocalToWorld(const mat4& matrix);

    Group* _parent = nullptr;
    std::vector<Ref<Controller>> _controllers;
    mat4 _localToWorld{1};
    mutable mat4 _worldToLocal{1};
    uint32_t _matrixRevision = 0;
    mutable uint32_t _inverted = 0;  // value of _matrixRevision when _worldToLocal was computed
};

// The only way to set a node's world matrix.
class SceneNodeUtils {
public:
    // A group applies the matrix to its visible descendants; its own matrix doesn't change.
    static void setLocalToWorld(AbstractSceneNode* node, const mat4& matrix);

private:
    static void placeBelow(AbstractSceneNode& child, const mat4& parent);
};
