#pragma once
#include "data/Code.h"

// The state of a technology's level, as the server sends it.
enum class TECH_STATE : uint32_t { TECH_UPGRADE_UNOBTAINED = 0, TECH_UPGRADE_OBTAINED = 1 };

// What the player can do with a technology.
enum class TECH_INFO_STATE : uint32_t {
    TECH_STATE_NOT_HAVE = 0,
    TECH_STATE_CAN_UPGRADE = 1,
    TECH_STATE_CAN_UNLOCK = 2,
    TECH_STATE_DEVELOPING = 3,
    TECH_STATE_CAN_OBTAIN = 4,  // researched, and can be collected
    TECH_STATE_RANK_LOCK = 5,
    TECH_STATE_IS_UPGRADE = 6,  // nothing: the player already has this level
    TECH_STATE_CAN_ASSIST = 7,  // being researched, and the player may ask the legion for help
};

enum class SKILL_TRIGGER_MODE_TYPE : uint32_t { TECH_TYPE_SKILL_PASSIVE = 1, TECH_TYPE_SKILL_ACTIVE = 2 };

// Which number of a skill a screen shows.
enum class SKILL_SHOW_TYPE : uint32_t { NULL_ = 0, CD = 1, VALUE = 2, PROBABILITY = 3, TIME = 4, RANGE = 5 };

// The meaning of a skill's value: a plain number, or a percentage of the tank's armor or attack. Only the
// types with UPGRADE in their names include the upgrades of the tank's parts.
enum class SKILL_VALUE_TYPE : uint32_t {
    SKILL_NULL = 1,
    SKILL_ARMOR_BASE_PROBABILITY = 2,
    SKILL_ATTACK_BASE_PROBABILITY = 3,
    SKILL_ARMOR_UPGRADE_BASE_PROBABILITY = 4,
    SKILL_ATTACK_UPGRADE_BASE_PROBABILITY = 5,
};

enum class SKILL_EFFECT_TYPE : uint32_t {
    SKILL_NULL = 0,
    SKILL_DAMAGE = 1,
    SKILL_CONTINUE_DAMAGE = 2,
    SKILL_TREATMENT = 3,
    SKILL_CONTINUE_TREATMENT = 4,
    SKILL_DAMAGE_REDUCTION = 5,
    SKILL_OUTFIRE = 6,
    SKILL_RADAR = 7,
    SKILL_ARROW = 8,
    SKILL_ATTCK = 9,
};

// The ids of the skills in DB_SKILL that the battle code treats specially.
enum class SKILL_TYPE : uint32_t {
    Laser = 3,
    COOLDOWN = 11,
    HOT = 12,
    AOE = 13,
    ADD_MINE = 14,
    ADD_N20 = 15,
    ARMORED_ARMOR = 16,
    TACTICAL_STRIKE_AOE = 17,
    REDUCE_HIT = 18,
    ATTACK_BUFF = 19,
    TACTICAL_STRIKE_AOE_2 = 20,
    EXPLOSION_SEED = 21,
};

enum class SKILL_SPECIAL_EFFECT_TYPE : uint32_t {
    CRITICAL_STRIKE = 1,
    HIGH_INJURY_FIRE = 2,
    BOMBER_PREPARE = 3,
    BOMBER = 4,
    HUNTER_MARK = 5,
    REPAIR_PACKAGE = 6,
    ELECTROMAGNETIC = 7,
    RADAR_JAMMING = 8,
    RADAR_JAMMING_RECEIVER = 9,
    EXPLOSION_SEED_BOOM = 10,
};

// Effects on a tank in battle. The effect's value is a fraction (0.5 for 50 %) unless noted.
enum class EFFECT_TYPE : uint32_t {
    INVINCIBLE = 0,
    MEDICAL = 1,  // repairs `value` x the maximum hit points
    COOLANT = 2,  // faster firing
    DAMAGE = 3,
    N2O = 4,            // faster driving
    ADD_HP = 5,         // repairs `value` hit points
    SKILL_COOLANT = 6,  // like COOLANT, but lasts until the server ends it
    DAMAGE_SUPER = 7,
    ADD_HP_BY_BUFF = 8,
    MULTI_BATTLE_SCORE = 9,
    AOE_FIRE_COUNT = 10,
    ADD_DAMAGE_UPGRADE_BASE_PERCENT = 11,
    EXPLOSION_SEED = 12,
    MAX_EFFECT_TYPE = 13,
};

enum class ITEM_TYPE : uint32_t { UPGRADE_ITEM = 154 };  // speeds up the upgrade of a tank's part

// The buttons that change how many speed-up items the player uses.
enum class SPEED_UP_TYPE : uint32_t { ADDNUM = 1, SUBNUM = 2 };
