/*
 * Runs the start of the game as a chain of steps, from fetching the content to entering the lobby.
 * startup() clears what an earlier run left behind and chooses the first step. In each frame
 * without a pause, update() calls next(), which returns the step to go to, or the current one to
 * wait. The path splits after the static data has loaded: PACKAGE_PLATFORM 0 goes straight to the
 * terms, while other packages pass through the store's login first. `_overTimer` and the success
 * of the download are checked at the end, just before the lobby.
 */
#include "app/SplashState.h"

#include "analytics/FlurryImp.h"
#include "analytics/FuseboxxImp.h"
#include "analytics/KochavaImp.h"
#include "content/LTOption.h"
#include "content/ResourceController.h"
#include "content/StaticDataMapping.h"
#include "content/SynchroRemoteData.h"
#include "content/UIImageNumber2D.h"
#include "content/packages/PackageController.h"
#include "engine/resource/ResourceLibrary.h"
#include "game/player/BattleResults.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/SignIn.h"
#include "game/requests/Request.h"
#include "game/store/IAPManager.h"
#include "net/Feature.h"
#include "net/SessionManager.h"
#include "platform/CheckAndroidPermission.h"
#include "platform/GameCenterIOS.h"
#include "platform/Platform.h"
#include "platform/ServerNotification.h"
#include "platform/Terms.h"
#include "platform/Tools.h"
#include "screens/kit/DialogUI.h"
#include "screens/kit/GamePlayLoadingUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "screens/kit/SplashLoadingUI.h"
#include "screens/kit/SplashUI.h"
#include "shell/AssetFile.h"
#include "shell/NotifyCenter.h"
#include "shell/QXUtility.h"
#include "shell/StateController.h"
#include "ui/core/UIWindow.h"
#include "world/MapInfoManager.h"
#include "world/TankInfoManager.h"

namespace {

SynchroRemoteData& content() { return *SynchroRemoteData::instance(); }

// Connected to a signal in loadingStaticData(). The check runs at each signal and not once at
// connection, so the second preload stops as soon as isOutOfGamestep() becomes true.
void preloadLoadingBackgrounds() {
    GamePlayLoadingUI::preloadResource();
    if (!GameStepManager::isOutOfGamestep()) GameRookieLoadingUI::preloadResource();
}

}  // namespace

void SplashState::enterStateHandler(const StateEvent& event) {
    SceneState::enterStateHandler(event);
    startup();
}

void SplashState::resetStateHandler(const StateEvent& event) {
    SceneState::resetStateHandler(event);
    startup();
}

void SplashState::leaveStateHandler(const StateEvent& event) {
    // hideSplash() uses `_splashui`, so it has to run before the reference is given up.
    hideSplash();
    std::exchange(_splashui, nullptr)->dispose();
    if (_backdrop) {
        _backdrop->dismiss();
        std::exchange(_backdrop, nullptr)->dispose();
    }
    SceneState::leaveStateHandler(event);
}

void SplashState::startup() {
    _state = STATE_INIT;
    assetFiles().clearAllTask();
    UIImageNumber2D::disposeAllImages();
    ResourceController::instance()->removeAllCache();
    StaticDataMapping::instance()->removeAll();
    uiWindow().removeAllChildren(true);
    uiWindow().setTouchable(true);
    loadnum = 0;
    // darken() does nothing while `_backdrop` is set, so a reference kept across a reset would
    // leave the new splash screen standing behind a dialog.
    _backdrop = nullptr;

    _splashui = make<SplashUI>();
    _splashui->display();

    // The preloads come after removeAllCache(), which would otherwise throw their files away
    // again.
    SplashLoadingUI::preloadResource();
    GamePlayLoadingUI::preloadResource();
    LTOption::init();
    SessionManager::createInstance();
    // Both controllers are created now, so that they are told about damaged files from the start.
    ControllerMaps::instance();
    ControllerTanks::instance();
    content().startSynchronization();
    // Android takes two extra steps first, which lead to the same download check.
    go(Configuration::isAndroidDevice() ? STATE_USER_AGREEMENT : STATE_CHECK_DOWNLOAD);
}

void SplashState::hideSplash() {
    // darken() or checkDownload() may have hidden the view already.
    if (_splashui->isDisplayed()) _splashui->dismiss();
}

void SplashState::update(double) {
    // Comes before the pause, because the return below would skip it while a dialog is open.
    if (!views().dialogViews().empty()) darken();
    if (mustPause()) return;
    // go() runs on a change alone, so a step that waits for many frames is logged once.
    if (const Step step = next(); step != _state) go(step);
}

// Replaces the publisher's white splash screen, which would look like a crash behind a dialog.
void SplashState::darken() {
    if (_backdrop || views().haveLoadingView()) return;
    hideSplash();
    _backdrop = make<SplashLoadingUI>(false);
    _backdrop->display();
}

void SplashState::go(Step step) {
    _state = step;
    Tools::instance()->nativeLogOut("SplashState::update _state:" + std::to_string(step));
}

// The returned values set the order, not the numbers in the enum: STATE_DOWNLOADED (5) leads to
// STATE_LOADING_STATIC_DATA (6), and that may go on to STATE_TERMS (1). The log shows these
// numbers.
SplashState::Step SplashState::next() {
    switch (_state) {
        case STATE_USER_AGREEMENT:
            GameCenterIOS::init();
            Platform::preCallNative();
            return STATE_CHECK_PERMISSION;
        case STATE_CHECK_PERMISSION:  // the game also starts without the permission
            CheckAndroidPermission::instance()->hasPermission();
            return STATE_CHECK_DOWNLOAD;
        case STATE_CHECK_DOWNLOAD:
            return checkDownload();
        case STATE_DOWNLOADING:
            return downloading();
        case STATE_DOWNLOADED:
            return downloaded();
        case STATE_LOADING_STATIC_DATA:
            return loadingStaticData();
        case STATE_SDKINIT_Delay:
            if (!Platform::InitSuccess()) return _state;
            // Cleared before the login starts, so that the next step waits for this login and does
            // not pass on an earlier success.
            Platform::setLoginSuccess(false);
            Platform::login();
            return STATE_LUMBRAKE_LOGIN;
        case STATE_LUMBRAKE_LOGIN:
            return Platform::LoginSuccess() ? STATE_TERMS : _state;
        case STATE_TERMS:
            if (Configuration::PACKAGE_PLATFORM() == 0) Terms::instance()->start();
            return STATE_TERMS_ALLOWENTERGAME;
        case STATE_TERMS_ALLOWENTERGAME:
            return allowEnterGame();
        case STATE_START_LOGIN:
            return startLogin();
        case STATE_PRELOAD_LOADING_UI:
            return preloadLoadingUI();
        case STATE_ACCOUNT_LOGIN:
            StateController::instance()->enter(StateType::ExhibitionState, LobbyEntry{.fromSplash = true});
            return _state;
        case STATE_INIT:
            break;
    }
    return _state;
}

// --- The content ---

SplashState::Step SplashState::checkDownload() {
    if (content().isCompleted()) {
        QXUtility::gc();
        return STATE_DOWNLOADED;
    }
    // Content that is already complete does not get this far, so the loading bar appears only when
    // there is something to fetch.
    if (content().totalTaskCount() == 0 || !ResourceLibrary::instance()->isCompleted()) return _state;
    hideSplash();
    views().createLoading(LoadingBackground::SplashLoadingUI, LoadingBar::DOWNLOAD_MODE);
    views().playLoadingBar(3);
    QXUtility::gc();
    return STATE_DOWNLOADING;
}

SplashState::Step SplashState::downloading() {
    if (content().isCompleted()) return STATE_DOWNLOADED;
    const uint32_t total = content().totalTaskCount();
    if (total == 0) {  // the download has restarted
        loadnum = 0;
        views().resetLoadingBar();
        return _state;
    }
    const uint32_t done = total - content().currentTaskCount();
    // The bar is given the growth since the last frame, not a position: with 200 tasks, 50 shown
    // and 60 done, it gets 100 * 10 / 200 = 5. The comparison also keeps the unsigned subtraction
    // from wrapping around if `done` has fallen.
    if (done > loadnum) views().playLoadingBar(100.0 * (done - loadnum) / total);
    loadnum = done;
    return _state;
}

SplashState::Step SplashState::downloaded() {
    StaticDataMapping::instance()->loadAll();
    if (views().haveLoadingView()) views().destoryLoading();
    // A point on the clock, not a countdown: at 10000 ms this becomes 13000. The minimum stay thus
    // counts from the end of the download, and the login steps run meanwhile.
    _overTimer = rt().clock.ms() + STAY_TIME;
    if (!_splashui->isDisplayed() && !_backdrop) _splashui->display();
    return STATE_LOADING_STATIC_DATA;
}

// --- The game around the player ---

SplashState::Step SplashState::loadingStaticData() {
    if (!StaticDataMapping::instance()->isComplete()) return _state;
    NotificationManager::createInstance();
    NotifyCenter::createInstance();
    GameManager::createInstance();
    battleResults().signalPreloadLoading.add(&preloadLoadingBackgrounds);
    IAPManager::initProducts();
    LTOption::initLanguage();
    LTOption::setLanguage();
    GameDataManager::cleanAllRequest();
    tankInfos().init();
    MapInfoManager::create();
    return Configuration::PACKAGE_PLATFORM() == 0 ? STATE_TERMS : startStore();
}

SplashState::Step SplashState::startStore() {
    if (Platform::useChannelLogoDelay()) {
        Platform::init();
        return STATE_SDKINIT_Delay;
    }
    // Read and then cleared, so that one request causes one switch.
    const bool switches = Platform::ToBeSwitch();
    Platform::setToBeSwitch(false);
    if (!switches) {
        Platform::init();  // also logs in
    } else if (Platform::haveSwitchAccount()) {
        // If the store cannot switch and the player is still logged in, no call is made and
        // STATE_LUMBRAKE_LOGIN passes at once.
        Platform::switchAccount();
    } else if (!Platform::LoginSuccess()) {
        Platform::haveLogout() ? Platform::logout() : Platform::login();
    }
    return STATE_LUMBRAKE_LOGIN;
}

// --- The game server ---

SplashState::Step SplashState::allowEnterGame() {
    // Other packages do not wait for the terms. The connection is requested once, because the step
    // changes in the same call.
    if (Configuration::PACKAGE_PLATFORM() == 0 && !Terms::instance()->allowEnterGame()) return _state;
    sessions().gamehallSession.connect(Configuration::serverAddress(), Configuration::serverPort());
    return STATE_START_LOGIN;
}

SplashState::Step SplashState::startLogin() {
    if (!Feature::isMacAddressKept()) alertOnTop("DEVICE_FULL_ACCOUNT");
    signIn().login();
    FuseboxxImp::init();
    FlurryImp::init();
    KochavaImp::init();
    if (ServerNotification::isSupported()) ServerNotification::removeAllNotices();
    return STATE_PRELOAD_LOADING_UI;
}

// The earlier steps go on when the content is completed, even if it has failed; success is checked
// here. After a failure the step stays the same, and the alert's callback leads back to the root.
SplashState::Step SplashState::preloadLoadingUI() {
    if (rt().clock.ms() <= _overTimer || !StaticDataMapping::instance()->isComplete() ||
        !ResourceLibrary::instance()->isCompleted())
        return _state;
    if (content().isSucceed()) return STATE_ACCOUNT_LOGIN;
    const char* failure = "NETWORK_ERROR_CONNECT_FAILED";
    Tools::instance()->nativeLogOut("STATE_PRELOAD_LOADING_UI " + std::string(failure));
    alertOnTop(failure, &GameManager::back2Root);
    return _state;
}
