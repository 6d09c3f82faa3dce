#pragma once
#include "net/XMO_Interface.h"

// --- Start-up, loading and store visits ---

// Sent at the start, and whenever the application returns to the foreground.
MESSAGE(XMO_Activation,
    (text, mobile_model),
    (text, screen),  // size of the window, such as "1024x640"
    (text, mobile_osversion),
    (text, city),
    (u32, first_activation),  // 1 at the program's start, 0 later
    (u32, activation_again));  // 1: a connection was lost while the game was in the background

// The time from the start to the first page of the lobby, or to the first battle.
MESSAGE(XMO_Loading_Info, (u32, msec));

// Begins a visit to the store. All messages up to XMO_Click_Store_Back carry the same id.
MESSAGE(XMO_Click_Store,
    (text, id),
    (u32, store),  // which button opened the store
    (u32, retention_time));  // always 0; in the next four messages: seconds since the store was opened

MESSAGE(XMO_Click_Tag_Page,
    (text, id),
    (u32, tag),  // the opened tab, from 1
    (u32, retention_time));

MESSAGE(XMO_Click_Goods,
    (text, id),
    (text, product_id),  // "oil_package" for the store's package offer
    (u32, retention_time));

MESSAGE(XMO_Click_Close_Info,
    (text, id),
    (text, product_id),
    (u32, retention_time));

MESSAGE(XMO_Click_Store_Back,
    (text, id),
    (u32, retention_time));

// --- Lobby clicks, UI events and runtime logs ---

MESSAGE(XMO_Client_Click,
    (text, category),  // what the player has pressed, such as "home_battle"
    (text, currency));  // what the player chose there, or empty

RECORD(XMO_Client_UI_Events_list_events,
    (u32, event_time_sec),  // the player's total play time in seconds
    (text, event_log));

MESSAGE(XMO_Client_UI_Events,
    (u32, role_id),
    (list<XMO_Client_UI_Events_list_events>, list));

// A report for the game's operators, sent by the class ServerLog.
MESSAGE(XMO_Log_Runtime_216,
    (text, create_time),
    (text, category),
    (text, module),
    (text, description),
    (text, remark));

// --- Tutorial progress, battle start and push token ---

// The player has reached a numbered point of the tutorial.
MESSAGE(XMO_Dot_Log_Rookie_Step, (i32, step));

// Sent when a battle appears on screen.
MESSAGE(XMO_Dot_Log_Battle_Start);

MESSAGE(XMO_Dot_Log_Token, (text, token));  // identifies the device for push notifications

// --- Speed tests ---

RECORD(XMO_PingList_server_list_server_info,
    (text, ip_address),
    (u32, port));

// The server asks the client to measure the connection to each server in the list.
MESSAGE(XMO_PingList,
    (u32, ping_count),  // number of measurements for each server
    (list<XMO_PingList_server_list_server_info>, server_list));

RECORD(XMO_PingResult_result_list_result_info_ping_list_ping_info,
    (i32, ping_time));  // round trip in ms; -1 after an error

RECORD(XMO_PingResult_result_list_result_info,
    (text, ip_address),
    (u32, port),
    (list<XMO_PingResult_result_list_result_info_ping_list_ping_info>, ping_list));

MESSAGE(XMO_PingResult, (list<XMO_PingResult_result_list_result_info>, result_list));
