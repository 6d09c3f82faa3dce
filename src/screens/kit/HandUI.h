#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIImage2D;

// The tutorial's hand, which presses at a point again and again while a ring spreads from it. Use
// TutorialLock to show one. Points are in layout units from the stage's upper left corner.
class HandUI : public UIViewContainer2D {
public:
    // The hand is at the lower right of the point, or at its upper left.
    static constexpr uint32_t EAST_SOUTH_MODE = 1, WEST_NORTH_MODE = 2;

    HandUI(glm::dvec2 point, uint32_t mode);
    static const ScreenLayout Layout;
    void update(double dt) override;
    bool yieldsToDialogs = false;

private:
    void onBuilt() override;

    const glm::dvec2 _point;
    const uint32_t _mode;
    double _seconds = 0;  // seconds since the current cycle began
    Ref<UIImage2D> _circle, _hand;
};

// A single ring that spreads from a pressed button, above the lobby's pages.
class ShowTouchAnimation : public UIViewContainer2D {
public:
    explicit ShowTouchAnimation(glm::dvec2 point);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const glm::dvec2 _point;
    Ref<UIImage2D> _icon;
};
