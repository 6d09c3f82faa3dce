/*
 * Limits the player to one control by switching off the touch and scroll flags across the window's
 * view tree, then drawing a dark mask with a hole and adding a hand. The mask and the hand live in
 * the single instance, and a new one replaces the old. release() undoes all three parts.
 */
#include "screens/kit/TutorialLock.h"

#include "analytics/AnalyticsTools.h"
#include "game/player/GameStepManager.h"
#include "runtime/display/Shape.h"
#include "screens/kit/HandUI.h"
#include "screens/kit/Kit.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/ButtonModes.h"
#include "ui/widgets/Scroller.h"

namespace {

glm::dvec2 inUnits(glm::dvec2 pixels) { return pixels / uiWindow().screenAdaptRatio(); }

}  // namespace

TutorialLock::~TutorialLock() {
    // Uses the member directly, since instance() must not be called while the instance is being
    // destroyed.
    if (_mask) _mask->removeFromParent();
}

void TutorialLock::lockExceptBy(UIView& control, const Box& change, Hand hand) {
    // This must come first: the walk also reaches `control` and would disable it again.
    setAllButtonAndScrollBarEnable(uiWindow(), false);
    control.setTouchable(true);
    const glm::dvec2 corner = inUnits(control.absPosition()),
                     size = inUnits({control.width(), control.height()});
    lockExceptByRect(
        {corner.x + change.x, corner.y + change.y, size.x + change.width, size.y + change.height});
    addHand(inUnits(control.absCenterPos()), hand);
}

void TutorialLock::release() {
    setAllButtonAndScrollBarEnable(uiWindow(), true);
    unlockExcept();
    removeHand();
}

bool TutorialLock::canShowHand() {
    return GameStepManager::isOutOfGamestep() && GameStepManager::isOutTechGameStep() &&
           AnalyticsTools::totalBattlesPlayed() < 8;
}

void TutorialLock::showIdleHand(const UIView& control) {
    if (!canShowHand()) return;
    addHand(inUnits(control.absCenterPos()), WEST_NORTH_MODE);
    // addHand() has just replaced the old hand, so the flag marks the new one. removeIdleHand()
    // uses it to leave a tutorial's hand alone.
    instance()->_hand->yieldsToDialogs = true;
}

void TutorialLock::removeIdleHand() {
    if (const HandUI* hand = instance()->_hand.get(); hand && hand->yieldsToDialogs) removeHand();
}

void TutorialLock::setAllButtonAndScrollBarEnable(UIView& view, bool enabled) {
    // A text counts as a control only if it has a callback.
    const auto* text = dynamic_cast<UIText*>(&view);
    if (dynamic_cast<ButtonModes*>(&view) || (text && !text->callbackFuncName.empty()))
        view.setTouchable(enabled);
    if (auto* list = dynamic_cast<Scrollable*>(&view)) list->scrollable = enabled;
    for (const auto& child : view.children()) setAllButtonAndScrollBarEnable(*child, enabled);
}

void TutorialLock::lockExceptByRect(Box hole) {
    unlockExcept();
    UIWindow& window = uiWindow();
    // The hole is measured from the stage, but the mask is drawn inside the window, so the
    // window's offset is subtracted.
    const glm::dvec2 margin = inUnits(window.position()), size = window.windowSize();
    const double left = hole.x - margin.x, top = hole.y - margin.y, right = left + hole.width,
                 bottom = top + hole.height;
    const auto& mask = instance()->_mask = make<Shape>();
    mask->beginFill(0, 0.6);
    // Four strips surround the hole: above, left, right and below. With a 1000 x 600 window, a
    // margin of 50 and 0, and a hole at 250, 200 of 100 x 80, they are 1100 x 200, 250 x 80, 750 x
    // 80 and 1100 x 320.
    for (const Box& part :
         {Box{-margin.x, 0, size.x + 2 * margin.x, top}, Box{-margin.x, top, left + margin.x, hole.height},
          Box{right, top, size.x + margin.x - right, hole.height},
          Box{-margin.x, bottom, size.x + 2 * margin.x, size.y - bottom}}) {
        // A hole that touches or crosses the window's edge gives strips with no size or a negative
        // one.
        if (part.width > 0 && part.height > 0) mask->rect(part.x, part.y, part.width, part.height);
    }
    window.group2D()->add(mask);
}

void TutorialLock::unlockExcept() {
    // Clearing the member also makes isOn() return false.
    if (const auto mask = std::exchange(instance()->_mask, nullptr)) mask->removeFromParent();
}

void TutorialLock::addHand(glm::dvec2 at, Hand mode) {
    removeHand();
    instance()->_hand = make<HandUI>(at, mode).get();
}

void TutorialLock::removeHand() {
    if (UIView* hand = instance()->_hand.get()) hand->removeFromParent(true);
}
