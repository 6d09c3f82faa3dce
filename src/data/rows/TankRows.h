#pragma once
#include "shell/Record.h"

// The tables of tanks, their skins and their part upgrades.

// One tank of the catalogue. Texts that hold coordinates or colours are numbers joined by ",".
RECORD(DB_TANK_MODEL,
    (u32, model_id),
    (u32, link_model_id),
    (text, model_name),  // "TANK_NAME_" and this in upper case is the key of its name
    (u32, serial_number),  // the order in which tanks are listed
    (u32, hide_serial_number),
    (i32, combat_serial_number),
    (u32, tank_mode),
    (real, upgrade_price_quotiety),
    (u32, armor),
    (real, armor_quotiety),  // factor of what the parts add to armor; the same for the three below
    (u32, attack),
    (real, attack_quotiety),
    (u32, movement),
    (real, movement_quotiety),
    (u32, firespeed),
    (real, firespeed_quotiety),
    (u32, ammo),
    (u32, price_money),
    (u32, price_fund),
    (u32, level_required),
    (u32, rank_required),
    (u32, cup_required),  // CUP_TYPE
    (u32, cup_count),
    (u32, upgrade_limit),  // the highest level of any part
    (u32, class_id),
    (u32, is_super_tank),
    (u32, group_id),  // DB_TANK_GROUP
    (text, introduction),  // text key
    (text, name),  // folder of the 3D models
    (text, body_length),
    (text, body_width),
    (text, turret_position),  // x,y,z
    (text, gun_position),  // x,y,z
    (text, resource_name),
    (text, resource_url),
    (text, resource_conf),
    (i32, usable),
    (u32, sale_in),  // SALE_IN_TYPE bits
    (u32, package_flag),
    (text, diffuse_color),  // silver, gold, normal: red, green, blue and alpha each; empty: unset
    (text, specular_color),  // the same
    (real, tankpower_attack_ratio),
    (real, tankpower_defence_ratio),
    (u32, haul_seconds),  // delivery time of a bought tank
    (real, upgrade_time_quotiety),  // factor of the parts' development times
    (real, upgrade_fund_quotiety),  // factor of their prices in fund
    (i32, combat_effectiveness),  // battle power, as shown
    (real, combat_quotiety),
    (real, fire_quotiety),
    (i32, weight),
    (i32, active_tech_num),  // technology slots
    (i32, unactive_tech_num),
    (real, explosion_injury_ratio),  // above 2 it is a high-damage tank
    (i32, show_red_explosion),
    (i32, min_match_power),
    (i32, skill_id_1),
    (i32, only_pack_discount),
    (i32, use_super_upgrade),  // its parts follow the table "super_upgrade_map"
    (i32, only_tank_element),  // can only be built from elements
    (u32, make_up_tank_element),
    (u32, make_up_tank_element_count),
    (u32, price_element),  // elements that build it
    (u32, required_tank_model_id),  // owning that one unlocks this, whatever the cup
    (i32, skill_id_2),
    (text, skill_desc),  // text key
    (u32, prop_fund),
    (u32, cup_sub_required),  // which cup of that kind
    (text, cup_desc),  // text key
    (i32, default_skin_id));  // worn when no skin is equipped

// A tier of tanks, with the group numbers that price classes are worked out from.
RECORD(DB_TANK_GROUP,
    (u32, group_id),
    (text, group_name),  // text key
    (u32, pattern_group),
    (u32, decal_group),
    (u32, upgrade_group),
    (u32, energy_cost_group),
    (u32, energy_fill_group),
    (u32, battle_group),
    (u32, challenge_group),
    (i32, pattern_composed_group));

// What tanks are built from.
RECORD(DB_TANK_ELEMENT_MODEL,
    (u32, id),
    (text, element_name),  // text key
    (i32, fund_value),
    (i32, tank_model),  // the tank it builds
    (u32, sale_in),
    (i32, serial_number),
    (i32, sell_unit_number),  // sold in steps of this
    (i32, income_reward_type),
    (i32, income_reward_model),  // DB_ITEM that selling gives
    (i32, income_number));

// The currency that composed patterns are partly priced in.
RECORD(DB_TANK_PIECE_MODEL, (u32, model_id), (text, model_name));

// An add-on that a skin puts on a tank's body or turret.
RECORD(DB_TANK_WIDGET,
    (i32, id),
    (text, model_name),  // model file in "widget/"
    (text, texture_name),
    (text, position));

RECORD(DB_TANK_SKIN,
    (u32, id),
    (text, texture_name),  // file in the tank texture folder
    (i32, body_widget_id),  // DB_TANK_WIDGET
    (i32, turret_widget_id),  // DB_TANK_WIDGET
    (u32, armor),  // percent of the tank's own, like the three other stats
    (u32, serial_number),
    (u32, attack),
    (u32, movement),
    (u32, firespeed),
    (u32, price_type),  // 0: diamonds, else skin pieces
    (i32, price_model),
    (i32, price_number),
    (u32, sale_in),
    (i32, tank_model_id),
    (text, name),
    (text, resource_path),
    (text, normal_texture_name));  // empty: none

RECORD(DB_TANK_SKIN_PIECE,
    (i32, id),
    (i32, skin_id),
    (i32, sale_in),
    (i32, cost_fund),
    (i32, serial_number),
    (text, name),
    (i32, get_way),  // found 1: in the store, 3: as event rewards only, else: in the tank championship
    (i32, sell_unit_number),  // sold in steps of this
    (i32, income_reward_type),
    (i32, income_reward_model),  // DB_ITEM that selling gives
    (i32, income_number));

// A part of a tank that can be developed.
RECORD(DB_UPGRADE_TYPE,
    (real, id),
    (u32, serial_number),
    (u32, type_id),  // UPGRADE
    (text, type_name_cn),
    (text, type_name_en));

// One level of a part. The number of a part's rows is its highest level.
RECORD(DB_UPGRADE_MAP,
    (real, id),
    (u32, upgrade_type),  // UPGRADE
    (u32, upgrade_level),
    (text, component_name),
    (u32, role_level_required),  // player level
    (i32, total_increase_armor),  // all that the level adds, not the step to it
    (i32, total_increase_attack),
    (i32, total_increase_movement),
    (i32, total_increase_firespeed),
    (u32, price_money),  // diamonds
    (u32, price_fund),
    (u32, building_time_minutes),
    (u32, building_time_seconds),  // development time
    (u32, setup_price_money),
    (u32, setup_price_fund),
    (text, introduction),
    (text, resource_conf),  // icon
    (i32, combat_effectiveness));

// A speed-up item, by the `link_id` of its DB_ITEM.
RECORD(DB_ITEM_TANK_UPGRADE, (i32, id), (i32, minute));  // taken off a development by one item
