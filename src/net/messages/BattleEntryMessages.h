#pragma once
#include "net/XMO_Interface.h"

// Joining and leaving.

RECORD(XMO_Join_Battlefield_map_ids_map_info, (u32, map_id));

MESSAGE(XMO_Join_Battlefield,
    (u32, battle_type),
    (u32, map_id),  // the chosen map
    (u32, activity_id),  // the battle activity, 0 when none
    (list<XMO_Join_Battlefield_map_ids_map_info>, map_ids));

MESSAGE(XMO_Join_Battlefield_Result,
    (i32, err_code),
    (text, err_info),  // localisation key
    (i32, ref_match_time),  // the expected matching time in seconds
    (u32, activity_id),
    (u32, battle_type));

RECORD(XMO_Battlefield_RoomInfo,
    (u32, battle_type),
    (u32, map_id),
    (u32, team_id));

MESSAGE(XMO_Battlefield_BattleServerInfo,
    (u32, role_id),  // the role the battle server expects
    (u32, session_id),  // the battle session's id, sent with the battle login
    (text, bs_ip),
    (u32, bs_port),  // the battle server's address
    (u32, role_battle_id),
    (u32, activity_id),
    (list<XMO_Battlefield_RoomInfo>, RoomInfoList));

MESSAGE(XMO_Leave_Battlefield);

MESSAGE(XMO_Leave_Battlefield_Result,
    (i32, err_code),
    (text, err_info),  // localisation key
    (u32, activity_id));

// Battle servers named by push.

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

MESSAGE(XMO_Team_Base_Request_Battle_Server_Info);

MESSAGE(XMO_Team_Base_Request_Battle_Server_Info_Result,
    (i32, err_code),
    (text, err_info));

RECORD(XMO_Map_Id, (u32, map_id));

// Battle activities.

RECORD(XMO_Battle_Activity_Data_activitys_activity,
    (u32, activity_id),
    (text, week_number),
    (u32, day_begin_time),  // seconds after UTC midnight of the day's first slot
    (u32, interval),  // seconds from one slot's start to the next
    (u32, duration),  // seconds a slot lasts
    (u32, start_time),
    (u32, end_time),  // the activity's period, Unix seconds
    (text, map_ids),  // map ids separated by commas
    (u32, battle_type),
    (u32, bonus_type),  // the resource type code of the boosted reward
    (u32, bonus_rate),  // reward factor in percent, 100 normal
    (u32, fall_rate),  // drop rate in percent, 100 normal
    (u32, min_join_level),  // the lowest player level admitted
    (u32, normal_ticket),  // entries per slot
    (u32, vip_ticket),
    (u32, fuel_cost),  // fuel taken on entry instead of the battle type's usual cost
    (u32, show_type),  // the display group
    (text, tank_group),  // the admitted tank tiers, separated by commas
    (u32, activity_type));

RECORD(XMO_Battle_Activity_Data_show_infos_show_info,
    (u32, show_type),  // a display group
    (u32, show_count));  // how many upcoming slots of that group the list shows

MESSAGE(XMO_Battle_Activity_Data,
    (list<XMO_Battle_Activity_Data_activitys_activity>, activitys),
    (list<XMO_Battle_Activity_Data_show_infos_show_info>, show_infos));

RECORD(XMO_Battle_Activity_Ticket_tickets_ticket,
    (u32, activity_id),
    (u32, left_ticket),  // entries left in the slot
    (u32, expire_time));  // Unix seconds when the slot ends

MESSAGE(XMO_Battle_Activity_Ticket,
    (u32, current_time),  // server time, Unix seconds
    (list<XMO_Battle_Activity_Ticket_tickets_ticket>, tickets));
