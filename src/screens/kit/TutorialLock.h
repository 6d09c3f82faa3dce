#pragma once
#include "runtime/display/Node.h"
#include "shell/Single.h"

class HandUI;
class Shape;
class UIView;

// Guides the player to one control: nothing else takes touches, the rest of the window is darkened, and a
// hand points at the control. Positions are in layout units from the stage's upper left corner.
class TutorialLock : public OnDemand<TutorialLock> {
public:
    enum Hand : uint32_t { EAST_SOUTH_MODE = 1, WEST_NORTH_MODE = 2 };
    ~TutorialLock() override;

    // The area that stays bright is the control's, with `change` added to its x, y, width and height.
    static void lockExceptBy(UIView& control, const Box& change, Hand hand);
    static void release();  // removes the lock, the dark overlay and the hand
    static bool isOn() { return instance()->_mask != nullptr; }

    // The idle hand points at a control without locking the others. Only players who have finished both
    // tutorials and fought fewer than 8 battles see it.
    static bool canShowHand();
    static void showIdleHand(const UIView& control);
    static void removeIdleHand();

    static void setAllButtonAndScrollBarEnable(UIView& view, bool enabled);
    // Darkens the window around `hole`, or everything if `hole` is empty. This doesn't disable any controls.
    static void lockExceptByRect(Box hole);
    static void unlockExcept();
    static void addHand(glm::dvec2 at, Hand mode);
    static void removeHand();

private:
    Ref<Shape> _mask;
    Weak<HandUI> _hand;
};
