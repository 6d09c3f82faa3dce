/*
 * Moves side widgets in and out by tweening "alignPointX", and replaces them when their data is
 * outdated. A set `_hideCallback` marks a widget that is leaving: further calls to show, slide or
 * hide it are then ignored. The end of the slide disposes the widget, dispose() runs the callback,
 * and through it WidgetSlot creates the successor.
 */
#include "screens/kit/MainSpecialUI.h"

#include "screens/kit/TutorialLock.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIWindow.h"

void MainSpecialUI::onloadResourcesCompleted() {
    // The page may have gone while the files were loading.
    if (!_parentView) return dispose();
    rectContribute = false;
    addToParent(_parentView.get());
    if (slidesIn) setAlignPointX(-width());
    playShowAnimation();
    UISprite::onloadResourcesCompleted();
}

Ref<Tween> MainSpecialUI::slideTo(double offset) {
    // Otherwise an earlier slide would go on changing the same property.
    juggler().removeTweens(this);
    return juggler().tween(this, SlideSeconds, {{"alignPointX", offset}});
}

void MainSpecialUI::playShowAnimation() {
    if (!_hideCallback) slideTo(0);
}

void MainSpecialUI::slideAway() {
    if (!_hideCallback) slideTo(-width() - uiWindow().x());
}

void MainSpecialUI::playHideAnimation(Callback<> callback) {
    if (_hideCallback) return;
    _hideCallback = std::move(callback);
    slideTo(-width())->onComplete = {this, [this] { removeFromParent(true); }};
}

void MainSpecialUI::dispose() {
    UISprite::dispose();
    // Emptied before the call, so that a second dispose() cannot run the callback again.
    if (const auto callback = std::exchange(_hideCallback, {})) (*callback)();
}

void WidgetSlot::create() {
    if (_widget) _widget->removeFromParent(true);
    // Disposing the old widget may have created the new one already.
    if (!_widget) _widget = std::dynamic_pointer_cast<MainSpecialUI>(_create());
}

void WidgetSlot::update() {
    if (TutorialLock::isOn()) return;
    if (!_widget) return create();
    if (_widget->isBuilt() && _widget->isOutdated()) _widget->playHideAnimation({this, &WidgetSlot::create});
}
