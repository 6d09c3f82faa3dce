#include "screens/kit/TouchOutside.h"

#include "shell/ApplicationManager.h"
#include "shell/NotifyCenter.h"
#include "ui/core/UIViewManager.h"
#include "ui/input/UITouch.h"

void TouchOutside::update(double dt) {
    if (!_needAddEvent) return;
    _add_event_time -= dt;
    if (_add_event_time > 0) return;
    _needAddEvent = false;
    auto* center = NotifyCenter::instance();
    if (center && !center->touchEvent.hasCallback(this, &TouchOutside::handleTouchEvent))
        center->touchEvent.add(this, &TouchOutside::handleTouchEvent);
}

void TouchOutside::handleTouchEvent(UITouch& touch) {
    const UIViewManager& manager = *UIViewManager::instance();
    const UIView* target = touch.target.get();
    if (!_dialog.isDisplayed() || manager.dialogViews().empty() ||
        manager.dialogViews().back().get() != &_dialog)
        return;
    if (touch.phase == UITouchPhase::BEGAN && target && !_dialog.contains(target) &&
        manager.isEffectiveLayer(_dialog.layer()))
        _answer();
}

void noteAnswer(UIView& dialog, const char* callback) {
    const UIView* screen = dialog.getMoleculeView();
    ApplicationManager::saveOperating(" ParentName:" + (screen ? screen->name() : "") +
                                      ",ButtonName:" + dialog.name() + ",Callback:" + callback);
    UIViewManager::instance()->playSound("clicked");
}
