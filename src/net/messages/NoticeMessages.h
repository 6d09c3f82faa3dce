#pragma once
#include "net/XMO_Interface.h"

struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;

// Resource changes.

RECORD(XMO_Package_Id, (u32, package_id));  // a package bit that the player now holds

RECORD(XMO_Resources_Changes_package_discount_ids_package_discount_info,
    (u32, id));  // the package-discount offer to withdraw

MESSAGE(XMO_Resources_Changes,
    (u32, role_message_id),  // serial number
    (list<XMO_Resources_Change>, changes),
    (list<XMO_Package_Id>, package_ids),  // given with the store messages
    (list<XMO_Resources_Changes_package_discount_ids_package_discount_info>, package_discount_ids));

// Rank and level rises.

MESSAGE(XMO_216_RookieGuide_LevelUp,
    (u32, role_msg_id),  // serial number
    (u32, cur_level),
    (u32, cur_exp),  // experience now
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

// Server notices, bonuses and news.

MESSAGE(XMO_Server_Notice,
    (u32, type_id),
    (text, title),
    (text, description),
    (u32, style_flag));  // the style that the notice's dialog is shown with

MESSAGE(XMO_Server_Bonus_200,
    (text, title),
    (text, description),
    (u32, style_flag),  // the dialog's style
    (u32, role_message_id),  // serial number
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

RECORD(XMO_Server_Billboard_billboard_billboard_list,
    (text, title),
    (text, description));

MESSAGE(XMO_Server_Billboard, (list<XMO_Server_Billboard_billboard_billboard_list>, billboard));

MESSAGE(XMO_Notice,
    (text, title),
    (text, description));

RECORD(XMO_Update_Info_infos_info,
    (text, ver),  // a version, newest first
    (text, description));  // a localisation key

MESSAGE(XMO_Update_Info, (list<XMO_Update_Info_infos_info>, infos));
MESSAGE(XMO_Guide_Update_Info);
MESSAGE(XMO_Guide_Personal_Info);

RECORD(XMO_Notice_Left_Time,
    (u32, type),  // 1 the Monday reminder, 2 the weekend-sale reminder
    (u32, left_sec));  // seconds until the reminder is due

MESSAGE(XMO_Notices_Left_time, (list<XMO_Notice_Left_Time>, nlts));
MESSAGE(XMO_Client_Config, (text, client_config));  // a JSON object of the server tunables
