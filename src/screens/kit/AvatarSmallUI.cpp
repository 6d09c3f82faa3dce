/*
 * Shows a tip at the left edge of a host view, optionally with a countdown below the text. The
 * constructor stores its arguments and loads the layout; onBuilt() then fills in the text,
 * attaches the view to the host and starts the slide. Afterwards update() keeps the countdown
 * current, and a tap runs playHideAnimation(), which takes the view off its host.
 */
#include "screens/kit/AvatarSmallUI.h"

#include "game/rankings/TopListManager.h"
#include "screens/kit/Kit.h"
#include "ui/animation/Juggler.h"

const ScreenLayout AvatarSmallUI::Layout{LayoutName{"avatar_small"},
                                         {{"content", &AvatarSmallUI::_content},
                                          {"shade", &AvatarSmallUI::_shade},
                                          {"onClicked", &AvatarSmallUI::playHideAnimation}}};

namespace {

constexpr double SlideSeconds = 0.2;

}  // namespace

AvatarSmallUI::AvatarSmallUI(uint32_t mode, LTPieces value, UIView& host, bool needUpdateSeasonEndTime,
                             Callback<> callback)
    : _mode(mode),
      _value(std::move(value)),
      _host(&host),
      _needUpdateSeasonEndTime(needUpdateSeasonEndTime),
      _callback(std::move(callback)) {
    if (mode == FULL_MODE) setLayer(UIViewManager::DIALOG_LAYER);
    Layout.load(*this);
}

void AvatarSmallUI::onBuilt() {
    // The host is held weakly, so it may be gone when the layout is ready.
    if (!_host) return dispose();
    showText();
    _shade->setVisible(_mode == FULL_MODE);
    // Enlarges the touch area to the whole screen, which is dark in this mode.
    if (_mode == FULL_MODE) setTouchRect(Box{-4000, -4000, 8000, 8000});
    addToParent(_host.get());
    setX(_mode == FULL_MODE ? getAdaptX(-10) : -width());
    juggler().tween(this, SlideSeconds, {{"x", getAdaptX(-10)}});
}

void AvatarSmallUI::showText() {
    // Starts from the unchanged `_value`, so that a refresh replaces the old countdown instead of
    // adding a second one.
    LTPieces text = _value;
    if (_needUpdateSeasonEndTime) {
        _lastTime = topLists().getSeasonEndTimeFormat();
        text = joined({text, LT("\n" + LTString("GARAGE_LIMITED_TIME") + " ", "T18_2", "COLOR_LIGHTKHAKI"),
                       LT(_lastTime, "T18_2", "COLOR_GREEN")});
    }
    _content->setText(text);
}

void AvatarSmallUI::update(double dt) {
    UIViewContainer2D::update(dt);
    if (_needUpdateSeasonEndTime && topLists().getSeasonEndTimeFormat() != _lastTime) showText();
}

void AvatarSmallUI::playHideAnimation() {
    if (_mode == FULL_MODE || !parent()) return removeFromParent(true);
    // Stops a slide-in that is still running, since both tweens would set x.
    juggler().removeTweens(this);
    juggler().tween(this, SlideSeconds, {{"x", -width()}})->onComplete = {this,
                                                                          [this] { removeFromParent(true); }};
}

void AvatarSmallUI::dispose() {
    UIViewContainer2D::dispose();
    // Emptied before the call, so that a repeated dispose() does not call it again.
    std::exchange(_callback, {})();
}
