#include "game/player/SignIn.h"

#include "analytics/FlurryImp.h"
#include "analytics/FuseboxxImp.h"
#include "content/LT.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/Login.h"
#include "game/player/RoleManager.h"
#include "game/player/Rooms.h"
#include "game/requests/GameDataManager.h"
#include "game/store/ExchangeManager.h"
#include "net/Feature.h"
#include "net/SessionManager.h"
#include "net/messages/LoginMessages.h"
#include "platform/GameCenterIOS.h"
#include "platform/IAP.h"
#include "platform/ServerNotification.h"
#include "runtime/base/Strings.h"
#include "shell/LocalData.h"

namespace {

constexpr int SeasonTopListRow = 5;

constexpr uint32_t bit(int row) { return 1u << (row - 1); }

}  // namespace

void SignIn::login() {
    _answeredRows = 0;
    if (hub().activeMs() <= 3000) loginByActive = true;
    if (RoleManager::isLogined()) return onLogin();
    if (_login) return;
    _login = make<Login>(
        Callback<const XMO_Login_Succeed&>(&hub(), [this](const auto& reply) { onLoginSucceed(reply); }),
        Callback<const XMO_Login_Failed&>(&hub(), [this](const auto& refusal) { onLoginFailed(refusal); }));
}

void SignIn::onLoginSucceed(const XMO_Login_Succeed& reply) {
    _login = nullptr;
    GameStepManager::instance()->setCurrentStepName(reply.new_status);
    RoleManager::instance()->onPlayerLogin(reply.account_name, reply.role_id, reply.account_nickname,
                                           reply.account_id);
    if (reply.is_first_login) {
        FlurryImp::logRoleCreated();
        FuseboxxImp::logRoleCreated();
    }
    GameCenterIOS::afterGameHallLogin();
    IAP::onSignedIn();
    ServerNotification::init();
    ServerNotification::sendNotificationToken();
    onLogin();
    ExchangeManager::instance()->getExchangeAllData();
    loginByActive = false;
}

void SignIn::onLoginFailed(const XMO_Login_Failed& refusal) {
    _login = nullptr;
    loginByActive = false;
    // A hall that hangs up after its refusal would hide it behind the notice of a lost line.
    SessionManager::instance()->gamehallSession.safeCloseConnection();
    const std::string& key = refusal.failed_description;
    GameDataManager::errorHandling(
        key == "LOGIN_FAILED_GATEWAY_ESTIMATION" ? replaceFirst(LTString(key), "#{time}", refusal.time) : key,
        true);
}

void SignIn::onLogin() {
    getPlayerInformation();
    GameStepManager::instance()->joinFirstBattle();
    hub().loadLastViewMessages();
}

void SignIn::getPlayerInformation() {
    for (int row = 1; row <= Rooms::START_UP_ROWS; ++row)
        Rooms::instance()->ask(row, {&hub(), [this, row] { _answeredRows |= bit(row); }});
}

bool SignIn::isAllInfomationFinish() const { return _answeredRows == bit(Rooms::START_UP_ROWS + 1) - 1; }

bool SignIn::haveGetAllInformation() const {
    const GameManager& game = hub();
    return game.xAttributeInfo() && hasOfflineMessags && game.dayCount &&
           _answeredRows & bit(SeasonTopListRow) && game.energyPrice;
}

std::string SignIn::installkey() {
    std::string key = LocalData::loadString(LocalData::INSTALL_KEY);
    if (key.empty()) {
        key = Feature::getAccountNumber() + "_" + numberText(static_cast<double>(rt().clock.wallMs()) / 1000);
        LocalData::saveString(LocalData::INSTALL_KEY, key);
    }
    return key;
}
