#pragma once
#include "net/XMO_Interface.h"

// Resource changes.

MESSAGE(XMO_Resources_Change,
    (u32, type),  // the resource type code, REWARD_TYPE
    (u32, id),
    (i32, number),  // the amount gained
    (u32, haul_seconds),
    (u32, haul_off),
    (i32, remnant_second),
    (u32, tank_model),
    (u64, cur_number));  // the resource's total after the change

// Reward records.

RECORD(XMO_Reward,
    (u32, reward_type),  // resource type code
    (u32, reward_model),  // which item of that type
    (u32, reward_num));  // the amount

RECORD(XMO_Reward_Detail,
    (u32, reward_id),  // the group
    (u32, reward_type),
    (u32, reward_model),
    (u32, reward_number),
    (u32, client_show_serial));  // display order, ascending

RECORD(XMO_Reward_Range,
    (u32, start),
    (u32, end),  // the first and the last rank of the range
    (u32, reward_id),  // the group of XMO_Reward_Detail entries
    (u32, client_show_serial));  // display order, ascending

RECORD(XMO_Reward_With_Show,
    (u32, reward_type),
    (u32, reward_model),
    (u32, reward_num),  // the amount
    (u32, serial_num),  // display order, ascending
    (u32, group_id));  // the content group of the offer that the item belongs to

// Rank and level rises.

RECORD(XMO_Level_Up_Bonus_200,
    (u32, level_up_type),  // 1 military rank rise, 2 player level rise
    (u32, bonus_level),  // the rank or level reached
    (u32, rank_up_time),  // when the rise happened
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
    (list<XMO_Resources_Change>, resources_change_list));  // the rise's rewards

// Legion icons and land colours.

RECORD(XMO_Army_Icon,
    (u32, army_icon),  // legacy icon number
    (u32, shape),
    (u32, background),
    (u32, pattern));

RECORD(XMO_Army_Color, (u32, id));  // row of the static table army_land_color

RECORD(XMO_Army_Color_Info,
    (u32, id),  // row of army_land_color
    (u32, remnant_second));  // seconds left of its use
