#pragma once
#include "shell/Record.h"

// The tables of tanks, their skins and their part upgrades.

// A tank model. Coordinates and colours are texts with numbers joined by ",".
RECORD(DB_TANK_MODEL,
    (u32, model_id),
    (u32, link_model_id),
    (text, model_name),  // the text key of the tank's name is "TANK_NAME_" + this in upper case
    (u32, serial_number),  // position in lists
    (u32, hide_serial_number),
    (i32, combat_serial_number),
    (u32, tank_mode),
    (real, upgrade_price_quotiety),
    (u32, armor),
    (real, armor_quotiety),  // factor for the armor that upgraded parts add; likewise for the next attributes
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
    (u32, group_id),  // refers to DB_TANK_GROUP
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
    (text, diffuse_color),  // three RGBA colours: for a silver, a gold and a normal tank; or empty
    (text, specular_color),  // has the same format as `diffuse_color`
    (real, tankpower_attack_ratio),
    (real, tankpower_defence_ratio),
    (u32, haul_seconds),  // delivery time of a bought tank
    (real, upgrade_time_quotiety),  // factor for the duration of part upgrades
    (real, upgrade_fund_quotiety),  // factor for the prices of part upgrades in fund
    (i32, combat_effectiveness),  // the battle power shown to the player
    (real, combat_quotiety),
    (real, fire_quotiety),
    (i32, weight),
    (i32, active_tech_num),  // slots for active technologies; the next field: for passive ones
    (i32, unactive_tech_num),
    (real, explosion_injury_ratio),  // damage factor of a critical hit; shown in the garage if above 2
    (i32, show_red_explosion),
    (i32, min_match_power),
    (i32, skill_id_1),
    (i32, only_pack_discount),
    (i32, use_super_upgrade),  // 1: the part levels are in the table "super_upgrade_map"
    (i32, only_tank_element),  // 1: can't be bought, only built from tank elements
    (u32, make_up_tank_element),
    (u32, make_up_tank_element_count),
    (u32, price_element),  // tank elements needed to build it
    (u32, required_tank_model_id),  // players who own this tank don't need the cup `cup_required`
    (i32, skill_id_2),
    (text, skill_desc),  // text key
    (u32, prop_fund),
    (u32, cup_sub_required),  // selects one of the cups of the type `cup_required`
    (text, cup_desc),  // text key
    (i32, default_skin_id));  // worn when no skin is equipped

// A group of tanks of similar strength. The columns from `pattern_group` on are factors for various prices.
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

// An element, from which the player can build a certain tank.
RECORD(DB_TANK_ELEMENT_MODEL,
    (u32, id),
    (text, element_name),  // text key
    (i32, fund_value),
    (i32, tank_model),  // the tank that can be built
    (u32, sale_in),
    (i32, serial_number),
    (i32, sell_unit_number),  // the player can only sell multiples of this number
    (i32, income_reward_type),
    (i32, income_reward_model),  // DB_ITEM that the player gets for selling
    (i32, income_number));

// A currency in which some composed patterns are sold.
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
    (i32, body_widget_id),  // refers to DB_TANK_WIDGET
    (i32, turret_widget_id),  // refers to DB_TANK_WIDGET
    (u32, armor),  // added to the tank's armor, percent; likewise for the other attributes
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
    (text, normal_texture_name));  // normal map; empty if the skin has none

RECORD(DB_TANK_SKIN_PIECE,
    (i32, id),
    (i32, skin_id),
    (i32, sale_in),
    (i32, cost_fund),
    (i32, serial_number),
    (text, name),
    (i32, get_way),  // where players get it: 1 store, 3 only event rewards, else the tank championship
    (i32, sell_unit_number),  // the player can only sell multiples of this number
    (i32, income_reward_type),
    (i32, income_reward_model),  // DB_ITEM that the player gets for selling
    (i32, income_number));

// A part of a tank that can be upgraded.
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
    (i32, total_increase_armor),  // compared to a tank without upgrades, not to the previous level
    (i32, total_increase_attack),
    (i32, total_increase_movement),
    (i32, total_increase_firespeed),
    (u32, price_money),  // diamonds
    (u32, price_fund),
    (u32, building_time_minutes),
    (u32, building_time_seconds),  // the whole duration of the upgrade
    (u32, setup_price_money),
    (u32, setup_price_fund),
    (text, introduction),
    (text, resource_conf),  // icon
    (i32, combat_effectiveness));

// An item that speeds up an upgrade. `id` is the `link_id` in DB_ITEM.
RECORD(DB_ITEM_TANK_UPGRADE, (i32, id), (i32, minute));  // by how much one item shortens the upgrade
