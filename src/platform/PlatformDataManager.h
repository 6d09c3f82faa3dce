#pragma once
#include <optional>
#include <string>
#include <vector>

#include "runtime/base/Ref.h"
#include "runtime/system/Secrets.h"
#include "shell/Single.h"

struct XMO_Get_Combat_Result;
struct XMO_Login_Succeed;
struct XMO_Pay_Get_Born_Sec_Response;

// Tells a store firm's SDK about the role, in the form that its edition asks for.
class PlatformDataManager : public Single<PlatformDataManager>, public Tracked {
public:
    // The store's account as the game hall has named it at the last sign-in. It outlives the manager.
    struct Account : OnDemand<Account> {
        std::optional<Secret> _NemmertAccessToken{std::in_place};  // never empty
        std::string _NemmertAccountID, _NemmertAccountName;
    };
    static const Account& account() { return *Account::instance(); }

    PlatformDataManager();
    void update();
    void uploadUserInfo(std::string_view type);  // of NEMMERT_UPLOAD_USERINFO_TYPE

    void onLogin(const XMO_Login_Succeed& reply);
    void onCombat(const XMO_Get_Combat_Result& reply);
    void onBornSec(const XMO_Pay_Get_Born_Sec_Response& reply);

private:
    void onGameEnd();
    void updateUploadInfo();
    void updateSubmitExendData();

    uint32_t combat = 0, born_sec = 0;
    bool needSubmitExtendData = false;
    std::vector<std::string> needUploadUserInfoType;  // the last goes first
};
