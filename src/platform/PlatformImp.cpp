/*
 * Runs a store SDK from the data in a StoreEdition. Operations go out through call(); the answers
 * come back as a code and an info text in onCode(), and onStatus() passes them to the handler for
 * their Status. preCallNative() must run first because it installs that listener, and init()
 * returns at once without it. The handlers keep the sign-in state in bLoginSucess, open_id and the
 * secrets, and send the game back to the splash screen through startOver() when it has to sign in
 * anew.
 */
#include "platform/PlatformImp.h"

#include "game/requests/Request.h"
#include "net/messages/LoginMessages.h"
#include "platform/IAP.h"
#include "platform/Native.h"
#include "platform/Order.h"
#include "platform/Platform.h"
#include "platform/Tools.h"
#include "shell/Player.h"
#include "shell/ServiceKeys.h"
#include "ui/core/UIViewManager.h"

std::string PlatformImp::key(const std::string& name) const {
    return ServiceKeys::get(edition.lowerCaseFirm() + "." + name);
}

bool PlatformImp::call(const char* function, const Json::Array& arguments) {
    const bool works = rt().extensions.ask<StoreSdk>([&](StoreSdk& sdk) { sdk.call(function, arguments); },
                                                     edition.extensionName());
    if (!works) logLine("[Platform] the SDK call " + std::string(function) + " has failed");
    return works;
}

// A null member counts as present; only a missing one gives nullopt. Values other than text and
// null are written as JSON, so the number 42 becomes "42".
std::optional<std::string> PlatformImp::member(const Json& object, std::string_view name) {
    for (const auto& [key, value] : object.object()) {
        if (key == name) return value.isText() || value.isNull() ? value.text() : value.write();
    }
    return {};
}

// --- Start ---

void PlatformImp::preCallNative() {
    Tools::instance()->nativeLogOut(edition.firm + std::string("Imp preCallNative begin"));
    // Set even if the SDK isn't found. init() checks only this flag, so the failed call there can
    // still tell the player about a missing SDK.
    _lookedUp = true;
    const Callback<const std::string&, const std::string&> listener(this, &PlatformImp::onCode);
    _isSupport = rt().extensions.ask<StoreSdk>([&](StoreSdk& sdk) { sdk.onStatus = listener; },
                                               edition.extensionName());
}

// The splash screen waits for the sign-in, so the player must be told about anything that prevents it.
void PlatformImp::offerRetry(const char* key, Callback<> retry) { alertOnTop(key, std::move(retry)); }

void PlatformImp::init() {
    Tools::instance()->nativeLogOut(edition.firm + std::string("Imp preCallNative init"));
    if (!_lookedUp) return;  // called too early, by the publisher's splash screen
    bLoginSucess = false;    // otherwise the game would continue with the previous account
    // Armed by each init() and used up by the first Init answer, so a repeated answer doesn't
    // start a second sign-in.
    _auto_login = edition.switches & StoreEdition::AutoLogin;
    if (!call(edition.init)) return offerRetry("STORE_SDK_UNAVAILABLE", &PlatformImp::startOver);
    // The new limit is started before the old one is cancelled, and _initLimit then holds the new
    // id. A second init() within the 30 seconds thus leaves one limit running, not two.
    rt().loop.cancel(std::exchange(_initLimit, rt().loop.after(InitMs, Callback<>(this, [] {
                                                                   offerRetry("STORE_SDK_UNAVAILABLE",
                                                                              &PlatformImp::startOver);
                                                               }))));
}

void PlatformImp::onCode(const std::string& code, const std::string& info) {
    // An answer with an unknown code also ends the wait, because it shows that the SDK responds.
    rt().loop.cancel(std::exchange(_initLimit, 0));
    for (const auto& [known, status] : edition.statuses) {
        if (code == known) return onStatus(status, info);
    }
}

void PlatformImp::onStatus(Status status, const std::string& info) {
    const Json answer = Json::parse(info).value_or(Json());
    switch (status) {
        case Status::Init:
            bInitSucess = true;
            bLoginSucess = false;
            if (std::exchange(_auto_login, false)) login();
            return;
        case Status::Login:
            return onLoginCallBack(answer);
        case Status::Logout:
            return onLogoutCallBack();
        case Status::Pay:
            return onPayCallBack();
        case Status::Exit:
            return Native::ExitGame();
        case Status::Addiction:  // ignores damaged answers; the next visit to the lobby asks again
            return answer.isObject() ? addictionQueryCallBack(answer) : void();
        // Statuses such as RealName and Update end here unless a subclass overrides onStatus().
        default:
            return;
    }
}

// --- The account ---

void PlatformImp::login() {
    if (!call(edition.login)) offerRetry("STORE_SDK_LOGIN_FAILED", {this, &PlatformImp::login});
}

// With a role id the player is already in the game: a damaged answer or an errno of 1 or 5 is then
// ignored, and errno 0 means a switched account, so changeAccount() follows. Without a role id,
// errno 0 just stores the account. The order of the tests matters: an error_code of 0 wins over an
// errno of 1 or 5, but not over -1 or 0.
void PlatformImp::onLoginCallBack(const Json& answer) {
    const Json& error = answer["errno"];
    Tools::instance()->nativeLogOut("PlatformImp::onLoginCallBack errno:" +
                                    (error.isNumber() ? error.write() : ""));
    if (!answer.isObject()) {
        if (!Player::current().roleId()) offerRetry("STORE_SDK_LOGIN_FAILED", {this, &PlatformImp::login});
    } else if (is(error, -1)) {
        login();
    } else if (is(error, 0)) {
        bLoginSucess = true;
        takeAccount(answer["data"]);
        if (!Player::current().roleId()) return;
        changeAccount();
    } else if (is(answer["error_code"], 0)) {
        bLoginSucess = true;
        open_id = answer["data"]["open_id"].text();
        // The open_id also serves as the session id for this form of answer.
        session_id.emplace(open_id);
    } else if (is(error, 5) || is(error, 1)) {
        if (Player::current().roleId()) return;
        bLoginSucess = false;
        login();
    } else {
        initFunc();
    }
}

// A missing member leaves the earlier value in place. The member `code` is kept as the access
// token.
void PlatformImp::takeAccount(const Json& data) {
    if (member(data, "open_id")) open_id = data["open_id"].text();
    if (member(data, "session_id")) session_id.emplace(data["session_id"].text());
    if (const auto code = member(data, "code")) access_token.emplace(*code);
    requestUrl = member(data, "requestUrl").value_or(requestUrl);
    deviceId = member(data, "deviceId").value_or(deviceId);
}

std::string PlatformImp::getAccountInfo() const {
    if (edition.accountInfo) return edition.accountInfo(*this);
    return Json(Json::Object{{"open_id", open_id}, {"session_id", session_id->reveal()}}).write();
}

void PlatformImp::startOver() { Platform::events().signalStartOver.execute(); }

// The flag is already set when signalStartOver fires, so its listeners can see that a switch is
// wanted. onLogoutCallBack() leaves the flag as it is.
void PlatformImp::changeAccount() {
    Platform::events().signalAccountChanged.execute();
    bToBeSwitch = true;
    startOver();
}

void PlatformImp::logOut() {
    if (!edition.logOut.function) return;
    bLoginSucess = false;
    if (!call(edition.logOut)) offerRetry("STORE_SDK_UNAVAILABLE", &PlatformImp::startOver);
}

void PlatformImp::switchAccount() {
    open_id.clear();
    if (!edition.switchAccount.function) return;
    bLoginSucess = false;
    if (!call(edition.switchAccount)) offerRetry("STORE_SDK_UNAVAILABLE", &PlatformImp::startOver);
}

void PlatformImp::onLogoutCallBack() {
    bLoginSucess = false;
    hideFloatView();
    startOver();
}

void PlatformImp::quit() {
    bLoginSucess = false;
    // The result is ignored. The game ends when the SDK answers with Status::Exit.
    call(edition.quit);
}

// --- Payments ---

void PlatformImp::pay(const Order& order) { openPayment(order.code, edition.pay.arguments(*this, order)); }

void PlatformImp::openPayment(const std::string& code, const Json::Array& arguments) {
    // Returning here keeps the signal and bGamePaying untouched, since no payment screen has
    // opened.
    if (!call(edition.pay.function, arguments)) return IAP::fail("STORE_MERCHANDISE_ALERT");
    IAP::state().signalFirmPaymentOpened.execute(code);
    // True only for editions with PayStopsDrawing, and then until onPayCallBack() clears it.
    bGamePaying = edition.switches & StoreEdition::PayStopsDrawing;
}

// Called when the SDK's payment screen has closed. The SDK doesn't report whether the player has paid.
void PlatformImp::onPayCallBack() {
    IAP::state().signalFirmPaymentClosed.execute();
    IAP::clearCallbacks();
    bGamePaying = false;
}

// --- Minors ---

void PlatformImp::addictionQueryCallBack(const Json& answer) {
    // With errno 0, status 0 reports a Minor and any other status an Adult. With errno 3 and
    // status 0 the report is Unregistered, yet bUnderage is set, so the time limit applies too.
    // With errno 3 and status 1, or no status, the game closes after the alert.
    const bool known = is(answer["errno"], 0), noAdult = is(answer["status"], 0);
    if (known || noAdult) {
        bUnderage = noAdult;
        return report(!known ? Unregistered : noAdult ? Minor : Adult);
    }
    const char* refusal = "指挥官，由于您的实名认证失败，无法继续游戏。";
    alert(refusal, &Native::ExitGame);
}

void PlatformImp::report(uint32_t player_status, uint32_t online_time) {
    if (!Player::current().roleId()) return;
    ops::post(XMO_Anti_Addiction({.player_status = player_status, .online_time = online_time}));
}

void PlatformImp::onAntiAddiction(const XMO_Anti_Addiction& verdict) {
    // Only minors are affected, and the check for an open dialog keeps repeated verdicts from
    // stacking alerts.
    if (!bUnderage || verdict.anti_status != 1 || views().haveThisDialog(_overTime.get())) return;
    const char* key = "ANTI_ADDICTION_OVER_TIME_LIMIT";
    _overTime = views().createDialog(key, DialogModes::ALERT_MODE, "", key, {.callback1 = &Platform::quit});
}
