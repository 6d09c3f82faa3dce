#pragma once
#include "data/Code.h"

// Mail, achievements, quests and events.

enum class MAIL_TYPE : uint32_t { JSON = 1024 };  // the body contains values to fill in

enum class ACHIEVEMENT_STATE : uint32_t {
    LOCK = 0,
    CAN_GET = 1,  // the reward waits
    GETED = 2,
};

// The tabs of the quest screen.
enum class QUESTUI_TYPE : uint32_t { QUEST_MODE = 1, CHALLENGE_MODE = 2, ACHIEVEMENT_MODE = 3 };

// The daily quests, grouped by the page that their "go" button opens.
enum class MISSION_JUMP_TYPE : uint32_t {
    // nowhere
    LOGIN = 1,
    ONLINE_THIRTY_MINUTES = 14,
    // the legion
    JOIN_CLAN = 2,
    // battles, free-for-all
    MILITARY_RANK = 3,
    FINISH_WAR = 4,
    WIN = 8,
    WIN_WAR = 9,
    KILL_TANK = 6,
    Travel_meter = 7,
    Legion_Merit = 17,
    // a refill of fuel
    BUY_OIL = 18,
    // battles, events
    FINISH_QIANGDUO = 11,
    FINISH_GUANJUNJINBIAOSAI = 12,
    FINISH_JUNTUANLIANSAI = 13,
    WITH_FRIEND_FINISH_JUNTUANJUINBIAOSAI = 24,
    WITH_FRIEND_FINISH_JUNTUANLIANSAI = 25,
    // battles, teams
    WITH_FRIEND_TEAM_MODE = 5,
    WITH_FRIEND_WIN = 10,
    WITH_FRIEND_TEAM = 23,
    // part upgrades
    UPDATE_TANK = 15,
    PAY_MONEY = 21,
    // technologies
    UPDATE_HIGHTECH = 16,
    // patterns
    BUY_TUZHUANG = 19,
    PAY_DIAMOND = 22,
    // decals
    BUY_TIEHUA = 20,
    // composed patterns
    BUY_COMPOSED_PATTERN = 26,
};

enum class CARD_ITEM_STATUS_TYPE : uint32_t {
    DEFAULT = 0,  // face down
    EXCLUDE = 1,
    OPEN = 2,
};

enum class CARD_MODE_STATUS_TYPE : uint32_t { MODE_EXCLUDE = 1, MODE_OPEN = 2, MODE_CONTINUE = 3 };

enum class PICKUP_EVENT_STAGE : uint32_t {
    CLOSE = 0,
    NEXT = 1,  // announced
    START = 2,
    END = 3,
};

enum class PICKUP_EVENT_QUEST_STAGE : uint32_t { NO_GET = 0, GETED = 1 };

// The stages of PICKUP_EVENT_STAGE by the names of the anniversary screen.
enum class FIFTH_ACTIVE_STAGE_TYPE : uint32_t { CLOSE = 0, SOON = 1, OPEN = 2, END = 3 };

// The tabs of the anniversary screen.
enum class FIFTH_UI_TYPE : uint32_t { TASK = 0, REWARD = 1, RANK = 2, TASK_REWARD = 1, RANK_REWARD = 2 };
