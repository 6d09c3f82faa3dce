#pragma once
#include "net/XMO_Interface.h"

// --- Signing in ---

// Sent as soon as the game hall is connected, and again at each gate it points to.
MESSAGE(XMO_Login,
    (text, mac_address),  // without separators
    (text, account_name),  // empty, as the next two
    (text, account_pass),
    (text, client_ip),
    (text, client_version),
    (text, app_id),  // "UNKNOWN" on a desktop
    (text, device_id),  // the device's account number
    (i32, time_zone_minutes),  // east of UTC
    (text, device_language),
    (u32, account_type),  // the store edition, if its SDK has signed in
    (text, account_info),  // as its SDK gives it
    (text, client_type),
    (text, os_version),
    (text, install_key),  // the device's account number, "_" and when it was first used
    (text, client_pixel),  // "1024*640"
    (text, network_type),  // "wifi" or "mobile_network"
    (i32, gofront),  // 1 within 3 seconds after coming back from the background
    (text, idfa));  // the advertising identifier

RECORD(XMO_Login_Info_server_list_server_info,
    (text, login_ip_b),
    (u32, login_port_b));

// Redirects the client to another gate.
MESSAGE(XMO_Login_Info,
    (text, login_ip),
    (u32, login_port),
    (list<XMO_Login_Info_server_list_server_info>, server_list));  // backup gates, taken in turn

MESSAGE(XMO_Login_Succeed,
    (text, account_name),  // the game-centre account bound to the role, or empty
    (u32, role_id),
    (text, new_status),  // the tutorial step reached
    (u32, flags),
    (text, access_token_Nemmert),  // for the payments of that store edition, as the next two
    (text, account_id_Nemmert),
    (text, account_name_Nemmert),
    (text, account_nickname),
    (u32, account_id),
    (u32, is_first_login),
    (text, server_version));

// The battle server sends it too.
MESSAGE(XMO_Login_Failed,
    (text, failed_description),
    (text, time));  // fills "#{time}" in the text

// Takes over the role bound to the device's game-centre account, or with an empty name the device's own.
MESSAGE(XMO_Switch_Role,
    (text, mac_address),
    (text, account_name),
    (text, client_ip),
    (text, client_version));

MESSAGE(XMO_Set_Language, (text, lang));

// --- Game-centre binding ---

// Asks which role is bound to that account. An empty id asks for the signed-in role's own account.
MESSAGE(XMO_IOS_AccountGetInfo, (text, GameCenterID));

MESSAGE(XMO_IOS_Account_Info,
    (text, GameCenterID),
    (u32, role_id),  // 0 when none is bound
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

// Binds the signed-in role to a game-centre account.
MESSAGE(XMO_Register,
    (text, account_name),
    (text, account_password),
    (text, nationality),
    (text, account_nickname));

MESSAGE(XMO_Register_Succeed,
    (text, account_name),
    (text, account_nickname));

MESSAGE(XMO_Register_Failed, (text, failed_description));
MESSAGE(XMO_Set_Gc_Nickname, (text, gc_nickname));

// Reminds the player to bind the role.
MESSAGE(XMO_Notify_Gc_Bind, (u32, type));

// Asks how many roles are bound to that account.
MESSAGE(XMO_Gc_Check, (text, gc_account));

MESSAGE(XMO_Gc_Check_Succeed, (i32, gc_count));

// Unbinds all roles from the account.
MESSAGE(XMO_Gc_Clean, (text, gc_account));

MESSAGE(XMO_Gc_Clean_Succeed);

// --- Rookie grants, settings and store editions ---

MESSAGE(XMO_Get_Rookie_Money, (u32, type));  // 0 diamonds, 1 fund

MESSAGE(XMO_Get_Rookie_Money_Succeed,
    (u32, money),  // granted; likewise fund
    (u32, money_current),
    (u32, fund),
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Get_Rookie_Money_Failed, (text, failed_description));
MESSAGE(XMO_Set_Target_Marketing, (u32, forbidden_target_marketing));
MESSAGE(XMO_Set_Target_Marketing_Result, (u32, forbidden_target_marketing));

// Sent by the store editions that verify real names, and by the server when a minor's time is up.
MESSAGE(XMO_Anti_Addiction,
    (u32, anti_status),  // from the server: 1 when the time is up
    (u32, player_status),  // from the client: 0 not verified, 1 a minor, 2 an adult
    (u32, online_time));  // from the client: as its SDK counts it

// Asks for the combat power, which some store editions report.
MESSAGE(XMO_Get_Combat);

MESSAGE(XMO_Get_Combat_Result, (u32, combat_effectiveness));
MESSAGE(XMO_New_User, (u32, role_id));
