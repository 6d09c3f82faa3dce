#pragma once
#include <string>
#include <vector>

#include "data/PlayerCodes.h"
#include "runtime/base/Json.h"

class PlatformImp;
struct Order;

// What some firms want to know of a role once it has signed in.
struct RoleData {
    uint32_t roleId;
    std::string roleName;
    int32_t roleLevel, zoneId;
    std::string zoneName;
    uint32_t born_sec;
};

// All that tells one store firm's edition from the next, as far as it is data.
struct StoreEdition {
    enum Switch : uint32_t {
        SwitchAccount = 1 << 0,
        Logout = 1 << 1,
        QuitUI = 1 << 2,
        LogoFirst = 1 << 3,
        LogoDelay = 1 << 4,
        LocalLogo = 1 << 5,
        ExtendData = 1 << 6,
        UserInfo = 1 << 7,
        AutoLogin = 1 << 8,       // the answer to `init` starts the sign-in
        NamedInAddress = 1 << 9,  // the payment server's addresses hold the firm's name
        PayStopsDrawing = 1 << 10,
    };
    // What a status code of the SDK means. The last five are for a single edition each.
    enum class Status {
        Init,
        Login,
        Logout,
        Pay,
        Exit,
        Addiction,
        RealName,
        BackSwitch,
        SwitchAccount,
        Update,
        ExtraInfo
    };

    // A function of the SDK with the way to its arguments. Without a name the firm has no such function.
    template <class... Given>
    struct Call {
        const char* function = nullptr;
        Json::Array (*arguments)(const PlatformImp&, const Given&...) = nullptr;
    };

    static const StoreEdition* of(uint32_t id);  // null for the game's own edition
    std::string word() const;                    // "quessa"
    std::string extensionName() const;           // "com.yarrowin.quessa.QuessaExtension"

    PLATFORM_SDK_TYPE id;
    const char* firm;
    uint32_t switches;
    std::vector<std::pair<const char*, Status>> statuses;

    Call<> init, login, switchAccount, logOut, quit, addictionQuery;
    Call<Order> pay;
    Call<std::string> finishPay, ownedPay;
    Call<RoleData> submitExtendData;
    std::string (*accountInfo)(const PlatformImp&) = nullptr;  // unless it is the open id and the session id
};
