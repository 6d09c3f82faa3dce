#pragma once
#include "net/XMO_Interface.h"

// Start-up, loading and store visits.

MESSAGE(XMO_Activation,
    (text, mobile_model),  // the device model on Android, the operating-system string elsewhere
    (text, screen),  // the window's width and height joined by "x"
    (text, mobile_osversion),
    (text, city),
    (u32, first_activation),  // 1 for the start-up record, 0 for a re-activation
    (u32, activation_again));  // 0 at start-up

MESSAGE(XMO_Loading_Info,
    (u32, msec));  // milliseconds from the start, after the user agreement, to that moment

MESSAGE(XMO_Click_Store,
    (text, id),  // the visit id
    (u32, store),
    (u32, retention_time));  // sent as 0

MESSAGE(XMO_Click_Tag_Page,
    (text, id),  // the visit id
    (u32, tag),  // the tab's index plus 1
    (u32, retention_time));  // seconds since the store opened

MESSAGE(XMO_Click_Goods,
    (text, id),  // the visit id
    (text, product_id),  // the merchandise code
    (u32, retention_time));  // seconds since the store opened

MESSAGE(XMO_Click_Close_Info,
    (text, id),  // the visit id
    (text, product_id),  // "oil_package"
    (u32, retention_time));  // seconds since the store opened

MESSAGE(XMO_Click_Store_Back,
    (text, id),  // the visit id
    (u32, retention_time));  // seconds since the store opened

// Lobby clicks, UI events and runtime logs.

MESSAGE(XMO_Client_Click,
    (text, category),
    (text, currency));  // a sub-choice, empty when the category has none

RECORD(XMO_Client_UI_Events_list_events,
    (u32, event_time_sec),  // seconds of play time when the event was logged
    (text, event_log));

MESSAGE(XMO_Client_UI_Events,
    (u32, role_id),  // the signed-in role
    // the oldest entries of the log, at most 255, removed from it
    (list<XMO_Client_UI_Events_list_events>, list));

MESSAGE(XMO_Log_Runtime_216,
    (text, create_time),  // the local date text when the entry was logged
    (text, category),
    (text, module),
    (text, description),
    (text, remark));

// Marks and the push token.

MESSAGE(XMO_Dot_Log_Rookie_Step, (i32, step));  // the tutorial log step number of the tutorial steps
MESSAGE(XMO_Dot_Log_Battle_Start);
MESSAGE(XMO_Dot_Log_Token, (text, token));  // the device's push token

// Speed tests.

RECORD(XMO_PingList_server_list_server_info,
    (text, ip_address),
    (u32, port));  // one server to test

MESSAGE(XMO_PingList,
    (u32, ping_count),  // pings per server
    (list<XMO_PingList_server_list_server_info>, server_list));

RECORD(XMO_PingResult_result_list_result_info_ping_list_ping_info,
    (i32, ping_time));  // one round trip in milliseconds

RECORD(XMO_PingResult_result_list_result_info,
    (text, ip_address),
    (u32, port),  // the server tested
    (list<XMO_PingResult_result_list_result_info_ping_list_ping_info>, ping_list));

MESSAGE(XMO_PingResult, (list<XMO_PingResult_result_list_result_info>, result_list));
