#pragma once
#include "runtime/display/Node.h"
#include "shell/Single.h"

class HandUI;
class Shape;
class UIView;

// Guides the player to one control: nothing else takes touches, the window is shaded round it, and a hand
// points at it. Lengths are units, from the stage's corner.
class TutorialLock : public OnDemand<TutorialLock> {
public:
    enum Hand : uint32_t { EAST_SOUTH_MODE = 1, WEST_NORTH_MODE = 2 };
    ~TutorialLock() override;

    // The hole is the control's place with `change` added to its x, y, width and height.
    static void lockExceptBy(UIView& control, const Box& change, Hand hand);
    static void release();  // all three
    static bool isOn() { return instance()->_mask != nullptr; }

    // The hand alone, for a player who is through both tutorials and has fought fewer than 8 battles.
    static bool canShowHand();
    static void showIdleHand(const UIView& control);
    static void removeIdleHand();

    static void setAllButtonAndScrollBarEnable(UIView& view, bool enabled);
    static void lockExceptByRect(Box hole);  // only shades; an empty one shades all
    static void unlockExcept();
    static void addHand(glm::dvec2 at, Hand mode);
    static void removeHand();

private:
    Ref<Shape> _mask;
    Weak<HandUI> _hand;
};
