#pragma once
#include "net/XMO_Interface.h"

// --- Signing in ---

// Sent as soon as the game hall is connected, and again to each server to which XMO_Login_Info redirects.
MESSAGE(XMO_Login,
    (text, mac_address),  // without separators
    (text, account_name),  // always empty, like the next two fields
    (text, account_pass),
    (text, client_ip),
    (text, client_version),
    (text, app_id),  // "UNKNOWN" on a desktop
    (text, device_id),  // empty on a desktop
    (i32, time_zone_minutes),  // east of UTC
    (text, device_language),
    (u32, account_type),  // identifies the store edition, if the player has signed in to the store
    (text, account_info),  // the player's account data from the store's SDK
    (text, client_type),
    (text, os_version),
    (text, install_key),  // device_id, "_" and the time of the first start
    (text, client_pixel),  // size of the window, for example "1024*640"
    (text, network_type),  // "wifi" or "mobile_network"
    (i32, gofront),  // 1 within 3 seconds after coming back from the background
    (text, idfa));  // the advertising identifier

RECORD(XMO_Login_Info_server_list_server_info,
    (text, login_ip_b),
    (u32, login_port_b));

// Redirects the client to another server.
MESSAGE(XMO_Login_Info,
    (text, login_ip),
    (u32, login_port),
    (list<XMO_Login_Info_server_list_server_info>, server_list));  // alternatives, tried in turn

MESSAGE(XMO_Login_Succeed,
    (text, account_name),  // the game-centre account bound to the role, or empty
    (u32, role_id),
    (text, new_status),  // the tutorial step reached
    (u32, flags),
    (text, access_token_Nemmert),  // for payments in the Nemmert store edition, like the next two fields
    (text, account_id_Nemmert),
    (text, account_name_Nemmert),
    (text, account_nickname),
    (u32, account_id),
    (u32, is_first_login),
    (text, server_version));

// The game hall or the battle server has refused the login.
MESSAGE(XMO_Login_Failed,
    (text, failed_description),
    (text, time));  // replaces "#{time}" in the text

// Switches to the role that is bound to a game-centre account, or, if account_name is empty, to the device's
// own role.
MESSAGE(XMO_Switch_Role,
    (text, mac_address),
    (text, account_name),
    (text, client_ip),
    (text, client_version));

MESSAGE(XMO_Set_Language, (text, lang));

// --- Game-centre binding ---

// Asks which role is bound to a game-centre account. An empty id asks for the account to which the signed-in
// role is bound.
MESSAGE(XMO_IOS_AccountGetInfo, (text, GameCenterID));

MESSAGE(XMO_IOS_Account_Info,
    (text, GameCenterID),
    (u32, role_id),  // 0: no role is bound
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

// Makes the client remind the player to bind the role to a game-centre account.
MESSAGE(XMO_Notify_Gc_Bind, (u32, type));

// Asks how many roles are bound to a game-centre account.
MESSAGE(XMO_Gc_Check, (text, gc_account));

MESSAGE(XMO_Gc_Check_Succeed, (i32, gc_count));

// Unbinds all roles from the account.
MESSAGE(XMO_Gc_Clean, (text, gc_account));

MESSAGE(XMO_Gc_Clean_Succeed);

// --- Rookie grants, settings and store editions ---

MESSAGE(XMO_Get_Rookie_Money, (u32, type));  // 0 diamonds, 1 fund

MESSAGE(XMO_Get_Rookie_Money_Succeed,
    (u32, money),  // diamonds granted now
    (u32, money_current),
    (u32, fund),
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Get_Rookie_Money_Failed, (text, failed_description));
MESSAGE(XMO_Set_Target_Marketing, (u32, forbidden_target_marketing));
MESSAGE(XMO_Set_Target_Marketing_Result, (u32, forbidden_target_marketing));

// Limits the playing time of minors. Sent by clients of the store editions that verify the player's age, and
// by the server when the time is up.
MESSAGE(XMO_Anti_Addiction,
    (u32, anti_status),  // from the server: 1 when the time is up
    (u32, player_status),  // from the client: 0 not verified, 1 a minor, 2 an adult
    (u32, online_time));  // from the client: the playing time reported by the store's SDK

// Asks for the player's combat power, which some store editions report to the store.
MESSAGE(XMO_Get_Combat);

MESSAGE(XMO_Get_Combat_Result, (u32, combat_effectiveness));
MESSAGE(XMO_New_User, (u32, role_id));
