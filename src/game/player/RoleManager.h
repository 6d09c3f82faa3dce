#pragma once
#include <string>

#include "data/RoleInfo.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class Request;
struct XMO_IOS_Account_Info;
struct XMO_Login_Succeed;

// Who is signed in, and how that role stands to the account of the platform's game service ("game center"):
// binds the two, and switches to the account's role or back to the device's own.
class RoleManager : public OnDemand<RoleManager>, public Tracked {
public:
    RoleManager();
    static void createInstance();  // before each sign-in
    static void clean();           // at the logoff

    static uint32_t currentRoleID() { return instance()->_currentRoleID; }  // 0: nobody
    static bool isLogined() { return currentRoleID() != 0; }

    uint32_t accountID = 0;
    std::string currentGameCenterID, currentGameCenterNickName;  // bound to the role; empty when none is
    std::string localGameCenterID, localGameCenterNickname;  // signed in on the device; empty when none is
    bool isGameCenterAuthenticated = false;                  // the platform has answered, either way
    bool isLoadingCompleted = false;                         // the lobby has been entered since the sign-in
    bool isAccountChecked = false;
    bool isOnLoginClicked = false;          // the player has asked for the binding
    RoleInfo originalRoleInfo, gCRoleInfo;  // the device's own role, and that of the device's account
    uint32_t check_gc_account_count = 0;    // roles bound to the device's account

    bool hasGameCenterAccount() const { return !currentGameCenterID.empty(); }
    bool canCleanGC() const { return !localGameCenterID.empty() && check_gc_account_count > 0; }
    bool hasOriginalRoleInfo() const;
    bool hasGCRoleInfo() const { return gCRoleInfo.roleID != 0 && gCRoleInfo.roleID != _currentRoleID; }
    bool canShowLogin() const;

    void onPlayerLogin(const std::string& gameCenterID, uint32_t roleID, const std::string& nickname,
                       uint32_t account);
    void onGameCenterLogined(const std::string& id, const std::string& alias);
    void onGameCenterCancel();
    void onGameCenterLogOut();
    void checkGcAccountCount();  // asks for check_gc_account_count
    void checkAccountState();    // each time the lobby is entered, once isLoadingCompleted is set
    void reCheckAccountState();  // when the application comes back
    static void showNeedBindGC();

    void bindGC();
    void showBindGC();
    static void showLoginGooglePlay();
    void readGC();
    void changeAccount(bool backToRoot = true);
    void changeRole() { switchRole(localGameCenterID); }
    void loadOriginalRole() { switchRole({}); }
    void showLoadOriginalRole();
    void showCleanGC();
    void cleanGC();
    void onCleaned(const std::string& account);  // the hall has unbound all its roles
    static void changeAccountOfChinaAndroid();

    // The settings show their user-info tab: the account's role has come, or the binding is done.
    Signal<> signalAccountChanged{"RoleManager.signalAccountChanged"};

private:
    void onGameCenterRole(const XMO_IOS_Account_Info& info);
    void showBindFailed();
    void switchRole(const std::string& accountName);
    void onRoleSwitched(const XMO_Login_Succeed& reply);

    uint32_t _currentRoleID = 0;
    std::weak_ptr<Request> _query, _binding, _switch;  // while they wait
    uint32_t _lastRoleID = 0;                          // of the sign-in before; the logoff keeps it
};

inline RoleManager& roles() { return *RoleManager::instance(); }
