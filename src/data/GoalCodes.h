#pragma once
#include "data/Code.h"

// Codes for mail, achievements, quests and events.

enum class MAIL_TYPE : uint32_t { JSON = 1024 };  // the mail's body is JSON, not plain text

enum class ACHIEVEMENT_STATE : uint32_t {
    LOCK = 0,
    CAN_GET = 1,  // the reward can be collected
    GETED = 2,
};

// The tabs of the quest screen.
enum class QUESTUI_TYPE : uint32_t { QUEST_MODE = 1, CHALLENGE_MODE = 2, ACHIEVEMENT_MODE = 3 };

// The daily quests, grouped by the page that the "go" button beside the quest opens.
enum class MISSION_JUMP_TYPE : uint32_t {
    // quests without a "go" button
    LOGIN = 1,
    ONLINE_THIRTY_MINUTES = 14,
    // quests whose "go" button opens the legion page
    JOIN_CLAN = 2,
    // quests whose "go" button opens the free-for-all battles
    MILITARY_RANK = 3,
    FINISH_WAR = 4,
    WIN = 8,
    WIN_WAR = 9,
    KILL_TANK = 6,
    Travel_meter = 7,
    Legion_Merit = 17,
    // quests whose "go" button offers a refill of fuel
    BUY_OIL = 18,
    // quests whose "go" button opens the battle events
    FINISH_QIANGDUO = 11,
    FINISH_GUANJUNJINBIAOSAI = 12,
    FINISH_JUNTUANLIANSAI = 13,
    WITH_FRIEND_FINISH_JUNTUANJUINBIAOSAI = 24,
    WITH_FRIEND_FINISH_JUNTUANLIANSAI = 25,
    // quests whose "go" button opens the team battles
    WITH_FRIEND_TEAM_MODE = 5,
    WITH_FRIEND_WIN = 10,
    WITH_FRIEND_TEAM = 23,
    // quests whose "go" button opens the part upgrades
    UPDATE_TANK = 15,
    PAY_MONEY = 21,
    // quests whose "go" button opens the technologies
    UPDATE_HIGHTECH = 16,
    // quests whose "go" button opens the patterns
    BUY_TUZHUANG = 19,
    PAY_DIAMOND = 22,
    // quests whose "go" button opens the decals
    BUY_TIEHUA = 20,
    // quests whose "go" button opens the composed patterns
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
    NEXT = 1,  // announced, but not started yet
    START = 2,
    END = 3,
};

enum class PICKUP_EVENT_QUEST_STAGE : uint32_t { NO_GET = 0, GETED = 1 };

// The same stages as in PICKUP_EVENT_STAGE, as the anniversary screen calls them.
enum class FIFTH_ACTIVE_STAGE_TYPE : uint32_t { CLOSE = 0, SOON = 1, OPEN = 2, END = 3 };

// The tabs of the anniversary screen. TASK_REWARD and RANK_REWARD are other names for REWARD and RANK.
enum class FIFTH_UI_TYPE : uint32_t { TASK = 0, REWARD = 1, RANK = 2, TASK_REWARD = 1, RANK_REWARD = 2 };
