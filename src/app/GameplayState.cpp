/*
 * Runs a battle on the screen. Entering frees the loading screens' resources, subscribes to the
 * errors of both connections and shows the world with its HUD; each tick then passes input to the
 * world, advances it and clears the input. A network error only sets a flag, which stops input,
 * simulation and the world's display updates while the state stays current. Leaving removes the
 * subscriptions, closes the battle connection and disposes of the world, so entering again needs
 * another `init`.
 */
#include "app/GameplayState.h"

#include "analytics/Log.h"
#include "app/ExceptionManager.h"
#include "battle/GameplayWorld.h"
#include "engine/resource/EngineSettings.h"
#include "game/player/GameStepManager.h"
#include "net/SessionManager.h"
#include "platform/GameCenterIOS.h"
#include "screens/kit/GamePlayLoadingUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "screens/kit/SplashLoadingUI.h"
#include "shell/NotifyCenter.h"
#include "shell/StateController.h"
#include "sound/SoundController.h"
#include "ui/core/UIWindow.h"

void GameplayState::init(const StateArguments& args) {
    // The other methods use `_world` without a null check, so a missing world has to stop the
    // start here.
    _world = argument<BattleEntry>(args).world;
    if (!_world) throw Error("[GameplayState] entered without the world that GameplayLoaderState creates");
}

void GameplayState::enterStateHandler(const StateEvent& event) {
    SplashLoadingUI::unloadResource();
    GamePlayLoadingUI::unloadResource();
    GameRookieLoadingUI::unloadResource();
    sessions().gamehallNetError.add(this, &GameplayState::onNetError);
    sessions().gameplayNetError.add(this, &GameplayState::onNetError);

    NotifyCenter::instance()->notifyGameTime(_world->frameSync.gameLeftTime());
    if (const Ref<UIView> view = _world->hud().view()) view->addToParent(UIWindow::instance());
    _world->addToScene();
    SoundController::play("BGM");
    StateController::instance()->updateNextGameTick();
    if (BattleLesson* lesson = _world->lesson()) {
        GameStepManager& steps = gameSteps();
        steps.checkNameStep();
        if (!steps.isNameComplete()) steps.enterRookieGameStep(GAMESTEP::NEW_NAME, true);
        lesson->enterStep();
    }
    Log::dispatchLoadingTimeEvent();
    SceneState::enterStateHandler(event);
}

void GameplayState::update(double dt) {
    if (BattleLesson* lesson = _world->lesson()) lesson->update(dt);
    // Set again on each tick and restored in `leaveStateHandler`. It stands above the error check,
    // as does the lesson's update, so both go on after a network error.
    engineSettings().enableChangeEffect = false;
    if (_isNetError) return;
    _world->updateInput(dt);
    _world->update(dt);  // may leave this state; clearInput() then does nothing
    _world->clearInput();
}

void GameplayState::updateDisplay(double dt) {
    if (!_isNetError) _world->updateDisplay(dt);
    if (Configuration::IS_ANDROID_TEST && Configuration::isAndroidDevice()) measureFrameRate();
}

void GameplayState::measureFrameRate() {
    if (!_world->gameOver()) {
        // Whole numbers throughout: a frame of 66 ms adds 1000 / 66 = 15. The lower bound of 1 ms
        // prevents a division by zero.
        const int32_t ms = std::max(1, StateController::instance()->timeStampDeltaTick());
        if (_frameRate.numFrames++ > 0) _frameRate.sum += 1000 / ms;
    } else if (!std::exchange(_frameRate.reported, true)) {
        // Reached once per state object, at the first measurement after the battle is over; with
        // no frames counted the divisor is 1.
        const double mean = double(_frameRate.sum) / std::max(1, _frameRate.numFrames);
        ExceptionManager::instance()->sendExceptionStat(
            "INFO", "Android", "buildModel:" + GameCenterIOS::buildModel() + ",FPS:" + numberText(mean),
            false);
    }
}

void GameplayState::leaveStateHandler(const StateEvent& event) {
    if (SessionManager* sessions = SessionManager::instance()) {
        sessions->gamehallNetError.remove(this, &GameplayState::onNetError);
        sessions->gameplayNetError.remove(this, &GameplayState::onNetError);
        // If this connection stayed open, the lobby would report an error when the server closes it.
        sessions->gameplaySession.safeCloseConnection();
    }
    SoundController::stopAll("end_battle");
    _world->disposeWithHud();
    engineSettings().enableChangeEffect = true;
    dropFiles(SplashLoadingUI::resourcesURL());
    SceneState::leaveStateHandler(event);
}
