#pragma once
#include "ui/core/UIContainer.h"

class Group;

// Holds both kinds of views: those drawn as quads in the 3D scene, and "native" ones, which are always above
// the scene.
class UIViewContainer : public UIContainer {
public:
    UIViewContainer();

    const Ref<Group>& group3D() const { return _group3D; }

    // If true, the view and its children are neither drawn nor updated while they are off the screen. Used
    // for the rows of long lists.
    bool pausesOffScreen = false;

    void dispose() override;
    void addToParent(UIView* parent) override;
    void removeFromParent(bool needDispose = false) override;
    void update(double dt) override;
    void updatePrimitive() override;
    void setScaleX(double scale) override;  // also scales its children
    void setScaleY(double scale) override;
    UIView* wheelTest(glm::dvec2 position) override;
    UIView* keyBoardTest() override;

protected:
    void placeGroups() override;

private:
    bool isOffScreen() const;
    bool _isPaused = false;
    const Ref<Group> _group3D;
};
