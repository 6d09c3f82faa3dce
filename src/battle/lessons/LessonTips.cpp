/*
 * Builds the lessons' small views from their layouts and animates them with the juggler. Each
 * constructor builds its layout first, because this fills the child members that the following
 * lines use. The strip and the card start just outside their edge, slide to 0, and are removed
 * once they have slid out again. The picture of a control adds a tween property of its own,
 * "glow", which drives the opacity and size of its ring together.
 */
#include "battle/lessons/LessonTips.h"

#include "game/player/GameStepManager.h"
#include "ui/animation/Juggler.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/text/UIText.h"

namespace {

constexpr double SlideSecs = 0.5;

void slideAway(UIView& view, std::string_view axis, double to) {
    // Ends a slide-in that may still be running, which would otherwise pull the view the other
    // way.
    juggler().removeTweens(&view);
    juggler().tween(&view, SlideSecs, {{axis, to}})->onComplete = {&view,
                                                                   [&view] { view.removeFromParent(true); }};
}

}  // namespace

const ScreenLayout BattleTopTipsUI::Layout{LayoutName{"battle_top_tips"},
                                           {{"text", &BattleTopTipsUI::_text}}};

BattleTopTipsUI::BattleTopTipsUI() { Layout.build(*this); }

void BattleTopTipsUI::playShowText(const std::string& text, Callback<> callback) {
    _text->show(text);
    // Starts just above the edge: a strip 60 high moves from -60 to 0 in half a second. The two
    // seconds count from its arrival, so `callback` comes about 2.5 seconds after this call.
    setY(-height());
    juggler().tween(this, SlideSecs, {{"y", 0}})->onComplete = {
        this, [this, callback] { juggler().delayCall({this, [callback] { callback(); }}, 2); }};
}

void BattleTopTipsUI::playHideAnimation() { slideAway(*this, "y", -height()); }

const ScreenLayout BattleLeftTipsUI::Layout{
    LayoutName{"battle_left_tips"},
    {{"title", &BattleLeftTipsUI::_title}, {"value", &BattleLeftTipsUI::_value}}};

BattleLeftTipsUI::BattleLeftTipsUI(const MissionInfo& mission) : _missionInfo(mission) {
    Layout.build(*this);
    _title->show(LTString(mission.title));
    setValue(mission.cur_value);
}

void BattleLeftTipsUI::setDefault() {
    setX(-width());
    juggler().tween(this, SlideSecs, {{"x", 0}});
}

void BattleLeftTipsUI::setValue(uint32_t value) {
    _missionInfo.cur_value = value;
    // Shown as given, without a limit: 1 of 3 reads "1 / 3".
    _value->show(std::to_string(value) + " / " + std::to_string(_missionInfo.max_value));
}

void BattleLeftTipsUI::setHide() { slideAway(*this, "x", -width()); }

const ScreenLayout BattleHintTipsUI::Layout{
    LayoutName{"battle_hint_tips"},
    {{"touch", &BattleHintTipsUI::_touch},
     {"keys", &BattleHintTipsUI::_keys},
     {"onbackButtonClicked", &BattleHintTipsUI::onbackButtonClicked}}};

BattleHintTipsUI::BattleHintTipsUI(bool touch, Callback<> hideCallback)
    : _hideCallback(std::move(hideCallback)) {
    Layout.build(*this);
    _touch->setVisible(touch);
    _keys->setVisible(!touch);
    // The timeout takes the same path as the button, so both report the step and run the callback.
    juggler().delayCall({this, &BattleHintTipsUI::onbackButtonClicked}, 15);
}

void BattleHintTipsUI::onbackButtonClicked() {
    GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::CLOSE_OPERATE_COURSE);
    removeFromParent(true);
    // Called after the removal, so the next step starts without this view on the screen.
    _hideCallback();
}

const ScreenLayout BattleJoystickTipsUI::Layout{
    LayoutName{"joystick_tips"},
    {{"hl", &BattleJoystickTipsUI::_hl}, {"control", &BattleJoystickTipsUI::_control}}};

BattleJoystickTipsUI::BattleJoystickTipsUI(const std::string& picture) {
    Layout.build(*this);
    // `picture` is first looked up as a child of the layout, as for the keys. If there is none, it
    // is taken as the name of an image file.
    if (const Ref<UIView> keys = find(picture))
        keys->setVisible(true);
    else
        _control->setFileName("battletips/" + picture);
    _control->setAlignPointPosition({0, 0});
}

TweenTarget::Number BattleJoystickTipsUI::number(std::string_view name) {
    // Lets the juggler tween "glow" like a built-in property; other names go to the base class.
    if (name != "glow") return UISprite::number(name);
    return {[this] { return _glow; },
            [this](double glow) {
                // The scale runs from 130 / 236, about 0.55, at glow 0 to 1 at glow 1; halfway it
                // is about 0.78.
                const double size = std::lerp(130.0 / 236, 1.0, _glow = glow);
                _hl->setAlpha(glow);
                _hl->setScaleX(size), _hl->setScaleY(size);
                // The scale has changed, so the ring is aligned again.
                _hl->setAlignPointPosition({0, 0});
            }};
}

void BattleJoystickTipsUI::playHighlight() {
    _hl->setAlpha(0);
    _hl->setVisible(_hlCount < PLAY_HL_MAX_COUNT);
    // The fade calls this method again, so the count ends the loop: calls one and two each play a
    // pulse of 1.1 seconds, and the third hides the ring and stops. The count isn't reset, so
    // start this once per view.
    if (_hlCount++ == PLAY_HL_MAX_COUNT) return;
    juggler().tween(this, 0.7, {{"glow", 1}})->onComplete = {
        this, [this] {
            const auto fade = juggler().tween(this, 0.2, {{"glow", 0}});
            fade->setDelay(0.2);
            fade->onComplete = {this, &BattleJoystickTipsUI::playHighlight};
        }};
}

void BattleJoystickTipsUI::playPressing() {
    // The movement is relative to the current y, so the view must be at its place before this
    // call.
    const auto bob = juggler().tween(this, 0.45, {{"y", y() + getAdaptY(8)}}, Transitions::EASE_IN_OUT);
    bob->repeatCount = 0;
    bob->reverse = true;
}

void BattleJoystickTipsUI::playMove(glm::dvec2 pixel, Callback<> callback) {
    juggler().tween(this, 0.7, {{"absCenterX", pixel.x}, {"absCenterY", pixel.y}})->onComplete =
        std::move(callback);
}
