#pragma once
#include "net/XMO_Interface.h"

struct XMO_Army_Color;
struct XMO_Army_Color_Info;
struct XMO_Army_Icon;
struct XMO_Army_Land_Info;
struct XMO_Army_Land_War_Info;
struct XMO_Resources_Change;
struct XMO_Simply_Tank_Info;

// Finding legions.

MESSAGE(XMO_Army_GetList,
    (u32, search_type),  // 2 = all legions, sent when the keyword is empty
    (text, keyword),  // the search text
    (u32, count));

RECORD(XMO_Army_List_armies_info,
    (u32, army_id),
    (text, army_name),
    (u32, army_level),
    (u32, army_icon),  // legacy icon number
    (u32, army_mode),
    (u32, limit_member),  // most members allowed
    (u32, total_member),
    (text, create_time),
    (text, founder_name),
    (u64, total_exploit),  // the legion's exploit score
    (list<XMO_Army_Icon>, new_army_icon));  // the first element is the legion's icon

MESSAGE(XMO_Army_List, (list<XMO_Army_List_armies_info>, armies));

// Legion information.

MESSAGE(XMO_Army_ViewInfo,
    (u32, army_id),
    (u32, is_season));

RECORD(XMO_Army_Info_members_info_upgrades_upgrade_info,
    (u32, upgrade_id),
    (u32, upgrade_type_id),
    (u32, upgrade_level),
    (text, upgrade_finish_time));

RECORD(XMO_Army_Info_members_info,
    (u32, role_id),
    (text, role_account),  // the member's account name
    (u32, online_state),
    (text, role_nickname),
    (text, role_nationality),  // nationality code
    (u32, role_rank_level),  // military rank
    (text, join_time),
    (u32, exploit_score),
    (i32, is_founder),
    (i32, is_manager),
    (u32, access),  // access level
    (u32, legion_arena_cup),
    (u32, lvl_cup),  // the member's legion-against-legion cups
    (u32, global_clash_flag),  // the member's global clash score
    (u32, bp_donate_count),  // technology-part donations made
    (i32, primary_land_win_point),
    (i32, middle_land_win_point),
    (i32, high_land_win_point),  // land-war win points on level 1, 2 and 3 lands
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

// Medals.

RECORD(XMO_Legion_Medal_Info,
    (u32, medal_type),  // row of the static table legion_medal_type
    (u32, medal_level),  // level reached
    (u32, medal_target));  // the legion's current value for this medal

// Legion information.

MESSAGE(XMO_Army_Info,
    (u32, army_id),
    (text, army_name),
    (u32, army_level),
    (u32, army_icon),  // legacy icon number
    (u32, army_mode),
    (u32, limit_member),
    (u32, total_member),
    (text, create_time),
    (text, founder_name),
    (text, army_notice),  // the legion's notice
    (i32, has_legion_cup),  // count shown beside the season cup icon as "X" and the number
    (u32, legion_arena_cup),
    (u32, lvl_cup),  // legion-against-legion cup points
    (u32, group_type),  // legion-against-legion league
    (u32, lvl_serial),  // legion-against-legion rank
    (u32, last_lvl_serial),
    (u32, global_clash_flag),  // global clash score
    (u32, military_glory),  // the legion's military glory
    (u32, activity_military_glory),  // military glory from activities
    (u32, auto_auction),  // 1 = automatic land-auction bidding on
    (u64, total_exploit),  // exploit score
    (list<XMO_Army_Icon>, new_army_icon),  // the first element is the icon
    (list<XMO_Army_Info_members_info>, members),
    (list<XMO_Army_Info_buf_bonus_buf_bonus_info>, buf_bonus),
    (list<XMO_Army_Info_buf_upgrade_buf_upgrade_info>, buf_upgrade),
    (list<XMO_Army_Color_Info>, army_land_color),  // the first element is the legion's land colour
    (list<XMO_Army_Land_War_Info>, land_war_infos),
    (list<XMO_Army_Land_Info>, land_infos),  // the lands the legion holds
    (list<XMO_Legion_Medal_Info>, legion_medals),  // this season's medals
    (list<XMO_Legion_Medal_Info>, legion_medals_last_season));

MESSAGE(XMO_Army_ViewInfo_Failed, (text, failed_description));
MESSAGE(XMO_GlobalClash_Army_Member_Num, (u32, member_num));

// Creating, joining and leaving.

MESSAGE(XMO_Army_Create,
    (text, army_name),  // the chosen name
    (u32, army_icon),  // always 1
    (u32, army_mode),  // the chosen mode
    (list<XMO_Army_Icon>, new_army_icon),  // one element: the chosen icon
    (list<XMO_Army_Color>, army_color));  // one element: the chosen land colour

MESSAGE(XMO_Army_Create_Succeed,
    (u32, army_id),  // the legion
    (text, army_name),
    (u32, army_icon),
    (u32, army_mode),
    (u32, money_bonus),
    (u32, money_current),
    (i32, has_join_army_bonus),  // nonzero: the player has received the bonus for a first legion
    (i32, has_legion_cup),
    (u32, role_message_id),
    (i32, join_army_time),  // when the player joined, seconds since 1970
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Color_Info>, army_color));

MESSAGE(XMO_Army_Create_Failed, (text, failed_description));

MESSAGE(XMO_Army_Join,
    (u32, army_id),
    (text, request_matter));  // always empty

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

MESSAGE(XMO_Army_Join_WaittingResponse, (u32, army_id));

MESSAGE(XMO_Army_Join_Failed,
    (u32, army_id),
    (text, failed_description),
    (u32, oper_id),  // the refusing officer
    (text, oper_account),
    (text, oper_nickname),
    (text, oper_nationality),
    (u32, oper_rank_level),
    (text, oper_time));  // date and time of the refusal

MESSAGE(XMO_Army_Join_Accept,
    (u32, army_id),  // sent as 0
    (i32, msg_id));  // the msg_id of the join-request news item

MESSAGE(XMO_Army_Join_Accept_Succeed,
    (u32, army_id),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_time));

MESSAGE(XMO_Army_Join_Accept_Failed, (text, failed_description));

MESSAGE(XMO_Army_Join_Refuse,
    (u32, army_id),  // sent as 0
    (i32, msg_id));

MESSAGE(XMO_Army_Join_Refuse_Succeed,
    (u32, army_id),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_time));

MESSAGE(XMO_Army_Join_Refuse_Failed, (text, failed_description));
MESSAGE(XMO_Army_Part, (u32, army_id));  // the player's legion
MESSAGE(XMO_Army_Part_Succeed, (u32, army_id));

MESSAGE(XMO_Army_Part_Failed,
    (u32, army_id),
    (text, failed_description));

MESSAGE(XMO_Army_Kick,
    (u32, army_id),  // sent as 0
    (u32, role_id),  // the member
    (text, role_account),  // the member's role_account
    (text, reason));  // always empty

MESSAGE(XMO_Army_Kick_Succeed,
    (u32, army_id),
    (u32, role_id),
    (text, role_account),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_time));

MESSAGE(XMO_Army_Kick_Failed, (text, failed_description));

MESSAGE(XMO_Army_KickOut,
    (u32, army_id),
    (u32, oper_id),  // the officer
    (text, oper_account),
    (text, oper_time),
    (text, oper_nickname),
    (text, oper_nationality),
    (u32, oper_rank_level),
    (u32, msg_time_stamp));  // seconds since 1970

// Access levels, mode, notice and name.

MESSAGE(XMO_Army_SetAccess,
    (u32, army_id),  // sent as 0
    (u32, role_id),  // the member
    (text, role_account),  // the member's role_account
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
    (u32, role_id),  // the member whose level changed
    (u32, oper_id),
    (u32, org_access),  // the former level
    (u32, cur_access),  // the new level
    (text, oper_time),
    (text, oper_nickname),
    (text, oper_nationality),
    (u32, oper_rank_level),
    (text, role_account),
    (text, oper_account));

MESSAGE(XMO_Army_SetMode,
    (u32, army_id),  // the player's legion
    (u32, army_icon),  // the chosen icon's army_icon
    (u32, army_mode),  // the chosen mode
    (list<XMO_Army_Icon>, new_army_icon),  // one element: the chosen icon
    (list<XMO_Army_Color>, army_land_color));  // one element: the chosen land colour

MESSAGE(XMO_Army_SetMode_Succeed,
    (u32, army_id),
    (u32, army_mode),
    (u32, army_icon),
    (list<XMO_Army_Icon>, new_army_icon),
    (list<XMO_Army_Color_Info>, army_land_color));

MESSAGE(XMO_Army_Set_Mode_Failed, (text, failed_description));
MESSAGE(XMO_Army_Notice_Change, (text, army_notice));  // the new notice
MESSAGE(XMO_Army_Notice_Change_Succeed);
MESSAGE(XMO_Army_Notice_Change_Failed, (text, failed_description));
MESSAGE(XMO_LegionName_Change, (text, legion_name));  // the wanted name
MESSAGE(XMO_LegionName_Change_Failed, (text, failed_description));
MESSAGE(XMO_New_LegionName, (text, legion_name));

// Icon and land colour.

RECORD(XMO_Army_Icon_Buy_icons_icon,
    (u32, id),  // row of new_army_icon
    (u32, type));  // icon part type

MESSAGE(XMO_Army_Icon_Buy, (list<XMO_Army_Icon_Buy_icons_icon>, icons));

RECORD(XMO_Purchased_Army_Icon_Parts_army_icon_parts_army_icon_part,
    (u32, id),  // row of new_army_icon
    (u32, type),  // icon part type
    (u32, remnant));  // seconds left

MESSAGE(XMO_Purchased_Army_Icon_Parts,
    (list<XMO_Purchased_Army_Icon_Parts_army_icon_parts_army_icon_part>, army_icon_parts));

MESSAGE(XMO_Army_Icon_Buy_Succeed,
    (u32, role_message_id),  // serial of the resource changes
    (list<XMO_Purchased_Army_Icon_Parts>, icons),  // the parts of the first element become usable
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Army_Icon_Buy_Failed, (text, failed_description));

MESSAGE(XMO_Set_Last_New_Army_Icon_Version,
    (u32, client_version));  // the highest client_version among the new_army_icon rows shown

MESSAGE(XMO_Buy_Army_Color, (u32, id));  // row of army_land_color

MESSAGE(XMO_Buy_Army_Color_Succeed,
    (u32, role_message_id),
    (list<XMO_Army_Color_Info>, army_color),  // the colours the legion owns
    (list<XMO_Resources_Change>, resources_change_list));  // the price

MESSAGE(XMO_Buy_Army_Color_Failed, (text, failed_description));
MESSAGE(XMO_Purchased_Army_Color, (list<XMO_Army_Color_Info>, army_color));  // the colours the legion owns

// Medals.

MESSAGE(XMO_Army_Medal_Get);

RECORD(XMO_Army_Medal_Info_role_medal_day_limits_role_medal_day_limit_info,
    (u32, role_medal_type),
    (u32, role_day_count));  // the player's count of that type today

MESSAGE(XMO_Army_Medal_Info,
    (list<XMO_Legion_Medal_Info>, legion_medals),
    (list<XMO_Army_Medal_Info_role_medal_day_limits_role_medal_day_limit_info>, role_medal_day_limits));

// Legion news feed.

MESSAGE(XMO_LegionMsgList_Request, (u32, army_id));  // sent as 0

MESSAGE(XMO_LegionMsg,
    (i32, msg_id),  // the item's id
    (u32, sender_id),
    (text, sender_account),
    (u32, online_state),
    (text, sender_nickname),
    (text, sender_nationality),
    (u32, sender_rank_level),
    (u32, msg_type),  // news type
    (text, msg_matter),
    (u32, oper_id),
    (text, oper_account),
    (text, oper_nickname),
    (text, oper_time),
    (u32, msg_time_stamp));  // seconds since 1970

MESSAGE(XMO_LegionMsgList_Response, (list<XMO_LegionMsg>, msg_list));

// Assistance.

MESSAGE(XMO_Army_Assist_Info_Req);

MESSAGE(XMO_Army_Assist_Info_Notice,
    (u32, cur_request_blue_print_count),  // technology-part requests made in the current period
    (u32, max_request_blue_print_count),  // requests allowed
    (u32, cur_reward_blue_print_count),
    (u32, max_reward_blue_print_count),
    (u32, next_assist_fresh_time_val));  // seconds left until the counts are refreshed

MESSAGE(XMO_Army_Assist_BluePrint_Request,
    (u32, request_blue_print_type));  // the technology whose parts are asked for

MESSAGE(XMO_Army_Assist_BluePrint_Response,
    (u32, ErrorCode),  // 0 = success
    (text, error_string),
    (list<XMO_Army_Assist_Info_Notice>, fresh_notice));  // each replaces the assistance limits

MESSAGE(XMO_Army_Assist_Upgrade_Request,
    (u32, tank_model_id),
    (u32, upgrate_type));  // the upgrade type of the part

MESSAGE(XMO_Army_Assist_Upgrade_Tech_Request, (u32, tech_id));  // the technology

MESSAGE(XMO_Army_Assist_Upgrade_Response,
    (u32, ErrorCode),  // 0 = success
    (text, error_string));

MESSAGE(XMO_Army_Assist_BluePrint_Donate_Req, (u32, donate_msg_guid));  // the item's msg_Guid

MESSAGE(XMO_Army_Assist_BluePrint_Donate_Rsp,
    (u32, ErrorCode),  // 0 = success
    (text, error_string),
    (u32, role_msg_id),  // serial of the resource changes
    (list<XMO_Resources_Change>, resource_change),
    (list<XMO_Army_Assist_Info_Notice>, notice_info));  // each replaces the assistance limits

MESSAGE(XMO_Army_Assist_Upgrade_Donate_Request, (u32, msg_guid_id));  // the item's msg_Guid

MESSAGE(XMO_Army_Assist_Upgrade_Donate_Response,
    (u32, ErrorCode),  // 0 = success
    (text, error_string),
    (u32, role_msg_id),
    (list<XMO_Resources_Change>, resource_change));  // applied as in XMO_Army_Assist_BluePrint_Donate_Rsp

MESSAGE(XMO_Army_Assist_Chat_Msg_List_Req, (u32, request));  // sent as 0
RECORD(XMO_Army_Assist_Donater_ID, (u32, player_id));

MESSAGE(XMO_Army_Assist_Chat_Msg,
    (u32, msg_Guid),  // the item's id
    (u32, msg_type),  // assistance item type
    (u32, msg_create_time_stamp),  // seconds since 1970
    (u32, sender_role_id),
    (text, sender_role_name),
    (text, sender_nation_flag),  // nationality code
    (u32, blue_print_type),  // type 1: the technology whose parts are asked for
    (u32, tank_model),  // type 2: the tank model
    (u32, upgrade_type),  // type 2: the upgrade type of the part
    (u32, upgrade_level),  // types 2 and 3: the level
    (u32, loading_show_max),
    (u32, loading_show_cur),  // types 2 and 3: help needed and help given
    (u32, blue_print_upgrade_type),
    (u32, blue_print_upgrade_level),
    (list<XMO_Army_Assist_Donater_ID>, donater_list));  // players who have already helped

MESSAGE(XMO_Army_Assist_Chat_Msg_List, (list<XMO_Army_Assist_Chat_Msg>, chat_list));
MESSAGE(XMO_Army_Assist_Chat_Remove_Notice, (u32, msg_guid));
MESSAGE(XMO_Army_Assist_Upgrage_Donated_Notice, (list<XMO_Simply_Tank_Info>, tank_info));
