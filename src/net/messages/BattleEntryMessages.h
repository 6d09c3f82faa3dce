#pragma once
#include "net/XMO_Interface.h"

// --- Joining and leaving ---

RECORD(XMO_Join_Battlefield_map_ids_map_info, (u32, map_id));

MESSAGE(XMO_Join_Battlefield,
    (u32, battle_type),  // BATTLE_TYPE
    (u32, map_id),
    (u32, activity_id),  // 0 when none
    (list<XMO_Join_Battlefield_map_ids_map_info>, map_ids));  // maps on sale and downloaded

// A code of 0 means that the player waits in the queue.
MESSAGE(XMO_Join_Battlefield_Result,
    (i32, err_code),
    (text, err_info),
    (i32, ref_match_time),  // seconds it will probably take
    (u32, activity_id),
    (u32, battle_type));

RECORD(XMO_Battlefield_RoomInfo,
    (u32, battle_type),
    (u32, map_id),
    (u32, team_id));

// The battle can start at once.
MESSAGE(XMO_Battlefield_BattleServerInfo,
    (u32, role_id),
    (u32, session_id),
    (text, bs_ip),
    (u32, bs_port),
    (u32, role_battle_id),  // names this battle in its result
    (u32, activity_id),
    (list<XMO_Battlefield_RoomInfo>, RoomInfoList));

// Leaves the queue.
MESSAGE(XMO_Leave_Battlefield);

MESSAGE(XMO_Leave_Battlefield_Result,
    (i32, err_code),
    (text, err_info),
    (u32, activity_id));

// --- Battle servers named by push ---

// Matching has found a battle for the player; teams get the next message instead.
MESSAGE(XMO_Single_Battle_Server_Info,
    (text, bs_ip),
    (u32, bs_port),
    (u32, role_battle_id),
    (u32, session_id),
    (u32, battle_type),
    (u32, activity_id),
    (u32, map_id));

MESSAGE(XMO_Team_Base_Battle_Server_Info,
    (u32, session_id),
    (text, bs_ip),
    (u32, bs_port),
    (u32, role_battle_id),
    (u32, battle_type),
    (u32, activity_id),
    (list<XMO_Battlefield_RoomInfo>, RoomInfoList));

// Asks for the team's battle server again, if the loading screen has no address.
MESSAGE(XMO_Team_Base_Request_Battle_Server_Info);

MESSAGE(XMO_Team_Base_Request_Battle_Server_Info_Result,
    (i32, err_code),
    (text, err_info));

// --- Battle activities ---

// A battle that is open at certain hours.
RECORD(XMO_Battle_Activity_Data_activitys_activity,
    (u32, activity_id),
    (text, week_number),  // UTC weekdays as digits, 0 or 7 for Sunday
    (u32, day_begin_time),  // of the first slot, seconds after UTC midnight
    (u32, interval),  // from one slot's start to the next
    (u32, duration),  // of a slot
    (u32, start_time),  // of the whole activity
    (u32, end_time),
    (text, map_ids),  // "3,5,8", taken in turn by the day's slots
    (u32, battle_type),
    (u32, bonus_type),  // REWARD_TYPE of what is boosted
    (u32, bonus_rate),  // percent
    (u32, fall_rate),  // drops, percent
    (u32, min_join_level),
    (u32, normal_ticket),  // entries a slot
    (u32, vip_ticket),
    (u32, fuel_cost),  // in place of the battle type's own
    (u32, show_type),  // a group on screen
    (text, tank_group),  // admitted tank tiers, "3,4"
    (u32, activity_type));

// How many coming slots of a group are listed.
RECORD(XMO_Battle_Activity_Data_show_infos_show_info,
    (u32, show_type),
    (u32, show_count));

MESSAGE(XMO_Battle_Activity_Data,
    (list<XMO_Battle_Activity_Data_activitys_activity>, activitys),
    (list<XMO_Battle_Activity_Data_show_infos_show_info>, show_infos));

RECORD(XMO_Battle_Activity_Ticket_tickets_ticket,
    (u32, activity_id),
    (u32, left_ticket),  // entries left in the slot that ends at expire_time
    (u32, expire_time));

MESSAGE(XMO_Battle_Activity_Ticket,
    (u32, current_time),
    (list<XMO_Battle_Activity_Ticket_tickets_ticket>, tickets));
