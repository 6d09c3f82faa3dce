#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;
struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;

RECORD(XMO_GameResult_200_rank_rank_list,
    (u32, serial_number),  // place
    (u32, role_id),
    (text, role_account),
    (text, role_nickname),
    (text, role_nationality),
    (u32, rank_level),
    (u32, exploit));  // score

RECORD(XMO_GameResult_200_season_groups_season_group_info,
    (u32, id),
    (u32, main_group),
    (u32, secondary_group),
    (u32, reward_type),  // resource type code
    (u32, reward_number));

RECORD(XMO_Land_Final_Battle_Element_Role_Info,
    (u32, element_role_id),
    (text, nickname),
    (text, nationality),
    (u32, kill),  // kills in the battle
    (u32, pick_battle_scroe));  // the member's battle score

RECORD(XMO_Land_Final_Battle_Element,
    (u32, army_id),  // the element whose id equals the player's legion id is the own side
    (text, army_name),
    (u32, win_point),  // the side's score
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Land_Final_Battle_Element_Role_Info>, members));

MESSAGE(XMO_GameResult_200,
    (u32, room_id),
    (u32, frame),
    (u32, winner),  // the winning team, 5 is a draw, compared with the player's team
    (u32, EXP),  // experience gained
    (u32, fund),  // fund dropped in the battle
    (u32, money),  // diamonds gained
    (u32, exploit),  // score gained
    (u32, energy),  // fuel gained
    (u32, role_level_old),
    (u32, role_level_new),
    (u32, rank_level_old),
    (u32, rank_level_new),
    (u32, current_money),  // diamonds now, including level_up_money
    (u32, current_exp),  // experience now
    (u32, requirement),
    (u32, current_exploit),  // score now
    (u32, exploit_next),
    (text, rank_name),
    (text, rank_name_next),
    (u32, current_energy),  // fuel now
    (i32, order),
    (u32, pick_fund),
    (u32, pick_money),  // fund and diamonds picked up in the battle
    (u32, level_up_money),  // diamonds of level-up rewards within current_money
    (u32, hit_value),
    (u32, be_hit_value),
    (u32, be_hit_times),  // hits taken
    (u32, fire_count),  // shots
    (u32, score_count),
    (u32, hit_percent),
    (u32, run_distance),
    (u32, help_killed),
    (u32, killed),  // kills
    (u32, dead),  // deaths
    (u32, one_shot_killed),  // one-shot kills
    (u32, total_battle_count),  // battles played in all
    (u32, rank_up_time),
    (u32, day_max_score),
    (u32, role_old_serial),
    (u32, role_new_serial),  // the player's place in rank before and after the battle
    (u32, main_group),
    (u32, secondary_group),
    (u32, is_offline),
    (u32, legion_arena_cup),
    (u32, cur_legion_arena_cup),
    (u32, play_mode),
    (u32, sub_play_mode),
    (u32, param1),
    (u32, param2),
    (u32, legion_group_type),
    (u32, legion_group_subtype),
    (u32, vip_diamond),
    (u32, vip_fund),
    (u32, vip_exp),
    (u32, vip_exploit),
    (u32, vip_fuel),  // elite bonuses, vip_fund is shown under "GAMERESULT_VIP_TITLE"
    (u32, role_message_id),  // serial number
    (u32, role_battle_id),  // the battle the result belongs to
    (u32, battle_type),
    (u32, lvl_cup),
    (u32, lvl_battle_fund),
    (u32, lvl_group_type),  // legion-vs-legion battles, type 8: cups, fund and the group
    (u32, total_fund),  // all fund gained
    (u32, added_alloy),
    (u32, current_alloy),
    (u32, death_match_count),  // the win-streak progress lit in the box bonus group
    (u32, person_winner),  // 1 when the player won a battle of type 0 or 10
    (u32, first_check_box),
    (u32, first_get_box),
    (u32, fund_from_purchase),
    (u32, total_win_count),  // also battles won in all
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
    (i32, tank_toplist_flag),  // tank-season points
    (i32, kill_fund),  // fund for kills
    (u32, win_vote_num),
    (u32, is_full_vote),
    (u32, win_glod_flags),
    (u32, global_clash_fund),
    (i32, challenge_quest_score),  // battle points
    (i32, has_new_legion_arena_reward),
    (i32, activity_id),  // the battle activity, 0 when none
    (u32, voucher),  // vouchers gained
    (u32, voucher_from_team_performance),
    (u32, diamond_from_team_performance),
    (u32, fund_from_team_performance),  // team-performance rewards
    (i32, land_win_point),  // land-war points
    (u32, army_military_glory),  // military glory gained for the legion
    (u32, current_voucher),
    (u32, medal_reward_type),
    (u32, medal_reward_model),
    (u32, medal_reward_number),  // a legion-medal reward
    (u32, medal_day_count),
    (u32, picked_collection),  // collection points picked up
    (u32, battle_collection),  // collection points now
    (u32, domination_item_id),
    (u32, domination_item_num),  // the domination battle's item reward, type 18
    (u32, domination_score),  // shown as "DOMINATION_CONTRIBUTE_REWARD"
    (u32, domination_item_cur_num),  // that item's count now
    (u64, current_fund),
    (list<XMO_GameResult_200_rank_rank_list>, rank),
    (list<XMO_GameResult_200_season_groups_season_group_info>, season_groups),
    (list<XMO_Resources_Change>, resources_change_list),  // the battle's rewards
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list),
    (list<XMO_Land_Final_Battle_Element>, land_final_infos));
