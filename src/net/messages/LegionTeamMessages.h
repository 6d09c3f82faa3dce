#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;

// --- Forming a team and matching ---

// A map that the player can play now.
RECORD(XMO_Map_Id, (u32, map_id));

MESSAGE(XMO_Team_Base_Create,
    (u32, activity_id),  // 0: none; the same for `cur_map_id` and `land_id`
    (u32, battle_type),
    (u32, cur_map_id),
    (u32, land_id),
    (list<XMO_Map_Id>, map_ids));  // all maps that the player can play now

MESSAGE(XMO_Team_Base_Create_Result,
    (i32, err_code),
    (text, err_info));

// Asks the legion's members to join.
MESSAGE(XMO_Team_Base_Invite);

MESSAGE(XMO_Team_Base_Join,
    (i32, team_id),
    (list<XMO_Map_Id>, map_ids));

MESSAGE(XMO_Team_Base_Join_Result,
    (i32, err_code),
    (text, err_info));

MESSAGE(XMO_Team_Base_Refuse_Join, (i32, team_id));

MESSAGE(XMO_Team_Base_Refuse_Join_Result,
    (i32, err_code),
    (text, err_info));

MESSAGE(XMO_Team_Base_Leave);

MESSAGE(XMO_Team_Base_Leave_Result,
    (i32, err_code),
    (text, err_info));

// The team's leader starts the search for a battle.
MESSAGE(XMO_Team_Base_Prepare);

MESSAGE(XMO_Team_Base_Prepare_Result,
    (i32, err_code),
    (text, err_info));

MESSAGE(XMO_Team_Base_Unprepare);

MESSAGE(XMO_Team_Base_Unprepare_Result,
    (i32, err_code),
    (text, err_info));

// --- Team state ---

RECORD(XMO_Team_Base_Member,
    (u32, role_id),
    (text, role_nickname),
    (text, role_nationality),
    (u32, rank_level),
    (u32, tank_model_id),
    (u32, is_team_leader),
    (u32, join_idx));  // the member's position on screen

MESSAGE(XMO_Team_Base_Info,
    (i32, team_id),
    (i32, map_id),
    (i32, team_status),  // nonzero while the team waits for a battle
    (i32, left_sec),
    (i32, activity_id),
    (i32, battle_type),
    (i32, has_self),  // 1: the player is in the team
    (i32, ref_match_time),  // expected waiting time in seconds
    (i32, land_id),
    (list<XMO_Team_Base_Member>, members));

MESSAGE(XMO_Team_Base_Remove, (i32, team_id));

// --- Team news items ---

RECORD(XMO_LegionTeamMemberMsg,
    (text, role_nickname),
    (u32, role_id),
    (u32, tank_model));

// An entry about a team in the legion's news.
MESSAGE(XMO_LegionTeamMsg,
    (u32, sender_id),
    (text, sender_nickname),
    (text, sender_nationality),
    (i32, msg_id),
    (i32, old_msg_id),  // `msg_id` of the entry that this one replaces, or 0
    (u32, msg_type),  // MSG_TYPE_ELAMT_...
    (text, msg_matter),
    (u32, team_id),
    (u32, map_id),
    (u32, activity_id),
    (u32, battle_type),
    (u32, msg_time_stamp),
    (text, match_army_name),  // the opposing legion, or empty
    (u32, land_id),
    (list<XMO_LegionTeamMemberMsg>, members));

// --- History of team battles ---

MESSAGE(XMO_LegionTeamResultMsgList_Request, (u32, army_id));  // 0: the player's own legion

// An opposing legion in a past battle.
RECORD(XMO_NewLegionTeamResultMsgElement,
    (u32, army_id),
    (text, army_name),
    (u32, score),
    (u32, lvl_cup),
    (u32, battle_score),
    (list<XMO_LegionTeamMemberMsg>, match_member),
    (list<XMO_Army_Icon>, new_match_army_icon));

// A past battle of a team.
MESSAGE(XMO_NewLegionTeamResultMsg,
    (u32, score),
    (u32, lvl_cup),  // only for legion-against-legion battles
    (i32, msg_id),
    (u32, msg_type),  // 8: won, 9: lost, 10: draw
    (u32, msg_time_stamp),
    (u32, battle_type),
    (u32, battle_score),  // only for land-war battles
    (list<XMO_LegionTeamMemberMsg>, member),
    (list<XMO_NewLegionTeamResultMsgElement>, armys));

MESSAGE(XMO_NewLegionTeamResultMsgList_Response,
    (u32, army_id),
    (text, army_name),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_NewLegionTeamResultMsg>, msg_list));

// --- Legion against legion ---

MESSAGE(XMO_LegionVsLegionList_Request);

RECORD(XMO_LegionVsLegionList_Ceil,
    (u32, serial_number),
    (u32, army_id),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, lvl_cup),
    (list<XMO_Army_Icon>, new_army_icon));

RECORD(XMO_LegionVsLegionReward_Ceil,
    (u32, start_index),  // the ranks from `start_index` to `end_index` get the reward
    (u32, end_index),
    (u32, reward_type),  // REWARD_TYPE
    (u32, reward_value),
    (u32, reward_mode));  // 2: reward_value is given for each cup

RECORD(XMO_LegionVsLegionGroup_Ceil, (u32, group));

MESSAGE(XMO_LegionVsLegionList_Response,
    (u32, is_close_season),  // 1: no season is running
    (u32, season_left_time),
    (u32, army_id),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, lvl_cup),  // the legion's cups
    (u32, my_lvl_cup),  // the player's own cups
    (u32, legion_group_type),  // the legion's league; 0: none
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_LegionVsLegionList_Ceil>, army_list),
    (list<XMO_LegionVsLegionReward_Ceil>, reward_list),
    (list<XMO_LegionVsLegionGroup_Ceil>, group_list));  // all leagues

MESSAGE(XMO_LegionVsLegionTime_Request);

MESSAGE(XMO_LegionVsLegionTime_Response,
    (u32, is_close_season),
    (u32, season_left_time));
