#pragma once
#include <optional>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

class Json;

// Speaks to the network's extension. Made on first use, for the whole run; Social calls it only when it is
// supported.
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

    void forgetUserInfo();   // the main page asks for it anew
    bool givesUpUserInfo();  // about once a second; true when it has been waited for too long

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
    std::optional<int32_t> _countofTestVPN;  // passes left while the main page waits for the user info
};
