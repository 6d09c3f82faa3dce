#pragma once
#include "data/Code.h"

// Everything that a player can own, gain or pay. Some types also need an id, for example of a tank. The
// comments name the table that contains it.
enum class REWARD_TYPE : uint32_t {
    DIAMOND = 0,
    FUND = 1,
    SCORE = 2,  // `exploit` in messages; determines the military rank
    FUEL = 3,
    EXP = 4,      // `killed` in messages; determines the player level
    TANK = 5,     // with an id of DB_TANK_MODEL
    PATTERN = 6,  // with an id of DB_PATTERN_MODEL
    DECAL = 7,    // with an id of DB_DECAL_MODEL
    PERSON_CUP = 8,
    LEGION_CUP = 9,
    BOX = 10,
    SALES = 11,
    GOLD = 12,
    SILVER = 13,
    VIP_TIME = 14,
    ENERGY_12 = 15,  // raises the player's maximum of fuel to 12
    N2O = 16,
    SCOPE = 17,
    TECH_PART = 19,  // with an id of DB_TECH
    CHEST = 20,
    DIAMOND_CUP = 21,
    VIP_EXP = 24,
    CARD = 27,  // gives a reward every day; with an id of DB_COUPON_INFO_MAP
    GLOBAL_CLASH_VOTE = 28,
    LEGION_ICON = 29,  // with an id of DB_NEW_ARMY_ICON
    GLOBAL_CLASH_BOX_TYPE = 30,
    TANK_SEASON_CUP = 31,
    ACTIVE_POINT = 32,
    COMPOSED_PATTERN = 33,  // with an id of DB_COMPOSED_PATTERN_MODEL
    TANK_PIECE = 34,        // with an id of DB_TANK_PIECE_MODEL
    BATTLE_SCORE = 35,
    MILITARY_GLORY = 36,
    VOUCHER = 37,
    PICKED_BATTLE_SCORE = 39,
    ACTIVE_MILITARY_GLORY = 40,
    MARKET_BOX = 41,    // with an id of DB_MARKET_BOX_MODEL
    TANK_ELEMENT = 42,  // with an id of DB_TANK_ELEMENT_MODEL
    LAND_WAR_POINT = 43,
    LAND_WAR_CUP = 44,
    COMPOSE_PATTERN_ALL_SALE = 45,
    COMPOSE_PATTERN_DIAMOND_SALE = 46,
    COMPOSE_PATTERN_PICEC_SALE = 47,
    TANK_SALE = 48,
    MEDAL = 49,
    COLLECTION = 50,
    TANK_SKIN = 52,        // with an id of DB_TANK_SKIN
    TANK_SKIN_PIECE = 53,  // with an id of DB_TANK_SKIN_PIECE
    ITEM = 54,             // with an id of DB_ITEM
};
