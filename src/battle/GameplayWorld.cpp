// Construction, destruction and ticks of the world. GameplayWorldTanks, ...Entities, ...View and ...End have
// the rest.
#include "battle/GameplayWorld.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorldNetworkObject.h"
#include "battle/Joystick.h"
#include "engine/render/ScaleViewportPostProcessingShader.h"
#include "engine/scene/Scene.h"
#include "field/ContactListener.h"
#include "game/player/GameStepManager.h"
#include "game/player/PlayerProfile.h"
#include "net/QXNetworkMonitor.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "sound/SoundController.h"
#include "ui/core/UIView.h"
#include "world/EntityDisplayManager.h"

namespace {

// The server's value is in degrees, whatever its name says, and 0 selects the built-in angle. A
// value of 2 gives about 0.035 radians.
double fireCorrection() {
    const double degrees = Configuration::serverSetting.fire_correction_radian;
    return degrees != 0 ? degrees * QXUtility::DEGREES_TO_RADIANS : Aiming::FIRE_CORRECTION_RADIAN;
}

BattleHudFactory::Kind hudFor(const BattleParameters& battle) {
    using enum BattleHudFactory::Kind;
    switch (battle.kind().goal) {
        case BattleKind::SCORE:
            break;
        case BattleKind::KILLS:
            return HUDDM;
        case BattleKind::LAND:
            return HUDLanWar;
        case BattleKind::STRONGHOLD:
            return HUDDomination;
        case BattleKind::DIAMONDS:
        case BattleKind::FUND:
            return HUDFAK;
    }
    return HUD;
}

}  // namespace

GameplayWorld::GameplayWorld(Ref<Scene> scene)
    : World(std::move(scene), Configuration::BATTLE_FOV),
      FIRE_CORRECTION_RADIAN(fireCorrection()),
      _hud(make<BattleHud>()) {
    _physicalObject = PhysicsWorld::make();
    _contactListener = std::make_unique<ContactListener>(
        *_physicalObject, [](const char* sound, glm::dvec2 at, double volume) {
            SoundController::playAtPosition(sound, at, volume);
        });
    _networkObject = std::make_unique<GameplayWorldNetworkObject>(*this);
    _cameraController = BattleDisplay::current().camera(*this);
    _skillShow = BattleDisplay::current().skills(*this);
    // Comes last, so that code reached through current() finds the camera, the network object and
    // the skills in place.
    setCurrent(this);
}

GameplayWorld::~GameplayWorld() { GameplayWorld::dispose(); }

void GameplayWorld::dispose() {
    // The network object marks a world that is still in use. The destructor calls this again after
    // an explicit dispose(), and then nothing is left to do.
    if (!_networkObject) return;
    // Another world may have become current already, and must stay so.
    if (&current() == this) setCurrent(nullptr);
    removeFromScene();
    _lesson.reset();
    _skillShow.reset();
    _entitiesNow.clear();
    _entitiyTable.clear();
    _localPlayer = nullptr;
    _ranking.clear();
    _fieldTanks.clear();
    // Takes the tanks out first, so _players is already empty while they are destroyed. Their
    // destructors still use the HUD and the camera, which are therefore let go afterwards.
    std::exchange(_players, {});
    _contactListener.reset();
    _hud->leaveWorld();
    _cameraController.reset();
    _networkObject.reset();
    World::dispose();
}

void GameplayWorld::disposeWithHud() {
    dispose();
    EntityDisplayManager::instance()->releaseAll();
    // dispose() keeps _hud, so its view can still be reached here.
    if (const Ref<UIView> view = _hud->view()) view->removeFromParent(true);
}

void GameplayWorld::addToScene() {
    // Must be checked before World::addToScene(), so that a repeated call doesn't install the
    // effect again.
    if (!isOnScene() && Configuration::USE_SCALE_SCREEN_RENDER())
        scene().setPostProcessingEffect(make<Effect>(make<ScaleViewportPostProcessingShader>()));
    World::addToScene();
}

void GameplayWorld::initHUD() {
    _hud = BattleHudFactory::current().hud(*this, hudFor(*this));
    _hasHud = true;
    if (const auto profile = me().xAttributeInfo()) roleDiamond = profile->money;
    if (const LESSON due = GameStepManager::lesson(); due != LESSON::NONE)
        _lesson = BattleLessonFactory::current().lesson(*this, due);
}

void GameplayWorld::enterLessonStep() {
    if (_lesson) _lesson->enterStep();
}

void GameplayWorld::clearLesson() {
    if (_lesson) _lesson->clear();
}

void GameplayWorld::start(uint32_t localFrame, uint32_t remoteFrame) {
    _dynimicInfoRecvedTick = rt().clock.ms();
    frameSync.start(localFrame, remoteFrame);
    NotifyCenter::instance()->notifyGameTime(frameSync.gameLeftTime());
    // The sort changes the order of _players, so the list of field tanks is made after it.
    std::ranges::stable_sort(_players, {}, [](const auto& tank) { return tank->statisticObject.serial; });
    listFieldTanks();
}

void GameplayWorld::updateInput(double dt) {
    if (!_localPlayer) return;
    // Counts down before the test: a value of 3 clears the input in two ticks, and the third reads
    // it again.
    needPauseFrames = std::max(0, needPauseFrames - 1);
    if (needPauseFrames == 0) {
        _localPlayer->joystick()->update(dt);
    } else {
        _localPlayer->joystick()->clearAccState();
    }
}

void GameplayWorld::clearInput() {
    if (_localPlayer) _localPlayer->joystick()->clear();
}

bool GameplayWorld::haveInput() const {
    return _localPlayer && _localPlayer->isActive() && _localPlayer->isAlive() &&
           _localPlayer->joystick()->haveInput();
}

void GameplayWorld::update(double dt) {
    const SoundController::EffectBlocker effectBlocker(StateController::instance()->isCatchingUp());
    // The local timeline is adjusted only while there is no input. Otherwise the player would notice the
    // change.
    const bool idle = !haveInput();
    // Saved once, before the several steps that a tick may take, so the display glides over their
    // whole distance.
    for (const auto& tank : _players) {
        if (tank->isActive()) tank->savePreMoveState();
    }
    if (std::exchange(_isFirstTimeUpdate, false)) firstTimeUpdate(dt);
    // Uses the needUpdate flags that planQuickStep() left in the last tick, so it must run before
    // they are set below.
    if (_needQuickPlay) doUpdate(dt, true);
    replayPause(dt);

    const bool holdsBack = localNeedQuickPlayFrames < 0 && idle;
    // Adds 1 while waiting: from -2, the local timeline stands still for two idle ticks and then
    // runs again.
    localNeedQuickPlayFrames += holdsBack;
    frameSync.needUpdateLocal = !holdsBack && frameSync.gameLeftFrames() != 0 && !gameOver();
    frameSync.needUpdateRemote = frameSync.remoteNotFasterThanLocal();
    if (frameSync.needUpdateLocal || frameSync.needUpdateRemote) {
        doUpdate(dt, false);
        planQuickStep(idle);
    }
    checkGameEnd();
}

// Simulates the time since the first dynamic game information, and some more frames to be ahead of the
// server.
void GameplayWorld::firstTimeUpdate(double dt) {
    if (_localPlayer) _localPlayer->joystick()->fitSkills(localPlayerSkills);
    constexpr int64_t LongestLead = 1000;  // limits a server setting that could freeze the client
    const int64_t now = rt().clock.ms();
    // If 500 ms have passed, a frame takes 50 ms and the tolerance is 4, this makes 10 + 4 = 14
    // steps.
    const int64_t steps =
        (now - _dynimicInfoRecvedTick.value_or(now)) / Configuration::TICKS_PER_FRAME +
        std::min<int64_t>(QXNetworkMonitor::instance()->localSlowFaultTolerantFrame(), LongestLead);
    for (int64_t step = 0; step < steps; ++step) {
        frameSync.needUpdateLocal = true;
        // Asked anew in each step, since the local timeline moves on and lets the remote one
        // follow.
        frameSync.needUpdateRemote = frameSync.remoteNotFasterThanLocal();
        doUpdate(dt, true);
    }
}

// After a pause of the program, the local timeline catches up first. Then this function replays what the
// other tanks have done during the pause.
void GameplayWorld::replayPause(double dt) {
    const int32_t behind = frameSync.localGameFrame - frameSync.remoteGameFrame;
    if (behind <= StateController::LONG_PAUSE_TICKS) return;
    // Leaves the tolerated distance between the timelines. For example, 100 frames behind with a
    // tolerance of 10 gives 90 steps, unless the cap is lower.
    int32_t steps = std::min(behind - QXNetworkMonitor::instance()->remoteQuickFaultTolerantFrame(),
                             StateController::MAX_CATCH_UP_TICKS);
    const SoundController::EffectBlocker effectBlocker;
    for (; steps > 0 && frameSync.remoteGameFrame != frameSync.expectedCmdFame; --steps) {
        frameSync.needUpdateLocal = false;
        frameSync.needUpdateRemote = true;
        doUpdate(dt, true);
        updateDisplay(dt);  // otherwise, all explosions of the pause would be shown at once
    }
}

// Decides which timelines get an extra step at the start of the next tick.
void GameplayWorld::planQuickStep(bool idle) {
    const bool hurries = localNeedQuickPlayFrames > 0 && idle;
    // The counter falls by 1 with each hurried tick, so a value of 2 lasts for two idle ticks.
    localNeedQuickPlayFrames -= hurries;
    frameSync.needUpdateLocal = hurries && frameSync.gameLeftFrames() != 0;

    const bool lags = frameSync.lag() > QXNetworkMonitor::instance()->remoteQuickFaultTolerantFrame() &&
                      frameSync.remoteNotFasterThanLocal();
    if (lags) {
        remoteDelaySyncAgent.setDelaySync(NetworkFrameSync::REMOTE_DELAY_SYNC_FRAMES);
    } else {
        remoteDelaySyncAgent.resetDelaySync();
    }
    frameSync.needUpdateRemote = remoteDelaySyncAgent.isDelaySyncActive();
    _needQuickPlay = !gameOver() && (frameSync.needUpdateLocal || frameSync.needUpdateRemote);
}

// Finishes one part for the tanks before the next begins, so the shared physics step finds them
// already steered and updateMoveResult() sees their final positions. A part skips the tanks whose
// timeline stands still.
void GameplayWorld::doUpdate(double dt, bool quickPlay) {
    const auto advance = [&](auto part, auto... arguments) {
        for (const auto& tank : _players) {
            if (tank->isNeedUpdate()) std::invoke(part, *tank, arguments...);
        }
    };
    _networkObject->preUpdate();
    if (!gameOver()) {
        remoteDelaySyncAgent.updateDelaySync();
        advance(&Player::synchronize);
        advance(&Player::updateJoystick, dt);
        updatePhysics(dt, quickPlay);
        advance(&Player::updateMoveResult);
        advance(&Player::updateAction);
    }
    // Entities follow the local timeline, so a step for the other tanks alone doesn't update them.
    if (frameSync.needUpdateLocal) updateEntities(dt);
    _networkObject->update(dt);
    if (!gameOver()) advance(&Player::updateAI);
    // Comes last, as the parts above must agree on the frame numbers and flags.
    frameSync.updateTick();
}

void GameplayWorld::updatePhysics(double dt, bool quickPlay) {
    const auto setWaitingAwake = [&](bool awake) {
        for (const auto& tank : _players) {
            if (tank->isActive() && !tank->isNeedUpdate()) tank->hull.settingAwake(awake);
        }
    };
    // The physics step moves the whole world, so active tanks whose timeline waits are put to
    // sleep for it and woken afterwards.
    setWaitingAwake(false);
    if (quickPlay) {
        // A quick step moves each hull on its own and leaves out the step of the physics world.
        for (const auto& tank : _players) {
            if (tank->isActive()) tank->hull.fakeStep(dt);
        }
    } else {
        _physicalObject->step(dt);
    }
    // Needed after a quick step too: without it, forces would add up until the next real step.
    _physicalObject->clearForces();
    setWaitingAwake(true);
}
