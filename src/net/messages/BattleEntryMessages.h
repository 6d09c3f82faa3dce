#pragma once
#include "net/XMO_Interface.h"

// --- Joining and leaving ---

RECORD(XMO_Join_Battlefield_map_ids_map_info, (u32, map_id));

MESSAGE(XMO_Join_Battlefield,
    (u32, battle_type),  // BATTLE_TYPE
    (u32, map_id),
    (u32, activity_id),  // 0: none
    (list<XMO_Join_Battlefield_map_ids_map_info>, map_ids));  // all maps that the client can play now

// If `err_code` is 0, the player is in the queue.
MESSAGE(XMO_Join_Battlefield_Result,
    (i32, err_code),
    (text, err_info),
    (i32, ref_match_time),  // expected waiting time in seconds
    (u32, activity_id),
    (u32, battle_type));

RECORD(XMO_Battlefield_RoomInfo,
    (u32, battle_type),
    (u32, map_id),
    (u32, team_id));

// One of the answers to XMO_Join_Battlefield: a battle can start at once, on this server.
MESSAGE(XMO_Battlefield_BattleServerInfo,
    (u32, role_id),
    (u32, session_id),
    (text, bs_ip),
    (u32, bs_port),
    (u32, role_battle_id),  // identifies the battle, also in XMO_GameResult_200
    (u32, activity_id),
    (list<XMO_Battlefield_RoomInfo>, RoomInfoList));

// Leaves the queue.
MESSAGE(XMO_Leave_Battlefield);

MESSAGE(XMO_Leave_Battlefield_Result,
    (i32, err_code),
    (text, err_info),
    (u32, activity_id));

// --- Battles that start after waiting in the queue ---

// A battle has been found for a player who waited alone. Teams get the next message instead.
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

// Sent by the loading screen if it has no address of the team's battle server.
MESSAGE(XMO_Team_Base_Request_Battle_Server_Info);

MESSAGE(XMO_Team_Base_Request_Battle_Server_Info_Result,
    (i32, err_code),
    (text, err_info));

// --- Battle activities ---

// A special battle that is open only at certain times, called slots.
RECORD(XMO_Battle_Activity_Data_activitys_activity,
    (u32, activity_id),
    (text, week_number),  // UTC weekdays as digits, 0 or 7 for Sunday
    (u32, day_begin_time),  // start of the first slot, seconds after UTC midnight
    (u32, interval),  // seconds from the start of one slot to the next
    (u32, duration),  // length of a slot in seconds
    (u32, start_time),  // start of the whole activity
    (u32, end_time),
    (text, map_ids),  // "3,5,8": the day's first slot uses map 3, the second map 5, ...
    (u32, battle_type),
    (u32, bonus_type),  // REWARD_TYPE of the reward that is increased
    (u32, bonus_rate),  // percent of the normal reward
    (u32, fall_rate),  // how often items appear on the field, in percent of the normal rate
    (u32, min_join_level),
    (u32, normal_ticket),  // how often a player may take part in one slot
    (u32, vip_ticket),  // not used by the client
    (u32, fuel_cost),  // replaces the fuel cost of the battle type
    (u32, show_type),  // the screen lists activities of the same `show_type` together
    (text, tank_group),  // tiers of the tanks that may take part: "3,4"
    (u32, activity_type));

// How many of the next slots the screen lists for a `show_type`.
RECORD(XMO_Battle_Activity_Data_show_infos_show_info,
    (u32, show_type),
    (u32, show_count));

MESSAGE(XMO_Battle_Activity_Data,
    (list<XMO_Battle_Activity_Data_activitys_activity>, activitys),
    (list<XMO_Battle_Activity_Data_show_infos_show_info>, show_infos));

RECORD(XMO_Battle_Activity_Ticket_tickets_ticket,
    (u32, activity_id),
    (u32, left_ticket),  // how often the player may still take part before `expire_time`
    (u32, expire_time));

MESSAGE(XMO_Battle_Activity_Ticket,
    (u32, current_time),
    (list<XMO_Battle_Activity_Ticket_tickets_ticket>, tickets));
