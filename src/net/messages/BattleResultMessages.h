#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;
struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;

// One of the players in the ranking that the result page shows.
RECORD(XMO_GameResult_200_rank_rank_list,
    (u32, serial_number),  // this player's place
    (u32, role_id),
    (text, role_account),
    (text, role_nickname),
    (text, role_nationality),
    (u32, rank_level),
    (u32, exploit));

// The reward for players of one division of a league.
RECORD(XMO_GameResult_200_season_groups_season_group_info,
    (u32, id),
    (u32, main_group),
    (u32, secondary_group),
    (u32, reward_type),
    (u32, reward_number));

RECORD(XMO_Land_Final_Battle_Element_Role_Info,
    (u32, element_role_id),
    (text, nickname),
    (text, nationality),
    (u32, kill),
    (u32, pick_battle_scroe));

// A legion that took part in a final of the land war.
RECORD(XMO_Land_Final_Battle_Element,
    (u32, army_id),
    (text, army_name),
    (u32, win_point),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Land_Final_Battle_Element_Role_Info>, members));

// The result of a battle. May arrive long after the player has left the battle.
MESSAGE(XMO_GameResult_200,
    (u32, room_id),
    (u32, frame),
    (u32, winner),  // the winning team; 5: a draw
    (u32, EXP),  // gained, like the next four fields
    (u32, fund),
    (u32, money),
    (u32, exploit),
    (u32, energy),
    (u32, role_level_old),
    (u32, role_level_new),
    (u32, rank_level_old),
    (u32, rank_level_new),
    (u32, current_money),  // includes `level_up_money`
    (u32, current_exp),
    (u32, requirement),
    (u32, current_exploit),
    (u32, exploit_next),
    (text, rank_name),
    (text, rank_name_next),
    (u32, current_energy),
    (i32, order),
    (u32, pick_fund),  // found on the battlefield, like the next field
    (u32, pick_money),
    (u32, level_up_money),
    (u32, hit_value),
    (u32, be_hit_value),
    (u32, be_hit_times),
    (u32, fire_count),  // shots
    (u32, score_count),  // hits
    (u32, hit_percent),
    (u32, run_distance),
    (u32, help_killed),
    (u32, killed),
    (u32, dead),
    (u32, one_shot_killed),
    (u32, total_battle_count),
    (u32, rank_up_time),
    (u32, day_max_score),
    (u32, role_old_serial),  // place in the ranking before the battle; next field: after it
    (u32, role_new_serial),
    (u32, main_group),  // the player's league; 0: none
    (u32, secondary_group),
    (u32, is_offline),  // the player had left, so the battle counts as lost
    (u32, legion_arena_cup),
    (u32, cur_legion_arena_cup),
    (u32, play_mode),
    (u32, sub_play_mode),
    (u32, param1),
    (u32, param2),
    (u32, legion_group_type),
    (u32, legion_group_subtype),
    (u32, vip_diamond),  // added because of elite time, like the next four fields
    (u32, vip_fund),
    (u32, vip_exp),
    (u32, vip_exploit),
    (u32, vip_fuel),
    (u32, role_message_id),
    (u32, role_battle_id),  // as in XMO_Battlefield_BattleServerInfo
    (u32, battle_type),
    (u32, lvl_cup),  // only after legion-against-legion battles, like the next two fields
    (u32, lvl_battle_fund),
    (u32, lvl_group_type),
    (u32, total_fund),
    (u32, added_alloy),
    (u32, current_alloy),
    (u32, death_match_count),  // wins in a row; a certain number earns a bonus box
    (u32, person_winner),  // the player won a battle without teams
    (u32, first_check_box),  // 1: shows the tip for the first win; next field: for the first bonus box
    (u32, first_get_box),
    (u32, fund_from_purchase),  // from here to `fund_from_battle`: lifetime totals, for analytics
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
    (u32, diamond_on_decals),
    (u32, fund_on_tank),
    (u32, fund_on_tank_component),
    (u32, fund_on_tech),
    (u32, fund_from_battle),
    (i32, tank_toplist_flag),  // points of the tank season
    (i32, kill_fund),  // fund earned by kills
    (u32, win_vote_num),
    (u32, is_full_vote),
    (u32, win_glod_flags),
    (u32, global_clash_fund),
    (i32, challenge_quest_score),  // points of the battle activity
    (i32, has_new_legion_arena_reward),  // the rewards are doubled
    (i32, activity_id),  // 0: none
    (u32, voucher),
    (u32, voucher_from_team_performance),
    (u32, diamond_from_team_performance),
    (u32, fund_from_team_performance),
    (i32, land_win_point),  // land-war points
    (u32, army_military_glory),  // earned for the legion
    (u32, current_voucher),
    (u32, medal_reward_type),
    (u32, medal_reward_model),
    (u32, medal_reward_number),
    (u32, medal_day_count),  // VICTORY medals (LEGION_MEDAL_TYPE) that the player has earned today
    (u32, picked_collection),  // points of the collection event, picked up in this battle
    (u32, battle_collection),
    (u32, domination_item_id),  // the reward of a domination battle
    (u32, domination_item_num),
    (u32, domination_score),
    (u32, domination_item_cur_num),
    (u64, current_fund),
    (list<XMO_GameResult_200_rank_rank_list>, rank),
    (list<XMO_GameResult_200_season_groups_season_group_info>, season_groups),  // rewards of the divisions
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list),
    (list<XMO_Land_Final_Battle_Element>, land_final_infos));
