#pragma once
#include <string>
#include <vector>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

struct XMO_Get_Combat_Result;
struct XMO_Login_Succeed;
struct XMO_Pay_Get_Born_Sec_Response;

// Reports the player's data to the SDK of this edition's app store, if the store requires it.
class PlatformDataManager : public Single<PlatformDataManager>, public Tracked {
public:
    PlatformDataManager();
    void update();
    void uploadUserInfo(std::string_view type);  // a value of NEMMERT_UPLOAD_USERINFO_TYPE

    void onLogin(const XMO_Login_Succeed& reply);
    void onCombat(const XMO_Get_Combat_Result& reply);
    void onBornSec(const XMO_Pay_Get_Born_Sec_Response& reply);

private:
    void onGameEnd();
    void updateUploadInfo();
    void updateSubmitExendData();

    uint32_t combat = 0, born_sec = 0;
    bool needSubmitExtendData = false;
    std::vector<std::string> needUploadUserInfoType;  // the last one is sent first
};
