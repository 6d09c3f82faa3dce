#include "app/GameplayLoaderState.h"

#include "battle/GameplayWorld.h"
#include "battle/GameplayWorldNetworkObject.h"
#include "content/ResourceController.h"
#include "engine/scene/MainScene.h"
#include "game/matching/BattleManager.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "net/NetPackager.h"
#include "net/QXNetworkMonitor.h"
#include "net/SessionManager.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "shell/QXUtility.h"
#include "shell/StateController.h"
#include "sound/SoundController.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIImageNumber2DResources.h"
#include "world/EntityDisplayManager.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"

namespace {

Connection& battleLine() { return SessionManager::instance()->gameplaySession; }
bool resourcesAreThere() { return ResourceLibrary::instance()->isCompleted(); }

void preloadResource() {
    const std::string root = ResourceController::RES_PATH;
    World::loadEffectAtlases();

    UIWindow& window = *UIWindow::instance();
    window.clearPublicAtlasTextureResource();
    window.addAtlasTextureRes(root + "ui/ExhibitionUI/rank.json", root + "ui/ExhibitionUI/rank.png", 0, 90);
    window.addAtlasTextureRes(root + "ui/ExhibitionUI/tech.json", root + "ui/ExhibitionUI/tech.png", 0, 80);
    UIImageNumber2DResources::createInstance();
    BattleHuds::current().preloadResource();
    if (GameStepManager::isOutOfGamestep()) return;
    BattleLessons::current().preloadResource();
    AvatarUI::preloadResource();
}

}  // namespace

void GameplayLoaderState::init(const StateArguments& args) {
    if (!args.empty()) _battleServerInfo = std::any_cast<BattleServerInfo>(args[0]);
}

void GameplayLoaderState::enterStateHandler(const StateEvent& event) {
    SceneState::enterStateHandler(event);
    SoundController::stopAll("enter_battle");
    const uint32_t tip = GameStepManager::isSecondBattle()  ? GameRookieLoadingUI::SCOPE_MODE
                         : GameStepManager::isThirdBattle() ? GameRookieLoadingUI::JOYSTICK_MODE
                                                            : 0;
    UIViewManager::instance()->createLoading(
        tip ? LoadingBackground::GameRookieLoadingUI : LoadingBackground::GamePlayLoadingUI,
        LoadingBar::LOAD_MODE, tip);
}

void GameplayLoaderState::leaveStateHandler(const StateEvent& event) {
    if (SessionManager::instance())
        battleLine().signalConnected.remove(this, &GameplayLoaderState::onSessionConnected);
    if (_state != STATE_GAME_STARTED) {
        if (SessionManager::instance()) battleLine().safeCloseConnection();
        if (_world) _world->disposeWithHud();
    }
    _world.reset();
    UIViewManager::instance()->destoryLoading();
    SceneState::leaveStateHandler(event);
}

void GameplayLoaderState::update(double dt) {
    if (_waitFrame > 0) {
        --_waitFrame;
        return;
    }
    // A step that has nothing to wait for follows in the same frame.
    while (_waitFrame == 0 && !UIViewManager::instance()->haveDialog() && _state != Failed) {
        if (_state > STATE_INIT_SESSION && !_battleServerInfo) checkBattleInfo();
        constexpr uint32_t Percent[] = {5, 30, 35, 40, 40, 60, 80, 97};
        playLoadingBar(Percent[_state]);
        if (!step(dt)) return;
        _state = Step(_state + 1);
    }
}

bool GameplayLoaderState::step(double dt) {
    if (_state == STATE_INIT) {
        QXUtility::gc();
        _waitFrame = Configuration::LOADER_WAIT_FRAMES;
        return true;
    }
    if (_state == STATE_PRELOAD) {
        preloadResource();
        return true;
    }
    if (_state == STATE_DYNIMIC_INFO) {
        awaitDynamicInfo(dt);
        return false;
    }
    if (!resourcesAreThere()) return false;
    switch (_state) {
        case STATE_INIT_SESSION:
            _battleServerInfo ? initSession() : checkBattleInfo();
            return true;
        case STATE_POOL_LOAD:
            _world = make<GameplayWorld>(MainScene::instance()->scene);
            EntityDisplayManager::instance()->preloadAll(*_world);
            return true;
        case STATE_WAITING_POOL:
            EntityDisplayManager::instance()->loadAll(*_world);
            return true;
        case STATE_WAITING_RESOURCE:
            return logIn();
        default:
            return startGame();
    }
}

void GameplayLoaderState::playLoadingBar(uint32_t percent) {
    if (_loadingPercent < percent)
        UIViewManager::instance()->playLoadingBar(percent - std::exchange(_loadingPercent, percent));
}

void GameplayLoaderState::checkBattleInfo() {
    _battleServerInfo = BattleManager::instance()->battleServerInfo;
    if (_battleServerInfo) initSession();
}

void GameplayLoaderState::initSession() {
    QXNetworkMonitor::instance()->init(_battleServerInfo->bs_ip, _battleServerInfo->bs_port);
    battleLine().signalConnected.add(this, &GameplayLoaderState::onSessionConnected);
    battleLine().connect(_battleServerInfo->bs_ip, _battleServerInfo->bs_port);
    BattleManager::instance()->battleServerInfo.reset();
}

void GameplayLoaderState::onSessionConnected(Connection& session) {
    session.signalConnected.remove(this, &GameplayLoaderState::onSessionConnected);
    session.sendMessage(
        *NetPackager::packPreLoginBattleServer(_battleServerInfo->role_id, _battleServerInfo->session_id));
    _isVerify = true;
}

bool GameplayLoaderState::logIn() {
    if (_isVerify) {
        battleLine().sendMessage(
            *NetPackager::packLoginBattleServer(_battleServerInfo->role_id, _battleServerInfo->session_id));
    } else if (!_battleServerInfo && !_askedAt) {
        _askedAt = rt().clock.ms();
        SessionManager::instance()->gamehallSession.sendMessage(XMO_Team_Base_Request_Battle_Server_Info());
    } else if (!_battleServerInfo && rt().clock.ms() - *_askedAt > ServerInfoPatienceMs) {
        fail("NETWORK_ERROR_CONNECTING_TIMEOUT_BATTLE_LOADING");
    }
    return _isVerify;
}

bool GameplayLoaderState::startGame() {
    if (!_world->isStaticInfoRecved) return false;
    if (!_world->map() || _world->map()->hasFailed() || !_world->localPlayer()) {
        fail("BATTLE_CANNOT_BE_BUILT");
        return false;
    }
    _world->hud().createScoreDialog();
    for (int sample = 0; sample < 3; ++sample) _world->networkObject().sendFrameSyncPkg();
    _world->map()->displayObject().creatDominationPoint(_world->dominationDistance);
    _world->networkObject().sendMsg(*NetPackager::packPlayerGameStart());
    return true;
}

void GameplayLoaderState::awaitDynamicInfo(double dt) {
    if (!SessionManager::instance()->gamehallSession.isOnline()) {
        const std::string key = "ACCOUNT_EXIST_DISCONNECTED_BATTLE";
        UIViewManager::instance()->createTopDialog(key, DialogModes::ALERT_MODE, "", key,
                                                   {.style = 0, .callback1 = {&GameManager::back2Root}});
        return;
    }
    if (!battleLine().isOnline()) return;
    _world->networkObject().update(dt);
    if (!_world->isDynimicInfoRecved() || !resourcesAreThere()) return;
    _world->isLoading = false;
    _world->map()->displayObject().showBrushwood();
    _state = STATE_GAME_STARTED;
    StateController::instance()->replaceState(StateType::GameplayState, {_world});
}

void GameplayLoaderState::fail(const std::string& key) {
    _state = Failed;
    battleLine().safeCloseConnection();
    hub().onGameloadNetError(key);
}
