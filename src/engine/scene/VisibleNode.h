#pragma once
#include "engine/scene/AbstractSceneNode.h"

// Base class of meshes and groups: nodes that can be hidden together with all their descendants.
class VisibleNode : public AbstractSceneNode {
public:
    Signal<VisibleNode&, bool> visibilityChanged{"VisibleNode.visibilityChanged"};
    Signal<VisibleNode&, bool> computedVisibilityChanged{"VisibleNode.computedVisibilityChanged"};

    bool visible() const { return _visible; }
    void setVisible(bool visible);
    bool computedVisibility() const { return _computedVisibility; }  // false also if any ancestor is hidden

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
