#pragma once
#include "shell/Record.h"

// The tables of the store, the market, packages, coupons, elite levels and the card game.

// A good of the platform's store.
RECORD(DB_MERCHANDISE_INFO,
    (u32, merchandise_id),
    (text, merchandise_name),
    (u32, merchandise_bundle),  // MERCHANDISE_BUNDLE_TYPE
    (text, merchandise_code),  // the store's product code
    (real, price),
    (text, price_unit),
    (i32, usable),
    (u32, merchandise_type),  // MERCHANDISE_TYPE
    (u32, merchandise_model),  // `product_id` of DB_PRODUCT_INFO, or `type_id` of a package
    (i32, price_serial),  // ranks goods by price
    (i32, vip_exp),  // elite experience that the purchase gives too
    (text, merchandise_analyse_name));  // for analytics

// An amount of a currency, of elite time or of elite experience.
RECORD(DB_PRODUCT_INFO,
    (u32, product_id),
    (u32, merchandise_type),  // MERCHANDISE_TYPE
    (u32, serial_number),
    (u32, free_number),  // the part of total_number that is a bonus
    (u32, total_number),
    (u32, level_required),
    (u32, rank_required),
    (i32, is_most_popular),
    (i32, is_best_value),
    (text, introduction),  // text key
    (text, resource_name),
    (text, resource_url),
    (text, resource_conf),  // icon
    (i32, usable),
    (u32, sale_in),  // SALE_IN_TYPE bits
    (text, lumbrake_discount));

// The codes of goods in the payment service of one edition.
RECORD(DB_CN_PAY_CODE, (i32, id), (text, bundle_id), (text, merchandise_code), (text, pay_code));

RECORD(DB_PACKAGE_CONTENT_INFO,
    (u32, id),
    (u32, package_id),  // `type_id` of the package
    (u32, content_type),  // REWARD_TYPE
    (u32, content_model),
    (u32, content_number),
    (u32, serial_number));

// A package.
RECORD(DB_PACKAGE_SHOW_INFO_212,
    (u32, type_id),  // a single bit, set in the profile's `package_flag` once the package is owned
    (u32, serial_number),
    (text, merchandise_code),
    (text, resource_conf),
    (u32, sale_in),  // SALE_IN_TYPE bits
    (u32, can_double_pay),  // can be bought again and again
    (u32, is_from_iap),
    (text, str),  // text key of its title
    (i32, model_type),  // PACKAGE_TYPE
    (real, world_price),
    (text, world_price_unit),
    (real, china_price),
    (text, china_price_unit),
    (i32, price_serial),
    (text, mutex),  // not offered while one of these is owned: `type_id`s joined by "|"
    (text, not_give_version),
    (i32, buy_interval_hour),
    (i32, ver_2_price_serial),
    (text, pre_buy_package));  // one of these must be owned, unless empty

// A card that pays its contents once a day.
RECORD(DB_COUPON_INFO_MAP,
    (u32, id),
    (u32, coupon_id),  // `belong_coupon_id` of its contents
    (text, discribe),
    (u32, buy_times_limit),
    (text, cannot_coexist),
    (u32, reward_times),  // days
    (u32, gain_type),
    (text, reward_mail_title),
    (text, reward_mail_content),
    (u32, sale_in),
    (u32, beyond_replace),
    (i32, coupon_type));

RECORD(DB_COUPON_CONTENT_INFO,
    (u32, id),
    (u32, belong_coupon_id),
    (u32, reward_type),  // REWARD_TYPE
    (u32, reward_model),
    (u32, reward_num));

// An elite level. Rates are in percent.
RECORD(DB_VIP_LEVEL,
    (u32, id),
    (i32, level),
    (i32, battle_fund_increase_rate),
    (i32, upgrade_increase_show_rate),  // the one shown
    (i32, upgrade_increase_rate),  // the one applied
    (i32, monthsign_fund),
    (i32, monthsign_diamond),
    (i32, tech_part_give_count),
    (i32, upgrade_request_count),
    (i32, reward_hour),
    (i32, exp));  // elite experience at which the level begins

// A loot box.
RECORD(DB_MARKET_BOX_MODEL,
    (u32, id),
    (i32, price_coin),  // vouchers
    (i32, is_free),  // can be opened free
    (u32, progress_one),
    (u32, progress_total),  // progress that the group's super box needs
    (i32, sale_in),
    (i32, box_group),  // 0: the regular market, else a timed one
    (i32, box_type));  // MARKET_BOX_TYPE

// The drop rates of a box.
RECORD(DB_MARKET_BOX_MODEL_SHOW,
    (u32, id),
    (i32, box_id),
    (i32, reward_type),  // REWARD_TYPE
    (u32, reward_quality),
    (i32, reward_rate));  // 10000 is certain

// The amounts that a box can drop.
RECORD(DB_MARKET_BOX_MODEL_SHOW_NUMBER,
    (u32, id),
    (i32, box_id),
    (i32, reward_type),  // REWARD_TYPE
    (u32, reward_num_min),
    (u32, reward_num_max));

// An item on the reel that opens a box.
RECORD(DB_BOX_ANIMATION,
    (u32, id),
    (i32, reward_type),  // REWARD_TYPE
    (i32, reward_model),
    (u32, reward_min),  // the amount is drawn evenly between these, both included
    (u32, reward_max),
    (u32, box_id),
    (i32, sale_in));

RECORD(DB_CARD_GAME_ACTIVITY,
    (i32, id),
    (i32, card_game_id),  // the server's event
    (i32, card_num),  // cards laid out
    (i32, remove_num),  // cards that the player removes
    (i32, target_type),  // REWARD_TYPE of the prize
    (i32, target_model),
    (i32, target_number),
    (text, topic_title),  // text key, like the three below
    (text, introduction),
    (text, desc),
    (text, tips),
    (text, internal_title));
