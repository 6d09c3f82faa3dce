#pragma once
#include <vector>

#include "runtime/base/Ref.h"

class AbstractSceneNode;
class Group;
class Image;
class Scene;
class Viewport;

// Base class of objects that move or change the nodes that they are attached to.
class Controller : public Tracked {
public:
    Controller() = default;
    Controller(const Controller&) = delete;
    virtual ~Controller() = default;

    const std::vector<AbstractSceneNode*>& targets() const { return _targets; }

protected:
    friend class AbstractSceneNode;
    virtual void targetAdded(AbstractSceneNode&) {}
    virtual void targetRemoved(AbstractSceneNode&) {}
    // Returns the controller for a copy of the node: this one (`self`), a copy, or null for none.
    virtual Ref<Controller> forClone(const Ref<Controller>& self) const { return self; }

private:
    std::vector<AbstractSceneNode*> _targets;
};

// A controller that is called at the start of each frame, while at least one of its nodes is in a scene. Such
// controllers are called in the order in which they joined the scene.
class FrameController : public Controller {
protected:
    virtual void sceneEnterFrameHandler(Scene& scene, Viewport& viewport, Image* destination, double dt) = 0;
    void targetAdded(AbstractSceneNode& node) override;
    void targetRemoved(AbstractSceneNode& node) override;

private:
    void follow();
    void moved(AbstractSceneNode&, Group&) { follow(); }
    Weak<Scene> _scene;
};
