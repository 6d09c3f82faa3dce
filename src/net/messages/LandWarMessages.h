#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Color;
struct XMO_Army_Icon;
struct XMO_Reward;

// Season and stages.

MESSAGE(XMO_Land_War_Stage_Request);

RECORD(XMO_Land_War_Stage,
    (u32, zone_id),
    (u32, stage),  // stage number of the zone, table above
    (u32, stage_end_time),  // seconds left of the current stage
    (u32, next_stage),  // stage number that follows
    (u32, next_stage_start_time),  // seconds left until the next stage starts
    (u32, final_overtime),  // seconds left, counted the same way
    (u32, next_knock_time),  // seconds left until the zone's next knockout
    (text, knock_time),  // the knockout battle time
    (text, final_time));  // the final battle time

RECORD(XMO_Land_War_Stages_auction_lands_auction_land,
    (u32, land_id));  // a land the player's legion has bid on in the current auction

// Lands and their owners.

RECORD(XMO_Army_Land_War_Team_Leader_Info,
    (u32, role_id),  // the leader's role id
    (text, nickname),
    (u32, tank_model_id),  // the leader's tank model
    (text, role_nationality),  // flag
    (u32, role_rank_level));  // military rank

// Knockout, teams and tickets.

MESSAGE(XMO_Army_Land_War_Battle_Info,
    (u32, land_id),  // a land with battles in the current stage
    (u32, army_count),  // legions registered on the land
    (u32, leader_max),  // team-leader places of the land
    (list<XMO_Army_Land_War_Team_Leader_Info>, leaders));  // the registered team leaders

MESSAGE(XMO_Land_War_Ticket,
    (u32, land_id),
    (u32, left_ticket));  // knockout tickets the player has left on that land

// Registered (locked) tanks.

MESSAGE(XMO_Land_War_Tank,
    (u32, model_id),
    (u32, land_id),  // the land the tank is locked to
    (u32, end_time));  // seconds left of the lock

MESSAGE(XMO_Land_War_Register_Tank, (list<XMO_Land_War_Tank>, tanks));

// Season and stages.

RECORD(XMO_Land_War_Stages_season_states_season_state_info,
    (u32, state_number),
    (text, state_time));  // one line of the season schedule: a stage number and its time text

MESSAGE(XMO_Land_War_Stages,
    (u32, final_ticket),  // final-stage tickets the player has used
    (u32, season_end_time),  // seconds left until the season ends
    (text, season_name),  // shown as the season's name
    (u32, next_season_start_time),  // seconds left until the next season starts
    (text, next_season_name),
    (text, season_duration),  // the season's period
    (u32, knock_leader_max),  // the knockout's limit of team leaders
    (u32, land_auction_max),  // shown on the auction rules page
    (u32, land_win_score),
    (u32, land_kill_score),
    (i32, land_death_score),  // win points for a won battle, for a kill and for a death
    (u32, land_army_create_limit),  // shown on the rewards rules page
    (u32, total_land_army_win_point_request),  // legion win points required for the season-total rewards
    (u32, total_land_role_win_point_request),  // personal win points required for them
    (u32, season_serial),  // the season's serial number
    (u32, season_cal_time),  // seconds left until the season's results are settled
    (u32, land_leader_max),
    (list<XMO_Land_War_Stage>, stages),  // one per zone
    (list<XMO_Land_War_Stages_auction_lands_auction_land>, auction_lands),
    (list<XMO_Army_Land_War_Battle_Info>, battle_lands),  // ordered by land_id on receipt
    (list<XMO_Land_War_Ticket>, knock_tickets),
    (list<XMO_Land_War_Register_Tank>, register_tank),  // only the first element is read
    (list<XMO_Land_War_Stages_season_states_season_state_info>, season_states));

// Lands and their owners.

MESSAGE(XMO_Land_Infos_Request);

RECORD(XMO_Land_Info,
    (u32, land_id),
    (u32, army_id),  // legion that holds the land
    (text, army_name),  // its name
    (u32, attack_number),  // legions bidding for or attacking the land
    (u32, min_price),  // lowest bid in military glory
    (list<XMO_Army_Icon>, army_icon),  // owner's icon, first element
    (list<XMO_Army_Color>, army_color));  // owner's land colour, first element's id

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
    (u32, attack_number));  // replaces attack_number of that land's XMO_Land_Info

MESSAGE(XMO_Land_War_Attack_Info, (list<XMO_Land_War_Attack_Info_infos_info>, infos));
MESSAGE(XMO_Land_War_Get_Army_Detail, (u32, army_id));  // the legion asked for

RECORD(XMO_Army_Land_War_Info,
    (u32, type),  // land level 1, 2 or 3
    (u32, battle_num),  // battles fought
    (u32, battle_win_num),  // battles won
    (u32, land_win_point),  // win points gained on lands of this level
    (u32, land_count));  // lands of this level held

MESSAGE(XMO_Land_War_Army_Detail,
    (u32, army_id),
    (text, army_name),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Land_War_Info>, army_land_war_info));  // one per land level

MESSAGE(XMO_Land_War_Get_Army_Detail_Failed, (text, failed_description));

RECORD(XMO_Army_Land_Info,
    (u32, land_id),  // a land the legion holds
    (u32, occupy_day),  // days held
    (list<XMO_Army_Land_War_Team_Leader_Info>, leaders));  // the legion's team leaders registered on the land

MESSAGE(XMO_Army_Land_War_Own_Land, (list<XMO_Army_Land_Info>, land_infos));

// Auctions.

MESSAGE(XMO_Land_War_Auction,
    (u32, land_id),
    (u32, price),  // the whole bid in military glory, never below the land's min_price
    (u32, use_activity_military_glory));

MESSAGE(XMO_Land_War_Auction_Succeed,
    (u32, cur_army_military_glory),
    // the legion's military glory and activity military glory after the bid
    (u32, cur_army_activity_military_glory));

MESSAGE(XMO_Land_War_Auction_Failed, (text, failed_description));  // localisation key

MESSAGE(XMO_Land_War_Auction_Notice,
    (u32, land_id),  // the land a member of the legion bid on
    (u32, cur_army_military_glory),
    (u32, cur_army_activity_military_glory));

MESSAGE(XMO_Land_War_Auction_Failed_Notice,
    (u32, cur_army_military_glory),
    (u32, cur_army_activity_military_glory));

MESSAGE(XMO_Set_Army_Auto_Auction, (u32, is_auto));  // 1 = automatic auction on, 0 = off
MESSAGE(XMO_Set_Army_Auto_Auction_Succeed, (u32, is_auto));  // the setting now in force
MESSAGE(XMO_Set_Army_Auto_Auction_Failed, (text, failed_description));  // localisation key

// Knockout, teams and tickets.

MESSAGE(XMO_Land_War_Final_Ticket, (u32, final_tick));  // final-stage tickets used, as final_ticket
MESSAGE(XMO_Land_War_Get_Leaders_Win_Point, (u32, land_id));

RECORD(XMO_Land_War_Get_Leaders_Win_Point_Succeed_leaders_leader_win_point,
    (u32, role_id),
    (text, nickname),
    (u32, tank_model_id),
    (u32, land_win_point));  // that leader's win points on the land

MESSAGE(XMO_Land_War_Get_Leaders_Win_Point_Succeed,
    (list<XMO_Land_War_Get_Leaders_Win_Point_Succeed_leaders_leader_win_point>, leaders));

MESSAGE(XMO_Land_War_Get_Leaders_Win_Point_Failed, (text, failed_description));  // localisation key
MESSAGE(XMO_Land_War_Knockout_Near_List_Get, (u32, land_id));

RECORD(XMO_Land_War_Knockout_Near_List_near_list_near_army_info,
    (u32, army_id),
    (text, army_name),
    (u32, land_win_point),
    (u32, rank));  // the legion's place in the land's knockout ranking

MESSAGE(XMO_Land_War_Knockout_Near_List,
    (list<XMO_Land_War_Knockout_Near_List_near_list_near_army_info>, near_list));

// Registered (locked) tanks.

MESSAGE(XMO_Land_War_Register_Tank_Get);

// Final stage.

MESSAGE(XMO_Land_War_Vs_Info_Get, (u32, land_id));

RECORD(XMO_Land_War_Player_Info,
    (u32, role_id),
    (text, nickname),
    (u32, tank_model_id));  // shown as the tank photo image "TankPhoto_" followed by the model id

RECORD(XMO_Land_War_Vs_Army_Info,
    (u32, army_id),
    (text, army_name),
    (u32, army_state),  // 0 = present, 1 = waiting
    (u32, team_id),  // the legion team the player joins for the final, battle type 17
    (list<XMO_Army_Icon>, army_icon),  // first element shown
    (list<XMO_Land_War_Player_Info>, army_players));  // up to four members per side are shown

MESSAGE(XMO_Land_War_Vs_Info,
    (u32, end_time),  // seconds left of the ready room's countdown
    (list<XMO_Land_War_Vs_Army_Info>, army_infos));  // the two legions of the final on that land

MESSAGE(XMO_Land_War_Vs_Info_Get_Failed, (text, failed_description));

MESSAGE(XMO_Land_War_Vs_Info_Change,
    (u32, land_id),
    (list<XMO_Land_War_Vs_Army_Info>, army_infos));

MESSAGE(XMO_Land_War_Vs_Info_Out, (u32, land_id));

// War reports and notices.

MESSAGE(XMO_Land_War_Army_Log_Get, (u32, type_id));
RECORD(XMO_Land_War_Army_Log_logs_log_info_log_lands_log_land_info, (u32, land_id));

RECORD(XMO_Land_War_Army_Log_logs_log_info_log_armys_log_army_info,
    (u32, army_id),
    (text, army_name));

RECORD(XMO_Land_War_Army_Log_logs_log_info,
    (u32, log_id),  // order of the entries
    (u32, log_time),  // seconds since 1970-01-01 UTC
    (u32, log_type),  // kind of entry, table below
    // lands named in the entry
    (list<XMO_Land_War_Army_Log_logs_log_info_log_lands_log_land_info>, log_lands),
    (list<XMO_Reward>, log_reward_list),  // rewards, and the medal level, named in the entry
    (list<XMO_Reward>, log_lost_list),  // losses named in the entry
    // legions named in the entry
    (list<XMO_Land_War_Army_Log_logs_log_info_log_armys_log_army_info>, log_armys));

MESSAGE(XMO_Land_War_Army_Log, (list<XMO_Land_War_Army_Log_logs_log_info>, logs));

MESSAGE(XMO_Land_War_Notice,
    (text, title),
    (text, description),  // localisation key
    (text, freeze_time));

// Rankings and season rewards.

MESSAGE(XMO_Land_War_Person_Toplist_Get, (u32, land_type));  // land level 1, 2 or 3

RECORD(XMO_Land_War_Person_Toplist_role_infos_role_info,
    (u32, role_id),
    (u32, serial),  // place
    (u32, land_win_point),
    (text, nickname),
    (text, nationality),
    (u32, rank_level));  // military rank insignia

RECORD(XMO_Land_War_Toplist_Season_Reward,
    (u32, start),
    (u32, end),  // range of places
    (u32, reward_type),  // resource type code
    (u32, reward_model),  // model id within that type
    (u32, reward_num),  // amount
    (u32, client_show_serial),  // display order
    (u32, land_type));  // land level the row belongs to

RECORD(XMO_Land_War_Person_Reward,
    (u32, rank),
    (u32, target),  // personal win points needed for the reward
    (u32, land_type),
    (list<XMO_Reward>, person_rewards));

MESSAGE(XMO_Land_War_Person_Toplist,
    (u32, cur_land_win_point),
    (u32, cur_battle_num),  // battles the player fought
    (u32, require_battle_num),
    (u32, require_land_win_point),  // battles and win points the player needs for the season reward
    (u32, cur_serial),  // the player's place
    (text, cur_nickname),
    (text, cur_nationality),
    (u32, cur_rank_level),  // the player's own row
    (list<XMO_Land_War_Person_Toplist_role_infos_role_info>, role_infos),
    (list<XMO_Land_War_Toplist_Season_Reward>, season_rewards),
    (list<XMO_Land_War_Person_Reward>, person_rewards));

MESSAGE(XMO_Land_War_Legion_Toplist_Get, (u32, toplist_type));  // land level 1, 2 or 3, or 1000 = all lands

RECORD(XMO_Land_War_Legion_Toplist_legion_infos_legion_info,
    (u32, army_id),
    (text, army_name),
    (u32, serial),  // place
    (u32, land_win_point),
    (u32, total_member),
    (list<XMO_Army_Icon>, new_army_icon));

RECORD(XMO_Land_War_Toplist_Legion_Reward,
    (u32, start),
    (u32, end),  // range of places
    (u32, reward_rate),  // reward multiplier in hundredths
    (u32, land_type));

RECORD(XMO_Land_War_Legion_Toplist_Total_Reward_Serial_Ceil,
    (u32, start),
    (u32, end),  // range of places
    (u32, reward_id),  // joins the content cells of the same reward_id
    (u32, client_show_serial),  // display order
    (text, ext_desc));  // localisation key shown after the range

RECORD(XMO_Land_War_Legion_Toplist_Total_Reward_Content_Ceil,
    (u32, reward_id),
    (u32, reward_type),  // resource type code
    (u32, reward_model),
    (u32, reward_num),
    (u32, client_show_serial));  // display order within a range

RECORD(XMO_Land_War_Legion_Toplist_Total_Reward,
    (list<XMO_Land_War_Legion_Toplist_Total_Reward_Serial_Ceil>, total_season_reward_serials),
    (list<XMO_Land_War_Legion_Toplist_Total_Reward_Content_Ceil>, total_season_reward_contents));

MESSAGE(XMO_Land_War_Legion_Toplist,
    (u32, cur_battle_num),
    (u32, require_battle_num),  // battles the player's legion fought and needs
    (u32, cur_land_win_point),  // its win points
    (u32, cur_army_id),
    (text, cur_army_name),
    (u32, cur_serial),  // its place
    (u32, cur_total_member),  // its members
    (list<XMO_Land_War_Legion_Toplist_legion_infos_legion_info>, legion_infos),
    (list<XMO_Land_War_Toplist_Legion_Reward>, season_rewards),
    (list<XMO_Army_Icon>, cur_new_army_icon),
    // only the first element is read
    (list<XMO_Land_War_Legion_Toplist_Total_Reward>, total_season_rewards));
