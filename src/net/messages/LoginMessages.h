#pragma once
#include "net/XMO_Interface.h"

// Signing in.

MESSAGE(XMO_Login,
    (text, mac_address),  // the device's network hardware address without separators
    (text, account_name),
    (text, account_pass),  // both sent empty
    (text, client_ip),
    (text, client_version),  // the client's version string
    (text, app_id),
    (text, device_id),  // the device's account number
    (i32, time_zone_minutes),  // the local time zone's offset east of UTC in minutes
    (text, device_language),  // the current language code
    (u32, account_type),
    (text, account_info),
    (text, client_type),  // the device model on Android, the operating-system string elsewhere
    (text, os_version),  // the operating-system string
    (text, install_key),
    (text, client_pixel),  // the viewport's width and height joined by "*"
    (text, network_type),  // "wifi" or "mobile_network"
    (i32, gofront),
    (text, idfa));  // the advertising identifier that the game-centre extension reports

RECORD(XMO_Login_Info_server_list_server_info,
    (text, login_ip_b),
    (u32, login_port_b));  // one backup gate

MESSAGE(XMO_Login_Info,
    (text, login_ip),
    (u32, login_port),  // the game-hall address to use
    (list<XMO_Login_Info_server_list_server_info>, server_list));  // backup gates

MESSAGE(XMO_Login_Succeed,
    (text, account_name),  // the game-centre account the role is bound to, empty when none
    (u32, role_id),  // the signed-in role
    (text, new_status),
    (u32, flags),
    (text, access_token_Nemmert),
    (text, account_id_Nemmert),
    (text, account_name_Nemmert),
    (text, account_nickname),  // the game-centre nickname
    (u32, account_id),  // the account number kept by RoleManager
    (u32, is_first_login),
    (text, server_version));

MESSAGE(XMO_Login_Failed,
    (text, failed_description),  // failure key
    (text, time));  // a time text shown in that message

MESSAGE(XMO_Switch_Role,
    (text, mac_address),
    (text, account_name),
    (text, client_ip),
    (text, client_version));

MESSAGE(XMO_Set_Language, (text, lang));  // language code

// Game-centre binding.

MESSAGE(XMO_IOS_AccountGetInfo, (text, GameCenterID));

MESSAGE(XMO_IOS_Account_Info,
    (text, GameCenterID),  // the account bound, empty when none
    (u32, role_id),  // the bound role, 0 when no role is bound
    (text, nickname),
    (text, nationality),
    (u32, money),
    (u32, level),
    (u32, killed),
    (u32, exploit),
    (u32, rank_level),
    (text, rank_name),
    (u32, energy),
    (text, gc_nickname),
    (u64, fund));

MESSAGE(XMO_Register,
    (text, account_name),  // the game-centre player id
    (text, account_password),  // empty for a binding
    (text, nationality),  // country code
    (text, account_nickname));  // the game-centre nickname

MESSAGE(XMO_Register_Succeed,
    (text, account_name),
    (text, account_nickname));

MESSAGE(XMO_Register_Failed, (text, failed_description));  // failure key
MESSAGE(XMO_Set_Gc_Nickname, (text, gc_nickname));  // the current game-centre nickname
MESSAGE(XMO_Notify_Gc_Bind, (u32, type));
MESSAGE(XMO_Gc_Check, (text, gc_account));  // the local game-centre player id
MESSAGE(XMO_Gc_Check_Succeed, (i32, gc_count));  // the number of roles bound to that account
MESSAGE(XMO_Gc_Clean, (text, gc_account));
MESSAGE(XMO_Gc_Clean_Succeed);

// Rookie grants, settings and store editions.

MESSAGE(XMO_Get_Rookie_Money, (u32, type));  // 0 the rookie diamonds, 1 the rookie fund

MESSAGE(XMO_Get_Rookie_Money_Succeed,
    (u32, money),  // diamonds granted
    (u32, money_current),  // diamonds now
    (u32, fund),  // fund granted
    (u32, role_message_id),  // serial number
    (u64, fund_current));

MESSAGE(XMO_Get_Rookie_Money_Failed, (text, failed_description));

MESSAGE(XMO_Set_Target_Marketing,
    (u32, forbidden_target_marketing));  // 1 forbids targeted offers, 0 allows them

MESSAGE(XMO_Set_Target_Marketing_Result, (u32, forbidden_target_marketing));

MESSAGE(XMO_Anti_Addiction,
    (u32, anti_status),  // from the server: 1 when the minor's play-time limit is reached
    (u32, player_status),  // from the client: 0 not verified, 1 verified minor, 2 verified adult
    (u32, online_time));  // from the client: the play time that one edition's SDK reports, else 0

MESSAGE(XMO_Get_Combat);
MESSAGE(XMO_Get_Combat_Result, (u32, combat_effectiveness));
MESSAGE(XMO_New_User, (u32, role_id));
