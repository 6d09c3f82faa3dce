#pragma once
#include "net/XMO_Interface.h"

// Chat.

MESSAGE(XMO_Chat_Message,
    (u32, msg_type),  // 1, a chat line
    (u32, sender_id),  // role id
    (text, sender_account),
    (text, sender_nickname),
    (u32, sender_level),
    (u32, sender_rank),  // military rank
    (text, sender_nationality),  // country code
    (u32, sender_army_id),  // the sender's legion, 0 when none
    (text, sender_army_name),  // filled by the server
    (text, msg_matter),  // the message
    (text, msg_time),  // the sender's UTC date text
    (u32, msg_id),  // filled by the server
    (u32, msg_time_stamp));  // filled by the server: the message's time, Unix seconds

MESSAGE(XMO_Chat_Report,
    (u32, be_report_role_id),  // the reported sender
    (u32, report_type),  // the reason chosen in the dialog
    (u32, msg_id));  // the reported message

MESSAGE(XMO_Chat_Forbidden, (u32, forbidden_left_sec));  // seconds the player's chat ban lasts

// Offline messages.

MESSAGE(XMO_Offline_GetMessage, (u32, role_id));  // sent as 0

RECORD(XMO_Offline_Message_messages_info,
    (i32, msg_id),
    (i32, msg_type),  // 1 a legion message
    (i32, msg_sub_type),
    (text, msg_time),  // date text
    (i32, src_id),
    (text, src_name),
    (i32, matter_number),
    (text, matter_string),  // the message
    (i32, role_id),  // the other player
    (text, role_account),
    (text, role_nickname),
    (text, role_nationality),
    (i32, role_rank));  // military rank

MESSAGE(XMO_Offline_Message, (list<XMO_Offline_Message_messages_info>, messages));
