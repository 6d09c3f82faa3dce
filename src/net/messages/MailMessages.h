#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

RECORD(XMO_MailReward,
    (u32, reward_id),  // REWARD_TYPE
    (u32, reward_number),  // minutes for patterns and decals, hours for elite time
    (u32, reward_sub_type));  // which reward of that type

RECORD(XMO_MailSystem_MailDetails,
    (u32, create_time),
    (u32, pattern),  // 1024: text_detail is JSON, see MailManager::formatDetailJson; else a localisation key
    (u32, expiration_seconds),
    (u32, read_flag),
    (u32, receive_flag),
    (text, text_title),
    (text, text_detail),
    (text, text_xml),  // address of a layout file for the mail's body, or empty
    (u64, guid),
    (list<XMO_MailReward>, reward_list));

// New mails, and mails that have changed.
MESSAGE(XMO_MailSystem_Mailist, (list<XMO_MailSystem_MailDetails>, mail_list));

MESSAGE(XMO_MailSystem_SetMailReadFlagReq, (u64, mail_id));

// Takes the rewards attached to a mail; a guid of 0 takes those of all mails.
MESSAGE(XMO_MailSystem_ReceiveRewardReq, (u64, guid));

RECORD(XMO_MailID, (u64, mail_guid));

MESSAGE(XMO_MailSystem_ReceiveRewardRsp,
    (i32, err_code),
    (text, err_string),
    (i32, role_msg_id),
    (i32, market_box_use),  // 1: the rewards come from market boxes
    (list<XMO_Resources_Change>, resource_change),
    (list<XMO_MailID>, deleted_mail_list));

// Deletes all mails that have been read.
MESSAGE(XMO_MailSystem_DelteMailReq);

MESSAGE(XMO_MailSystem_DelteMailRsp,
    (i32, err_code),
    (text, err_string),
    (i32, role_msg_id),
    (i32, market_box_use),
    (list<XMO_Resources_Change>, resource_change),
    (list<XMO_MailID>, deleted_mail_list));

// Mails that no longer exist.
MESSAGE(XMO_MailSystem_Filter_Mail_Info, (list<XMO_MailID>, deleted_mail_list));
