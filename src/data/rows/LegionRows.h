#pragma once
#include "shell/Record.h"

// The tables of legions and of the land war.

// A part of a legion's icon. Parts of different types can have the same id.
RECORD(DB_NEW_ARMY_ICON,
    (u32, id),
    (i32, type),  // 1: shape, 2: background, 3: pattern
    (i32, price_diamond),
    (u32, price_fund),
    (u32, level_required),
    (u32, rank_required),
    (u32, achievement_required),
    (text, name),
    (text, resource_url),  // the picture's file name is this + "_" + its size + ".png"
    (text, client_version),  // a number, higher for newer parts; founders of a legion only see parts with 0
    (text, reward_icon),  // in "ui/icon/legion_icon/"
    (i32, is_lock),
    (text, lock_string),  // text key, shown instead of a price
    (u32, is_default),
    (u32, useful_life),  // hours; 0 if it never expires
    (i32, medal_required),  // refers to DB_LEGION_MEDAL: the medal level that the legion needs
    (text, look_icon));  // picture shown while the part is locked, in "ui2d/legion/"

// An icon of the older kind, which isn't composed of parts.
RECORD(DB_ARMY_ICON, (u32, icon_id), (text, resource_url));

// A colour that the map can use for a legion's lands.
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
    (i32, color_id),  // refers to DB_ARMY_LAND_COLOR
    (text, color));  // hexadecimal

RECORD(DB_LEGION_MEDAL_TYPE,
    (u32, medal_type),  // LEGION_MEDAL_TYPE
    (i32, reward_day_limit),  // how many rewards a player may collect in a day
    (text, desc),
    (text, icon_bg),  // picture of a level that hasn't been reached
    (text, icon));  // picture of a level that has been reached

// One level of a medal.
RECORD(DB_LEGION_MEDAL,
    (u32, id),
    (u32, medal_type),  // LEGION_MEDAL_TYPE
    (u32, medal_level),
    (u32, medal_level_target),  // points needed for the level
    (u32, medal_level_reward_type),  // REWARD_TYPE
    (u32, medal_level_reward_model),
    (u32, medal_level_reward_number),
    (i32, medal_level_reward_show_rate),  // 1: the reward is shown in percent
    (text, icon));

RECORD(DB_LAND_ZONE,
    (u32, zone_id),
    (text, outline),  // its colour, as red, green and blue up to 255: "163,209,25"
    (text, zone_name),  // id in the map's SVG file; the text key of the zone's name is "ZONE_NAME_" + this
    (i32, serial_number));

// A land of the world map.
RECORD(DB_LAND_INFO,
    (u32, id),
    (text, land_name),  // id in the map's SVG file; the text key of the land's name is "LAND_NAME_" + this
    (u32, type_id),  // LAND_TYPE
    (text, near_land),
    (i32, grab_max_num),
    (i32, zone_id),  // refers to DB_LAND_ZONE
    (i32, sale_in),  // SALE_IN_TYPE bits
    (i32, price));

RECORD(DB_LAND_TYPE,
    (u32, id),
    (text, tank_group_limit),  // ids of the tank groups that may fight for the land
    (text, out_line_color),
    (i32, medal_score));  // points for the territory medal

// A set of rewards that the owner of a land gets each day.
RECORD(DB_LAND_REWARD, (u32, id), (u32, land_id));

RECORD(DB_LAND_REWARD_CONTENT,
    (u32, id),
    (u32, reward_id),  // refers to DB_LAND_REWARD
    (u32, reward_type),  // REWARD_TYPE
    (u32, reward_model),
    (u32, reward_num),
    (u32, serial_number));

// A cup of the land war.
RECORD(DB_LAND_SEASON_TOPLIST_CUP,
    (u32, model_id),
    (text, icon),
    (text, desc),  // text key of its name
    (i32, cup_begin_season),  // the first season whose winner gets this cup; next field: the last one
    (i32, cup_end_season));

RECORD(DB_GLOBAL_CLASH_ZONE, (u32, id), (u32, serial_num), (text, discribe), (i32, qualify_num), (text, str));
