#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;
struct XMO_Level_Up_Bonus_200;

// --- The player's attribute record ---

MESSAGE(XMO_Attribute, (u32, session));

RECORD(XMO_Attribute_Info_200_tanks_tank_info_decals_decal_info,
    (u32, decal_id),
    (i32, is_using),
    (u32, model_id),  // 0: the default decal
    (text, model_name),
    (u32, type_id),
    (text, type_name),
    (i32, remnant_second),
    (text, resource_name),
    (text, resource_url));

RECORD(XMO_Attribute_Info_200_tanks_tank_info_patterns_pattern_info,
    (u32, pattern_id),
    (i32, is_using),
    (u32, model_id),  // 0: the default pattern
    (text, model_name),
    (i32, remnant_second),
    (text, resource_name),
    (text, resource_url));

RECORD(XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info,
    (u32, upgrade_type_id),  // the part: 1 tracks, 2 engine, 3 turret, 4 barrel, 5 armour
    (u32, upgrade_level),
    (u32, full_time),  // duration of the whole upgrade, seconds
    (u32, finish_time),  // seconds until the upgrade is finished
    (u32, is_started),
    (u32, is_assisted));  // the legion has been asked for help

RECORD(XMO_Attribute_Info_200_tanks_tank_info_composed_patterns_composed_pattern_info,
    (i32, is_using),
    (u32, model_id),  // 0: the default pattern
    (i32, remnant_second));

RECORD(XMO_Attribute_Info_200_tanks_tank_info_skins_skin_info,
    (u32, skin_id),
    (i32, is_using));

// Whether a tank shows its pattern, decal or skin. Each is shown unless an entry hides it.
RECORD(XMO_Show_Info,
    (u32, type),  // TANK_SHOW_TYPE
    (u32, show));

// A tank that the player owns. The client identifies it by its model_id.
RECORD(XMO_Attribute_Info_200_tanks_tank_info,
    (u32, tank_id),
    (i32, is_default),  // 1: the tank in use
    (u32, model_id),
    (text, model_name),
    (text, resource_name),
    (text, resource_url),
    (u32, track_level),  // ignored, like the next four fields: the client takes the levels from `upgrades`
    (u32, engine_level),
    (u32, turret_level),
    (u32, gun_level),
    (u32, plate_level),
    (u32, haul_seconds),
    (u32, haul_off),  // 1: the tank has been delivered
    (list<XMO_Attribute_Info_200_tanks_tank_info_decals_decal_info>, decals),
    (list<XMO_Attribute_Info_200_tanks_tank_info_patterns_pattern_info>, patterns),
    (list<XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info>, upgrades),
    (list<XMO_Attribute_Info_200_tanks_tank_info_composed_patterns_composed_pattern_info>, composed_patterns),
    (list<XMO_Attribute_Info_200_tanks_tank_info_skins_skin_info>, skins),
    (list<XMO_Show_Info>, tank_shows));

RECORD(XMO_Tech_Part,
    (u32, tech_type),  // the technology to which the parts belong
    (u32, cur_number));  // how many the player has

RECORD(XMO_Tank_Piece_List,
    (u32, model_id),  // the kind of piece
    (u32, number));  // how many the player has

RECORD(XMO_Attribute_Info_200_tank_elements_tank_element,
    (u32, model_id),
    (u32, count));

RECORD(XMO_Attribute_Info_200_medal_type_limits_medal_type_day_limit,
    (u32, medal_type),
    (u32, day_count));  // medals of this type that the player has earned today

RECORD(XMO_Attribute_Info_200_tank_skin_pieces_tank_skin_piece,
    (u32, piece_id),
    (u32, count));

RECORD(XMO_Sub_Item,
    (u32, item_id),
    (u64, number));  // how many the player has

// The complete record of the signed-in player.
MESSAGE(XMO_Attribute_Info_200,
    (u32, role_id),
    (text, role_account),
    (text, nickname),
    (text, nationality),  // country code; also the name of the flag's picture
    (u32, money),
    (u32, level),
    (u32, killed),  // despite the name: the player's experience
    (u32, requirement),  // experience needed for the next level
    (u32, exploit),
    (u32, exploit_next),  // score needed for the next military rank
    (u32, rank_level),
    (text, rank_name),
    (text, rank_name_next),
    (u32, total_armor),
    (u32, total_attack),
    (u32, total_movement),
    (u32, total_firespeed),
    (u32, energy_max),
    (u32, energy),
    (u32, army_id),
    (i32, has_double_pay),  // 1: got the bonus for a purchase; the next field: for joining a legion
    (i32, has_join_army_bonus),
    (i32, has_person_cup),
    (i32, has_legion_cup),
    (i32, is_vip),
    (i32, has_rookie_money),  // 1: the gift has been collected; the same for the next field
    (i32, has_rookie_fund),
    (i32, has_rookie_fund_216),
    (u32, role_flags),  // see XMO_Update_Flags
    (u32, package_flag),  // one bit for each kind of package bought
    (u32, legion_arena_use_times),
    (u32, legion_arena_cup),
    (u32, fak_next_start),
    (u32, legion_arena_next_start),
    (u32, online_time),
    (text, last_logout_time),  // a date text
    (u32, vip_id),
    (u32, vip_left_sec),
    (u32, role_message_id),
    (u32, now_time),
    (i32, join_army_time),
    (u32, achievement_point),
    (u32, achievement_reward_num),
    (u32, total_war_count),
    (u32, exist_day),  // days since the role was created
    (u32, login_times),
    (u32, person_cup),
    (u32, legion_cup),
    (u32, diamond_cup),
    (u32, total_win_count),
    (u32, last_new_army_icon_version),  // version of the newest icon parts that the player has seen
    (u32, vip_level),
    (u32, vip_exp),
    (u32, tank_toplist_cup),
    (u32, global_clash_vote),
    (u32, primary_land_win_point),
    (u32, middle_land_win_point),
    (u32, high_land_win_point),
    (u32, current_voucher),
    (text, ip_country),
    (u32, role_flags2),  // see RoleFlags2Manager
    (u32, land_toplist_cup),
    (u32, land_toplist_cup_left_sec),
    (u32, battle_collection),  // points of the collection event
    (u64, fund),
    (list<XMO_Attribute_Info_200_tanks_tank_info>, tanks),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list),  // levels and ranks not shown to the player yet
    (list<XMO_Tech_Part>, tech_part_list),
    (list<XMO_Tank_Piece_List>, tank_piece_list),
    (list<XMO_Attribute_Info_200_tank_elements_tank_element>, tank_elements),
    (list<XMO_Attribute_Info_200_medal_type_limits_medal_type_day_limit>, medal_type_limits),
    (list<XMO_Attribute_Info_200_tank_skin_pieces_tank_skin_piece>, tank_skin_pieces),
    (list<XMO_Sub_Item>, items));

// --- Statistics, names and flags ---

// Asks for a player's statistics.
MESSAGE(XMO_State_Get_Data,
    (u32, role_id),
    (u32, is_season));

MESSAGE(XMO_State_Data,
    (u32, total_killed),
    (u32, total_dead),
    (u32, total_war_count),
    (u32, hit_value),
    (u32, be_hit_value),
    (u32, be_hit_times),
    (u32, fire_count),  // shots
    (u32, score_count),  // hits
    (u32, hit_percent),
    (u32, run_distance),  // distance driven, in metres
    (u32, help_killed),  // assists
    (u32, one_shot_killed),
    (u32, total_army_exploit),
    (text, nickname),
    (text, nationality),
    (u32, level),
    (u32, cur_exp),
    (u32, exploit),
    (u32, season_exploit),  // score of this season
    (u32, rank_level),
    (u32, tank_model),  // the tank in use; 0: none
    (u32, pattern_model),
    (u32, decal_model),
    (i32, has_person_cup),
    (i32, has_legion_cup),
    (u32, army_id),
    (text, army_name),
    (u32, army_icon),
    (text, sign_info),
    (u32, main_group),
    (u32, secondary_group),
    (u32, legion_arena_use_times),
    (u32, legion_arena_cup),
    (u32, gold_end_time),
    (u32, silver_end_time),
    (u32, vip_id),
    (u32, vip_left_sec),
    (u32, combat_effectiveness),  // combat power
    (u32, role_id),
    (u32, achievement_point),
    (u32, person_cup),
    (u32, legion_cup),
    (u32, diamond_cup),
    (u32, vip_level),
    (u32, vip_exp),
    (u32, tank_toplist_cup),
    (u32, primary_land_win_point),  // land-war points on lands of class 1; the next two fields: class 2 and 3
    (u32, middle_land_win_point),
    (u32, high_land_win_point),
    (u32, land_toplist_cup),
    (u32, land_toplist_cup_left_sec),
    (list<XMO_Army_Icon>, new_army_icon));

// Changes the player's name and country. The server returns the message with the accepted values.
MESSAGE(XMO_UserInfo_Change,
    (text, role_nickname),
    (text, nationality));

MESSAGE(XMO_UserInfo_Change_Failed, (text, failed_description));

MESSAGE(XMO_New_PlayerName,
    (text, new_name),
    (text, new_nationality));

MESSAGE(XMO_Sign_Info_Change, (text, sign_info));
MESSAGE(XMO_Sign_Info_Change_Succeed);
MESSAGE(XMO_Sign_Info_Change_Failed, (text, failed_description));

// Bits for things that have happened at least once: 16 IAP_MADE, 64 FREE_CHANGE_NICKNAME, ... The client
// always sends the complete set, not only the changed bits.
MESSAGE(XMO_Update_Flags, (u32, flags));

MESSAGE(XMO_Update_Flags2, (u32, flags));

// The tutorial step reached. The server returns the message unchanged.
MESSAGE(XMO_Update_New_Status, (text, new_status));  // such as "GAMESTEP_GIVE_TANK_V6"
