#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Color;
struct XMO_Army_Color_Info;
struct XMO_Army_Icon;
struct XMO_Army_Land_Info;
struct XMO_Army_Land_War_Info;
struct XMO_Resources_Change;
struct XMO_Simply_Tank_Info;

// --- Finding legions ---

MESSAGE(XMO_Army_GetList,
    (u32, search_type),  // 2: all legions, 3: those that match the keyword
    (text, keyword),
    (u32, count));  // maximum number of legions in the answer

RECORD(XMO_Army_List_armies_info,
    (u32, army_id),
    (text, army_name),
    (u32, army_level),
    (u32, army_icon),
    (u32, army_mode),  // who may join: 1 nobody, 2 players whom an officer accepts, 3 everybody
    (u32, limit_member),
    (u32, total_member),
    (text, create_time),
    (text, founder_name),
    (u64, total_exploit),
    (list<XMO_Army_Icon>, new_army_icon));

MESSAGE(XMO_Army_List, (list<XMO_Army_List_armies_info>, armies));

// --- Legion information ---

MESSAGE(XMO_Army_ViewInfo,
    (u32, army_id),  // always 0: the player's own legion
    (u32, is_season));  // 1 if the player opened the page from a season's ranking

RECORD(XMO_Army_Info_members_info_upgrades_upgrade_info,
    (u32, upgrade_id),
    (u32, upgrade_type_id),
    (u32, upgrade_level),
    (text, upgrade_finish_time));

RECORD(XMO_Army_Info_members_info,
    (u32, role_id),
    (text, role_account),
    (u32, online_state),  // 0 offline, 1 online, 2 in battle
    (text, role_nickname),
    (text, role_nationality),
    (u32, role_rank_level),
    (text, join_time),
    (u32, exploit_score),
    (i32, is_founder),
    (i32, is_manager),
    (u32, access),  // access level, see XMO_Army_SetAccess
    (u32, legion_arena_cup),
    (u32, lvl_cup),  // cups won in legion-against-legion battles
    (u32, global_clash_flag),
    (u32, bp_donate_count),  // tech parts given to others
    (i32, primary_land_win_point),  // land-war points on lands of class 1; the next two fields: class 2 and 3
    (i32, middle_land_win_point),
    (i32, high_land_win_point),
    (list<XMO_Army_Info_members_info_upgrades_upgrade_info>, upgrades));

RECORD(XMO_Army_Info_buf_bonus_buf_bonus_info,
    (u32, role_id),
    (u32, helper_role_id),
    (u32, battle_count),
    (text, help_time));

RECORD(XMO_Army_Info_buf_upgrade_buf_upgrade_info,
    (u32, role_id),
    (u32, upgrade_id),
    (u32, upgrade_type_id),
    (u32, upgrade_level),
    (text, upgrade_finish_time),
    (u32, helper_role_id),
    (text, help_time));

RECORD(XMO_Legion_Medal_Info,
    (u32, medal_type),
    (u32, medal_level),  // 0: no medal yet
    (u32, medal_target));  // despite the name: the points that the legion has for this medal

MESSAGE(XMO_Army_Info,
    (u32, army_id),
    (text, army_name),
    (u32, army_level),
    (u32, army_icon),
    (u32, army_mode),  // who may join: 1 nobody, 2 players whom an officer accepts, 3 everybody
    (u32, limit_member),
    (u32, total_member),
    (text, create_time),
    (text, founder_name),
    (text, army_notice),
    (i32, has_legion_cup),  // how many season cups the legion has
    (u32, legion_arena_cup),
    (u32, lvl_cup),  // legion-against-legion cups; the next three fields: league, rank, last season's rank
    (u32, group_type),
    (u32, lvl_serial),
    (u32, last_lvl_serial),
    (u32, global_clash_flag),
    (u32, military_glory),
    (u32, activity_military_glory),
    (u32, auto_auction),  // the legion bids for lands automatically
    (u64, total_exploit),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Info_members_info>, members),
    (list<XMO_Army_Info_buf_bonus_buf_bonus_info>, buf_bonus),
    (list<XMO_Army_Info_buf_upgrade_buf_upgrade_info>, buf_upgrade),
    (list<XMO_Army_Color_Info>, army_land_color),  // only the first element is used, like in `new_army_icon`
    (list<XMO_Army_Land_War_Info>, land_war_infos),
    (list<XMO_Army_Land_Info>, land_infos),  // the lands that the legion owns
    (list<XMO_Legion_Medal_Info>, legion_medals),
    (list<XMO_Legion_Medal_Info>, legion_medals_last_season));

MESSAGE(XMO_Army_ViewInfo_Failed, (text, failed_description));

// How many members the player's legion has now.
MESSAGE(XMO_GlobalClash_Army_Member_Num, (u32, member_num));

// --- Creating, joining and leaving ---

MESSAGE(XMO_Army_Create,
    (text, army_name),
    (u32, army_icon),  // always 1
    (u32, army_mode),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Color>, army_color));

// From this message on, the player is a member of the legion, like after XMO_Army_Join_Succeed.
MESSAGE(XMO_Army_Create_Succeed,
    (u32, army_id),
    (text, army_name),
    (u32, army_icon),
    (u32, army_mode),
    (u32, money_bonus),
    (u32, money_current),
    (i32, has_join_army_bonus),  // the bonus for a first legion has been given
    (i32, has_legion_cup),
    (u32, role_message_id),
    // When the player joined. Legion-against-legion events that began earlier are closed to the player.
    (i32, join_army_time),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Color_Info>, army_color));

MESSAGE(XMO_Army_Create_Failed, (text, failed_description));

MESSAGE(XMO_Army_Join,
    (u32, army_id),
    (text, request_matter));

MESSAGE(XMO_Army_Join_Succeed,
    (u32, army_id),
    (text, army_name),
    (u32, army_icon),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_time),
    (u32, money_bonus),
    (u32, money_current),
    (i32, has_join_army_bonus),
    (i32, has_legion_cup),
    (u32, role_message_id),
    (i32, join_army_time),
    (list<XMO_Army_Icon>, new_army_icon));

// The answer to XMO_Army_Join if an officer must accept the player first.
MESSAGE(XMO_Army_Join_WaittingResponse, (u32, army_id));

MESSAGE(XMO_Army_Join_Failed,
    (u32, army_id),
    (text, failed_description),
    (u32, oper_id),  // the officer who refused, if one did
    (text, oper_account),
    (text, oper_nickname),
    (text, oper_nationality),
    (u32, oper_rank_level),
    (text, oper_time));

MESSAGE(XMO_Army_Join_Accept,
    (u32, army_id),  // always 0
    (i32, msg_id));  // id of the join request in the legion's news

MESSAGE(XMO_Army_Join_Accept_Succeed,
    (u32, army_id),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_time));

MESSAGE(XMO_Army_Join_Accept_Failed, (text, failed_description));

MESSAGE(XMO_Army_Join_Refuse,
    (u32, army_id),  // always 0
    (i32, msg_id));  // id of the join request in the legion's news

MESSAGE(XMO_Army_Join_Refuse_Succeed,
    (u32, army_id),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_time));

MESSAGE(XMO_Army_Join_Refuse_Failed, (text, failed_description));

// Leaves the legion.
MESSAGE(XMO_Army_Part, (u32, army_id));

MESSAGE(XMO_Army_Part_Succeed, (u32, army_id));

MESSAGE(XMO_Army_Part_Failed,
    (u32, army_id),
    (text, failed_description));

MESSAGE(XMO_Army_Kick,
    (u32, army_id),  // always 0
    (u32, role_id),
    (text, role_account),
    (text, reason));

MESSAGE(XMO_Army_Kick_Succeed,
    (u32, army_id),
    (u32, role_id),
    (text, role_account),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_time));

MESSAGE(XMO_Army_Kick_Failed, (text, failed_description));

// Sent to the player who was kicked out.
MESSAGE(XMO_Army_KickOut,
    (u32, army_id),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_time),
    (text, oper_nickname),
    (text, oper_nationality),
    (u32, oper_rank_level),
    (u32, msg_time_stamp));

// --- Access levels, mode, notice and name ---

// Levels: 20 founder, 10 auctioneer, 8 manager, 5 advisor, 4 senior member, 1 member.
// A founder who gives level 20 to another member gets level 10.
MESSAGE(XMO_Army_SetAccess,
    (u32, army_id),  // always 0
    (u32, role_id),
    (text, role_account),
    (u32, access_value));

MESSAGE(XMO_Army_SetAccess_Succeed,
    (u32, army_id),
    (u32, role_id),
    (text, role_account),
    (u32, oper_id),
    (text, oper_account),
    (u32, access_value),
    (text, oper_time));

MESSAGE(XMO_Army_SetAccess_Failed, (text, failed_description));

MESSAGE(XMO_Army_Access_Changed,
    (u32, army_id),
    (u32, role_id),
    (u32, oper_id),
    (u32, org_access),
    (u32, cur_access),
    (text, oper_time),
    (text, oper_nickname),
    (text, oper_nationality),
    (u32, oper_rank_level),
    (text, role_account),
    (text, oper_account));

// Changes the legion's mode, icon and land colour together.
MESSAGE(XMO_Army_SetMode,
    (u32, army_id),
    (u32, army_icon),
    (u32, army_mode),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Color>, army_land_color));

MESSAGE(XMO_Army_SetMode_Succeed,
    (u32, army_id),
    (u32, army_mode),
    (u32, army_icon),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Color_Info>, army_land_color));

MESSAGE(XMO_Army_Set_Mode_Failed, (text, failed_description));
MESSAGE(XMO_Army_Notice_Change, (text, army_notice));
MESSAGE(XMO_Army_Notice_Change_Succeed);
MESSAGE(XMO_Army_Notice_Change_Failed, (text, failed_description));

// Asks whether the legion may have this name. If so, the server returns the message, and the player can pay
// for the change.
MESSAGE(XMO_LegionName_Change, (text, legion_name));

MESSAGE(XMO_LegionName_Change_Failed, (text, failed_description));
MESSAGE(XMO_New_LegionName, (text, legion_name));

// --- Icon and land colour ---

RECORD(XMO_Army_Icon_Buy_icons_icon,
    (u32, id),
    (u32, type));  // 1 shape, 2 background, 3 pattern

MESSAGE(XMO_Army_Icon_Buy, (list<XMO_Army_Icon_Buy_icons_icon>, icons));

RECORD(XMO_Purchased_Army_Icon_Parts_army_icon_parts_army_icon_part,
    (u32, id),
    (u32, type),
    (u32, remnant));

// The bought icon parts, from which the player may compose icons.
MESSAGE(XMO_Purchased_Army_Icon_Parts,
    (list<XMO_Purchased_Army_Icon_Parts_army_icon_parts_army_icon_part>, army_icon_parts));

MESSAGE(XMO_Army_Icon_Buy_Succeed,
    (u32, role_message_id),
    (list<XMO_Purchased_Army_Icon_Parts>, icons),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Army_Icon_Buy_Failed, (text, failed_description));

// Tells the server which icon parts the player has seen, so that only later ones are marked as new.
MESSAGE(XMO_Set_Last_New_Army_Icon_Version, (u32, client_version));

MESSAGE(XMO_Buy_Army_Color, (u32, id));

MESSAGE(XMO_Buy_Army_Color_Succeed,
    (u32, role_message_id),
    (list<XMO_Army_Color_Info>, army_color),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Buy_Army_Color_Failed, (text, failed_description));
MESSAGE(XMO_Purchased_Army_Color, (list<XMO_Army_Color_Info>, army_color));

// --- Medals ---

MESSAGE(XMO_Army_Medal_Get);

RECORD(XMO_Army_Medal_Info_role_medal_day_limits_role_medal_day_limit_info,
    (u32, role_medal_type),
    (u32, role_day_count));  // medals of this type that the player has earned today

MESSAGE(XMO_Army_Medal_Info,
    (list<XMO_Legion_Medal_Info>, legion_medals),
    (list<XMO_Army_Medal_Info_role_medal_day_limits_role_medal_day_limit_info>, role_medal_day_limits));

// --- Legion news feed ---

MESSAGE(XMO_LegionMsgList_Request, (u32, army_id));

// An entry of the legion's news, which include the legion's chat. The client also sends this message, to
// write in the chat.
MESSAGE(XMO_LegionMsg,
    (i32, msg_id),  // negative for entries that the client itself adds
    (u32, sender_id),
    (text, sender_account),
    (u32, online_state),
    (text, sender_nickname),
    (text, sender_nationality),
    (u32, sender_rank_level),
    // 1 chat, 4 wants to join, 5 joined, 6 left, 7 accepted, 8 refused, 9 mode or icon, 10 kicked out,
    // 11 access, 12 name, 13 notice. 101: removes the entry with the same `msg_id`, a request to join.
    (u32, msg_type),
    (text, msg_matter),
    (u32, oper_id),  // if msg_type is 7 or 8: the officer; if 10 or 11: the member concerned
    (text, oper_account),
    (text, oper_nickname),
    (text, oper_time),
    (u32, msg_time_stamp));

MESSAGE(XMO_LegionMsgList_Response, (list<XMO_LegionMsg>, msg_list));

// --- Assistance ---

MESSAGE(XMO_Army_Assist_Info_Req);

// How often the player has asked for tech parts, and how often that is allowed.
MESSAGE(XMO_Army_Assist_Info_Notice,
    (u32, cur_request_blue_print_count),
    (u32, max_request_blue_print_count),
    (u32, cur_reward_blue_print_count),
    (u32, max_reward_blue_print_count),
    (u32, next_assist_fresh_time_val));  // seconds until the counts are reset

// Asks the legion for tech parts.
MESSAGE(XMO_Army_Assist_BluePrint_Request, (u32, request_blue_print_type));  // the technology

MESSAGE(XMO_Army_Assist_BluePrint_Response,
    (u32, ErrorCode),
    (text, error_string),
    (list<XMO_Army_Assist_Info_Notice>, fresh_notice));

// Asks the legion to help with a part of a tank.
MESSAGE(XMO_Army_Assist_Upgrade_Request,
    (u32, tank_model_id),
    (u32, upgrate_type));  // the part

MESSAGE(XMO_Army_Assist_Upgrade_Tech_Request, (u32, tech_id));

MESSAGE(XMO_Army_Assist_Upgrade_Response,
    (u32, ErrorCode),
    (text, error_string));

// Gives the tech parts that a member has asked for.
MESSAGE(XMO_Army_Assist_BluePrint_Donate_Req, (u32, donate_msg_guid));

MESSAGE(XMO_Army_Assist_BluePrint_Donate_Rsp,
    (u32, ErrorCode),
    (text, error_string),
    (u32, role_msg_id),
    (list<XMO_Resources_Change>, resource_change),
    (list<XMO_Army_Assist_Info_Notice>, notice_info));

MESSAGE(XMO_Army_Assist_Upgrade_Donate_Request, (u32, msg_guid_id));

MESSAGE(XMO_Army_Assist_Upgrade_Donate_Response,
    (u32, ErrorCode),
    (text, error_string),
    (u32, role_msg_id),
    (list<XMO_Resources_Change>, resource_change));

MESSAGE(XMO_Army_Assist_Chat_Msg_List_Req, (u32, request));
RECORD(XMO_Army_Assist_Donater_ID, (u32, player_id));

// A member's request for help.
MESSAGE(XMO_Army_Assist_Chat_Msg,
    (u32, msg_Guid),
    (u32, msg_type),  // 1 tech parts, 2 a tank's part, 3 a technology
    (u32, msg_create_time_stamp),
    (u32, sender_role_id),
    (text, sender_role_name),
    (text, sender_nation_flag),
    (u32, blue_print_type),  // if msg_type is 1: the technology
    (u32, tank_model),  // if msg_type is 2: the tank
    (u32, upgrade_type),  // if msg_type is 2: the part; if 3: the technology
    (u32, upgrade_level),
    (u32, loading_show_max),  // help needed
    (u32, loading_show_cur),  // help given
    (u32, blue_print_upgrade_type),
    (u32, blue_print_upgrade_level),
    (list<XMO_Army_Assist_Donater_ID>, donater_list));  // the members who have already helped

MESSAGE(XMO_Army_Assist_Chat_Msg_List, (list<XMO_Army_Assist_Chat_Msg>, chat_list));
MESSAGE(XMO_Army_Assist_Chat_Remove_Notice, (u32, msg_guid));
MESSAGE(XMO_Army_Assist_Upgrage_Donated_Notice, (list<XMO_Simply_Tank_Info>, tank_info));
