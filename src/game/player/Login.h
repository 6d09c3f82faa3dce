#pragma once
#include "runtime/base/Callback.h"

class Connection;
struct XMO_Interface;
struct XMO_Login_Failed;
struct XMO_Login_Info;
struct XMO_Login_Succeed;

// One attempt to sign in. Connects if necessary, and follows the gateway's redirection to a game server. If
// the connection fails, no callback is called, since the session reports it. The destructor cancels the
// attempt.
class Login : public Tracked {
public:
    Login(Callback<const XMO_Login_Succeed&> succeeded, Callback<const XMO_Login_Failed&> failed);

private:
    void onConnected(Connection& connection);
    void onMessage(Connection& connection, const Ref<XMO_Interface>& message);
    void redirect(Connection& connection, const XMO_Login_Info& gate);

    int _redirects = 0;
    const Callback<const XMO_Login_Succeed&> _succeeded;
    const Callback<const XMO_Login_Failed&> _failed;
};
