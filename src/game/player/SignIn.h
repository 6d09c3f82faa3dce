#pragma once
#include <string>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

class Login;
struct XMO_Login_Failed;
struct XMO_Login_Succeed;

// Signs the player in, and then requests all data that the lobby needs.
class SignIn : public Single<SignIn>, public Tracked {
public:
    void login();
    void cancelLogin() { _login.reset(); }
    bool isAllInfomationFinish() const;  // every start-up request has been answered
    bool haveGetAllInformation() const;

    static std::string installkey();
    bool loginByActive = false;  // this sign-in follows a return from the background
    bool hasOfflineMessags = false;

private:
    void onLoginSucceed(const XMO_Login_Succeed& reply);
    void onLoginFailed(const XMO_Login_Failed& refusal);
    void onLogin();
    void getPlayerInformation();

    Ref<Login> _login;
    uint32_t _answered = 0;  // a bit for each start-up request that has been answered
};

inline SignIn& signIn() { return *SignIn::instance(); }
