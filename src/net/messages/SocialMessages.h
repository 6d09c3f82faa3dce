#pragma once
#include "net/XMO_Interface.h"

// Social-network bonuses.

MESSAGE(XMO_Facebook_Check, (u32, role_id));  // the signed-in role
MESSAGE(XMO_Facebook_Sign, (u32, role_id));
MESSAGE(XMO_Facebook_Invited, (u32, role_id));
MESSAGE(XMO_Facebook_Like, (u32, role_id));
MESSAGE(XMO_Facebook_Logout);

MESSAGE(XMO_Facebook_Bonus,
    (u32, bonus_money),
    (u32, bonus_like_money),
    (u32, current_money),  // diamonds now
    (u32, bonus_energy),
    (u32, current_energy),  // fuel now
    (u32, role_message_id));  // serial number

// Social-network friends.

RECORD(XMO_Facebook_CommitFriends_list_info, (text, facebook_id));  // a friend's social id

MESSAGE(XMO_Facebook_CommitFriends,
    (u32, role_id),  // the signed-in role
    (text, facebook_id),  // the player's social id
    (u32, oper_mode),  // 0 renew, 1 append
    (list<XMO_Facebook_CommitFriends_list_info>, list));

RECORD(XMO_Facebook_CommitFriends_S2c_list_info,
    (text, facebook_id),
    (u32, role_id));  // a friend who plays, and the role that belongs to the social id

MESSAGE(XMO_Facebook_CommitFriends_S2c,
    (u32, oper_mode),
    (u32, cd),  // seconds until the player may collect fund from friends again
    (u32, obtain_fund),  // fund collected from friends within the current period
    (list<XMO_Facebook_CommitFriends_S2c_list_info>, list));

MESSAGE(XMO_Facebook_Friends_C2s,
    (u32, findex),
    (u32, tindex));  // the first and the last index of the page

RECORD(XMO_Facebook_Friends_S2c_list_info,
    (text, facebook_id),
    (u32, role_id),
    (text, nickname),
    (u32, exploit),  // score
    (u32, rank_level),
    (u32, online_tag),
    (u32, cd),  // seconds until this friend's fund can be collected
    (u32, fund));  // the fund that can be collected from this friend

MESSAGE(XMO_Facebook_Friends_S2c,
    (u32, findex),
    (u32, tindex),
    (u32, fri_num),  // the number of friends
    (text, nickname),
    (u32, exploit),
    (u32, rank_level),
    (u32, fund),
    (u32, rank),  // the player's place
    (list<XMO_Facebook_Friends_S2c_list_info>, list));

MESSAGE(XMO_Facebook_Friends_Obtain_C2s,
    (text, facebook_id),
    (u32, role_id));  // the friend's role

MESSAGE(XMO_Facebook_Friends_Fund_Add_S2c,
    (u32, add_money),  // fund collected
    (u32, cd),
    (u32, obtain_fund),
    (u32, role_message_id),
    (u64, cur_money));  // fund now

MESSAGE(XMO_Facebook_Friends_Err_S2c, (text, error_str));

MESSAGE(XMO_Facebook_Friends_Change_S2c,
    (u32, role_id),
    (u32, cd),
    (u32, fund));

MESSAGE(XMO_Facebook_Friends_Has_Fund_S2c,
    (u32, has_fund));  // the number of friends whose fund can be collected

MESSAGE(XMO_Facebook_Friends_Heartbeat_C2s);
MESSAGE(XMO_Facebook_Friends_Elsewhere_Login_S2c);

// Store rating.

MESSAGE(XMO_IOS_Appraise,
    (u32, role_id),
    (text, client_version),  // the client's version string
    (u32, bonus_money),  // diamonds granted
    (u32, current_money),  // diamonds now
    (u32, bonus_energy),  // fuel granted, not read
    (u32, current_energy),  // fuel now
    (u32, role_message_id));  // serial number
