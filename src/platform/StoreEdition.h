#pragma once
#include <string>
#include <vector>

#include "data/PlayerCodes.h"
#include "runtime/base/Json.h"

class PlatformImp;
struct Order;

// Data about the player's role that some SDKs need after the sign-in.
struct RoleData {
    uint32_t roleId;
    std::string roleName;
    int32_t roleLevel, zoneId;
    std::string zoneName;
    uint32_t born_sec;
};

// Describes the client's edition for one app store. An edition that also needs its own code has a
// class in FirmImps.cpp.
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
        AutoLogin = 1 << 8,       // the player is signed in as soon as the SDK has answered `init`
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

    // A function of the SDK, and how to get its arguments. The name is null if the SDK has no such function.
    template <class... Given>
    struct Call {
        const char* function = nullptr;
        Json::Array (*arguments)(const PlatformImp&, const Given&...) = nullptr;
    };

    static const StoreEdition* of(uint32_t id);  // null for the game's own edition
    std::string lowerCaseFirm() const;           // such as "quessa"
    std::string extensionName() const;           // such as "com.yarrowin.quessa.QuessaExtension"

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
