#include "game/player/GameManager.h"

#include "analytics/LogReceiver.h"
#include "content/packages/PackageController.h"
#include "game/player/HubAnswers.h"
#include "game/player/RoleManager.h"
#include "game/player/Rooms.h"
#include "game/requests/GameDataManager.h"
#include "net/SessionManager.h"
#include "platform/Native.h"
#include "platform/Platform.h"
#include "shell/NotifyCenter.h"
#include "shell/StateController.h"
#include "social/Implementor.h"
#include "sound/SoundController.h"
#include "ui/core/UIViewManager.h"

GameManager::GameManager() : _answers(std::make_unique<HubAnswers>()) {
    setCurrent(this);
    NotifyCenter::instance()->dateException.add(this, &GameManager::onDateException);
    SessionManager::instance()->gamehallNetError.add(this, &GameManager::onGamehallNetError);
    SessionManager::instance()->gameplayNetError.add(this, &GameManager::onGameplayNetError);
    addGameShowHideHandler();
    sortTables();
    Rooms::instance()->makeManagers();
}

GameManager::~GameManager() { onPlayerLogoff(); }

void GameManager::onPlayerLogoff() { RoleManager::clean(); }

void GameManager::update(double dt) {
    if (_isNeedBack2Root && !_isGameDeactived) {
        _isNeedBack2Root = false;
        return back2RootNew();
    }
    Rooms::instance()->tickManagers(dt);
    unbuilt("GameManager.update");
}

// --- Back to the splash screen ---

void GameManager::back2Root() { instance() ? void(instance()->_isNeedBack2Root = true) : back2RootNew(); }

void GameManager::back2RootNew() {
    SoundController::stopAll();
    Platform::hideFloatView();
    GameDataManager::cleanAllRequest();
    if (auto* sessions = SessionManager::instance()) {
        sessions->gamehallSession.safeCloseConnection();
        sessions->gameplaySession.safeCloseConnection();
    }
    onPlayerLogoff();
    StateController::instance()->back2Root();
    LogReceiver::initLoadingStartTime();
    ControllerMaps::instance()->canDownLoad(false);
}

// --- The background ---

void GameManager::addGameShowHideHandler() {
    Native::addActivesListeners({this, &GameManager::onGameActive}, {this, &GameManager::onGameDeActive});
}

void GameManager::removeGameShowHideHandler() {
    Native::removeActivesListeners({this, &GameManager::onGameActive}, {this, &GameManager::onGameDeActive});
}

void GameManager::onGameActive() {
    last_active_time = rt().clock.ms();
    _isGameDeactived = false;
    unbuilt("GameManager.onGameActive");
}

void GameManager::onGameDeActive() {
    if (SessionManager::instance()->gamehallSession.isAvailable()) _isGameJustBackFromDeActive = true;
    _isGameDeactived = true;
    unbuilt("GameManager.onGameDeActive");
}

// The system cuts the lines of a game in the background: no reason to trouble the player.
bool GameManager::returnsSilently() const { return justBack() && activeMs() < 3000; }

// --- Failures ---

namespace {

void alert(const std::string& text, Callback<> confirmed) {
    constexpr uint32_t ALERT_MODE = 1;
    UIViewManager::instance()->createTopDialog(text, ALERT_MODE, "", text,
                                               {.style = 0, .callback1 = std::move(confirmed)});
}

}  // namespace

void GameManager::onGamehallNetError(const std::string& desc) {
    GameDataManager::cleanAllRequest();
    SessionManager::instance()->gameplaySession.safeCloseConnection();
    SoundController::stopAll();
    Implementor::syncServerFinish();
    if (_isGameDeactived || returnsSilently()) return back2Root();
    alert(desc, {this, &GameManager::back2Root});
}

void GameManager::onGameplayNetError(const std::string& desc) {
    SoundController::stopAll();
    if (returnsSilently()) return back2Root();
    alert(desc, {this, &GameManager::onGameplayErrorOkClicked});
}

void GameManager::onGameloadNetError(const std::string& desc) {
    alert(desc, {this, &GameManager::onGameplayErrorOkClicked});
}

void ErrorHandling(const std::string& error, Callback<> func) {
    if (error.empty()) return;
    UIViewManager::instance()->createDialog(error, DialogModes::ALERT_MODE, "", error,
                                            {.style = DialogModes::STYLE_NONE, .callback1 = std::move(func)});
}

void GameManager::onDateException(const std::string& desc) {
    SessionManager::instance()->gamehallSession.safeCloseConnection();
    SessionManager::instance()->gameplaySession.safeCloseConnection();
    alert(desc.empty() ? "An error occurred while receiving data. Please click OK to reconnect!" : desc,
          {this, &GameManager::back2Root});
}

void GameManager::onGameplayErrorOkClicked() {
    const StateType state = StateController::instance()->currentType();
    if (state == StateType::GameplayState || state == StateType::GameplayLoaderState)
        unbuilt("GameManager.onGameplayErrorOkClicked: only the battle ends");
    back2Root();
}
