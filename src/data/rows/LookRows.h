#pragma once
#include "shell/Record.h"

// The tables of what a tank can wear: patterns, decals and composed patterns. `armor`, `attack`, `movement`
// and `firespeed` are percentages of the tank's own values.

// Model 0 is the empty pattern.
RECORD(DB_PATTERN_MODEL,
    (u32, model_id),
    (text, model_name),
    (i32, useful_life),  // minutes; -1 if it never expires
    (u32, serial_number),
    (u32, armor),
    (u32, attack),
    (u32, movement),
    (u32, firespeed),
    (u32, price_money),  // diamonds; if 0, price_fund applies
    (u32, price_fund),
    (u32, level_required),
    (u32, rank_required),
    (u32, cup_required),  // CUP_TYPE
    (u32, cup_count),
    (text, introduction),  // text key
    (text, name),
    (text, texture),  // file in the tank texture folder; empty: none
    (text, color_r),  // hexadecimal
    (text, color_g),
    (text, color_b),
    (text, color_a),
    (text, resource_name),
    (text, resource_url),
    (text, resource_conf),  // icon in "ui/icon/pattern/"
    (i32, usable),
    (u32, sale_in),  // SALE_IN_TYPE bits
    (u32, package_flag),  // comes in a package, so it cannot be renewed
    (i32, vip_level),  // elite level required
    (u32, cup_sub_required));  // which cup of that kind

// Model 0 is the empty decal.
RECORD(DB_DECAL_MODEL,
    (u32, model_id),
    (text, model_name),
    (u32, decal_type),
    (i32, useful_life),  // minutes; -1 if it never expires
    (u32, serial_number),
    (u32, armor),
    (u32, attack),
    (u32, movement),
    (u32, firespeed),
    (u32, price_money),  // diamonds; if 0, price_fund applies
    (u32, price_fund),
    (u32, level_required),
    (u32, rank_required),
    (u32, cup_required),  // CUP_TYPE
    (u32, cup_count),
    (text, introduction),  // text key
    (text, name),
    (text, texture),  // file in the tank texture folder; empty: none
    (text, resource_name),
    (text, resource_url),
    (text, resource_conf),  // icon in "ui/icon/decal/"
    (i32, usable),
    (u32, sale_in),  // SALE_IN_TYPE bits
    (u32, package_flag),  // comes in a package, so it cannot be renewed
    (i32, vip_level),  // elite level required
    (u32, cup_sub_required));  // which cup of that kind

// Model 0 is the empty composed pattern.
RECORD(DB_COMPOSED_PATTERN_MODEL,
    (u32, model_id),
    (text, model_name),
    (u32, armor),
    (u32, attack),
    (u32, movement),
    (u32, firespeed),
    (u32, upgrade_rate_required),  // percent, of the tank below or the best of the group below
    (u32, tank_group_id_required),
    (u32, tank_model_id_required),
    (u32, cup_required),  // CUP_TYPE
    (u32, cup_count),  // how many of them
    (text, equip_tank_group),  // ids of the groups that may wear it, joined by ","
    (u32, serial_number),
    (u32, sale_in),
    (i32, have_data),  // timed, with purchase options
    (u32, extern_time),  // extra minutes with the first purchase
    (u32, turret_particlel_id),  // DB_COMPOSED_PATTERN_PARTICLE_INFO
    (u32, gun_particlel_id),  // the same
    (u32, body_particlel_id),  // the same
    (u32, texture_id),  // DB_COMPOSED_PATTERN_TEXTURE_INFO
    (u32, cup_sub_required));

// A purchase option of a composed pattern.
RECORD(DB_COMPOSED_PATTERN_DATA,
    (u32, data_id),
    (i32, model_id),
    (u32, useful_life),  // minutes
    (u32, price_diamond),
    (u32, price_piece_model_id),  // DB_TANK_PIECE_MODEL
    (u32, price_piece_num));

// An emissive texture.
RECORD(DB_COMPOSED_PATTERN_TEXTURE_INFO,
    (u32, texture_id),
    (text, texture_resource_name),
    (text, texture_resource_url),
    (u32, shader_type),  // COMPOSED_PATTERN_SHADER_TYPE
    (text, color),  // red,green,blue to 255 and alpha as a real
    (text, timeScale),  // four reals
    (text, borderScale),  // four reals
    (text, speedAndUVScale));  // four numbers, the third an integer

RECORD(DB_COMPOSED_PATTERN_PARTICLE_INFO,
    (u32, id),
    (text, resource_name),
    (text, resource_name_url));  // file in the effect folder

// Where the three effects sit on a tank and how large they are, each as x,y,z.
RECORD(DB_COMPOSED_PATTERN_TANK_PARTICLE_INFO,
    (i32, tank_model_id),
    (text, tank_model_name),
    (text, turret_position),
    (text, turret_scale),
    (text, gun_position),
    (text, gun_scale),
    (text, body_position),
    (text, body_scale));
