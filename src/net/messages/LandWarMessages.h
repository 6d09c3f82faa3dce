#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Color;
struct XMO_Army_Icon;
struct XMO_Reward;

// --- Season and stages ---

MESSAGE(XMO_Land_War_Stage_Request);

// Stages of a map zone: 0 none, 1 auction, 3 knockout, 5 final, 7 closed. In the stages 2, 4 and 6, the
// results of the previous stage are calculated.
RECORD(XMO_Land_War_Stage,
    (u32, zone_id),
    (u32, stage),
    (u32, stage_end_time),
    (u32, next_stage),
    (u32, next_stage_start_time),
    (u32, final_overtime),
    (u32, next_knock_time),  // seconds until the next knockout battle
    (text, knock_time),  // shown in the schedule, like the next field
    (text, final_time));

// A land that the player's legion has bid on.
RECORD(XMO_Land_War_Stages_auction_lands_auction_land, (u32, land_id));

// The leader of one of the legion's teams on a land.
RECORD(XMO_Army_Land_War_Team_Leader_Info,
    (u32, role_id),
    (text, nickname),
    (u32, tank_model_id),
    (text, role_nationality),
    (u32, role_rank_level));

// A land for which legions fight.
MESSAGE(XMO_Army_Land_War_Battle_Info,
    (u32, land_id),
    (u32, army_count),  // legions that fight for it; 1: no opponent
    (u32, leader_max),  // how many teams the legion may send
    (list<XMO_Army_Land_War_Team_Leader_Info>, leaders));

MESSAGE(XMO_Land_War_Ticket,
    (u32, land_id),
    (u32, left_ticket));  // knockout battles that the player may still fight for the land

// A tank that the player can't use freely in the land war.
MESSAGE(XMO_Land_War_Tank,
    (u32, model_id),
    (u32, land_id),  // the only land for which the tank may fight; 0: none until the lock ends
    (u32, end_time));  // seconds until the lock ends; only used if `land_id` is 0

MESSAGE(XMO_Land_War_Register_Tank, (list<XMO_Land_War_Tank>, tanks));

RECORD(XMO_Land_War_Stages_season_states_season_state_info,
    (u32, state_number),
    (text, state_time));

MESSAGE(XMO_Land_War_Stages,
    (u32, final_ticket),  // how many tickets for finals the player has used
    (u32, season_end_time),  // seconds until the season ends; 0: it is over
    (text, season_name),
    (u32, next_season_start_time),
    (text, next_season_name),
    (text, season_duration),  // shown on the rules page
    (u32, knock_leader_max),  // shown on the rules page, like the next five fields
    (u32, land_auction_max),
    (u32, land_win_score),
    (u32, land_kill_score),
    (i32, land_death_score),
    (u32, land_army_create_limit),
    // Points that a legion needs for the season's rewards. The next field: points that a player needs.
    (u32, total_land_army_win_point_request),
    (u32, total_land_role_win_point_request),
    (u32, season_serial),
    (u32, season_cal_time),  // seconds until the results are final
    (u32, land_leader_max),
    (list<XMO_Land_War_Stage>, stages),
    (list<XMO_Land_War_Stages_auction_lands_auction_land>, auction_lands),
    (list<XMO_Army_Land_War_Battle_Info>, battle_lands),
    (list<XMO_Land_War_Ticket>, knock_tickets),
    (list<XMO_Land_War_Register_Tank>, register_tank),  // only the first element is used
    (list<XMO_Land_War_Stages_season_states_season_state_info>, season_states));

// --- Lands and their owners ---

MESSAGE(XMO_Land_Infos_Request);

RECORD(XMO_Land_Info,
    (u32, land_id),
    (u32, army_id),  // the legion that owns the land; 0: none
    (text, army_name),
    (u32, attack_number),  // legions that bid for the land or attack it
    (u32, min_price),  // in military glory
    (list<XMO_Army_Icon>, army_icon),
    (list<XMO_Army_Color>, army_color));

// The legion whose name the map shows for a zone.
RECORD(XMO_Land_Infos_land_own_toplist_land_owner_num,
    (u32, zone_id),
    (u32, army_id),
    (text, army_name),
    (list<XMO_Army_Icon>, new_army_icon));

MESSAGE(XMO_Land_Infos,
    (list<XMO_Land_Info>, lands),
    (list<XMO_Land_Infos_land_own_toplist_land_owner_num>, land_own_toplist));

MESSAGE(XMO_Land_War_Attack_Info_Get);

RECORD(XMO_Land_War_Attack_Info_infos_info,
    (u32, land_id),
    (u32, attack_number));

MESSAGE(XMO_Land_War_Attack_Info, (list<XMO_Land_War_Attack_Info_infos_info>, infos));
MESSAGE(XMO_Land_War_Get_Army_Detail, (u32, army_id));

// A legion's results on the lands of one class.
RECORD(XMO_Army_Land_War_Info,
    (u32, type),  // class of the lands, 1 to 3
    (u32, battle_num),
    (u32, battle_win_num),
    (u32, land_win_point),
    (u32, land_count));  // lands that the legion owns

MESSAGE(XMO_Land_War_Army_Detail,
    (u32, army_id),
    (text, army_name),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Land_War_Info>, army_land_war_info));

MESSAGE(XMO_Land_War_Get_Army_Detail_Failed, (text, failed_description));

RECORD(XMO_Army_Land_Info,
    (u32, land_id),
    (u32, occupy_day),  // for how many days the legion has owned the land
    (list<XMO_Army_Land_War_Team_Leader_Info>, leaders));

MESSAGE(XMO_Army_Land_War_Own_Land, (list<XMO_Army_Land_Info>, land_infos));

// --- Auctions ---

MESSAGE(XMO_Land_War_Auction,
    (u32, land_id),
    (u32, price),  // the whole bid, in military glory
    // The part of the bid that the legion pays with its activity_military_glory, if military_glory isn't
    // enough.
    (u32, use_activity_military_glory));

MESSAGE(XMO_Land_War_Auction_Succeed,
    (u32, cur_army_military_glory),
    (u32, cur_army_activity_military_glory));

MESSAGE(XMO_Land_War_Auction_Failed, (text, failed_description));

// A member of the legion has bid.
MESSAGE(XMO_Land_War_Auction_Notice,
    (u32, land_id),
    (u32, cur_army_military_glory),
    (u32, cur_army_activity_military_glory));

MESSAGE(XMO_Land_War_Auction_Failed_Notice,
    (u32, cur_army_military_glory),
    (u32, cur_army_activity_military_glory));

MESSAGE(XMO_Set_Army_Auto_Auction, (u32, is_auto));
MESSAGE(XMO_Set_Army_Auto_Auction_Succeed, (u32, is_auto));
MESSAGE(XMO_Set_Army_Auto_Auction_Failed, (text, failed_description));

// --- Knockout, teams and tickets ---

MESSAGE(XMO_Land_War_Final_Ticket, (u32, final_tick));  // how many tickets for finals the player has used
MESSAGE(XMO_Land_War_Get_Leaders_Win_Point, (u32, land_id));

RECORD(XMO_Land_War_Get_Leaders_Win_Point_Succeed_leaders_leader_win_point,
    (u32, role_id),
    (text, nickname),
    (u32, tank_model_id),
    (u32, land_win_point));

MESSAGE(XMO_Land_War_Get_Leaders_Win_Point_Succeed,
    (list<XMO_Land_War_Get_Leaders_Win_Point_Succeed_leaders_leader_win_point>, leaders));

MESSAGE(XMO_Land_War_Get_Leaders_Win_Point_Failed, (text, failed_description));
MESSAGE(XMO_Land_War_Knockout_Near_List_Get, (u32, land_id));

RECORD(XMO_Land_War_Knockout_Near_List_near_list_near_army_info,
    (u32, army_id),
    (text, army_name),
    (u32, land_win_point),
    (u32, rank));  // the legion's rank on the land

MESSAGE(XMO_Land_War_Knockout_Near_List,
    (list<XMO_Land_War_Knockout_Near_List_near_list_near_army_info>, near_list));

// --- Registered (locked) tanks ---

MESSAGE(XMO_Land_War_Register_Tank_Get);

// --- Final stage ---

MESSAGE(XMO_Land_War_Vs_Info_Get, (u32, land_id));

RECORD(XMO_Land_War_Player_Info,
    (u32, role_id),
    (text, nickname),
    (u32, tank_model_id));

// One of the legions in a final.
RECORD(XMO_Land_War_Vs_Army_Info,
    (u32, army_id),
    (text, army_name),
    (u32, army_state),  // 0: present, 1: waits for the final's result, 2: absent
    (u32, team_id),  // the team that the legion's players join
    (list<XMO_Army_Icon>, army_icon),
    (list<XMO_Land_War_Player_Info>, army_players));

// The ready room, in which players wait for a final.
MESSAGE(XMO_Land_War_Vs_Info,
    (u32, end_time),  // seconds shown as a countdown; then the client requests this message again; 0: none
    (list<XMO_Land_War_Vs_Army_Info>, army_infos));

MESSAGE(XMO_Land_War_Vs_Info_Get_Failed, (text, failed_description));

MESSAGE(XMO_Land_War_Vs_Info_Change,
    (u32, land_id),
    (list<XMO_Land_War_Vs_Army_Info>, army_infos));

// The player has left the ready room.
MESSAGE(XMO_Land_War_Vs_Info_Out, (u32, land_id));

// --- War reports and notices ---

MESSAGE(XMO_Land_War_Army_Log_Get, (u32, type_id));  // 1: west, 2: middle, 3: east, 100: all other reports
RECORD(XMO_Land_War_Army_Log_logs_log_info_log_lands_log_land_info, (u32, land_id));

RECORD(XMO_Land_War_Army_Log_logs_log_info_log_armys_log_army_info,
    (u32, army_id),
    (text, army_name));

// One line of the war report, with the lands, rewards and legions that its text names.
RECORD(XMO_Land_War_Army_Log_logs_log_info,
    (u32, log_id),
    (u32, log_time),
    (u32, log_type),
    (list<XMO_Land_War_Army_Log_logs_log_info_log_lands_log_land_info>, log_lands),
    (list<XMO_Reward>, log_reward_list),  // for reward_type 49, reward_num is the medal's level
    (list<XMO_Reward>, log_lost_list),
    (list<XMO_Land_War_Army_Log_logs_log_info_log_armys_log_army_info>, log_armys));

MESSAGE(XMO_Land_War_Army_Log, (list<XMO_Land_War_Army_Log_logs_log_info>, logs));

MESSAGE(XMO_Land_War_Notice,
    (text, title),
    (text, description),
    (text, freeze_time));  // replaces "#{freeze_time}" in the description

// --- Rankings and season rewards ---

MESSAGE(XMO_Land_War_Person_Toplist_Get, (u32, land_type));  // class of land, 1 to 3

RECORD(XMO_Land_War_Person_Toplist_role_infos_role_info,
    (u32, role_id),
    (u32, serial),
    (u32, land_win_point),
    (text, nickname),
    (text, nationality),
    (u32, rank_level));

RECORD(XMO_Land_War_Toplist_Season_Reward,
    (u32, start),  // the ranks from `start` to `end` get the reward
    (u32, end),
    (u32, reward_type),  // REWARD_TYPE
    (u32, reward_model),
    (u32, reward_num),
    (u32, client_show_serial),
    (u32, land_type));

RECORD(XMO_Land_War_Person_Reward,
    (u32, rank),
    (u32, target),  // points needed
    (u32, land_type),
    (list<XMO_Reward>, person_rewards));

MESSAGE(XMO_Land_War_Person_Toplist,
    (u32, cur_land_win_point),
    (u32, cur_battle_num),
    (u32, require_battle_num),  // needed for the season's reward, like the next field
    (u32, require_land_win_point),
    (u32, cur_serial),  // the player's rank; 0: not in the ranking
    (text, cur_nickname),
    (text, cur_nationality),
    (u32, cur_rank_level),
    (list<XMO_Land_War_Person_Toplist_role_infos_role_info>, role_infos),
    (list<XMO_Land_War_Toplist_Season_Reward>, season_rewards),
    (list<XMO_Land_War_Person_Reward>, person_rewards));

MESSAGE(XMO_Land_War_Legion_Toplist_Get, (u32, toplist_type));  // class of land, 1 to 3; 1000: all classes

RECORD(XMO_Land_War_Legion_Toplist_legion_infos_legion_info,
    (u32, army_id),
    (text, army_name),
    (u32, serial),
    (u32, land_win_point),
    (u32, total_member),
    (list<XMO_Army_Icon>, new_army_icon));

RECORD(XMO_Land_War_Toplist_Legion_Reward,
    (u32, start),  // the ranks from `start` to `end` get the reward
    (u32, end),
    (u32, reward_rate),  // factor in hundredths: 150 is "X1.5"
    (u32, land_type));

RECORD(XMO_Land_War_Legion_Toplist_Total_Reward_Serial_Ceil,
    (u32, start),  // the ranks from `start` to `end` get the reward `reward_id`
    (u32, end),
    (u32, reward_id),
    (u32, client_show_serial),
    (text, ext_desc));  // shown after the ranks

RECORD(XMO_Land_War_Legion_Toplist_Total_Reward_Content_Ceil,
    (u32, reward_id),
    (u32, reward_type),
    (u32, reward_model),
    (u32, reward_num),
    (u32, client_show_serial));

RECORD(XMO_Land_War_Legion_Toplist_Total_Reward,
    (list<XMO_Land_War_Legion_Toplist_Total_Reward_Serial_Ceil>, total_season_reward_serials),
    (list<XMO_Land_War_Legion_Toplist_Total_Reward_Content_Ceil>, total_season_reward_contents));

MESSAGE(XMO_Land_War_Legion_Toplist,
    (u32, cur_battle_num),
    (u32, require_battle_num),
    (u32, cur_land_win_point),
    (u32, cur_army_id),
    (text, cur_army_name),
    (u32, cur_serial),  // the rank of the player's legion; 0: not in the ranking
    (u32, cur_total_member),  // members, 50 at most
    (list<XMO_Land_War_Legion_Toplist_legion_infos_legion_info>, legion_infos),
    (list<XMO_Land_War_Toplist_Legion_Reward>, season_rewards),
    (list<XMO_Army_Icon>, cur_new_army_icon),
    (list<XMO_Land_War_Legion_Toplist_Total_Reward>, total_season_rewards));  // only the first is used
