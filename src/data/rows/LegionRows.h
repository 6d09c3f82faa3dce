#pragma once
#include "shell/Record.h"

// The tables of legions and of the land war.

// A part of a legion's icon, found by type and id together.
RECORD(DB_NEW_ARMY_ICON,
    (u32, id),
    (i32, type),  // 1: shape, 2: background, 3: pattern
    (i32, price_diamond),
    (u32, price_fund),
    (u32, level_required),
    (u32, rank_required),
    (u32, achievement_required),
    (text, name),
    (text, resource_url),  // picture, before "_", its size and ".png"
    (text, client_version),  // a number; 0: offered to new legions
    (text, reward_icon),  // in "ui/icon/legion_icon/"
    (i32, is_lock),
    (text, lock_string),  // text key, shown instead of a price
    (u32, is_default),
    (u32, useful_life),  // hours; 0 if it never expires
    (i32, medal_required),  // DB_LEGION_MEDAL whose level the legion must have reached
    (text, look_icon));  // picture of its lock, in "ui2d/legion/"

// The parts of an older kind of icon.
RECORD(DB_ARMY_ICON, (u32, icon_id), (text, resource_url));

// A colour that a legion can paint its lands in.
RECORD(DB_ARMY_LAND_COLOR,
    (u32, id),
    (i32, type),
    (i32, is_default),
    (i32, price_diamond),
    (i32, useful_life),  // minutes; 0 if it never expires
    (u32, serial_number),
    (i32, sale_in),  // SALE_IN_TYPE bits
    (text, icon),
    (i32, is_free));

RECORD(DB_ARMY_LAND_COLOR_CONTENT,
    (u32, id),
    (i32, color_id),  // DB_ARMY_LAND_COLOR
    (text, color));  // hexadecimal

RECORD(DB_LEGION_MEDAL_TYPE,
    (u32, medal_type),  // LEGION_MEDAL_TYPE
    (i32, reward_day_limit),  // rewards that a player may take in a day
    (text, desc),
    (text, icon_bg),  // a level still to come
    (text, icon));  // a level that has been won

// One level of a medal.
RECORD(DB_LEGION_MEDAL,
    (u32, id),
    (u32, medal_type),  // LEGION_MEDAL_TYPE
    (u32, medal_level),
    (u32, medal_level_target),  // points that reach it
    (u32, medal_level_reward_type),  // REWARD_TYPE
    (u32, medal_level_reward_model),
    (u32, medal_level_reward_number),
    (i32, medal_level_reward_show_rate),  // the reward is in percent
    (text, icon));

RECORD(DB_LAND_ZONE,
    (u32, zone_id),
    (text, outline),  // colour: red,green,blue in decimals
    (text, zone_name),  // id of its outline in the map's drawing; after "ZONE_NAME_" the key of its name
    (i32, serial_number));

// A land of the world map.
RECORD(DB_LAND_INFO,
    (u32, id),
    (text, land_name),  // id of its outline in the map's drawing; after "LAND_NAME_" the key of its name
    (u32, type_id),  // LAND_TYPE
    (text, near_land),
    (i32, grab_max_num),
    (i32, zone_id),  // DB_LAND_ZONE
    (i32, sale_in),  // SALE_IN_TYPE bits
    (i32, price));

RECORD(DB_LAND_TYPE,
    (u32, id),
    (text, tank_group_limit),  // a tank may fight when its group's id occurs in this text
    (text, out_line_color),
    (i32, medal_score));  // points for the territory medal

// A reward set that a land yields each day.
RECORD(DB_LAND_REWARD, (u32, id), (u32, land_id));

RECORD(DB_LAND_REWARD_CONTENT,
    (u32, id),
    (u32, reward_id),  // DB_LAND_REWARD
    (u32, reward_type),  // REWARD_TYPE
    (u32, reward_model),
    (u32, reward_num),
    (u32, serial_number));

// A cup of the land war.
RECORD(DB_LAND_SEASON_TOPLIST_CUP,
    (u32, model_id),
    (text, icon),
    (text, desc),  // text key of its name
    (i32, cup_begin_season),  // held after this season, up to the season in the next field
    (i32, cup_end_season));

RECORD(DB_GLOBAL_CLASH_ZONE, (u32, id), (u32, serial_num), (text, discribe), (i32, qualify_num), (text, str));
