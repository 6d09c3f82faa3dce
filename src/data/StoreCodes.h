#pragma once
#include "data/Code.h"

// What a sale or a promotion applies to. Its `sales_model_id` selects the goods.
enum class SALE_TYPE : uint32_t {
    TANK = 1,
    PATTERN = 2,
    DECAL = 3,
    ENERGY = 4,  // `sales_model_id`: BATTLE_TYPE_FLAG bits of the battles with cheaper fuel
    FULL_ENERGY = 5,
    UPGRADE = 7,
    DELIVERNOW = 8,
    FAK = 10,
    BATTLE = 11,
    MERCHANDISE = 6,  // `sales_model_id`: the goods' `merchandise_id`
    PAKEAGE = 9,      // `sales_model_id`: the package's `type_id`
    TANK_SHOW = 26,
    COMPOSE_PATTERN_ALL = 27,  // `sales_model_id`: DB_COMPOSED_PATTERN_DATA::data_id, also for 29 and 30
    CARD_ACTIVITY = 28,        // `sales_model_id`: the event's `card_game_id`
    COMPOSE_PATTERN_DIAMOND = 29,
    COMPOSE_PATTERN_PICEC = 30,
    LIMIT_TIME_MARKET_BOX = 31,  // `sales_model_id`: the id of a group of market boxes
};

// The bits of every `sale_in` column: on which platforms goods are sold, and on which a tank is locked.
enum class SALE_IN_TYPE : uint32_t {
    SALE_IN_IOS = 1,
    SALE_IN_ANDROID = 2,
    SAIL_IN_ANDROID_CN = 4,
    IS_LOCKED_IN_IOS = 1073741824,
    IS_LOCKED_IN_ANDROID = 536870912,
    IS_LOCKED_IN_ANDROID_CN = 268435456,
};

// What a discount pack is paid with.
enum class PACK_DISCOUNT_TYPE : uint32_t {
    EPackDiscountTypeIap = 1,  // real money
    EPackDiscountTypeDiamond = 2,
    EPackDiscountTypeVoucher = 3,
};

// The layout that shows a discount pack.
enum class PACKAGE_SALE_SHOW_TYPE : uint32_t {
    TECH = 1,
    TANK = 2,
    TANK_TECH = 3,
    PATTERN_DECAL = 4,
    TECH_DOUBLE = 5,
    PATTERN_DECAL_DOUBLE = 6,
    BIG_TANK = 7,
    THREE_TECH = 8,
    PATTERN_DECAL_BIG = 9,
    NORMAL = 10,
    IAP_TANK = 11,
    TANK_ELEMENT_BLUEPRINT = 12,
    TANK_ELEMENT_DOUBLE = 13,
    CARD_FUND_DIAMOND = 14,
    ONLY_CARD = 15,
};

enum class PACKAGE_TYPE : uint32_t {
    FREE_TYPE = 1,      // the fuel package
    IAP_TANK_TYPE = 6,  // the tank offered for a limited time
};

enum class NOTICES_TYPE : uint32_t { WEEK_BOUNS = 1, WEEL_SALE = 2 };

enum class MERCHANDISE_TYPE : uint32_t {
    FUND_TYPE = 1,
    DIAMOND_TYPE = 2,
    CHANGE_NAME_TYPE = 3,
    CHANGE_LEGION_NAME_TYPE = 4,
    PACKAGE_TYPE = 5,
    VIP_EXP = 7,
    VIP_TIME = 8,
    VOUCHER_TYPE = 10,
};

// The platform's store that sells the goods. Each build offers only the goods of its own store.
enum class MERCHANDISE_BUNDLE_TYPE : uint32_t {
    IOS = 0,  // also used for builds that have no value of their own
    IOS_KO = 1,
    ANDROID_VIZ = 2,
    ANDROID_ROW = 3,
    IOS_YARROWINGAMES = 5,
    ANDROID_CN = 10,  // all Android editions that partner companies sell in their own stores
};

// The tabs of the store.
enum class STORE_UI_TYPE : uint32_t {
    BOX = 0,      // the market
    SPECIAL = 1,  // packages
    DIAMOND = 2,
    FUND = 3,
    VIPEXPMODE = 4,
    VIPTIMEMODE = 5,
    EXCHANGEMODE = 6,
};

enum class MARKET_BOX_TYPE : uint32_t {
    LEFT_BOX = 1,
    MIDDLE_BOX = 2,
    RIGHT_BOX = 3,
    SUPER_BOX = 4,  // earned by opening other boxes
};

// What the player has to do for the next free box.
enum class MARKET_BOX_TARTKET_TYPE : uint32_t {
    NOT_OPEN = 0,  // there is no free box
    TIMER = 1,
    BATTLE_COUNT = 2,
    PLAY_AD = 3,
};

// CAN_BUY to CUP are the states of a tank on the page where players build tanks from tank elements. ADDNUM
// and SUBNUM are the buttons that change the amount.
enum class MARKET_LIBRARY_LOCK_TYPE : uint32_t {
    CAN_BUY = 0,
    RANK_LOCK = 1,
    HAS_TANK = 2,
    NOT_ENOUGH = 3,
    CUP = 4,

    ADDNUM = 1,
    SUBNUM = 2,
};

// TANK_PIECE and SKIN_PIECE are the pages of the market library. The others are the screens that its button
// "get more" opens.
enum class MARKET_LIBRARY_SHOW_TYPE : uint32_t {
    TANK_PIECE = 0,  // the page for tank elements
    SKIN_PIECE = 1,

    JUMP_STOREUI = 1,
    JUMP_CHAMPISONSHUIP = 2,
    JUMP_ACTIVITYREWARD = 3,  // opens no screen: these pieces are only given as event rewards
};

// The state of a skin on the page where players buy skins with skin pieces.
enum class MARKET_SKIN_PIECE_LOCK_TYPE : uint32_t {
    CAN_BUY = 0,
    LOCK_TANK = 1,  // the player doesn't own the skin's tank
    NOT_ENOUGH = 2,
    HAVE = 3,
};

// The first three are the tabs of the exchange store. ADDNUM and SUBNUM are the buttons that change the
// amount.
enum class EXCHANGE_TYPE : uint32_t {
    TANK_TYPE = 1,
    SKIN_TYPE = 2,
    BLUE_TYPE = 3,  // blueprints

    ADDNUM = 1,
    SUBNUM = 2,
};
