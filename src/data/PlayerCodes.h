#pragma once
#include <string_view>

#include "data/Code.h"

enum class CUP_TYPE : uint32_t {
    NONE = 0,
    PERSON = 1,
    LEGION = 2,
    DIAMOND = 3,
    TANK_SEASON = 4,
    LAND_WAR = 5
};

enum class ONLINE_STATE : uint32_t { OFFLINE = 0, ONLINE = 1, INBATTLE = 2 };

// A reward of the tank season is given for a rank or for a number of flags won. With _SALE, it is a discount
// on a tank.
enum class TANK_SEASON_REWARD_MODE : uint32_t { RANK = 1, FLAG = 2, RANK_SALE = 3, FLAG_SALE = 4 };

enum class TANK_SEASON_STAGE : uint32_t { START = 0, ON_MACTH = 1, END = 2 };

// Where the button in the dialog about a player leads: to the player's legion, nowhere, or back to the page
// of a legion.
enum class PERSONAL_INFO_TYPE : uint32_t {
    NO_BACK_HAS_LEIGION = 0,
    NO_BACK_NO_LEIGION = 1,
    HAS_BACK_NO_LEIGION = 2
};

// The pages of the player's statistics.
enum class USERSTATISTICS_UI_TYPE : uint32_t { USER_STATISTICS_MODE = 1, VIP_LEVEL = 3 };

// The company that publishes the running edition in its store; 0: none.
enum class PLATFORM_SDK_TYPE : uint32_t {
    PF_DEFALUT = 0,
    PF_NEMMERT = 1,
    PF_CORVANA = 2,
    PF_QUESSA = 3,
    PF_VOSSIK = 5,
    PF_KESTIV = 6,
    PF_TRELLAN = 7,
    PF_AMBREL = 9,
    PF_SORVATH = 13,
    PF_PELLISTON = 14,
    PF_TOLVAINE = 11,
    PF_FARROWBY = 16,
    PF_Google = 17,
    PF_Dunmarrow = 18,
    PF_Wendrel = 19,
};

enum class SOCIAL_SDK_TYPE : uint32_t { NONE = 0, FACEBOOK = 1 };

// The analytics services in use, as a sum of the bits 1, 2 and 8.
enum class ANALYTICS_SDK_TYPE : uint32_t {
    NONE = 0,
    FLURRY = 1,
    FUSEBOXX = 2,
    KOCHAVA = 8,
    FLURRYANDHASOFFER = 9,
    FLURRYANDFUSEBOXX = 11,
};

// The events at which the Nemmert edition reports the player's data to its store's SDK.
namespace NEMMERT_UPLOAD_USERINFO_TYPE {
constexpr std::string_view enterServer = "enterServer";
constexpr std::string_view levelUp = "levelUp";
constexpr std::string_view createRole = "createRole";
constexpr std::string_view exitServer = "exitServer";
}  // namespace NEMMERT_UPLOAD_USERINFO_TYPE

namespace FACEBOOK_POST_TYPE {
constexpr std::string_view BATTLE = "Battle";
constexpr std::string_view LEVEL_UP = "Level_up";
constexpr std::string_view RANK_UP = "RANK_UP";
}  // namespace FACEBOOK_POST_TYPE
