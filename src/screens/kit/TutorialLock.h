#pragma once
#include "runtime/display/Node.h"
#include "shell/Single.h"

class HandUI;
class Shape;
class UIView;

// Guides the player to one control: nothing else takes touches, the window is shaded around it, and a hand
// points at it. Positions are in units from the stage's upper left corner.
class TutorialLock : public OnDemand<TutorialLock> {
public:
    enum Hand : uint32_t { EAST_SOUTH_MODE = 1, WEST_NORTH_MODE = 2 };
    ~TutorialLock() override;

    // The unshaded area is the control's, with `change` added to its x, y, width and height.
    static void lockExceptBy(UIView& control, const Box& change, Hand hand);
    static void release();  // removes the lock, the shade and the hand
    static bool isOn() { return instance()->_mask != nullptr; }

    // The hand alone, for players who have finished both tutorials and fought fewer than 8 battles.
    static bool canShowHand();
    static void showIdleHand(const UIView& control);
    static void removeIdleHand();

    static void setAllButtonAndScrollBarEnable(UIView& view, bool enabled);
    static void lockExceptByRect(Box hole);  // only shades; an empty hole shades everything
    static void unlockExcept();
    static void addHand(glm::dvec2 at, Hand mode);
    static void removeHand();

private:
    Ref<Shape> _mask;
    Weak<HandUI> _hand;
};
