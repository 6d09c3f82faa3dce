#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;
struct XMO_Level_Up_Bonus_200;

// The player's attribute record.

MESSAGE(XMO_Attribute, (u32, session));  // sent as 0

RECORD(XMO_Attribute_Info_200_tanks_tank_info_decals_decal_info,
    (u32, decal_id),
    (i32, is_using),  // 1 when fitted
    (u32, model_id),  // decal model id
    (text, model_name),
    (u32, type_id),  // the decal table's decal type
    (text, type_name),
    (i32, remnant_second),  // seconds of use left
    (text, resource_name),
    (text, resource_url));

RECORD(XMO_Attribute_Info_200_tanks_tank_info_patterns_pattern_info,
    (u32, pattern_id),
    (i32, is_using),
    (u32, model_id),  // pattern model id
    (text, model_name),
    (i32, remnant_second),  // seconds of use left
    (text, resource_name),
    (text, resource_url));

RECORD(XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info,
    (u32, upgrade_type_id),  // the part: 1 tracks, 2 engine, 3 turret, 4 barrel, 5 armour
    (u32, upgrade_level),
    (u32, full_time),  // seconds the running build takes in full
    (u32, finish_time),  // seconds until the running build finishes
    (u32, is_started),  // 1 while a build runs
    (u32, is_assisted));  // 1 once a legion member has assisted the build

RECORD(XMO_Attribute_Info_200_tanks_tank_info_composed_patterns_composed_pattern_info,
    (i32, is_using),
    (u32, model_id),  // composed-pattern model id
    (i32, remnant_second));  // seconds of use left

RECORD(XMO_Attribute_Info_200_tanks_tank_info_skins_skin_info,
    (u32, skin_id),  // skin id of the skin table
    (i32, is_using));

RECORD(XMO_Show_Info,
    (u32, type),  // the look: 1 pattern, 2 decal, 3 composed pattern, 4 skin
    (u32, show));  // 1 shows the fitted look, 0 shows the default look instead

RECORD(XMO_Attribute_Info_200_tanks_tank_info,
    (u32, tank_id),
    (i32, is_default),  // 1 for the tank in use
    (u32, model_id),  // tank model id of the tank table
    (text, model_name),
    (text, resource_name),
    (text, resource_url),  // copies of the tank table's columns
    (u32, track_level),
    (u32, engine_level),
    (u32, turret_level),
    (u32, gun_level),
    (u32, plate_level),
    (u32, haul_seconds),  // seconds until the tank is delivered
    (u32, haul_off),  // 1 once the tank is delivered, 0 while it is on its way
    (list<XMO_Attribute_Info_200_tanks_tank_info_decals_decal_info>, decals),
    (list<XMO_Attribute_Info_200_tanks_tank_info_patterns_pattern_info>, patterns),
    (list<XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info>, upgrades),
    (list<XMO_Attribute_Info_200_tanks_tank_info_composed_patterns_composed_pattern_info>, composed_patterns),
    (list<XMO_Attribute_Info_200_tanks_tank_info_skins_skin_info>, skins),
    (list<XMO_Show_Info>, tank_shows));

// Counts of the profile.

RECORD(XMO_Tech_Part,
    (u32, tech_type),  // the technology type whose parts these are
    (u32, cur_number));  // count held

RECORD(XMO_Tank_Piece_List,
    (u32, model_id),  // id in the tank-piece table
    (u32, number));  // count held

// The player's attribute record.

RECORD(XMO_Attribute_Info_200_tank_elements_tank_element,
    (u32, model_id),  // tank-element model id
    (u32, count));  // how many the player holds

RECORD(XMO_Attribute_Info_200_medal_type_limits_medal_type_day_limit,
    (u32, medal_type),  // legion medal type
    (u32, day_count));  // medals of that type counted today

RECORD(XMO_Attribute_Info_200_tank_skin_pieces_tank_skin_piece,
    (u32, piece_id),  // skin-piece id
    (u32, count));

// Counts of the profile.

RECORD(XMO_Sub_Item,
    (u32, item_id),  // id in the item table
    (u64, number));  // count held

// The player's attribute record.

MESSAGE(XMO_Attribute_Info_200,
    (u32, role_id),
    (text, role_account),
    (text, nickname),  // the player's name
    (text, nationality),  // country code, also the flag image's name
    (u32, money),  // diamonds
    (u32, level),
    (u32, killed),  // experience points
    (u32, requirement),  // experience needed for the next level
    (u32, exploit),  // score
    (u32, exploit_next),  // score needed for the next military rank
    (u32, rank_level),  // military rank, from 1
    (text, rank_name),
    (text, rank_name_next),  // names of the current and the next rank
    (u32, total_armor),
    (u32, total_attack),
    (u32, total_movement),
    (u32, total_firespeed),
    (u32, energy_max),  // fuel capacity
    (u32, energy),  // fuel
    (u32, army_id),  // the player's legion, 0 when none
    (i32, has_double_pay),  // 1 once a purchase's double-pay bonus has been granted
    (i32, has_join_army_bonus),  // 1 once the bonus for joining a legion has been granted
    (i32, has_person_cup),
    (i32, has_legion_cup),
    (i32, is_vip),
    (i32, has_rookie_money),
    (i32, has_rookie_fund),  // 1 once the rookie diamonds, or the rookie fund, have been collected
    (i32, has_rookie_fund_216),
    (u32, role_flags),  // the first shown-once flag word, bits as under XMO_Update_Flags
    (u32, package_flag),  // one bit per one-time package type bought
    (u32, legion_arena_use_times),
    (u32, legion_arena_cup),
    (u32, fak_next_start),
    (u32, legion_arena_next_start),
    (u32, online_time),  // total seconds online
    (text, last_logout_time),  // date text of the last sign-out, compared with the start of sale offers
    (u32, vip_id),
    (u32, vip_left_sec),  // elite time left, seconds
    (u32, role_message_id),  // the serial number of the counters in this record
    (u32, now_time),  // server time, Unix seconds
    (i32, join_army_time),  // when the player joined the legion
    (u32, achievement_point),
    (u32, achievement_reward_num),  // achievement rewards waiting to be collected
    (u32, total_war_count),  // battles played
    (u32, exist_day),  // days since the role was created
    (u32, login_times),  // sign-ins
    (u32, person_cup),
    (u32, legion_cup),
    (u32, diamond_cup),  // cups held
    (u32, total_win_count),  // battles won
    (u32, last_new_army_icon_version),  // the newest legion-icon version the player has seen
    (u32, vip_level),
    (u32, vip_exp),  // elite level and elite experience
    (u32, tank_toplist_cup),  // tank-season cups
    (u32, global_clash_vote),
    (u32, primary_land_win_point),
    (u32, middle_land_win_point),
    (u32, high_land_win_point),
    (u32, current_voucher),
    (text, ip_country),
    (u32, role_flags2),  // the second flag word, bits as under XMO_Update_Flags2
    (u32, land_toplist_cup),  // land-war cups
    (u32, land_toplist_cup_left_sec),  // seconds until the land-war cup expires
    (u32, battle_collection),  // collection points of the collection event
    (u64, fund),
    (list<XMO_Attribute_Info_200_tanks_tank_info>, tanks),  // owned tanks
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list),  // rank and level rises not yet shown
    (list<XMO_Tech_Part>, tech_part_list),
    (list<XMO_Tank_Piece_List>, tank_piece_list),
    (list<XMO_Attribute_Info_200_tank_elements_tank_element>, tank_elements),
    (list<XMO_Attribute_Info_200_medal_type_limits_medal_type_day_limit>, medal_type_limits),
    (list<XMO_Attribute_Info_200_tank_skin_pieces_tank_skin_piece>, tank_skin_pieces),
    (list<XMO_Sub_Item>, items));

// Statistics, names and flags.

MESSAGE(XMO_State_Get_Data,
    (u32, role_id),  // the player whose statistics are wanted
    (u32, is_season));  // 1 asks for season values

MESSAGE(XMO_State_Data,
    (u32, total_killed),  // kills
    (u32, total_dead),  // deaths
    (u32, total_war_count),  // battles
    (u32, hit_value),
    (u32, be_hit_value),
    (u32, be_hit_times),
    (u32, fire_count),  // shots
    (u32, score_count),  // hits
    (u32, hit_percent),  // only tested for being non-zero
    (u32, run_distance),  // distance driven
    (u32, help_killed),  // assists
    (u32, one_shot_killed),  // one-shot kills
    (u32, total_army_exploit),  // score gained for the legion
    (text, nickname),
    (text, nationality),
    (u32, level),
    (u32, cur_exp),
    (u32, exploit),  // score
    (u32, season_exploit),  // season score
    (u32, rank_level),
    (u32, tank_model),  // the tank in use, 0 when none
    (u32, pattern_model),
    (u32, decal_model),
    (i32, has_person_cup),
    (i32, has_legion_cup),  // cup marks
    (u32, army_id),
    (text, army_name),
    (u32, army_icon),
    (text, sign_info),  // signature
    (u32, main_group),
    (u32, secondary_group),  // league group and sub-group
    (u32, legion_arena_use_times),
    (u32, legion_arena_cup),
    (u32, gold_end_time),
    (u32, silver_end_time),
    (u32, vip_id),
    (u32, vip_left_sec),  // elite seconds left
    (u32, combat_effectiveness),  // combat power
    (u32, role_id),
    (u32, achievement_point),
    (u32, person_cup),
    (u32, legion_cup),
    (u32, diamond_cup),
    (u32, vip_level),
    (u32, vip_exp),
    (u32, tank_toplist_cup),
    (u32, primary_land_win_point),
    (u32, middle_land_win_point),
    (u32, high_land_win_point),  // land-war points by land class
    (u32, land_toplist_cup),
    (u32, land_toplist_cup_left_sec),  // seconds until the land-war cup expires
    (list<XMO_Army_Icon>, new_army_icon));  // the legion's icon parts, given with the legion messages

MESSAGE(XMO_UserInfo_Change,
    (text, role_nickname),
    (text, nationality));

MESSAGE(XMO_UserInfo_Change_Failed, (text, failed_description));

MESSAGE(XMO_New_PlayerName,
    (text, new_name),
    (text, new_nationality));

MESSAGE(XMO_Sign_Info_Change, (text, sign_info));  // the player's signature
MESSAGE(XMO_Sign_Info_Change_Succeed);
MESSAGE(XMO_Sign_Info_Change_Failed, (text, failed_description));
MESSAGE(XMO_Update_Flags, (u32, flags));  // the whole first flag word
MESSAGE(XMO_Update_Flags2, (u32, flags));  // the whole second flag word
MESSAGE(XMO_Update_New_Status, (text, new_status));  // the step's name, such as "GAMESTEP_GIVE_TANK_V6"
