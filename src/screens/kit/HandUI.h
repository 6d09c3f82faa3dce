#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIImage2D;

// The tutorial's hand: it presses towards a point again and again, and a ring spreads under its tip. Screens
// ask TutorialLock for it. Points are units from the stage's corner.
class HandUI : public UIViewContainer2D {
public:
    static constexpr uint32_t EAST_SOUTH_MODE = 1, WEST_NORTH_MODE = 2;  // on which side of the point it lies

    HandUI(glm::dvec2 point, uint32_t mode);
    static const ScreenLayout Layout;
    void update(double dt) override;
    bool yieldsToDialogs = false;

private:
    void onBuilt() override;

    const glm::dvec2 _point;
    const uint32_t _mode;
    double _seconds = 0;  // into its cycle
    Ref<UIImage2D> _circle, _hand;
};

// One ring that spreads from a pressed button, over the lobby's pages.
class ShowTouchAnimation : public UIViewContainer2D {
public:
    explicit ShowTouchAnimation(glm::dvec2 point);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;

    const glm::dvec2 _point;
    Ref<UIImage2D> _icon;
};
