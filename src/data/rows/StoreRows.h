#pragma once
#include "shell/Record.h"

// The tables of the store, the market, packages, coupons, elite levels and the card game.

// Goods that the platform's store sells for real money.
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
    (i32, price_serial),  // position when the goods are sorted by price
    (i32, vip_exp),  // elite experience included in the purchase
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

// A product's code in the payment service of one edition.
RECORD(DB_CN_PAY_CODE, (i32, id), (text, bundle_id), (text, merchandise_code), (text, pay_code));

RECORD(DB_PACKAGE_CONTENT_INFO,
    (u32, id),
    (u32, package_id),  // `type_id` of the package
    (u32, content_type),  // REWARD_TYPE
    (u32, content_model),
    (u32, content_number),
    (u32, serial_number));

// A package: several goods that are sold together.
RECORD(DB_PACKAGE_SHOW_INFO_212,
    (u32, type_id),  // one bit, which the profile's `package_flag` contains if the player owns the package
    (u32, serial_number),
    (text, merchandise_code),
    (text, resource_conf),
    (u32, sale_in),  // SALE_IN_TYPE bits
    (u32, can_double_pay),  // 1: can be bought more than once
    (u32, is_from_iap),
    (text, str),  // text key of its title
    (i32, model_type),  // PACKAGE_TYPE
    (real, world_price),
    (text, world_price_unit),
    (real, china_price),
    (text, china_price_unit),
    (i32, price_serial),
    (text, mutex),  // type_ids joined by "|"; not offered to owners of one of these packages
    (text, not_give_version),
    (i32, buy_interval_hour),
    (i32, ver_2_price_serial),
    (text, pre_buy_package));  // type_ids joined by "|"; if not empty, only offered to owners of one of these

// A bought card that gives the player its contents once a day.
RECORD(DB_COUPON_INFO_MAP,
    (u32, id),
    (u32, coupon_id),  // `belong_coupon_id` in DB_COUPON_CONTENT_INFO
    (text, discribe),
    (u32, buy_times_limit),
    (text, cannot_coexist),
    (u32, reward_times),  // on how many days the card gives its contents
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
    (i32, upgrade_increase_show_rate),  // the rate shown to the player
    (i32, upgrade_increase_rate),  // the rate actually applied
    (i32, monthsign_fund),
    (i32, monthsign_diamond),
    (i32, tech_part_give_count),
    (i32, upgrade_request_count),
    (i32, reward_hour),
    (i32, exp));  // elite experience needed for the level

// A loot box.
RECORD(DB_MARKET_BOX_MODEL,
    (u32, id),
    (i32, price_coin),  // vouchers
    (i32, is_free),  // 1: can be opened for free
    (u32, progress_one),
    (u32, progress_total),  // for a super box: the progress needed to get one
    (i32, sale_in),
    (i32, box_group),  // 0: the standard group, else the group of a timed event
    (i32, box_type));  // MARKET_BOX_TYPE

// How likely a box contains a type of reward.
RECORD(DB_MARKET_BOX_MODEL_SHOW,
    (u32, id),
    (i32, box_id),
    (i32, reward_type),  // REWARD_TYPE
    (u32, reward_quality),
    (i32, reward_rate));  // 10000 means 100 %

// The amounts of a reward that a box can contain.
RECORD(DB_MARKET_BOX_MODEL_SHOW_NUMBER,
    (u32, id),
    (i32, box_id),
    (i32, reward_type),  // REWARD_TYPE
    (u32, reward_num_min),
    (u32, reward_num_max));

// An item on the turning reel that is shown while a box opens.
RECORD(DB_BOX_ANIMATION,
    (u32, id),
    (i32, reward_type),  // REWARD_TYPE
    (i32, reward_model),
    (u32, reward_min),  // the amount shown is random, from `reward_min` to `reward_max`
    (u32, reward_max),
    (u32, box_id),
    (i32, sale_in));

RECORD(DB_CARD_GAME_ACTIVITY,
    (i32, id),
    (i32, card_game_id),  // identifies the event on the server
    (i32, card_num),  // cards on the table
    (i32, remove_num),  // cards that the player removes
    (i32, target_type),  // REWARD_TYPE of the prize
    (i32, target_model),
    (i32, target_number),
    (text, topic_title),  // text key, like the next three fields
    (text, introduction),
    (text, desc),
    (text, tips),
    (text, internal_title));
