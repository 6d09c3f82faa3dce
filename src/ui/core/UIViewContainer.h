#pragma once
#include "ui/core/UIContainer.h"

class Group;

// Holds both kinds of views: quads, which are in the 3D scene, and native ones, which are always above it.
class UIViewContainer : public UIContainer {
public:
    UIViewContainer();

    const Ref<Group>& group3D() const { return _group3D; }

    // For rows of a long list: while off the screen, the view and its children are neither drawn nor updated.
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
