#pragma once
#include <string>

#include "data/RoleInfo.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class Request;
struct XMO_IOS_Account_Info;
struct XMO_Login_Succeed;

// The signed-in role (the player's account on the game server), and its binding to an account of the
// platform's game service ("game center"). Binds the two, and switches to the role of that account or back to
// the device's own role.
class RoleManager : public OnDemand<RoleManager>, public Tracked {
public:
    RoleManager();
    static void createInstance();  // called before each sign-in
    static void clean();           // called at logoff

    static uint32_t currentRoleID() { return instance()->_currentRoleID; }  // 0 if nobody is signed in
    static bool isLogined() { return currentRoleID() != 0; }

    uint32_t accountID = 0;
    std::string currentGameCenterID, currentGameCenterNickName;  // the account bound to the role, or empty
    std::string localGameCenterID, localGameCenterNickname;      // the device's account, or empty
    // True once the platform has answered, even if the player isn't signed in there.
    bool isGameCenterAuthenticated = false;
    bool isLoadingCompleted = false;  // the lobby has been entered since the sign-in
    bool isAccountChecked = false;
    bool isOnLoginClicked = false;          // the player has pressed the button to bind
    RoleInfo originalRoleInfo, gCRoleInfo;  // the device's own role; the role of `localGameCenterID`
    uint32_t check_gc_account_count = 0;    // the number of roles bound to the device's account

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
    void checkGcAccountCount();  // requests check_gc_account_count
    void checkAccountState();    // called each time the lobby is entered, after setting isLoadingCompleted
    void reCheckAccountState();  // called when the app returns to the foreground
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
    void onCleaned(const std::string& account);  // called when the account's roles are unbound
    static void changeAccountOfChinaAndroid();

    // Raised when the account's role has arrived, or a binding has changed. The settings then show their
    // user-info tab.
    Signal<> signalAccountChanged{"RoleManager.signalAccountChanged"};

private:
    void onGameCenterRole(const XMO_IOS_Account_Info& info);
    void showBindFailed();
    void switchRole(const std::string& accountName);
    void onRoleSwitched(const XMO_Login_Succeed& reply);

    uint32_t _currentRoleID = 0;
    std::weak_ptr<Request> _query, _binding, _switch;  // pending requests
    uint32_t _lastRoleID = 0;                          // the role of the previous sign-in; kept at logoff
};

inline RoleManager& roles() { return *RoleManager::instance(); }
