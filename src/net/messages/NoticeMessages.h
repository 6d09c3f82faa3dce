#pragma once
#include "net/XMO_Interface.h"

struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;

// --- Resource changes ---

RECORD(XMO_Package_Id, (u32, package_id));
RECORD(XMO_Resources_Changes_package_discount_ids_package_discount_info, (u32, id));

// Changes of the player's resources that aren't the result of a request.
MESSAGE(XMO_Resources_Changes,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, changes),
    // Packages just bought. They and the discounts in the next field are no longer offered.
    (list<XMO_Package_Id>, package_ids),
    (list<XMO_Resources_Changes_package_discount_ids_package_discount_info>, package_discount_ids));

// --- Rank and level rises ---

// The player has reached a new level in the tutorial.
MESSAGE(XMO_216_RookieGuide_LevelUp,
    (u32, role_msg_id),
    (u32, cur_level),
    (u32, cur_exp),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

// --- Server notices, bonuses and news ---

MESSAGE(XMO_Server_Notice,
    (u32, type_id),  // 1 maintenance, 101 ask for a rating, 201 chat blocked, 301 a publisher's reward
    (text, title),
    (text, description),
    (u32, style_flag));  // the dialog's style

// A gift. If title and description are empty, the client shows no dialog.
MESSAGE(XMO_Server_Bonus_200,
    (text, title),
    (text, description),
    (u32, style_flag),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

RECORD(XMO_Server_Billboard_billboard_billboard_list,
    (text, title),
    (text, description));

// Ignored by the client.
MESSAGE(XMO_Server_Billboard, (list<XMO_Server_Billboard_billboard_billboard_list>, billboard));

MESSAGE(XMO_Notice,
    (text, title),
    (text, description));

RECORD(XMO_Update_Info_infos_info,
    (text, ver),  // the version; the list begins with the newest
    (text, description));  // a localisation key

MESSAGE(XMO_Update_Info, (list<XMO_Update_Info_infos_info>, infos));

// Marks the settings button, because the settings page has news about a new version.
MESSAGE(XMO_Guide_Update_Info);

// Makes the client point out the player's own profile page.
MESSAGE(XMO_Guide_Personal_Info);

// The time until the device shows a reminder. It appears only if the game isn't running then.
RECORD(XMO_Notice_Left_Time,
    (u32, type),  // 1: Monday's reminder that a new week has begun, 2: reminder of the weekend sale
    (u32, left_sec));

MESSAGE(XMO_Notices_Left_time, (list<XMO_Notice_Left_Time>, nlts));
MESSAGE(XMO_Client_Config, (text, client_config));  // JSON, see Configuration::serverSetting
