#pragma once
#include "net/XMO_Interface.h"

// --- Chat ---

// One line of the global chat. The client sends only some of the fields, and the server adds the others.
MESSAGE(XMO_Chat_Message,
    (u32, msg_type),  // always 1
    (u32, sender_id),
    (text, sender_account),
    (text, sender_nickname),
    (u32, sender_level),
    (u32, sender_rank),
    (text, sender_nationality),
    (u32, sender_army_id),
    (text, sender_army_name),
    (text, msg_matter),
    (text, msg_time),  // in the format of dateText()
    (u32, msg_id),
    (u32, msg_time_stamp));

MESSAGE(XMO_Chat_Report,
    (u32, be_report_role_id),
    (u32, report_type),
    (u32, msg_id));

MESSAGE(XMO_Chat_Forbidden, (u32, forbidden_left_sec));  // seconds; 90 days or more: forever

// --- Offline messages ---

MESSAGE(XMO_Offline_GetMessage, (u32, role_id));

// Something that happened in the legion while the player was away.
RECORD(XMO_Offline_Message_messages_info,
    (i32, msg_id),
    (i32, msg_type),  // 1: about the legion
    (i32, msg_sub_type),  // 1: join request refused, 2: kicked out, 3: access level changed
    (text, msg_time),
    (i32, src_id),
    (text, src_name),
    (i32, matter_number),
    (text, matter_string),
    (i32, role_id),  // the officer who did it
    (text, role_account),
    (text, role_nickname),
    (text, role_nationality),
    (i32, role_rank));

MESSAGE(XMO_Offline_Message, (list<XMO_Offline_Message_messages_info>, messages));
