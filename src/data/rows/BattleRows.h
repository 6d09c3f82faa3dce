#pragma once
#include "shell/Record.h"

// The tables of technologies, skills, items and maps.

// A technology. The `id` also identifies its tech parts.
RECORD(DB_TECH,
    (u32, id),
    (u32, skill_id),  // refers to DB_SKILL
    (u32, weight),
    (u32, show_serial),  // position in lists
    (u32, sale_in),  // SALE_IN_TYPE bits
    (text, name),
    (text, resource_name),
    (i32, unlock_rank_level),  // military rank
    (i32, is_free),  // 1: the technology used in the tutorial
    (text, name_en),  // for analytics
    (i32, sell_unit_number),
    (i32, income_reward_type),
    (i32, income_reward_model),
    (i32, income_number));

// One level of a technology, counted from 1.
RECORD(DB_TECH_UPGRADE,
    (u32, id),
    (u32, tech_type),  // refers to DB_TECH
    (u32, level),
    (u32, cost_type),  // REWARD_TYPE
    (u32, cost_value),
    (u32, building_time_seconds),  // research time
    (u32, is_lock));  // 1: available as soon as it is paid, without research time

RECORD(DB_SKILL,
    (u32, id),
    (u32, trigger_mode),  // SKILL_TRIGGER_MODE_TYPE
    (u32, trigger_condition),
    (u32, start_number),  // how long the skill is locked at the start of a battle, in ms
    (i32, trigger_fire_count),
    (u32, value_type),  // SKILL_VALUE_TYPE
    (u32, value_from),
    (u32, range_center),
    (u32, delay_time),
    (u32, overlay_type),
    (u32, effect_type_1),  // SKILL_EFFECT_TYPE
    (u32, effect_type_2),  // SKILL_EFFECT_TYPE
    (u32, valid_target),
    (u32, self_effect_percent),
    (u32, friend_effect_percent),
    (u32, enemy_effect_percent),
    (u32, edge_effect_percent),
    (u32, buff_effect_type),
    (i32, buff_effect_time),
    (u32, special_effect_delay),  // SKILL_SPECIAL_EFFECT_TYPE, like the next two fields
    (u32, special_effect_cast),
    (u32, special_effect_result),
    (u32, show_type_1),  // SKILL_SHOW_TYPE
    (u32, show_type_2),  // SKILL_SHOW_TYPE
    (text, show_type_1_str),  // text key of the number's label
    (text, show_type_2_str),  // text key of the number's label
    (text, skill_desc),
    (real, condition_value));

// One level of a skill.
RECORD(DB_SKILL_UPGRADE,
    (u32, id),
    (u32, skill_id),
    (u32, level),
    (u32, skill_cd),  // cool-down in ms
    (real, value_number),  // plain or in percent, as the skill's `value_type` says
    (u32, trigger_probability),  // 10000 means 100 %
    (u32, duration_time),  // ms
    (u32, range));  // metres

RECORD(DB_SKILL_SPECIAL_EFFECT_TYPE, (u32, id), (text, introduction));

RECORD(DB_ITEM,
    (i32, id),
    (text, name),  // text key
    (text, description),
    (text, icon),  // this and the next two fields: pictures in "ui2d/icon/"; empty: none
    (text, small_icon),
    (text, normal_icon),
    (u32, link_id),  // id in another table with the item's effect, such as DB_ITEM_TANK_UPGRADE
    (u32, sale_type),
    (u32, sale_price),
    (text, get_way),
    (u32, type),  // ITEM_TYPE
    (u32, validity_periods),
    (u32, serial),
    (i32, sale_in));

RECORD(DB_MAP_INFO,
    (u32, map_id),
    (text, map_name),
    (text, map_introduction),
    (u32, allow_team),
    (u32, allow_fak),
    (u32, level_required),  // player level
    (u32, rank_required),  // military rank
    (u32, fak_level_required),
    (u32, fak_rank_required),
    (text, name),  // name of the map's folder and files; the title's text key is "MAP_" + this in upper case
    (u32, flags),  // bits for the files that exist: 1 physics layout, 2 sky, 4 model, 8 configuration; 0: all
    (u32, min_player_free),
    (u32, max_player_free),
    (u32, min_player_team),
    (u32, max_player_team),
    (u32, fak_modulus),
    (text, resource_name),
    (text, resource_url),
    (text, resource_conf),  // picture in the map selection
    (u32, is_package),  // 1: mobile devices must download the map first
    (u32, usable),
    (u32, sale_in),  // SALE_IN_TYPE bits
    (i32, allow_ffa));  // 1: can be chosen for free-for-all battles
