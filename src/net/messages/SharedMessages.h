#pragma once
#include "net/XMO_Interface.h"

// Records that many messages share. These names recur in all messages:
//
// - Some names differ from the words that the player reads: money = diamonds, energy = fuel, exploit = score,
//   vip = elite time, army = legion. Often, killed = experience.
// - main_group is a league, secondary_group a division within it.
// - role_message_id numbers the updates of the player's resources, so that the client can ignore late ones.
// - failed_description, err_info and the like are localisation keys; a code of 0 is success.
// - *_left_sec, *_seconds and the like are seconds from now; other times are seconds since 1970.
// - keyword identifies the sale offer under which something is bought; empty if there is none.
// - rank_level is the military rank, nationality a country code.

// --- Resource changes ---

// The effect of a reward, a purchase or a battle on one resource. If `number` is 0 or less, the client only
// sets the total and announces no gain.
RECORD(XMO_Resources_Change,
    (u32, type),  // REWARD_TYPE
    (u32, id),  // which resource of that type: a tank model, an item, a tech part, ...
    (i32, number),
    (u32, haul_seconds),  // seconds until a granted tank is delivered
    (u32, haul_off),
    (i32, remnant_second),  // how long a granted pattern, decal or cup lasts
    (u32, tank_model),  // the tank for which a pattern or decal is granted
    (u64, cur_number));  // the player's total after the change

// --- Reward records ---

RECORD(XMO_Reward,
    (u32, reward_type),  // REWARD_TYPE
    (u32, reward_model),  // which reward of that type
    (u32, reward_num));  // for patterns and decals that expire: minutes

// One item of a group of rewards. XMO_Reward_Range contains the ranks that get the group.
RECORD(XMO_Reward_Detail,
    (u32, reward_id),  // id of the group
    (u32, reward_type),
    (u32, reward_model),
    (u32, reward_number),
    (u32, client_show_serial));  // position on screen

RECORD(XMO_Reward_Range,
    (u32, start),
    (u32, end),
    (u32, reward_id),
    (u32, client_show_serial));

RECORD(XMO_Reward_With_Show,
    (u32, reward_type),
    (u32, reward_model),
    (u32, reward_num),  // for elite time: hours
    (u32, serial_num),  // position on screen
    (u32, group_id));

// --- Rank and level rises ---

// A new rank or level with its rewards. The totals from rank_up_time to expenses_fund are only for analytics.
RECORD(XMO_Level_Up_Bonus_200,
    (u32, level_up_type),  // 1 military rank, 2 player level
    (u32, bonus_level),  // the rank or level reached
    (u32, rank_up_time),
    (u32, fund_from_purchase),
    (u32, total_win_count),
    (u32, diamond_on_tank),
    (u32, diamond_on_tank_component),
    (u32, diamond_on_revive),
    (u32, diamond_on_fuel),
    (u32, diamond_on_vip),
    (u32, diamond_on_tech),
    (u32, diamond_from_battle),
    (u32, diamond_from_daily_challenge),
    (u32, diamond_from_legion),
    (u32, diamond_from_purchase),
    (u32, diamond_on_patterns),
    (u32, box_open_count),
    (u32, fund_on_tank),
    (u32, fund_on_tank_component),
    (u32, fund_on_tech),
    (u32, fund_from_battle),
    (u32, mystery_open_count),
    (u32, income_diamond),
    (u32, expenses_diamond),
    (u32, diamond_on_decals),
    (u64, income_fund),
    (u64, expenses_fund),
    (list<XMO_Resources_Change>, resources_change_list));

// --- Legion icons and land colours ---

// The icon of a legion, composed of rows of the table new_army_icon.
RECORD(XMO_Army_Icon,
    (u32, army_icon),  // the plain flag, used if shape is 0
    (u32, shape),
    (u32, background),
    (u32, pattern));

// A row of the table army_land_color.
RECORD(XMO_Army_Color, (u32, id));

RECORD(XMO_Army_Color_Info,
    (u32, id),
    (u32, remnant_second));
