#pragma once
#include "data/Code.h"

// The tabs of the exterior screen. The last two are values of XMO_Show_Info::show.
enum class TANK_EXTERIOR_TYPE : uint32_t {
    PATTERN = 1,
    DECAL = 2,
    COMPOSED_PATTERN = 3,
    TANK_SKIN = 4,
    DEFAULT = 5,  // opens the first tab with a running sale, or PATTERN

    EXTERIRO_HIDDERN = 0,
    EXTERIRO_VISIBLE = 1,
};

// What the player can show or hide on a tank.
enum class TANK_SHOW_TYPE : uint32_t { PATTERN = 1, DECAL = 2, COMPOSED_PATTERN = 3, SKIN = 4, MAX = 5 };

enum class COMPOSED_PATTERN_INFO_STATE : uint32_t { CAN_BUY = 1, EQUIPED = 2, CAN_EQUIP = 3, LOCK = 4 };

// The condition that the player doesn't meet yet for a composed pattern.
enum class COMPOSED_PATTERN_INFO_LOCK_STATE : uint32_t {
    NONE = 0,
    LOCK_BY_TANK_RATE = 1,       // a certain tank must be upgraded further
    LOCK_BY_TANK_TIRE_RATE = 2,  // a tank of a certain group must be upgraded further
    LOCK_BY_CUP = 3,
};

enum class COMPOSED_PATTERN_SHADER_TYPE : uint32_t { BOLT = 1, LIGHT = 2 };

enum class TANK_SKIN_INFO_STATE : uint32_t {
    CAN_BUY = 1,
    EQUIPED = 2,
    CAN_EQUIP = 3,
    NOT_ENOUGH = 4,  // too few skin pieces
};

// The parts of a tank. The last two are the currencies that can pay for an upgrade.
enum class UPGRADE : uint32_t {
    ALL = 0,  // asks for the prices of all parts
    TRACKS = 1,
    ENGINE = 2,
    TURRET = 3,
    BARREL = 4,
    ARMOR = 5,

    CURRENCY_MONEY = 2,  // diamonds
    CURRENCY_FUND = 1,
};

enum class UPGRADE_STATUS : uint32_t {
    UNDEVELOPED = 0,
    DEVELOPING = 1,
    EQUIPPED = 2,
    CAN_ASSIST = 3,  // being upgraded, and the player may ask the legion for help
};

enum class GARAGE_TYPE : uint32_t {
    TANK = 1,
    PATTERN = 2,
    DECAL = 3,
    COMPOSE_PATTERN = 4,
    TANK_SKIN = 5,
    TANK_SHOW = 26,
    FUND_PACKAGE_1 = 27,
    FUND_PACKAGE_2 = 28,
    FUND_PACKAGE_3 = 29,
};

enum class ATTR_TYPE : uint32_t { ARMOR = 0, ATTACK = 1, MOVEMENT = 2, FIRESPEED = 3 };

// Special values that replace an id or a level when an attribute's total is calculated.
enum class TOTAL_ATTR_TYPE : int32_t {
    NONE = -1,     // doesn't count
    DEFAULT = -2,  // what the player has now
};

// The things that contribute to a tank's attributes; the indexes of Contributions.
enum class TOTAL_ATTR_TYPE_TYPE : int32_t {
    NONE = -1,  // for totalStats(): no slot is changed
    ROLE = 0,
    TANK = 1,
    TRACK = 2,  // the codes of the parts are their UPGRADE codes + 1
    ENGINE = 3,
    TURRET = 4,
    GUN = 5,
    ARMOR = 6,
    PATTERN = 7,
    DECAL = 8,
    COMPOSE_PATTERN = 9,
    SKIN = 10,
};
