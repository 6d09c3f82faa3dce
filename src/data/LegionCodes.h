#pragma once
#include "data/Code.h"

enum class LAND_WAR_STAGE_TYPE : uint32_t {
    WAIT = 0,
    AUCTION = 1,
    AUCTION_CALCULATE = 2,
    KNOCKOUT = 3,
    KNOCKOUT_CALCULATE = 4,
    FINAL = 5,
    FINAL_CALCULATE = 6,
    FREEZE = 7,  // between seasons
};

enum class LAND_TYPE : uint32_t { SMALL = 1, MIDDLE = 2, BIG = 3 };

// West, middle and east.
enum class LAND_WAR_ZONE_TYPE : uint32_t { LEF = 1, MID = 2, RIT = 3 };

// The lands that a ranking covers.
enum class LAND_WAR_TOPLIST_TYPE : uint32_t { SMALL = 1, MIDDLE = 2, BIG = 3, TOTAL = 1000 };

// The tabs of the land-war screen: world map, rankings, rules.
enum class LAND_WAR_UI_TYPE : uint32_t { MAP = 1, RANK = 2, DESC = 3 };

// The pages of the rules.
enum class LAND_WAR_INFO_TYPE : uint32_t {
    CARD = 1,
    PROCESS = 2,
    AUCTION = 3,
    RULE = 4,
    STAGE = 5,
    REWARD = 6,
};

// The tabs of the headquarters.
enum class LAND_WAR_MEDAL_LOCK_TYPE : uint32_t { MEDAL = 0, LOCK = 1, COMMAND = 2 };

// The list that a row belongs to: tanks to choose, or locked tanks.
enum class LAND_WAR_TANK_LIST_UI_TYPE : uint32_t { SELECT = 0, LOCK = 1 };

// PERSSION and LEGION select the ranking of players or that of legions. FIRST to FOUR are unused.
enum class LAND_WAR_RANK_UI_MODE : uint32_t {
    FIRST = 1,
    SECOND = 2,
    THIRD = 3,
    FOUR = 4,

    PERSSION = 1,
    LEGION = 2,

    RANK_REWARD = 1,  // reward for a rank at the season's end
    UPLEVEL = 2,      // reward for reaching a target
};

// The first three ranks, and the three levels of rewards.
enum class LAND_RANK_RANKING_TYPE : uint32_t {
    FIRST = 1,
    SECOND = 2,
    THIRD = 3,

    ONE_REWARD = 1,
    TWO_REWARD = 2,
    THIRE_REWARD = 3,
};

// The tabs of the war report: one for each zone, and one for all other entries.
enum class LAND_WAR_LOG_TYPE : uint32_t { ZONE_1 = 1, ZONE_2 = 2, ZONE_3 = 3, OTHER = 100 };

// The kinds of entries in the war report. The server doesn't send DAY: the client adds one above the entries
// of each day.
enum class LAND_WAR_LOG_MESSAGE_TYPE : uint32_t {
    DAY = 0,
    AUCTION_FAILED = 1,
    AUCTION_SUCCEED = 2,
    KNOCK_ONLY_ARMY = 3,
    KNOCK_SUCCEED = 4,
    KNOCK_FAILED_LEADER = 5,
    MEDAL_WIN_POINT = 6,
    FINAL_ONLY_ARMY = 7,
    FINAL_SUCCEED = 8,
    FINAL_FAILED_OWNER = 9,
    FINAL_FAILED_NOT_OWNER = 10,
    FINAL_FAILED_OWNER_NOT_START = 11,
    FINAL_FAILED_NOT_OWNER_NOT_START = 12,
    FINAL_SUCCEED_ENEMY_NOT_START = 13,
    FINAL_SUCCEED_ONLY_ARMY = 14,
    MEDAL_LAND = 15,
    MILITARY_CHANGE = 16,
    FINAL_FAILED_LEADER_OWNER = 17,
    FINAL_FAILED_LEADER_NOT_OWNER = 18,
};

// What the world map's lower panel shows.
enum class WORLDMAP_TYPE : uint32_t {
    NULL_ = 0,
    LAND_INFORMATION = 1,
    CORPS_INFORMATION = 2,
    AUCTION_TYPE = 3,
};

// The buttons that raise and lower a bid.
enum class WORLD_MAP_COUNT_TYPE : uint32_t { ADDNUM = 1, SUBNUM = 2 };

// The player's relation to a land.
enum class WORLD_MAP_RANK_TYPE : uint32_t {
    MYCORPS = 1,  // owned by the player's legion
    MYSELF = 2,   // owned by the player's legion, and the player leads a team there
    AUCTION = 3,  // the player's legion bids or fights for it
    OTHER = 4,
};

// The access level of a legion's member.
enum class ARMY_ACCESS : uint32_t {
    FOUNDER = 20,
    AUCTIONEER = 10,
    MANAGER = 8,
    KICKADD = 5,
    ADDONLY = 4,
    MEMBER = 1,
};

enum class LEGION_MSG_TYPE : uint32_t {
    CHITCHAT = 1,
    REQUEST_RESEARCH_BUF = 2,
    REQUEST_BONUS_BUF = 3,
    REQUEST_JOIN = 4,
    JOIN = 5,
    PART = 6,  // a member has left
    RESPONSED_JOIN = 7,
    REFUSE_JOIN = 8,
    MODE_CHANGED = 9,
    KICK_OUT = 10,
    ACCESS_CHANGED = 11,
    LEGION_NAME_CHANGED = 12,
    LEGION_ANC_CHANGED = 13,
    PLAYER_JOINED_ARMY = 101,
};

// The points shown for a legion and its members: exploits, cups from battles against other legions, or clash
// score.
enum class LEGION_INFO_TYPE : uint32_t { SCORE = 0, LEGION_VS_LEGION = 1, GLOBAL_CLASH = 2 };

enum class LEGION_MEDAL_TYPE : uint32_t { TERRITORY = 1, VICTORY = 2 };

// What the player can do with a land colour.
enum class LEGION_COLOR_TYPE : uint32_t {
    CAN_BUY = 1,
    CAN_EQUIP = 2,
    CAN_EQUIP_RENEW = 3,
    EQUIPED_CAN_RENEW = 4,
    EQUIPED = 5,
};

enum class LEGION_VS_LEGION_LIST_REWARD_MODE : uint32_t { PERSON = 1, FORM_CUP = 2, LEGION_CONTRIBUTION = 3 };

// The pages of the legion screen.
enum class MY_LEGION_MAIN_UI_TYPE : uint32_t {
    LEGION_MYLEGION_MODE = 4,  // members
    LEGION_LAND_MODE = 21,
    LEGION_SEARCH_MODE = 5,
    LEGION_HISTORY_MODE = 6,
    LEGION_CREATE_MODE = 7,
    LEGION_EDIT_MODE = 8,
    LEGION_ICON_EDIT_MODE = 9,
    LEGION_COLOR_EDIT_MODE = 22,
};
