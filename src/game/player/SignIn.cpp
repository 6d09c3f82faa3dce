/*
 * Runs the sign-in and the start-up requests that follow it. login() creates a Login object, whose
 * presence marks an attempt in progress, and its two callbacks lead to the success or failure
 * path. Success sets up the role and the platform services, then onLogin() asks for the lobby's
 * data. Each answer sets one bit in a mask, from which the two query functions tell how far the
 * start has come.
 */
#include "game/player/SignIn.h"

#include "analytics/Trackers.h"
#include "content/LT.h"
#include "data/PlayerCodes.h"
#include "game/player/ChatLimits.h"
#include "game/player/FeatureRegistry.h"
#include "game/player/Fuel.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/Login.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/player/SignCalendar.h"
#include "game/requests/Request.h"
#include "game/store/ExchangeManager.h"
#include "net/Feature.h"
#include "net/SessionManager.h"
#include "net/messages/LoginMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/IAP.h"
#include "platform/ServerNotification.h"
#include "runtime/base/Strings.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/Player.h"

namespace {

constexpr uint32_t bit(StartUp request) { return 1u << static_cast<int>(request); }

// Returns the function that tries to sign in again after a refusal. If the app store's own sign-in comes
// before the game's, the next attempt must begin at the splash screen.
Callback<> nextTry(const std::string& key) {
    // A player who is already signed in elsewhere starts again from the splash screen only on
    // Android CN. For other refusals the package platform decides.
    const bool fromTheStart = key == "SERVER_ERROR_ALREADY_LOGINED"
                                  ? Configuration::isAndroidCN()
                                  : Configuration::PACKAGE_PLATFORM() == PLATFORM_SDK_TYPE::PF_SORVATH;
    if (fromTheStart) return &GameManager::back2Root;
    return {&signIn(), &SignIn::login};
}

}  // namespace

void SignIn::login() {
    // Forgets earlier answers, because a player who is still signed in goes straight to onLogin(),
    // where all the data is requested again.
    _answered = 0;
    if (Player::current().activeMs() <= 3000) loginByActive = true;
    if (RoleManager::isLogined()) return onLogin();
    // An attempt is in progress, and its callbacks will finish the work.
    if (_login) return;
    _login = make<Login>(
        Callback<const XMO_Login_Succeed&>(this, [this](const auto& reply) { onLoginSucceed(reply); }),
        Callback<const XMO_Login_Failed&>(this, [this](const auto& refusal) { onLoginFailed(refusal); }));
}

void SignIn::onLoginSucceed(const XMO_Login_Succeed& reply) {
    _login = nullptr;
    gameSteps().setCurrentStepName(reply.new_status);
    roles().onPlayerLogin(reply.account_name, reply.role_id, reply.account_nickname, reply.account_id);
    if (reply.is_first_login) Trackers::logRoleCreated();
    GameCenterIOS::afterGameHallLogin();
    IAP::onSignedIn();
    ServerNotification::init();
    ServerNotification::sendNotificationToken();
    onLogin();
    ExchangeManager::instance()->getExchangeAllData();
    // Cleared last, so that the steps above can still tell a return from the background from a
    // normal start.
    loginByActive = false;
}

void SignIn::onLoginFailed(const XMO_Login_Failed& refusal) {
    _login = nullptr;
    loginByActive = false;
    // Closes the connection before the game server does. Otherwise the dialog about the lost connection would
    // hide the one about the refusal.
    sessions().gamehallSession.safeCloseConnection();
    const std::string key =
        refusal.failed_description.empty() ? "SERVER_ERROR_REFUSED" : refusal.failed_description;
    // An outdated client gets no retry, since signing in again with it would be refused again.
    if (key == ops::OUTDATED) return GameDataManager::errorHandling(key);
    // Only this key needs its text here, to fill in the waiting time. Other keys are passed on as
    // they are.
    ErrorHandling(
        key == "LOGIN_FAILED_GATEWAY_ESTIMATION" ? replaceFirst(LTString(key), "#{time}", refusal.time) : key,
        nextTry(key));
}

void SignIn::onLogin() {
    getPlayerInformation();
    gameSteps().joinFirstBattle();
    chatLimits().loadLastViewMessages();
}

void SignIn::getPlayerInformation() {
    for (int i = 0; i < static_cast<int>(StartUp::Count); ++i) {
        const StartUp request{i};
        // Each callback captures its own request, so answers may arrive in any order, and a
        // repeated answer sets the same bit again.
        FeatureRegistry::instance()->ask(request, {this, [this, request] { _answered |= bit(request); }});
    }
}

// One less than the bit after the last request is a mask of all requests: with a Count of 5, 32 -
// 1 = 31. Count must stay below 32 for the shift to be valid.
bool SignIn::isAllInfomationFinish() const { return _answered == bit(StartUp::Count) - 1; }

bool SignIn::haveGetAllInformation() const {
    // Tests for the data itself instead of waiting for every answer. dayCount is an optional, so
    // zero signed days still count as received.
    return me().xAttributeInfo() && hasOfflineMessags && signCalendar().dayCount &&
           _answered & bit(StartUp::SeasonTopList) && fuel().energyPrice;
}

std::string SignIn::installkey() {
    std::string key = LocalData::loadString(LocalData::INSTALL_KEY);
    if (key.empty()) {
        // Built from the account number and the current time in seconds at the first call, then
        // saved. Later calls return the saved key, even if the account has changed.
        key = Feature::getAccountNumber() + "_" + numberText(static_cast<double>(rt().clock.wallMs()) / 1000);
        LocalData::saveString(LocalData::INSTALL_KEY, key);
    }
    return key;
}
