/*
 * Prepares a battle in steps and hands the finished world to GameplayState. The world is built and
 * its pools are filled without waiting for the server, whose connection is opened as soon as its
 * address is known, from init() or later through adoptServer(). onSessionConnected() sends the
 * pre-login and sets _isVerify, which logIn() waits for; after that the static and then the
 * dynamic data must arrive in the world. Until the handover this state is responsible for the
 * world and the connection, and closes both if it is left early.
 */
#include "app/GameplayLoaderState.h"

#include "battle/GameplayWorld.h"
#include "battle/GameplayWorldNetworkObject.h"
#include "content/ResourceController.h"
#include "engine/scene/MainScene.h"
#include "engine/scene/Mesh.h"
#include "field/NetPackager.h"
#include "game/matching/BattleManager.h"
#include "game/player/BattleResults.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "net/QXNetworkMonitor.h"
#include "net/SessionManager.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/SeasonMessages.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "shell/StateController.h"
#include "sound/SoundController.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIImageNumber2DResources.h"
#include "world/EntityDisplayManager.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"
#include "world/TankDisplayObject.h"

namespace {

Connection& battleConnection() { return sessions().gameplaySession; }

bool preloadResource() {
    const std::string root = ResourceController::RES_PATH;
    World::loadEffectAtlases();

    UIWindow& window = uiWindow();
    window.clearPublicAtlasTextureResource();
    window.addAtlasTextureRes(root + "ui/ExhibitionUI/tech.json", root + "ui/ExhibitionUI/tech.png", 0, 80);
    UIImageNumber2DResources::createInstance();
    BattleHudFactory::current().preloadResource();
    if (GameStepManager::isOutOfGamestep()) return true;
    BattleLessonFactory::current().preloadResource();
    AvatarUI::preloadResource();
    return true;
}

// If an announced legion battle was cancelled, its announcement must not appear in the next battle.
void hideFightInfoOfOtherType(const BattleServerInfo& battle) {
    // Checked wherever the server becomes known: in init(), or in adoptServer() if it is named
    // later. An announcement of the same battle type is kept.
    const auto& fightInfo = battles().legionArenaFightInfo;
    if (fightInfo && fightInfo->battle_type != battle.battle_type) battles().needShowFightInfo = false;
}

}  // namespace

GameplayLoaderState::GameplayLoaderState() : LoaderState(0) {
    _steps = {
        {5, [this] { return tidyUp(); }, false},
        {30, [] { return preloadResource(); }, false},
        {35, [this] { return findServer(); }},
        {40, [this] { return buildWorld(); }},
        {40, [this] { return fillPools(); }},
        {60, [this] { return awaitServer(); }},
        {60, [this] { return logIn(); }},
        {80, [this] { return startGame(); }},
        {97, [this] { return awaitDynamicInfo(); }, false},
    };
}

void GameplayLoaderState::init(const StateArguments& args) {
    _battleServerInfo = argument<BattleEntry>(args).server;
    // Null means that no server is named yet; findServer() then starts the wait for one.
    if (_battleServerInfo) hideFightInfoOfOtherType(*_battleServerInfo);
}

void GameplayLoaderState::enterStateHandler(const StateEvent& event) {
    SceneState::enterStateHandler(event);
    SoundController::stopAll("enter_battle");
    battleResults().applyOutstandingResult();
    const uint32_t tip = GameStepManager::isSecondBattle()  ? GameRookieLoadingUI::SCOPE_MODE
                         : GameStepManager::isThirdBattle() ? GameRookieLoadingUI::JOYSTICK_MODE
                                                            : 0;
    views().createLoading(tip ? LoadingBackground::GameRookieLoadingUI : LoadingBackground::GamePlayLoadingUI,
                          LoadingBar::LOAD_MODE, tip);
}

void GameplayLoaderState::leaveStateHandler(const StateEvent& event) {
    // The session manager may already be gone, hence the tests. The handler must be removed
    // because the connection belongs to sessions() and could still signal after this state is
    // left.
    if (SessionManager::instance())
        battleConnection().signalConnected.remove(this, &GameplayLoaderState::onSessionConnected);
    if (!handedOver()) {
        if (SessionManager::instance()) battleConnection().safeCloseConnection();
        if (_world) _world->disposeWithHud();
    }
    _world.reset();
    SceneState::leaveStateHandler(event);
}

void GameplayLoaderState::update(double dt) {
    // Runs before the steps, so that a server found now counts in the same update. An open dialog
    // postpones the adoption.
    if (_awaitsServer && !views().haveDialog()) adoptServer();
    LoaderState::update(dt);
}

bool GameplayLoaderState::findServer() {
    // This step is done at once even without a server, so the world can be built in the meantime;
    // awaitServer() does the actual waiting.
    _awaitsServer = !_battleServerInfo;
    _awaitsServer ? adoptServer() : initSession();
    return true;
}

void GameplayLoaderState::adoptServer() {
    const auto& named = battles().battleServerInfo;
    if (!named) return;
    // The state needs a copy of its own, because initSession() resets the object that `named`
    // refers to.
    _battleServerInfo = make<BattleServerInfo>(*named);
    hideFightInfoOfOtherType(*_battleServerInfo);
    _awaitsServer = false;
    initSession();
}

void GameplayLoaderState::initSession() {
    QXNetworkMonitor::instance()->init(_battleServerInfo->bs_ip, _battleServerInfo->bs_port);
    // Added before connect(), so that the signal can't be missed.
    battleConnection().signalConnected.add(this, &GameplayLoaderState::onSessionConnected);
    battleConnection().connect(_battleServerInfo->bs_ip, _battleServerInfo->bs_port);
    // Cleared so that a later battle can't adopt this battle's server.
    battles().battleServerInfo.reset();
}

void GameplayLoaderState::onSessionConnected(Connection& session) {
    // Removed at once, so that a further signal can't send the pre-login again.
    session.signalConnected.remove(this, &GameplayLoaderState::onSessionConnected);
    session.sendMessage(
        *NetPackager::packPreLoginBattleServer(_battleServerInfo->role_id, _battleServerInfo->session_id));
    // Means only that the pre-login was sent, not that the server has answered it.
    _isVerify = true;
}

bool GameplayLoaderState::buildWorld() {
    _world = make<GameplayWorld>(MainScene::instance()->scene);
    EntityDisplayManager::instance()->preloadAll(*_world);
    return true;
}

bool GameplayLoaderState::fillPools() {
    EntityDisplayManager::instance()->loadAll(*_world);
    return true;
}

bool GameplayLoaderState::awaitServer() {
    // _asked keeps the request from being sent again when this step is repeated. Because && stops
    // early, it is set only if a server is still awaited.
    if (_awaitsServer && !std::exchange(_asked, true))
        sessions().gamehallSession.sendMessage(XMO_Team_Base_Request_Battle_Server_Info());
    return !_awaitsServer;
}

bool GameplayLoaderState::logIn() {
    // The login is sent in the same call that completes the step, so the waiting calls before it
    // send nothing.
    if (_isVerify)
        battleConnection().sendMessage(
            *NetPackager::packLoginBattleServer(_battleServerInfo->role_id, _battleServerInfo->session_id));
    return _isVerify;
}

bool GameplayLoaderState::startGame() {
    if (!_world->isStaticInfoRecved) return false;
    // Tested only after the static data has arrived, since before that a missing map or player may
    // just mean that the data isn't here yet.
    if (!_world->map() || !_world->map()->hasWalls() || !_world->localPlayer()) {
        fail("BATTLE_CANNOT_BE_BUILT");
        return false;
    }
    for (int sample = 0; sample < 3; ++sample) _world->networkObject().sendFrameSyncPkg();
    _world->map()->displayObject().creatDominationPoint(_world->dominationDistance);
    _world->networkObject().sendMsg(*NetPackager::packPlayerGameStart());
    return true;
}

bool GameplayLoaderState::awaitDynamicInfo() {
    if (!sessions().gamehallSession.isOnline()) {
        alertOnTop("ACCOUNT_EXIST_DISCONNECTED_BATTLE", &GameManager::back2Root);
        return false;
    }
    if (!battleConnection().isOnline()) return false;
    // GameplayState isn't running yet, so this step itself updates the network object until the
    // dynamic data and the resources are complete.
    _world->networkObject().update(StateController::instance()->deltaSecs());
    if (!_world->isDynimicInfoRecved() || !ResourceLibrary::instance()->isCompleted()) return false;
    _world->isLoading = false;
    _world->map()->displayObject().showBrushwood();
    for (const auto& tank : _world->displayObject()->getDescendantsByType<TankDisplayObject>())
        tank->prepareLens();
    // Otherwise the first bomb nearby would delay a frame.
    for (const auto& mesh : _world->displayObject()->getDescendantsByType<Mesh>()) {
        if (const auto effect = mesh->material()->effect())
            ResourceLibrary::instance()->prepare(*effect, mesh->bindings());
    }
    // From here on the world belongs to GameplayState: leaveStateHandler() sees the handover,
    // leaves the connection open and drops only its reference to the world.
    handOver(StateType::GameplayState, BattleEntry{.world = _world});
    return true;
}

// Before the login, a timeout means that no connection was possible; afterwards, it means that the server
// doesn't respond.
void GameplayLoaderState::timeOut() {
    fail(SessionManager::battleErrorKey(_isVerify ? "NETWORK_ERROR_CONNECTION_TIMEOUT"
                                                  : "NETWORK_ERROR_CONNECTING_TIMEOUT"));
}

void GameplayLoaderState::fail(const std::string& key) {
    stop();
    // Otherwise update() could still adopt a server and open a new connection after the failure.
    _awaitsServer = false;
    battleConnection().safeCloseConnection();
    GameManager::instance()->onGameloadNetError(key);
}
