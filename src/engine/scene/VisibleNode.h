#pragma once
#include "engine/scene/AbstractSceneNode.h"

// Meshes and groups: what can be hidden, together with everything below it.
class VisibleNode : public AbstractSceneNode {
public:
    Signal<VisibleNode&, bool> visibilityChanged{"VisibleNode.visibilityChanged"};
    Signal<VisibleNode&, bool> computedVisibilityChanged{"VisibleNode.computedVisibilityChanged"};

    bool visible() const { return _visible; }
    void setVisible(bool visible);
    bool computedVisibility() const { return _computedVisibility; }  // with all the groups above

    Setter animatedProperty(std::string_view path) override;

protected:
    using AbstractSceneNode::AbstractSceneNode;
    void addedBelow(Group& ancestor) override;
    void removedBelow(Group& ancestor) override;

private:
    friend class Group;
    virtual void computeVisibility();
    bool _visible = true, _computedVisibility = true;
};
