#pragma once
#include <optional>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

class Json;

// Calls the social network's extension. Created on first use and never destroyed; Social calls it only if it
// is supported.
class FacebookImp : public OnDemand<FacebookImp>, public Tracked {
public:
    FacebookImp();
    bool isSupported() const { return _isSupported; }

    void onEnterMainUI();
    void login();
    void logout();
    void post(const std::string& title, const std::string& description, Callback<> posted);
    void inviteFriend();
    void openPage();
    static std::string pictureOf(const std::string& socialId);

    void forgetUserInfo();    // the main page requests it again
    bool userInfoTimedOut();  // called about once a second; true once the user info has taken too long

private:
    struct Account {
        std::string id, name;
        static std::optional<Account> of(const Json& answer);
    };
    static constexpr int32_t USER_INFO_PASSES = 60;

    void loginCallback();
    void getUserInfo(void (FacebookImp::*answered)(const Json&));
    void getUserInfo_callback(const Json& answer);
    void onUserInfoForMainUI(const Json& answer);
    void refreshLoginButton(std::optional<Account> account);
    void getFriends();
    void getFriends_callback(const Json& answer);
    void inviteFriend_callback(const Json& result);
    void checkPageLiked();

    bool _isSupported = false;
    std::optional<Account> _MyInfo;
    // Calls of userInfoTimedOut() left while the main page waits for the user info.
    std::optional<int32_t> _countofTestVPN;
};
