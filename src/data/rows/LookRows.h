#pragma once
#include "shell/Record.h"

// The tables of patterns, decals and composed patterns. Their columns `armor`, `attack`, `movement` and
// `firespeed` are added to a tank's attributes, in percent.

// A pattern. The row with model_id 0 stands for no pattern.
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
    (text, color_r),  // "414A3D": the colour that replaces red in `texture`, as color_g replaces green
    (text, color_g),
    (text, color_b),
    (text, color_a),
    (text, resource_name),
    (text, resource_url),
    (text, resource_conf),  // icon in "ui/icon/pattern/"
    (i32, usable),
    (u32, sale_in),  // SALE_IN_TYPE bits
    (u32, package_flag),  // nonzero: only sold in a package, so it can't be renewed
    (i32, vip_level),  // elite level required
    (u32, cup_sub_required));  // selects one of the cups of the type `cup_required`

// A decal. The row with model_id 0 stands for no decal.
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
    (u32, package_flag),  // nonzero: only sold in a package, so it can't be renewed
    (i32, vip_level),  // elite level required
    (u32, cup_sub_required));  // selects one of the cups of the type `cup_required`

// A composed pattern. The row with model_id 0 stands for none.
RECORD(DB_COMPOSED_PATTERN_MODEL,
    (u32, model_id),
    (text, model_name),
    (u32, armor),
    (u32, attack),
    (u32, movement),
    (u32, firespeed),
    (u32, upgrade_rate_required),  // percent to which the tank in the next fields must be upgraded
    (u32, tank_group_id_required),
    (u32, tank_model_id_required),
    (u32, cup_required),  // CUP_TYPE
    (u32, cup_count),  // how many of these cups the player needs
    (text, equip_tank_group),  // ids of the tank groups that can wear it: "3,4"
    (u32, serial_number),
    (u32, sale_in),
    (i32, have_data),  // 1: expires, and has rows in DB_COMPOSED_PATTERN_DATA
    (u32, extern_time),  // extra minutes with the first purchase
    (u32, turret_particlel_id),  // refers to DB_COMPOSED_PATTERN_PARTICLE_INFO
    (u32, gun_particlel_id),  // refers to DB_COMPOSED_PATTERN_PARTICLE_INFO
    (u32, body_particlel_id),  // refers to DB_COMPOSED_PATTERN_PARTICLE_INFO
    (u32, texture_id),  // refers to DB_COMPOSED_PATTERN_TEXTURE_INFO
    (u32, cup_sub_required));

// A purchase option of a composed pattern.
RECORD(DB_COMPOSED_PATTERN_DATA,
    (u32, data_id),
    (i32, model_id),
    (u32, useful_life),  // minutes
    (u32, price_diamond),
    (u32, price_piece_model_id),  // refers to DB_TANK_PIECE_MODEL
    (u32, price_piece_num));

// The glowing texture of a composed pattern.
RECORD(DB_COMPOSED_PATTERN_TEXTURE_INFO,
    (u32, texture_id),
    (text, texture_resource_name),
    (text, texture_resource_url),
    (u32, shader_type),  // COMPOSED_PATTERN_SHADER_TYPE
    (text, color),  // "255,128,0,0.5": red, green and blue up to 255, alpha up to 1
    (text, timeScale),  // "0.00005,0.00003,0.00002,0": how fast the texture moves
    (text, borderScale),  // "1,1,1.4,0": see RimShader::addPattern()
    (text, speedAndUVScale));  // "1,0.4,3,0": speed, texture scale, intensity (an integer), unused

RECORD(DB_COMPOSED_PATTERN_PARTICLE_INFO,
    (u32, id),
    (text, resource_name),
    (text, resource_name_url));  // file in the effect folder

// Position and scale of the three particle effects on a tank, each as "x,y,z".
RECORD(DB_COMPOSED_PATTERN_TANK_PARTICLE_INFO,
    (i32, tank_model_id),
    (text, tank_model_name),
    (text, turret_position),
    (text, turret_scale),
    (text, gun_position),
    (text, gun_scale),
    (text, body_position),
    (text, body_scale));
