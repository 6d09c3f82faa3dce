#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

RECORD(XMO_MailReward,
    (u32, reward_id),  // resource type code
    (u32, reward_number),  // the amount
    (u32, reward_sub_type));

RECORD(XMO_MailSystem_MailDetails,
    (u32, create_time),  // creation time
    (u32, pattern),
    (u32, expiration_seconds),  // seconds until the mail expires
    (u32, read_flag),  // 0 unread, 1 read
    (u32, receive_flag),
    (text, text_title),  // localisation key of the subject
    (text, text_detail),  // the body
    (text, text_xml),  // the address of a layout document for the body, fetched per language
    (u64, guid),  // the mail's id
    (list<XMO_MailReward>, reward_list));  // attachments

MESSAGE(XMO_MailSystem_Mailist, (list<XMO_MailSystem_MailDetails>, mail_list));
MESSAGE(XMO_MailSystem_SetMailReadFlagReq, (u64, mail_id));  // the mail's guid
MESSAGE(XMO_MailSystem_ReceiveRewardReq, (u64, guid));  // the mail
RECORD(XMO_MailID, (u64, mail_guid));

MESSAGE(XMO_MailSystem_ReceiveRewardRsp,
    (i32, err_code),
    (text, err_string),
    (i32, role_msg_id),  // serial number
    (i32, market_box_use),  // not 0 when the rewards come from market boxes
    (list<XMO_Resources_Change>, resource_change),
    (list<XMO_MailID>, deleted_mail_list));

MESSAGE(XMO_MailSystem_DelteMailReq);

MESSAGE(XMO_MailSystem_DelteMailRsp,
    (i32, err_code),
    (text, err_string),
    (i32, role_msg_id),
    (i32, market_box_use),
    (list<XMO_Resources_Change>, resource_change),
    (list<XMO_MailID>, deleted_mail_list));

MESSAGE(XMO_MailSystem_Filter_Mail_Info, (list<XMO_MailID>, deleted_mail_list));
