#pragma once
#include "data/Code.h"

// The tabs of the exterior screen, and below them the values of a look's show flag.
enum class TANK_EXTERIOR_TYPE : uint32_t {
    PATTERN = 1,
    DECAL = 2,
    COMPOSED_PATTERN = 3,
    TANK_SKIN = 4,
    DEFAULT = 5,  // the first tab with a running sale, else the patterns

    EXTERIRO_HIDDERN = 0,
    EXTERIRO_VISIBLE = 1,
};

// The kinds of look that a tank can show or hide.
enum class TANK_SHOW_TYPE : uint32_t { PATTERN = 1, DECAL = 2, COMPOSED_PATTERN = 3, SKIN = 4, MAX = 5 };

enum class COMPOSED_PATTERN_INFO_STATE : uint32_t { CAN_BUY = 1, EQUIPED = 2, CAN_EQUIP = 3, LOCK = 4 };

// What keeps a composed pattern locked.
enum class COMPOSED_PATTERN_INFO_LOCK_STATE : uint32_t {
    NONE = 0,
    LOCK_BY_TANK_RATE = 1,       // how far one tank is upgraded
    LOCK_BY_TANK_TIRE_RATE = 2,  // how far the best tank of a group is
    LOCK_BY_CUP = 3,
};

enum class COMPOSED_PATTERN_SHADER_TYPE : uint32_t { BOLT = 1, LIGHT = 2 };

enum class TANK_SKIN_INFO_STATE : uint32_t {
    CAN_BUY = 1,
    EQUIPED = 2,
    CAN_EQUIP = 3,
    NOT_ENOUGH = 4,  // too few skin pieces
};

// The parts of a tank, and below them the currencies that a level is bought with.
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
    CAN_ASSIST = 3,  // developing, and the legion may be asked to help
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

// Special values for a slot of the attribute totals, in place of an id or a level.
enum class TOTAL_ATTR_TYPE : int32_t {
    NONE = -1,     // left out
    DEFAULT = -2,  // what the player has now
};

// The slots of the attribute totals.
enum class TOTAL_ATTR_TYPE_TYPE : int32_t {
    NONE = -1,  // no slot: the base line of a comparison
    ROLE = 0,
    TANK = 1,
    TRACK = 2,  // a part's slot is its UPGRADE + 1
    ENGINE = 3,
    TURRET = 4,
    GUN = 5,
    ARMOR = 6,
    PATTERN = 7,
    DECAL = 8,
    COMPOSE_PATTERN = 9,
    SKIN = 10,
};
