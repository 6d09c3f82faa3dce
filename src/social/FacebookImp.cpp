#include "social/FacebookImp.h"

#include "analytics/Trackers.h"
#include "data/PlayerCodes.h"
#include "runtime/system/PhoneExtensions.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "shell/ServiceKeys.h"
#include "shell/StoreAddress.h"
#include "social/Implementor.h"
#include "social/SocialBonuses.h"
#include "ui/core/UIViewManager.h"

namespace {

template <class Question>
auto ask(const Question& question) {
    return rt().extensions.ask<SocialNetwork>(question);
}

bool isLogin() { return ask(&SocialNetwork::isLogin); }

Implementor& layer() { return *Implementor::instance(); }

std::string getImageURL() {
    return ServiceKeys::get("social.image_host", Configuration::resourceServer()) + "/facebook/Icon-72.png";
}

// Wraps a callback so that it is ignored between two sessions, since the network may answer at any time.
template <class... Args, class Function>
Callback<Args...> whilePlaying(FacebookImp* self, Function function) {
    return {self, [self, function](Args... args) {
                if (SocialBonuses::instance()) std::invoke(function, self, args...);
            }};
}

template <class Function>
SocialNetwork::Done whenDone(FacebookImp* self, Function function) {
    return whilePlaying<bool, bool, const std::string&>(
        self, [function](FacebookImp*, bool success, bool cancelled, const std::string&) {
            function(success, cancelled);
        });
}

}  // namespace

FacebookImp::FacebookImp() {
    if (Configuration::SOCIAL_TYPE() != num(SOCIAL_SDK_TYPE::FACEBOOK)) return;
    _isSupported = ask([](SocialNetwork& network) { network.init(ServiceKeys::get("social.app_id")); });
}

// --- Signing in and out ---

void FacebookImp::login() {
    ask([this](SocialNetwork& network) {
        network.logout();
        network.login({"user_friends", "user_likes"},
                      whenDone(this, [this](bool, bool) { loginCallback(); }));
    });
}

// Only the token shows whether the sign-in succeeded. So a sign-in that the player cancelled counts as
// failed.
void FacebookImp::loginCallback() {
    if (isLogin()) {
        layer().hideSignInOffer();
        return getUserInfo(&FacebookImp::getUserInfo_callback);
    }
    layer().offerOnlySignIn();
    views().createDialog("DIALOG_GOOGLE_LOGIN_FAILED", DialogModes::ALERT_MODE, "",
                         "DIALOG_FACEBOOK_LOGIN_FAILED");
}

void FacebookImp::logout() {
    ask(&SocialNetwork::logout);
    forgetUserInfo();
    Implementor::checkBonus();
    socialBonuses().onFacebookLogout();
    layer().offerOnlySignIn();
}

// --- The account ---

// Errors are JSON objects too, so only an answer with an id is an account.
std::optional<FacebookImp::Account> FacebookImp::Account::of(const Json& answer) {
    if (answer["id"].text().empty()) return std::nullopt;
    return Account{answer["id"].text(), answer["name"].text()};
}

void FacebookImp::onEnterMainUI() {
    if (!isLogin()) return refreshLoginButton(std::nullopt);
    if (_MyInfo) return refreshLoginButton(_MyInfo);
    _countofTestVPN = USER_INFO_PASSES;
    getUserInfo(&FacebookImp::onUserInfoForMainUI);
}

// An answer that arrives after the sign-out must not sign the player in again.
void FacebookImp::getUserInfo(void (FacebookImp::*answered)(const Json&)) {
    const auto take = [answered](FacebookImp* self, const Json& answer) {
        if (isLogin()) (self->*answered)(answer);
    };
    ask([&](SocialNetwork& network) { network.get("me", {}, whilePlaying<const Json&>(this, take)); });
}

void FacebookImp::getUserInfo_callback(const Json& answer) {
    _MyInfo = Account::of(answer);
    if (!_MyInfo) return layer().showSignInOffer();
    socialBonuses().onFacebookLogined(_MyInfo->id, _MyInfo->name);
    Trackers::logFacebookLogin();
    getFriends();
}

void FacebookImp::onUserInfoForMainUI(const Json& answer) {
    if (!answer.isNull()) _countofTestVPN.reset();
    refreshLoginButton(Account::of(answer));
}

void FacebookImp::refreshLoginButton(std::optional<Account> account) {
    if (account) {
        if (!_MyInfo) _MyInfo = account;
        SocialBonuses::onFacebookGetUserInfo(account->id, account->name);
        if (!Implementor::isServerInSync()) {
            socialBonuses().onFacebookLogined(account->id, account->name);
            Trackers::logFacebookLogin();
            getFriends();
        }
        layer().hideSignInOffer();
    } else {
        layer().showSignInOffer();
    }
    Implementor::checkBonus();
}

void FacebookImp::forgetUserInfo() {
    _MyInfo.reset();
    _countofTestVPN.reset();
}

bool FacebookImp::userInfoTimedOut() {
    if (!_countofTestVPN || --*_countofTestVPN > 0) return false;
    _countofTestVPN.reset();
    return true;
}

// --- Friends ---

void FacebookImp::getFriends() {
    const auto& limits = Configuration::serverSetting.facebook.friend_list;
    const bool absent = !limits.allow_commit && !limits.limit_per_commit && !limits.limit_total_commit;
    if (absent) return;
    Json parameters;
    parameters.set("limit", std::to_string(limits.limit_total_commit));
    ask([&](SocialNetwork& network) {
        network.get("me/friends", parameters,
                    whilePlaying<const Json&>(this, &FacebookImp::getFriends_callback));
    });
}

// Returns true for the network's error codes for a missing permission.
static bool isRefusal(const Json& error) {
    const double code = error["code"].toNumber();
    return code == 10 || (code >= 200 && code < 300);
}

// If the request fails, the game server keeps its old list of friends, and the main page repeats the request
// later. If the player has refused access to the friends, the page repeats it only in the next session.
void FacebookImp::getFriends_callback(const Json& answer) {
    if (!isLogin()) return;
    if (isRefusal(answer["error"])) Implementor::onFriendsRefused();
    if (!answer["data"].isArray()) return;
    std::vector<std::string> ids;
    for (const Json& entry : answer["data"].array()) {
        if (const auto account = Account::of(entry)) ids.push_back(account->id);
    }
    Implementor::commitFriendListToGameServer(ids);
}

// The id comes from the game server, so it is escaped to stay a single path segment.
std::string FacebookImp::pictureOf(const std::string& socialId) {
    constexpr const char* Hex = "0123456789ABCDEF";
    std::string address = "https://graph.brakmoor.example/";
    for (const unsigned char c : socialId) {
        if ((c < 128 && std::isalnum(c)) || c == '-' || c == '_')
            address += char(c);
        else
            address += {'%', Hex[c / 16], Hex[c % 16]};
    }
    return address + "/picture";
}

// --- Posts, invitations and the game's page ---

void FacebookImp::post(const std::string& title, const std::string& description, Callback<> posted) {
    if (!isLogin()) return login();
    const auto done = whenDone(this, [posted](bool success, bool cancelled) {
        if (!success) return;
        Trackers::logFacebookPost(cancelled);
        if (!cancelled) posted();
    });
    ask([&](SocialNetwork& network) {
        network.share(description, title, getImageURL(), StoreAddress::update_address(), done);
    });
}

void FacebookImp::inviteFriend() {
    if (!isLogin()) return login();
    ask([&](SocialNetwork& network) {
        network.invite(StoreAddress::update_address(), getImageURL(),
                       whilePlaying<const Json&>(this, &FacebookImp::inviteFriend_callback));
    });
}

void FacebookImp::inviteFriend_callback(const Json& result) {
    const bool android = Configuration::isAndroidDevice();
    if (android && (result.text() == "CANCELLED" || result.text() == "ERROR"))
        return Trackers::logFacebookInvited(true);
    if (android ? result.text().empty() : !result["didComplete"].boolean()) return;
    socialBonuses().onFacebookInvited();
    Trackers::logFacebookInvited();
}

void FacebookImp::openPage() {
    SocialBonuses::onFacebookPageOpened();
    rt().app.activate.add(this, &FacebookImp::checkPageLiked);
    rt().app.openUrl(ServiceKeys::get("social.page", "http://social.brakmoor.example/brakmoor?ref=profile"));
}

// Any visit to the page counts as a like, without asking the network.
void FacebookImp::checkPageLiked() {
    rt().app.activate.remove(this, &FacebookImp::checkPageLiked);
    if (!SocialBonuses::instance()) return;
    SocialBonuses::claimBonuses();
    Trackers::logFacebookLikePage();
}
