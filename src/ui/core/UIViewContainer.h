#pragma once
#include "ui/core/UIContainer.h"

class Group;

// Holds views of both kinds: quads, which lie in the 3D scene, and native ones, which always lie over it.
class UIViewContainer : public UIContainer {
public:
    UIViewContainer();

    const Ref<Group>& group3D() const { return _group3D; }

    // One of a long list: as long as it is off the screen, neither it nor what it holds is drawn or updated.
    bool restsOutOfSight = false;

    void dispose() override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void update(double dt) override;
    void updatePrimitive() override;
    void setScaleX(double scale) override;  // its children's, too
    void setScaleY(double scale) override;
    UIView* wheelTest(glm::dvec2 position) override;
    UIView* keyBoardTest() override;

protected:
    void placeGroups() override;

private:
    bool isOutOfSight() const;
    bool _resting = false;
    const Ref<Group> _group3D;
};
