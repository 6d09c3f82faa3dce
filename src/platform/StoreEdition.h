#pragma once
#include <string>
#include <vector>

#include "data/PlayerCodes.h"
#include "runtime/base/Json.h"

class PlatformImp;
struct Order;

// Data about a role that some firms need after its sign-in.
struct RoleData {
    uint32_t roleId;
    std::string roleName;
    int32_t roleLevel, zoneId;
    std::string zoneName;
    uint32_t born_sec;
};

// The data of a store firm's edition. Differences that aren't data are in FirmImps.cpp.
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
        NamedInAddress = 1 << 9,  // the payment server's addresses contain the firm's name
        PayStopsDrawing = 1 << 10,
    };
    // Meanings of the SDK's status codes. The last five are used by one edition each.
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

    // A function of the SDK, and how to get its arguments. The name is null if the firm has no such function.
    template <class... Given>
    struct Call {
        const char* function = nullptr;
        Json::Array (*arguments)(const PlatformImp&, const Given&...) = nullptr;
    };

    static const StoreEdition* of(uint32_t id);  // null for the game's own edition
    std::string lowerCaseFirm() const;           // "quessa"
    std::string extensionName() const;           // "com.yarrowin.quessa.QuessaExtension"

    PLATFORM_SDK_TYPE id;
    const char* firm;
    uint32_t switches;
    std::vector<std::pair<const char*, Status>> statuses;

    Call<> init, login, switchAccount, logOut, quit, addictionQuery;
    Call<Order> pay;
    Call<std::string> finishPay, ownedPay;
    Call<RoleData> submitExtendData;
    std::string (*accountInfo)(const PlatformImp&) = nullptr;  // null for the default: open id and session id
};
