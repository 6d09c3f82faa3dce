#pragma once
#include <vector>

#include "runtime/base/Ref.h"

class AbstractSceneNode;
class Group;
class Image;
class Scene;
class Viewport;

// Something that moves or changes the nodes that carry it.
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
    // What the copy of a node carries: this very one (`self`), a copy, or null for nothing.
    virtual Ref<Controller> forClone(const Ref<Controller>& self) const { return self; }

private:
    std::vector<AbstractSceneNode*> _targets;
};

// Is called at the start of each frame while one of its nodes is in a scene, in the order in which they have
// joined it.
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
