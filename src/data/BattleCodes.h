#pragma once
#include "data/Code.h"

// BattleKind contains the rules of each type.
enum class BATTLE_TYPE : uint32_t {
    FREE_MULTI_PLAY_TYPE = 0,  // free-for-all
    TEAM_MULTI_PLAY_TYPE = 1,
    FREE_FAK_DIAMOND_TYPE = 2,  // find and keep: tanks collect diamonds
    FREE_FAK_FUND_TYPE = 3,     // find and keep: tanks collect fund
    LEGION_ENCOUNTER_TYPE = 14,
    LEGION_VS_LEGION_TYPE = 8,
    ROOKIE_TYPE = 10,     // the tutorial's battles; like a free-for-all
    TANK_SEASON = 13,     // team death match
    LAND_WAR_3V3V3 = 16,  // land war: the knockout stage, with three teams
    LAND_WAR_4V4 = 17,    // land war: the final
    DOMINATION = 18,
};

// The tabs of the battle selection.
enum class BATTLE_PLAY_MODE : uint32_t { FFA = 0, TEAM = 1, EVENT = 2, LAND_WAR = 3 };

// Bits for the battle types that cost less fuel during a sale.
enum class BATTLE_TYPE_FLAG : uint32_t {
    FREE_MULTI_PLAY_TYPE = 1,
    TEAM_MULTI_PLAY_TYPE = 2,
    FREE_FAK_TYPE = 4,
    LEGION_ENCOUNTER_TYPE = 16,
    LEGION_VS_LEGION_TYPE = 32,
    DEATH_MATCH_TYPE = 64,
};

enum class BATTLE_RESULT_TYPE : uint32_t { LOST = 0, WIN = 1, DRAW = 2, NULL_ = 3 };

// The reward of which a battle gives more than usual.
enum class BATTLE_BOUNS_TYPE : uint32_t { DIAMOND = 0, FUND = 1, SCORE = 2, FUEL = 3, EXP = 4 };

enum class BATTLE_REWARD_TYPE : uint32_t { DOMINATION_CONTRIBUTE = 1 };

enum class TEAM_TYPE : uint32_t {
    TEAM_NEUTRAL = 0,  // every tank for itself
    TEAM_1 = 1,
    TEAM_2 = 2,
    TEAM_3 = 3,
    TEAM_4 = 4,
    TEAM_NONE = 5,  // if this is the winning team, the battle is a draw
};

enum class FLAG_TYPE : uint32_t {
    YELLOW_FLAG = 0,
    RED_FLAG = 1,   // hostile
    BLUE_FLAG = 2,  // friendly
};

enum class NET_ROLE_TYPE : uint32_t {
    ROLE_None = 0,
    ROLE_SimulatedProxy = 1,   // replayed from the server's messages
    ROLE_AutonomousProxy = 2,  // the player's own tank, simulated before the server confirms its moves
    ROLE_Authority = 3,
};

enum class PLAYER_STATUS_TYPE : uint32_t {
    NORMAL_PLAYER = 0,
    OFFLINE_PLAYER = 1,
    ROBOT_PLAYER = 2,
    ROBOT_MANAGED_PLAYER = 3,  // the server steers the tank of a player who is away
};

// Events that are announced to everybody in a battle.
enum class BATTLE_EVENT_TYPE : uint32_t { SUPER_PROP = 1, DOMINATION = 2 };

enum class DOMINATION_EVENT_TYPE : uint32_t {
    PPONENT_OCCUPYING = 1,
    OUR_OCCUPYING = 2,
    OPPONENT_OCCUPIED = 3,
    OUR_OCCUPIED = 4,
    OPPONENT_WILL_WIN = 5,
    OUR_WILL_WIN = 6,
    SCRAMBLE = 7,
    OPPONENT_SNATCH = 8,
    OUR_SNATCH = 9,
};

enum class DOMINATION_STATE : uint32_t {
    DOMINATION_TEAM_STATE_NOT_OCCUPIED = 0,
    DOMINATION_TEAM_STATE_FIGHT = 1,
    DOMINATION_TEAM_STATE_TEAM1 = 2,
    DOMINATION_TEAM_STATE_TEAM2 = 3,
};

// The owner of a domination point, as the map shows it.
enum class DOMINATION_COLOR : uint32_t {
    RED = 1,   // the other team
    BLUE = 2,  // the player's team
    WHITE = 3,
};

// Events of a mine or of another item on the field.
enum class ENTITY_EVENT : uint32_t {
    ENTITY_BORN_EVENT = 0,
    ENTITY_DEAD_EVENT = 1,
    ENTITY_ACTION_EVENT = 2,
    MAX_ENTITY_EVENT_TYPE = 3,
};

enum class SPECIAL_EVENT_TYPE : uint32_t { KILLED_EVENT = 0, ASSIST_EVENT = 1 };

// Bits that tell how a tank was destroyed.
enum class KILL_WAY_TYPE : uint32_t { NORMAL_WAY = 0, HEAD_SHOT = 1, REVENGE = 2 };

enum class BATTLE_ITEM_TYPE : uint32_t { NONE = 0, MINE = 1, N2O = 2 };

// The icon above a tank or an item on the field.
enum class HEAD_ICON_TYPE : uint32_t { NULL_ = 0, DIAMOND = 1, FUND = 2, ARROW = 3, GEM = 4 };

// What the tutorial's arrow points at.
enum class ARROW_TYPE : uint32_t { PLAYER = 1, PROP = 2 };

// FINAL_... are the states of a legion in the ready room before a final of the land war. LEFT and RIGHT are
// the sides of that screen.
enum class BATTLE_LAND_WAR_FINAL_TYPE : uint32_t {
    FINAL_NORMAL = 0,
    FINAL_WAIT_RESULT = 1,
    FINAL_ABSENT = 2,

    LEFT = 3,  // the player's own legion
    RIGHT = 4,
};

// TANK to TOOL are the pages of the loadout panel. PATTERN to SKIN are the lists on its page FACEDE.
enum class FIGHTREADYUI_TYPE : uint32_t {
    TANK = 1,
    FACEDE = 2,
    PARTS = 3,
    TOOL = 4,

    PATTERN = 1,
    DECAL = 2,
    COMPOSEDPATTERN = 3,
    SKIN = 4,
};

// What is known about a player's age, for the rules that limit the playing time of minors.
enum class ANTI_TYPE : uint32_t { UNREGISTER = 0, UNDERAGE = 1, ADULT = 2 };

// Whether the current time slot of a battle activity has begun.
enum class BATTLE_ACTIVE_EVENT_TYPE : uint32_t { WAITING = 0, GOING = 1 };

// What has increased: the military rank or the player level.
enum class RANK_LEVEL_UP_TYPE : uint32_t { RANK = 1, LEVEL = 2 };
