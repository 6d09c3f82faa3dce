/*
 * Runs the game's top level: it connects network, account and platform events, creates the
 * features' managers, ticks them, and follows the app into the background and back. Failures
 * either restart quietly or show a dialog first, depending on whether the app has just returned. A
 * restart is normally only requested through a flag, and the next tick in the foreground carries
 * it out, so that nothing is torn down in the middle of an event handler.
 */
#include "game/player/GameManager.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/Log.h"
#include "analytics/LogReceiver.h"
#include "content/packages/PackageController.h"
#include "game/player/BattleResults.h"
#include "game/player/ChatLimits.h"
#include "game/player/FeatureRegistry.h"
#include "game/player/Fuel.h"
#include "game/player/GameQueryHandler.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/LocalNotificationManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/RoleManager.h"
#include "game/player/RunningBattle.h"
#include "game/player/ServerClock.h"
#include "game/player/ServerNews.h"
#include "game/player/SignCalendar.h"
#include "game/player/SignIn.h"
#include "game/requests/Request.h"
#include "game/store/IAPManager.h"
#include "lobby/ExhibitionUI.h"
#include "net/SessionManager.h"
#include "net/SpeedTester.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "platform/Native.h"
#include "platform/Platform.h"
#include "platform/ServerNotification.h"
#include "platform/Terms.h"
#include "shell/NotifyCenter.h"
#include "shell/StateController.h"
#include "social/Implementor.h"
#include "social/Social.h"
#include "sound/SoundController.h"
#include "ui/core/UIViewManager.h"

namespace {

// Remembers whether the app is in the background, even if a new GameManager is created meanwhile.
struct Presence : OnDemand<Presence> {
    int64_t activatedMs = -90'000;  // so that the app's start doesn't count as a return to the foreground
    bool away = false;
};

void closeConnections() {
    if (auto* sessions = SessionManager::instance()) {
        sessions->gamehallSession.safeCloseConnection();
        sessions->gameplaySession.safeCloseConnection();
    }
}

// Returns to the hangar from a battle that failed to load.
void leaveBattleLoader() {
    // Checked when the wait is over, since the connection can be lost while the pictures load.
    if (!ops::online()) return;  // a loading screen would hide the dialog about the lost connection
    StateController& states = *StateController::instance();
    const LobbyEntry toHangar{.page = ExhibitionUI::ENTER_BOTTOM_UI};
    // If the lobby is already the current state, there is nothing to go back to, so its loader
    // replaces it.
    states.currentType() == StateType::ExhibitionState
        ? states.replaceState(StateType::ExhibitionLoaderState, toHangar)
        : states.back(toHangar);
}

}  // namespace

GameManager::GameManager() : _queryHandler(std::make_unique<GameQueryHandler>()) {
    setCurrent(this);
    ServerNotification::removeBadgeValue();
    NotifyCenter::instance()->dateException.add(this, &GameManager::onDateException);
    sessions().gamehallNetError.add(this, &GameManager::onGamehallNetError);
    sessions().gameplayNetError.add(this, &GameManager::onGameplayNetError);
    SpeedTester::signalFinished.add(this,
                                    [this](const Ref<XMO_PingResult>& result) { _pingResult = result; });
    Platform::events().signalStartOver.add(this, &GameManager::back2Root);
    Platform::events().signalAccountChanged.add(this, [] {
        if (!SocialBonuses::localFacebookID().empty()) Social::logout();
    });
    addGameShowHideHandler();
    GameTables::sortTables();
    FeatureRegistry::instance()->makeManagers();
    AnalyticsManager::initAnalytics();
    SoundController::forgetEndBattleMusic();
}

GameManager::~GameManager() { onPlayerLogoff(); }

void GameManager::onPlayerLogoff() { RoleManager::clean(); }

uint32_t GameManager::roleId() const { return RoleManager::currentRoleID(); }
std::string GameManager::nickName() const { return PlayerProfile::currentNickName(); }
std::string GameManager::tutorialStep() const { return gameSteps().currentRookieStepName(); }

// Stays empty while the server's clock gives no time; otherwise 2.5 seconds become 2,500.
std::optional<int64_t> GameManager::playTimeMs() const {
    const std::optional<double> seconds = ServerClock::getCurrentGameplayTime();
    return seconds ? std::optional(static_cast<int64_t>(*seconds * 1000)) : std::nullopt;
}

// --- The tick ---

void GameManager::update(double dt) {
    // The request waits while the app is in the background. After the restart the rest of the tick
    // is skipped, because it would work on the session that was just torn down.
    if (_isNeedBack2Root && !inBackground()) {
        _isNeedBack2Root = false;
        return back2RootNew();
    }
    const int32_t ms = StateController::instance()->timeStampDeltaTick();
    // The speed test can finish before the sign-in, so its result waits here. The exchange empties
    // the slot, which makes sure it is sent once.
    if (_pingResult && RoleManager::isLogined()) ops::post(*std::exchange(_pingResult, nullptr));
    updateRemoveHL(ms);
    FeatureRegistry::instance()->tickManagers(dt);
    // Passes on the time that has really accumulated, not a flat second. At 16 ms a frame, the
    // 60th frame brings the sum to 960, which is above 950; the updates get 960 and the count
    // starts again at 0.
    if ((_retainDelta += ms) > 950) updateOncePerSecond(std::exchange(_retainDelta, 0));
    // Set by onGameActive(). The sound stays muted while the lock screen still covers the game.
    if (_bgmToBePlayingActive && !Social::isScreenLocked()) {
        _bgmToBePlayingActive = false;
        SoundController::setMuteSound(false);
    }
    purchases().handlerXMOTradeMerchandiseBuySucceed();
    purchases().handlerXMOiOSPaidSucceed();
    purchases().updateEnterStore();
    battleResults().update();
}

// Updates that are needed only about once a second.
void GameManager::updateOncePerSecond(int32_t ms) {
    chatLimits().updateChatUIBlock(ms);
    ownedTanks().updateRemantSeconds();
    fuel().updateEnergyResume(ms);
    Implementor::updateObtainFriendList();
    serverNews().updateServerNotice();
    serverNews().updateServerBonus();
    lobbyMemory().updateServerSeasonlist();
    signCalendar().updateSign();
    gameSteps().update();
}

// Closes the front highlight when its countdown runs out, and queues the next one. The countdown
// is empty while nothing is due to close; with 100 ms left, a tick of 120 ms brings it to -20 and
// closes the window.
void GameManager::updateRemoveHL(int32_t ms) {
    if (!closeCountdown || (*closeCountdown -= ms) > 0) return;
    closeCountdown.reset();
    auto& highlights = views().hl_cache;
    if (highlights.empty()) return;
    // This reference keeps the display alive after it has left the queue, until removeHL() is
    // done.
    const Ref<RewardDisplay> shown = std::move(highlights.front());
    highlights.pop_front();
    shown->removeHL(false);
    // The next highlight is announced but stays at the front of the queue, because the countdown
    // that closes it will look for it there.
    if (highlights.empty()) return;
    notifications().unshiftNotification(
        {Notification::SHOW_HIGHTLIGHT, Notification::PRIORITY_TOP, highlights.front()});
}

// --- Back to the splash screen ---

void GameManager::back2Root() { instance() ? void(instance()->_isNeedBack2Root = true) : back2RootNew(); }

// Ends the session and returns to the splash screen. back2Root() calls this directly when there is
// no GameManager, so it must not rely on one; SignIn and the sessions are checked for null for the
// same reason.
void GameManager::back2RootNew() {
    SoundController::stopAll();
    Platform::hideFloatView();
    GameDataManager::cleanAllRequest();
    if (auto* login = SignIn::instance()) login->cancelLogin();
    closeConnections();
    RunningBattle::current().clearLesson();
    onPlayerLogoff();
    StateController::instance()->back2Root();
    LogReceiver::initLoadingStartTime();
    ControllerMaps::instance()->canDownLoad(false);
    LobbyMemory::bLumbrakeRandomName() = false;
}

// --- The background ---

void GameManager::addGameShowHideHandler() {
    Native::addActivesListeners({this, &GameManager::onGameActive}, {this, &GameManager::onGameDeActive});
}

void GameManager::removeGameShowHideHandler() {
    Native::removeActivesListeners({this, &GameManager::onGameActive}, {this, &GameManager::onGameDeActive});
}

bool GameManager::inBackground() const { return Presence::instance()->away; }
// Before the first activation the start value counts: at a clock of 2,000 this gives 92,000, far
// above the 3,000 that returnsSilently() compares with.
int64_t GameManager::activeMs() const { return rt().clock.ms() - Presence::instance()->activatedMs; }

void GameManager::onGameActive() {
    Presence::instance()->activatedMs = rt().clock.ms();
    const bool android = Configuration::isAndroidDevice();
    // `away` still holds what onGameDeActive() set, so this block runs only on a return from the
    // background. That is why the flag is cleared further down and not at the top.
    if (inBackground()) {
        ServerNotification::removeAllNotices();
        rt().loop.after(500, Callback<>(&Log::dispatchOnGameActiveEvent));
        if (android) {
            // The volumes are restored at once, but unmuting is left to update(), which waits for
            // the lock screen to go.
            _bgmToBePlayingActive = true;
            SoundController::restoreMuteFactors();
        }
    }
    if (android && !Configuration::isAndroidCN()) Terms::instance()->onResume();
    roles().reCheckAccountState();
    Presence::instance()->away = false;
    Platform::hideFloatView();
    Platform::showFloatView();
    Platform::setGamePaying(false);
    ServerNotification::setIsAppInForeground(true);
}

void GameManager::onGameDeActive() {
    Platform::hideFloatView();
    if (Configuration::isAndroidCN()) {
        purchases().onIAPing = false;
        IAPManager::instance()->clearCallback();
        IAP::clearCallbacks();
    }
    Connection& gamehall = sessions().gamehallSession;
    // Noted only if there was a usable connection that the system could close meanwhile.
    if (gamehall.isAvailable()) _isGameJustBackFromDeActive = true;
    // Marks the app as away and reads the former state in one step; a repeated call gets false.
    const bool wasActive = !std::exchange(Presence::instance()->away, true);
    if (Configuration::isAndroidDevice()) {
        _bgmToBePlayingActive = false;
        // Only the first time, because a second call would save the muted volumes.
        if (wasActive) SoundController::saveAndClearMuteFactors();
        SoundController::setMuteSound(true);
        ops::post(XMO_Ping());
    }
    // Local notifications are scheduled only after the sign-in has fetched all its information.
    if (!signIn().haveGetAllInformation()) return;
    // Old notices go first; in the other order this would remove those just scheduled.
    ServerNotification::removeAllNotices();
    LocalNotificationManager::instance()->pushLoaclNotification();
    ServerNotification::setIsAppInForeground(false);
}

// Returns true for 3 seconds after the app has come back from the background, or until a message arrives. The
// system closes the connections of an app in the background, and that is no reason to show an error.
bool GameManager::returnsSilently() const { return justBack() && activeMs() < 3000; }

// --- Failures ---

void GameManager::onGamehallNetError(const std::string& desc) {
    GameDataManager::cleanAllRequest();
    signIn().cancelLogin();
    sessions().gameplaySession.safeCloseConnection();
    SoundController::stopAll();
    Implementor::onHallLost();
    if (inBackground() || returnsSilently()) return back2Root();
    alertOnTop(IAPManager::networkErrorText(desc), &GameManager::back2Root);
}

// Losing only the battle's connection leaves the hall connected, so the dialog leads to
// onGameplayErrorOkClicked(), which can return to the lobby without a new sign-in.
void GameManager::onGameplayNetError(const std::string& desc) {
    SoundController::stopAll();
    returnsSilently() ? back2Root() : onGameloadNetError(desc);
}

void GameManager::onGameloadNetError(const std::string& desc) {
    alertOnTop(desc, {this, &GameManager::onGameplayErrorOkClicked});
}

void GameManager::onDateException(const std::string& desc) {
    // Closed before the dialog opens, so no further data comes in while it waits for the player.
    closeConnections();
    alertOnTop(desc.empty() ? "An error occurred while receiving data. Please click OK to reconnect!" : desc,
               &GameManager::back2Root);
}

void GameManager::onGameplayErrorOkClicked() {
    // Reads the state at the click, not at the time of the error, because it may have changed
    // while the dialog was open.
    switch (StateController::instance()->currentType()) {
        case StateType::GameplayState:
            return RunningBattle::current().finishGame(true, true);
        case StateType::GameplayLoaderState:
            // Must come before the wait, since it starts the loading of the pictures that the wait
            // is for.
            battleResults().signalPreloadLoading.execute();
            return views().createWaitingResource(&leaveBattleLoader);
        default:
            return back2Root();
    }
}

// An empty error shows nothing, and `func` is then not called either.
void ErrorHandling(const std::string& error, Callback<> func) {
    if (!error.empty()) alert(error, std::move(func));
}
