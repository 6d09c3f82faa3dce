/*
 * Drives a tutorial battle as a chain of numbered steps. request() raises the step number and
 * calls the script's enterStep(), which shows tips, hands and controls with the helpers here; the
 * callbacks of those views then lead back to request(). The views hang under layer(), which is
 * built on first use, and are mostly held by weak references, so one that has removed itself
 * simply reads as null. updateDisplay() works beside this chain and moves the guide arrow for as
 * long as a target is set.
 */
#include "battle/lessons/GameplayWorldGameStepManager.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/GameplayWorldNetworkObject.h"
#include "battle/Joystick.h"
#include "battle/hud/BattleTipsUI.h"
#include "battle/lessons/LessonTips.h"
#include "content/EmbedImageResources.h"
#include "content/ResourceController.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Group.h"
#include "game/player/GameStepManager.h"
#include "net/messages/BattleGuideMessages.h"
#include "runtime/display/Clip.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIWindow.h"
#include "ui/input/InputController.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/quads/UIJoystick.h"
#include "ui/widgets/text/UIText.h"

namespace {

using Manager = GameplayWorldGameStepManager;

const ScreenLayout LayerLayout{LayoutName{"lesson"}, {}};

// Indexed by Control.
constexpr struct {
    // The joystick key that setControlVisible() withholds while the button is hidden.
    int key;
    const char *button, *standIn;  // names of child views of the controls' overlay
    const char *picture, *keyPicture;
    const char* spot;  // name of the child view of layer() at whose place the keys are shown
} Controls[] = {
    {Joystick::DIR_KEY, "joystick", "joystick_image", "JoyStick_BG", "Keys_All", "stick_spot"},
    {Joystick::FIRE_KEY, "fire_button", "fire_image", "FireNormal", "Key_Space", "fire_spot"},
    {Joystick::SCOPE_KEY, "optical_sight", "scope_image", "ScopeButton_BackGround", "Key_Q", "scope_spot"},
    {Joystick::N2O_KEY, "n2o_button", "", "N2O_Button_Background", "Key_R", "boost_spot"},
    {Joystick::SCORE_KEY, "score_button", "", "", "", ""},
};

// Indexed by Hand. On desktops, `keyPicture` is shown instead of the animated `clip`, if there is one.
constexpr struct {
    // A null `keyPicture` means that the clip plays on desktops too, at the centre of the layer
    // instead of at a control.
    const char *clip, *keyPicture;
    int control;
} Hands[] = {
    {"HandMoveAnimation", "Keys_Move", 0}, {"HandTurnAnimation", "Keys_Turn", 0},
    {"HandFireAnimation", "Key_Space", 1}, {"HandRightScope", "Key_Q", 2},
    {"HandN2oAnimation", "Key_R", 3},      {"RedPointAnimation", nullptr, 0},
};

// Empties the reference before the view is removed, so a second call, or one for a view that is
// already gone, does nothing.
template <class View>
void remove(Weak<View>& view) {
    if (View* shown = std::exchange(view, nullptr).get()) shown->removeFromParent(true);
}

}  // namespace

Manager::GameplayWorldGameStepManager(GameplayWorld& world)
    : _world(world), _touch(Configuration::controllerType() == Configuration::TOUCH) {
    // Without the model, `_arrow` stays null. hideArrow() and updateDisplay() allow for that, and
    // the lesson runs without an arrow.
    if (const auto model = ResourceController::instance()->getMesh("arrow")) {
        _arrow = model->clone();
        world.displayObject()->addChild(_arrow);
    }
    hideArrow();
    world.hud().setGameStepView();
}

// The script's own part of the object is already destroyed here, so this can only be the base
// version of clear().
Manager::~GameplayWorldGameStepManager() { Manager::clear(); }

void Manager::preloadResource() {
    for (const ScreenLayout* layout :
         {&LayerLayout, &BattleTopTipsUI::Layout, &BattleLeftTipsUI::Layout, &BattleHintTipsUI::Layout,
          &BattleJoystickTipsUI::Layout, &BattleTipsUI::Layout}) {
        layout->preload();
    }
}

void Manager::clear() {
    endLife();  // so that no pending callback starts another step
    _arrowTarget.reset();
    if (_layer && !_layer->disposed()) _layer->removeFromParent(true);
}

// Builds the layer on the first call and hangs it under the HUD, or under the window if the HUD
// has no view. `_distance` and `_distanceText` are null until then, which is why the arrow code
// tests `_distance`.
UIView& Manager::layer() {
    if (!_layer) {
        _layer = make<UISprite>();
        LayerLayout.build(*_layer);
        const Ref<UIView> hud = _world.hud().view();
        _layer->addToParent(hud ? hud.get() : UIWindow::instance());
        _distance = _layer->find("distance");
        _distanceText = _distance->find<UIText>("text");
    }
    return *_layer;
}

// --- Steps ---

void Manager::request(int step) {
    // Late callbacks and repeated events ask for steps that are already over, and end here. With
    // `_step` at 3, request(3) does nothing, while request(5) skips step 4. Step 0 can't be
    // entered this way, since `_step` starts at 0.
    if (step <= _step) return;
    // Must be set before enterStep(), which reads it and may itself request the next step.
    _step = step;
    enterStep();
}

void Manager::finish() {
    _world.isFinishGame = true;
    GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::LOADING);
}

void Manager::sendRequestLightBow() { _world.networkObject().sendMsg(XMO_BC_RookieGuide_LightBow_Request()); }

// --- Tips and hands ---

std::string Manager::text(const std::string& key) const {
    // LTString() gives back the key itself if there is no such text, and that is the test for a
    // missing "_KEYS" variant. On touch devices the lookup is skipped, so both strings are equal
    // and the plain key is used.
    const std::string twin = key + "_KEYS", forKeys = _touch ? twin : LTString(twin);
    return forKeys != twin ? forKeys : LTString(key);
}

void Manager::creatTip(const std::string& key, Callback<> callback, const std::string& icon) {
    // The old tip goes first, through setRemove(), so that `_tipsUI` is free for the new one.
    removeTip(true);
    _tipsUI = BattleTipsUI::show(layer(), text(key), std::move(callback),
                                 {.icon = _touch && !icon.empty() ? "battletips/" + icon : ""});
}

void Manager::removeTip(bool withCallback) {
    if (!withCallback) return remove(_tipsUI);
    // `_tipsUI` is emptied before setRemove(), so whatever that call triggers can already store a
    // new tip.
    if (BattleTipsUI* tip = std::exchange(_tipsUI, nullptr).get()) tip->setRemove();
}

// When the text tip calls back, `onGlide` runs, the picture moves to the control, and its arrival
// requests `nextStep`. If the picture was removed before that, `nextStep` isn't requested. Unlike
// creatTip(), this doesn't remove a tip that is still open, so a script that has one calls
// removeTip() first.
void Manager::creatJoystiskTip(Control control, const std::string& key, int nextStep, Callback<> onGlide) {
    const auto& looks = Controls[num(control)];
    const auto pointer = make<BattleJoystickTipsUI>(_touch ? looks.picture : looks.keyPicture);
    pointer->addToParent(&layer());
    if (control == Control::Stick) pointer->playHighlight();
    _joystickTips = pointer;
    _world.hud().setAimVisible(false);
    const auto glide = [=, this] {
        onGlide();
        if (_joystickTips) _joystickTips->playMove(placeOf(control), thenRequest(nextStep));
    };
    _tipsUI = BattleTipsUI::show(layer(), text(key), {this, glide}, BattleTipsUI::rookie());
}

void Manager::removeJoystickTip() { remove(_joystickTips); }

void Manager::creatTopTip(const std::string& key, Callback<> callback) {
    const auto strip = make<BattleTopTipsUI>();
    strip->addToParent(&layer());
    strip->playShowText(text(key), std::move(callback));
    _tipsTopUI = strip;
}

void Manager::creatLeftTip(const std::string& key, uint32_t max_value) {
    const auto card = make<BattleLeftTipsUI>(MissionInfo{key, 0, max_value});
    card->addToParent(&layer());
    card->setDefault();
    _leftTipsUI = card;
}

// Meant as the callback of creatTip(), so that the card appears after the tip and not together
// with it.
Callback<> Manager::thenCreatLeftTip(const std::string& key, uint32_t max_value) {
    return {this, [=, this] { creatLeftTip(key, max_value); }};
}

void Manager::setMission(uint32_t value, bool isDone) {
    // There may be no card yet, because it is often created by a tip's callback.
    if (!_leftTipsUI) return;
    _leftTipsUI->setValue(value);
    // The reference is dropped before the card slides out, so a later setMission() can't change a
    // card that is leaving.
    if (isDone) std::exchange(_leftTipsUI, nullptr)->setHide();
}

void Manager::playAnimation(Hand hand) {
    // `_movie` holds one view per hand, so a repeated call restarts the hand instead of stacking a
    // second one.
    removeAnimation(hand);
    const auto& looks = Hands[num(hand)];
    const glm::dvec2 place = looks.keyPicture ? placeOf(Control(looks.control)) : layer().absCenterPos();
    if (looks.keyPicture && !_touch) {
        const auto keys = make<BattleJoystickTipsUI>(looks.keyPicture);
        keys->addToParent(&layer());
        keys->setAbsCenterPos(place);
        keys->playPressing();
        _movie[hand] = keys;
        return;
    }
    const auto clip = make<Clip>(EmbedImageResources::clip(looks.clip), &EmbedImageResources::image);
    const auto holder = make<UIImage2D>();
    holder->setName(looks.clip);
    holder->rectContribute = false;
    holder->sprite()->add(clip);
    holder->addToParent(&layer());
    // The clip is placed by its origin, whereas the picture of the keys above is placed by its
    // centre.
    holder->setAbsPosition(place);
    _movie[hand] = holder;
    // The red point plays once: 48 frames at 24 per second are removed after 2000 ms. If a step
    // removes it sooner, the timer finds an empty entry and does nothing.
    if (hand == Hand::RedPoint)
        rt().loop.after(int64_t(clip->frames() / Configuration::CLIENT_FRAME_RATE() * 1000),
                        Callback<>(this, [this] { removeAnimation(Hand::RedPoint); }));
}

void Manager::removeAnimation(Hand hand) { remove(_movie[hand]); }

// --- The guide arrow ---

void Manager::hideArrow() {
    // If the target stayed set, the next updateDisplay() could show the arrow again.
    _arrowTarget.reset();
    if (auto* node = dynamic_cast<VisibleNode*>(_arrow.get())) node->setVisible(false);
    if (_distance) _distance->setVisible(false);
}

// Updates the guide arrow. While its target isn't visible, the arrow floats in front of the camera.
void Manager::updateDisplay(double) {
    auto* arrow = dynamic_cast<VisibleNode*>(_arrow.get());
    if (!_arrowTarget || !arrow || !_distance) return;
    const bool isNeeded = !_world.isInView(*_arrowTarget, 2) || !_world.detectTargetVisible(*_arrowTarget);
    arrow->setVisible(isNeeded);
    _distance->setVisible(isNeeded);
    if (!isNeeded) return;

    const battle::Player& tank = *_world.localPlayer();
    const glm::dvec2 way = *_arrowTarget - tank.displayPosition(), gun = tank.getLerpTurretForwardDir();
    // Rounds up, so 12.1 shows as 13. The text and its plate are rebuilt only when the whole
    // number changes.
    if (const auto metres = uint32_t(std::ceil(glm::length(way)));
        metres != std::exchange(_lastDistance, metres)) {
        _distanceText->show(std::to_string(metres) + LTString("GMAESETP_METRE"));
        const auto plate = _distance->find<UIImage2D>("bg");
        plate->setXmlWidth(_distanceText->textWidth() + 24);
        plate->setAlignPointPosition({0, 0});
    }

    const glm::dvec2 window = uiWindow().windowSize();
    // Fits the arrow's height to the window's shape and width. 960 x 540 gives 0.9 * 1 + 0 = 0.9,
    // and 1920 x 1080 gives 0.9 + 0.25 = 1.15. In the scope, 0.9 becomes about 0.7.
    const double height = 0.9 * window.y / window.x / 0.5625 + (window.x / 960 - 1) * 0.25;
    // The angle from the gun to the target: with the gun along +x and the target along +y it is
    // +90 degrees. It isn't wrapped to half a turn, which makes no difference to a rotation.
    const float bearing = std::atan2(way.y, way.x) - std::atan2(gun.y, gun.x);
    // In the scope, keeps the arrow within the lens.
    const vec3 before = tank.scopeMode() ? vec3(0, 0.78 * height, 16) : vec3(0, height, 6);
    mat4 place = glm::translate(_world.camera()->getLocalToWorldTransform(), before);
    // Each call multiplies on the right, so the arrow is first turned by the bearing about its own
    // z axis, then tilted by 60 degrees, then put in front of the camera. Swapping the two
    // rotations would turn the tilted arrow about the wrong axis.
    place = glm::rotate(glm::rotate(place, glm::radians(60.f), vec3(1, 0, 0)), bearing, vec3(0, 0, 1));
    SceneNodeUtils::setLocalToWorld(arrow, place);
}

// --- The controls ---

Joystick& Manager::joystick() const { return *_world.localPlayer()->joystick(); }

// An empty name returns the whole overlay, which setControlsTouchable() uses.
Ref<UIView> Manager::overlayChild(std::string_view name) const {
    const Ref<UIView> hud = _world.hud().view(), overlay = hud ? hud->find("controller") : nullptr;
    return overlay && !name.empty() ? overlay->find(name) : overlay;
}

// On desktops, or if the overlay lacks the button, the place comes from the named spot in the
// lesson's layout. That spot must exist, and the score button has none.
glm::dvec2 Manager::placeOf(Control control) {
    const Ref<UIView> button = _touch ? overlayChild(Controls[num(control)].button) : nullptr;
    return (button ? button : layer().find(Controls[num(control)].spot))->absCenterPos();
}

void Manager::setController() {
    for (const Control control :
         {Control::Stick, Control::Fire, Control::Scope, Control::Boost, Control::Score}) {
        setControlVisible(control, false);
        // Removes the prompt for the key, since the lesson explains the key.
        joystick().overlay().prompt(Controls[num(control)].key);
    }
}

void Manager::setOverlayChildVisible(std::string_view name, bool visible) {
    if (const Ref<UIView> child = overlayChild(name)) child->setVisible(visible);
}

void Manager::setControlVisible(Control control, bool visible) {
    // The key is withheld together with the button, so that a hidden control can't be used from
    // the keyboard either.
    joystick().setKeyWithheld(Controls[num(control)].key, !visible);
    setOverlayChildVisible(Controls[num(control)].button, visible);
}

void Manager::setStandInVisible(Control control, bool visible) {
    setOverlayChildVisible(Controls[num(control)].standIn, visible);
}

void Manager::setControlsTouchable(bool touchable) {
    // Keys and touches arrive by different ways, so both are locked.
    joystick().keysLocked = !touchable;
    if (const Ref<UIView> overlay = overlayChild({})) overlay->setTouchable(touchable);
}

void Manager::restJoyStick() {
    // Held input and both axes are reset before the lock, since setControlsTouchable() leaves the
    // axes as they are and the tank could keep its last course.
    InputController::instance()->clear();
    joystick().setX(0);
    joystick().setY(0);
    if (const auto stick = std::dynamic_pointer_cast<UIJoystick>(overlayChild("joystick")))
        stick->setDefault();
    setControlsTouchable(false);
}
