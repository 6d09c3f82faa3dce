#pragma once
#include <optional>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

class Json;

// Calls the SocialNetwork extension. Created on first use and never destroyed. Social checks isSupported()
// before each call.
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

    void forgetUserInfo();  // makes the main page request the user info again
    // Called about once a second; returns true when the user info has taken too long.
    bool userInfoTimedOut();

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
    // How many calls of userInfoTimedOut() are left until it returns true. Empty if the main page isn't
    // waiting for the user info.
    std::optional<int32_t> _countofTestVPN;
};
