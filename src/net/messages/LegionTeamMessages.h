#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Icon;
struct XMO_Map_Id;

// Forming a team and matching.

MESSAGE(XMO_Team_Base_Create,
    (u32, activity_id),  // the battle activity of an activity entry
    (u32, battle_type),
    (u32, cur_map_id),  // the entry's map for an activity entry
    (u32, land_id),  // the land of a land-war team
    (list<XMO_Map_Id>, map_ids));

MESSAGE(XMO_Team_Base_Create_Result,
    (i32, err_code),
    (text, err_info));

MESSAGE(XMO_Team_Base_Invite);

MESSAGE(XMO_Team_Base_Join,
    (i32, team_id),
    (list<XMO_Map_Id>, map_ids));

MESSAGE(XMO_Team_Base_Join_Result,
    (i32, err_code),
    (text, err_info));

MESSAGE(XMO_Team_Base_Refuse_Join, (i32, team_id));  // the inviting team

MESSAGE(XMO_Team_Base_Refuse_Join_Result,
    (i32, err_code),
    (text, err_info));

MESSAGE(XMO_Team_Base_Leave);

MESSAGE(XMO_Team_Base_Leave_Result,
    (i32, err_code),
    (text, err_info));

MESSAGE(XMO_Team_Base_Prepare);

MESSAGE(XMO_Team_Base_Prepare_Result,
    (i32, err_code),
    (text, err_info));

MESSAGE(XMO_Team_Base_Unprepare);

MESSAGE(XMO_Team_Base_Unprepare_Result,
    (i32, err_code),
    (text, err_info));

// Team state.

RECORD(XMO_Team_Base_Member,
    (u32, role_id),
    (text, role_nickname),
    (text, role_nationality),
    (u32, rank_level),  // military rank
    (u32, tank_model_id),  // the member's current tank model
    (u32, is_team_leader),  // nonzero = the leader, who starts and stops matching
    (u32, join_idx));  // order of joining

MESSAGE(XMO_Team_Base_Info,
    (i32, team_id),
    (i32, map_id),  // the map on which the team's battle is entered
    (i32, team_status),  // nonzero = the team is in the matching queue
    (i32, left_sec),
    (i32, activity_id),  // the battle activity
    (i32, battle_type),
    (i32, has_self),  // nonzero = the player is a member
    (i32, ref_match_time),  // seconds spent matching
    (i32, land_id),  // the land of a land-war team
    (list<XMO_Team_Base_Member>, members));

MESSAGE(XMO_Team_Base_Remove, (i32, team_id));

// Team news items.

RECORD(XMO_LegionTeamMemberMsg,
    (text, role_nickname),
    (u32, role_id),
    (u32, tank_model));  // the member's tank model

MESSAGE(XMO_LegionTeamMsg,
    (u32, sender_id),
    (text, sender_nickname),
    (text, sender_nationality),
    (i32, msg_id),  // the item's id
    (i32, old_msg_id),  // an earlier item that this one replaces
    (u32, msg_type),  // team news type
    (text, msg_matter),
    (u32, team_id),  // the team that an invitation's buttons act on
    (u32, map_id),
    (u32, activity_id),  // nonzero = a battle activity's team
    (u32, battle_type),
    (u32, msg_time_stamp),  // seconds since 1970
    (text, match_army_name),  // the rival legion
    (u32, land_id),  // the land of a land-war team
    (list<XMO_LegionTeamMemberMsg>, members));  // the team's members

// History of team battles.

MESSAGE(XMO_LegionTeamResultMsgList_Request, (u32, army_id));

RECORD(XMO_NewLegionTeamResultMsgElement,
    (u32, army_id),
    (text, army_name),
    (u32, score),
    (u32, lvl_cup),
    (u32, battle_score),  // that legion's values
    (list<XMO_LegionTeamMemberMsg>, match_member),  // that legion's team
    (list<XMO_Army_Icon>, new_match_army_icon));  // its icon, first element

MESSAGE(XMO_NewLegionTeamResultMsg,
    (u32, score),  // the score of the player's legion's team
    (u32, lvl_cup),  // legion-against-legion cups
    (i32, msg_id),
    (u32, msg_type),  // 8 won, 9 lost, 10 draw
    (u32, msg_time_stamp),  // seconds since 1970
    (u32, battle_type),
    (u32, battle_score),  // land-war battle points
    (list<XMO_LegionTeamMemberMsg>, member),  // the legion's team
    (list<XMO_NewLegionTeamResultMsgElement>, armys));  // the rival legions

MESSAGE(XMO_NewLegionTeamResultMsgList_Response,
    (u32, army_id),
    (text, army_name),
    (list<XMO_Army_Icon>, new_army_icon),  // the legion's icon, first element
    (list<XMO_NewLegionTeamResultMsg>, msg_list));

// Legion against legion.

MESSAGE(XMO_LegionVsLegionList_Request);

RECORD(XMO_LegionVsLegionList_Ceil,
    (u32, serial_number),  // rank
    (u32, army_id),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),
    (u32, lvl_cup),
    (list<XMO_Army_Icon>, new_army_icon));

RECORD(XMO_LegionVsLegionReward_Ceil,
    (u32, start_index),
    (u32, end_index),  // the rank range the reward belongs to
    (u32, reward_type),  // a REWARD_TYPE code
    (u32, reward_value),  // amount
    (u32, reward_mode));  // 2 = an amount per cup point

RECORD(XMO_LegionVsLegionGroup_Ceil, (u32, group));  // a league

MESSAGE(XMO_LegionVsLegionList_Response,
    (u32, is_close_season),  // nonzero = the season is closed
    (u32, season_left_time),  // seconds left of the season
    (u32, army_id),
    (text, army_name),
    (u32, army_member),
    (u32, limit_member),  // the player's legion with its member count and limit
    (u32, lvl_cup),  // the cup points of the player's legion
    (u32, my_lvl_cup),  // the player's own cup points
    (u32, legion_group_type),  // the league of the player's legion
    (list<XMO_Army_Icon>, new_army_icon),  // the player's legion's icon, first element
    (list<XMO_LegionVsLegionList_Ceil>, army_list),  // the ranked legions
    (list<XMO_LegionVsLegionReward_Ceil>, reward_list),
    (list<XMO_LegionVsLegionGroup_Ceil>, group_list));  // the season's leagues

MESSAGE(XMO_LegionVsLegionTime_Request);

MESSAGE(XMO_LegionVsLegionTime_Response,
    (u32, is_close_season),  // nonzero = the season is closed
    (u32, season_left_time));  // seconds left of the season
