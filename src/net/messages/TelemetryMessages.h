#pragma once
#include "net/XMO_Interface.h"

// --- Start-up, loading and store visits ---

// Sent at the start, and whenever the application returns to the foreground.
MESSAGE(XMO_Activation,
    (text, mobile_model),
    (text, screen),  // "1024x640"
    (text, mobile_osversion),
    (text, city),
    (u32, first_activation),  // 1 at the start
    (u32, activation_again));  // 1 when a connection was lost meanwhile

// The time from the start to the first page of the lobby, or to the first battle.
MESSAGE(XMO_Loading_Info, (u32, msec));

// Begins a visit to the store. All messages up to XMO_Click_Store_Back carry the same id.
MESSAGE(XMO_Click_Store,
    (text, id),
    (u32, store),  // which entry was taken
    (u32, retention_time));  // 0 here; in the next four messages, seconds since this one

MESSAGE(XMO_Click_Tag_Page,
    (text, id),
    (u32, tag),  // from 1
    (u32, retention_time));

MESSAGE(XMO_Click_Goods,
    (text, id),
    (text, product_id),  // "oil_package" for the package offer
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
    (text, category),  // "home_battle"
    (text, currency));  // what was chosen there, if anything

RECORD(XMO_Client_UI_Events_list_events,
    (u32, event_time_sec),  // of play time
    (text, event_log));

MESSAGE(XMO_Client_UI_Events,
    (u32, role_id),
    (list<XMO_Client_UI_Events_list_events>, list));

// One entry of ServerLog.
MESSAGE(XMO_Log_Runtime_216,
    (text, create_time),
    (text, category),
    (text, module),
    (text, description),
    (text, remark));

// --- Marks and the push token ---

// A numbered point of the tutorial.
MESSAGE(XMO_Dot_Log_Rookie_Step, (i32, step));

// The battle is on screen.
MESSAGE(XMO_Dot_Log_Battle_Start);

MESSAGE(XMO_Dot_Log_Token, (text, token));  // under which the device gets push notifications

// --- Speed tests ---

RECORD(XMO_PingList_server_list_server_info,
    (text, ip_address),
    (u32, port));

// Asks for a speed test.
MESSAGE(XMO_PingList,
    (u32, ping_count),  // for each server
    (list<XMO_PingList_server_list_server_info>, server_list));

RECORD(XMO_PingResult_result_list_result_info_ping_list_ping_info,
    (i32, ping_time));  // round trip in ms; -1 after an error

RECORD(XMO_PingResult_result_list_result_info,
    (text, ip_address),
    (u32, port),
    (list<XMO_PingResult_result_list_result_info_ping_list_ping_info>, ping_list));

MESSAGE(XMO_PingResult, (list<XMO_PingResult_result_list_result_info>, result_list));
