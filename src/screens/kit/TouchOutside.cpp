/*
 * Lets a dialog be answered by a touch outside it. attached() arms the object, update() counts
 * down the opening delay and then registers for touch events, and handleTouchEvent() filters each
 * touch before it calls the answer.
 */
#include "screens/kit/TouchOutside.h"

#include "shell/ApplicationManager.h"
#include "shell/NotifyCenter.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/UITouch.h"

void TouchOutside::update(double dt) {
    // The delay runs only while armed, because the first test skips isOver(). Once it has run out,
    // a later attached() takes effect at the next update.
    if (!_needAddEvent || !_openingDelay.isOver(dt)) return;
    _needAddEvent = false;
    auto* center = NotifyCenter::instance();
    if (center && !center->touchEvent.hasCallback(this, &TouchOutside::handleTouchEvent))
        center->touchEvent.add(this, &TouchOutside::handleTouchEvent);
}

// Whether the touch is on the picture above a panel's title. It belongs to the panel, but is outside its
// touch area.
static bool isOnCrest(const UIView& dialog, const UITouch& touch) {
    const auto crest = dialog.find("crest");
    return crest && crest->absRect().contains(touch.pos());
}

void TouchOutside::handleTouchEvent(UITouch& touch) {
    const UIViewManager& manager = views();
    // Only the topmost dialog answers, so one touch can't also close the dialogs beneath it.
    if (!_dialog.isDisplayed() || manager.dialogViews().empty() ||
        manager.dialogViews().back().get() != &_dialog)
        return;
    if (!beginsOutside(_dialog, touch) || isOnCrest(_dialog, touch) ||
        !manager.isEffectiveLayer(_dialog.layer()))
        return;
    touch.spend();
    _answer();
}

bool beginsOutside(const UIView& view, const UITouch& touch) {
    // A touch without a target doesn't count as outside.
    const UIView* target = touch.target.get();
    return touch.phase == UITouchPhase::BEGAN && target && !view.contains(target) &&
           target->effectiveLayer() < UIViewManager::WAITING_LAYER;
}

void playAndLogClick(UIView& dialog, const char* callback) {
    // The screen may be null, which leaves its name empty in the log: "
    // ParentName:,ButtonName:Offer,Callback:onClose".
    const UIView* screen = dialog.getMoleculeView();
    ApplicationManager::saveOperating(" ParentName:" + (screen ? screen->name() : "") +
                                      ",ButtonName:" + dialog.name() + ",Callback:" + callback);
    views().playSound("clicked");
}
