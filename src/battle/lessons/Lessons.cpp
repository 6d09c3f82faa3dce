/*
 * Holds the scripts of the two tutorial battles and the factory that picks one. Events of the
 * battle, such as a reached target, a destroyed tank or a pressed button, are checked against the
 * current step and passed on as request(). This calls enterStep(), whose switch clears what the
 * last step showed and sets up the new one. Steps without an event of their own go on through the
 * callback of a tip or strip. The order of the Step values is the order of the script, since
 * handlers use `_step + 1` and comparisons.
 */
#include "battle/lessons/Lessons.h"

#include "battle/GameplayWorld.h"
#include "battle/Joystick.h"
#include "battle/lessons/GameplayWorldGameStepManager.h"
#include "battle/lessons/LessonTips.h"
#include "game/player/GameStepManager.h"
#include "net/messages/BattleEventMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"

namespace {

using enum GAME_STEP_LOG_STEP;
constexpr auto report = GameStepManager::sendGameStepLog;

// The tutorial's first battle: the player drives to three targets, then destroys a tank.
class GameStepFirstBattleManager : public GameplayWorldGameStepManager {
public:
    explicit GameStepFirstBattleManager(GameplayWorld& world) : GameplayWorldGameStepManager(world) {}

    void handleLightBowRemove() override {
        // Only the three driving steps wait for a target; each is followed by its own finishing
        // step. MOVE (3) goes to MOVE_FINISH (4), which passes on to TURN (5) at once.
        if (_step == MOVE || _step == TURN || _step == MOVE_2) request(_step + 1);
    }
    void onPlayHited(const XMO_BC_PlayerGettingShot& hit) override {
        // Only the player's own hits count, and only while the step asks for them.
        if (_step == FIRE && _world.isLocalPlayer(hit.byWhoId)) creatTip("TUTORIAL_BATTLE_MISSION_1_STEP2");
    }
    void setPlayDead(const XMO_BC_PlayerGettingShot&) override {
        if (_step == FIRE) request(FINISH);
    }
    void enterStep() override;

private:
    // clang-format off
    enum Step { WELCOME, SHOW_HINT, JOYSTICK, MOVE, MOVE_FINISH, TURN, TURN_FINISH, MOVE_2, MOVE_2_FINISH, SHOW_FIRE,
                FIRE, FINISH };
    // clang-format on
};

void GameStepFirstBattleManager::enterStep() {
    switch (Step(_step)) {
        case WELCOME:
            // With a name, the strip's callback leads on. Without one, `_step` is set directly so
            // that SHOW_HINT isn't entered yet; request() couldn't enter it later, because the
            // number would no longer be higher.
            if (GameStepManager::isNameComplete())
                return creatTopTip("TUTORIAL_INGAME_WELCOME01", thenRequest(SHOW_HINT));
            creatTopTip("TUTORIAL_INGAME_WELCOME01");
            _step = SHOW_HINT;  // enterStep() is called again when the player has chosen a name
            return;
        case SHOW_HINT:
            // The strip stays until told to leave, so it is sent out before the hint comes.
            if (_tipsTopUI) _tipsTopUI->playHideAnimation();
            // The layer keeps the view, which removes itself. Closing it or letting it time out
            // requests JOYSTICK.
            make<BattleHintTipsUI>(_touch, thenRequest(JOYSTICK))->addToParent(&layer());
            return report(HOW_TO_OPERATE);
        case JOYSTICK:
            creatJoystiskTip(Control::Stick, "TIPS_JOYSTICK", MOVE);
            // The keys already work, since players try them while they read about them.
            if (!_touch) setControlVisible(Control::Stick, true);
            return report(ROCKER_APPEAR);
        case MOVE:
            sendRequestLightBow();
            removeJoystickTip();
            playAnimation(Hand::Move);
            // On touch devices the real stick appears only now, when the picture has arrived at
            // its place. On desktops this repeats what JOYSTICK did.
            setControlVisible(Control::Stick, true);
            // Takes back the hiding done by creatJoystiskTip().
            _world.hud().setAimVisible(true);
            creatTip("TUTORIAL_MOVE_OBJ", thenCreatLeftTip("NEW_TUTORIAL_BATTLE_MISSION_1_TITLE_V6", 3),
                     "JoyStick_Small");
            return report(ROCKER_ANIMATION);
        case MOVE_FINISH:
            setMission(1);
            removeAnimation(Hand::Move);
            // Enters TURN from within this call, so this step has no waiting time.
            return request(TURN);
        case TURN:
            creatTip("TUTORIAL_TURN_OBJ", {}, "JoyStick_Small");
            // The two hands differ by platform here, which is why MOVE_2_FINISH removes both.
            return playAnimation(_touch ? Hand::Move : Hand::Turn);
        case TURN_FINISH:
            setMission(2);
            creatTip("TUTORIAL_MOVE_OBJ_2");
            return request(MOVE_2);
        case MOVE_2:
            // Nothing to set up, since TURN_FINISH has already shown the tip. The step exists so
            // that the third target can be told from the others.
            return;
        case MOVE_2_FINISH:
            setMission(3, true);
            removeAnimation(Hand::Move), removeAnimation(Hand::Turn);
            // Stops the tank and locks the controls while the fire button is explained. FIRE
            // unlocks them.
            restJoyStick();
            return creatTip("TUTORIAL_GOOD_JOB", thenRequest(SHOW_FIRE));
        case SHOW_FIRE:
            creatJoystiskTip(Control::Fire, "HUD_Fire", FIRE);
            return report(FIRE_BUTTON_APPEAR);
        case FIRE:
            // On touch devices the picture stays on the button until FINISH removes it.
            if (!_touch) removeJoystickTip();  // an animation of the key replaces the tip
            playAnimation(Hand::Turn), playAnimation(Hand::Fire);
            setControlVisible(Control::Fire, true);
            setControlsTouchable(true);
            _world.hud().setAimVisible(true);
            return creatTip("TUTORIAL_AIM_AND_FIRE",
                            thenCreatLeftTip("NEW_TUTORIAL_BATTLE_MISSION_2_TITLE", 1), "Fire_Small");
        case FINISH:
            // Drops the tip of FIRE without its callback, which would open a card for a mission
            // that has just ended. creatTip() below then finds no old tip.
            removeTip(false);
            removeJoystickTip();
            setMission(1, true);
            hideArrow();
            removeAnimation(Hand::Turn), removeAnimation(Hand::Fire);
            // The strip's callback ends the battle, about 2.5 seconds after the win, so the texts
            // can be read.
            creatTopTip("TUTORIAL_BATTLE_MISSION_3_COMPLETE", {this, [this] { finish(); }});
            return creatTip("TUTORIAL_TIPS_WIN");
    }
}

// The tutorial's second battle: the player destroys two tanks through the scope, picks up a boost, and races
// to a target.
class GameStepSecondBattleManager : public GameplayWorldGameStepManager {
public:
    explicit GameStepSecondBattleManager(GameplayWorld& world) : GameplayWorldGameStepManager(world) {
        NotifyCenter& signals = *NotifyCenter::instance();
        signals.scope.add(this, &GameStepSecondBattleManager::onScopeClick);
        signals.n2o.add(this, &GameStepSecondBattleManager::onN2oClick);
        signals.addN2o.add(this, &GameStepSecondBattleManager::addN2o);
        world.cameraController().ENABLE_HORIZONTAL_SCROLL = false;
    }

    void setController() override {
        // The base class hides the real controls; the pale pictures then mark where the stick and
        // the fire button will appear.
        GameplayWorldGameStepManager::setController();
        setStandInVisible(Control::Stick, true), setStandInVisible(Control::Fire, true);
    }
    void handleLightBowRemove() override {
        // The target is requested on entering N2O, so reaching it counts even if the boost was
        // never used. MOVE is then skipped.
        if (_step >= N2O) request(FINISH);
    }
    void setPlayDead(const XMO_BC_PlayerGettingShot&) override {
        // The first tank leads from FIRE to AIM_TANK, the second from AIM_TANK to SCOPE_BACK.
        if (_step == FIRE || _step == AIM_TANK) request(_step + 1);
    }
    void enterStep() override;

private:
    // Keep the order: handlers add 1 to the step, and test for steps before MOVE_N2O and from N2O
    // on.
    enum Step { SHOW_SCOPE, SCOPE, FIRE, AIM_TANK, SCOPE_BACK, MOVE_N2O, SHOW_N2O, N2O, MOVE, FINISH };
    static constexpr const char* ShootingMission = "TUTORIAL_MISSION_3_TITLE";

    void onScopeClick() {
        // In SCOPE the click opens the scope, in SCOPE_BACK it closes it, and both lead to the
        // next step.
        if (_step == SCOPE || _step == SCOPE_BACK) return request(_step + 1);
        if (_step < MOVE_N2O) return;
        // Once the scope lesson is over, clicks switch the strip on and off: one shows it, the
        // next removes it.
        if (_tipsTopUI) return std::exchange(_tipsTopUI, nullptr)->removeFromParent(true);
        creatTopTip("TUTORIAL_AIM_REDPOT_V216");
    }
    void onN2oClick() {
        if (_step == N2O) request(MOVE);
    }
    // A player who picks up the boost while in the scope is taken out of it first.
    void addN2o() {
        // The scope is already closed in this step, so the boost can be explained at once.
        if (_step == MOVE_N2O) return request(SHOW_N2O);
        if (_step != SCOPE_BACK) return;
        const auto frames = [](int count) {
            return int64_t(count * 1000 / Configuration::CLIENT_FRAME_RATE());
        };
        // Presses the scope key for the player one frame later, and leaves two more frames before
        // the boost is explained. At 30 frames per second these are 33 ms and 100 ms. The second
        // request works whether or not the press has led to MOVE_N2O, since request() may skip
        // steps.
        rt().loop.after(frames(1), Callback<>(this, [this] { joystick().press(Joystick::SCOPE_KEY); }));
        rt().loop.after(frames(3), thenRequest(SHOW_N2O));
    }
};

void GameStepSecondBattleManager::enterStep() {
    switch (Step(_step)) {
        case SHOW_SCOPE:
            // The report is sent when the picture starts to move to the button, not when the tip
            // opens.
            return creatJoystiskTip(Control::Scope, "HUD_SCOPE", SCOPE,
                                    {this, [] { report(AIMING_GLASS_APPEAR); }});
        case SCOPE:
            creatTip("TUTORIAL_SHOT_AIM", thenCreatLeftTip(ShootingMission, 2));
            removeJoystickTip();
            playAnimation(Hand::Scope);
            setControlVisible(Control::Scope, true);
            _world.hud().setAimVisible(true);
            return report(LEAD_TO_AIM);
        case FIRE:
            creatTip("TUTORIAL_SHOT_AIM_TIPS");
            removeAnimation(Hand::Scope);
            playAnimation(Hand::RedPoint), playAnimation(Hand::Fire);
            setControlVisible(Control::Fire, true), setStandInVisible(Control::Fire, false);
            // The scope button is taken away so that the player stays in the scope for both tanks.
            // SCOPE_BACK gives it back.
            setControlVisible(Control::Scope, false), setStandInVisible(Control::Scope, true);
            return report(LEAD_TO_FIRE);
        case AIM_TANK:
            // If the first tank falls before the tip of SCOPE has created the card, setMission()
            // would have nothing to update, so the card is made here.
            if (!_leftTipsUI) creatLeftTip(ShootingMission, 2);
            setMission(1);
            removeAnimation(Hand::RedPoint);
            playAnimation(Hand::Turn);
            creatTip("TUTORIAL_SHOT_TRYAIM");
            // The stick is first available now, because the second tank has to be aimed at.
            setControlVisible(Control::Stick, true), setStandInVisible(Control::Stick, false);
            return report(LEAD_TO_AIM_AND_FIRE);
        case SCOPE_BACK:
            setMission(2, true);
            creatTip("TUTORIAL_GOOD_JOB_2");
            removeAnimation(Hand::Fire), removeAnimation(Hand::Turn);
            // On desktops, the scope itself shows which key closes it.
            if (_touch) playAnimation(Hand::Scope);
            setControlVisible(Control::Scope, true), setStandInVisible(Control::Scope, false);
            return report(LEAD_TO_CLOSE_AIM);
        case MOVE_N2O:
            removeAnimation(Hand::Scope);
            creatTip("TUTORIAL_PICKUP_N2O", thenCreatLeftTip("TUTORIAL_PICKUP_N2O", 1));
            return playAnimation(Hand::Move);
        case SHOW_N2O:
            // Must come first, since creatJoystiskTip() doesn't replace an open tip. It also comes
            // before setMission(), so that a card opened by the tip's callback is completed and
            // sent out as well.
            removeTip(true);
            setMission(1, true);
            creatJoystiskTip(Control::Boost, "N2O_FUNCTION", N2O);
            removeAnimation(Hand::Move);
            // The controls stay locked until N2O.
            return restJoyStick();
        case N2O:
            removeJoystickTip();
            // Requests the target of the race, whose removal ends the lesson through
            // handleLightBowRemove().
            sendRequestLightBow();
            creatTip("TUTORIAL_USE_N2O", thenCreatLeftTip("TUTORIAL_MISSION_4_TITLE", 1));
            playAnimation(Hand::N2o), playAnimation(Hand::Move);
            _world.hud().setAimVisible(true);
            setControlsTouchable(true);
            setControlVisible(Control::Boost, true);
            return report(NITROGEN_BUTTON_APPEAR);
        case MOVE:
            removeAnimation(Hand::N2o);
            return setOverlayChildVisible("speed", false);
        case FINISH:
            setMission(1, true);
            // Here the callback of the tip ends the battle, whereas the first battle uses the
            // strip for this.
            creatTip("TUTORIAL_TIPS_WIN", {this, [this] { finish(); }});
            removeAnimation(Hand::Move);
            return hideArrow();
    }
}

}  // namespace

void Lessons::preloadResource() { GameplayWorldGameStepManager::preloadResource(); }

// The caller owns the script. It keeps a reference to `world`, which must outlive it. A value
// other than FIRST gives the second battle.
std::unique_ptr<BattleLesson> Lessons::lesson(GameplayWorld& world, LESSON lesson) {
    if (lesson == LESSON::FIRST) return std::make_unique<GameStepFirstBattleManager>(world);
    return std::make_unique<GameStepSecondBattleManager>(world);
}
