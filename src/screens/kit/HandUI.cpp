/*
 * Draws two touch hints: a hand that repeats a press every 1.2 seconds, and a ring that grows and
 * fades once. Both load their layout in the constructor and place themselves in onBuilt, where the
 * given point is multiplied by screenAdaptRatio. The hand is moved by update, the single ring by a
 * tween that removes it at the end.
 */
#include "screens/kit/HandUI.h"

#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIWindow.h"

const ScreenLayout HandUI::Layout{LayoutName{"hand"},
                                  {{"circle", &HandUI::_circle}, {"hand", &HandUI::_hand}}};
const ScreenLayout ShowTouchAnimation::Layout{LayoutName{"touch_animation"},
                                              {{"touch_icon", &ShowTouchAnimation::_icon}}};

HandUI::HandUI(glm::dvec2 point, uint32_t mode) : _point(point), _mode(mode) {
    setLayer(UIViewManager::TOP_DIALOG_LAYER);
    keepsTouchable = true;
    Layout.load(*this);
}

void HandUI::onBuilt() {
    // One picture serves both modes: flipping it on both axes turns it by 180 degrees.
    _hand->setFilpu(_mode == EAST_SOUTH_MODE);
    _hand->setFilpv(_mode == EAST_SOUTH_MODE);
    setTouchable(false);
    addToParent(UIWindow::instance());
    setAbsCenterPos(_point * screenAdaptRatio());
    // Places the hand and hides the ring at once, instead of leaving both as built until the first
    // frame.
    update(0);
}

// The hand presses for 0.5 s, holds for 0.5 s while the ring spreads, and lifts within 0.2 s.
void HandUI::update(double dt) {
    if (yieldsToDialogs) setAlpha(views().topView() ? 0 : 1);  // hidden while a dialog or panel is open
    _seconds = std::fmod(_seconds + dt, 1.2);
    // Rises from 0 to 1 in the first 0.5 s and falls again after 1 s: 0.25 s and 1.1 s both give
    // 0.5.
    const double pressed = _seconds < 1 ? std::min(1.0, _seconds / 0.5) : (1.2 - _seconds) / 0.2;
    const glm::dvec2 middle{width() / 2, height() / 2},
        reach = (glm::dvec2(15, 10) + 10 * pressed) * screenAdaptRatio();
    _hand->setPosition(_mode == EAST_SOUTH_MODE
                           ? middle - reach
                           : middle + reach - glm::dvec2(_hand->width(), _hand->height()));

    // Negative before 0.5 s and above 1 after 1 s, which hides the ring. Its alpha stays 1 up to a
    // spread of 0.3, then falls, for example to 0.5 at 0.65.
    const double spread = (_seconds - 0.5) / 0.5;
    _circle->setVisible(spread > 0 && spread < 1);
    if (_circle->visible()) {
        _circle->setScaleX(spread);
        _circle->setScaleY(spread);
        _circle->setCenterPos(middle);
        _circle->setAlpha(std::min(1.0, (1 - spread) / 0.7));
    }
    UIViewContainer2D::update(dt);
}

ShowTouchAnimation::ShowTouchAnimation(glm::dvec2 point) : _point(point) { Layout.load(*this); }

void ShowTouchAnimation::onBuilt() {
    // The ring is added to the lobby, so without a lobby it disposes of itself and must not go on.
    if (!ExhibitionUI::instance()) return dispose();
    addToParent(&lobby());
    setAbsCenterPos(_point * screenAdaptRatio());
    juggler().tween(_icon.get(), 0.3, {{"scaleX", 2}, {"scaleY", 2}, {"alpha", 0}})->onComplete = {
        this, [this] { removeFromParent(true); }};
}
