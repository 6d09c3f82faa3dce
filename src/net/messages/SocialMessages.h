#pragma once
#include "net/XMO_Interface.h"

// --- Social-network bonuses ---

// Asks which bonuses can still be collected. The next three messages collect one each.
MESSAGE(XMO_Facebook_Check, (u32, role_id));

MESSAGE(XMO_Facebook_Sign, (u32, role_id));
MESSAGE(XMO_Facebook_Invited, (u32, role_id));
MESSAGE(XMO_Facebook_Like, (u32, role_id));
MESSAGE(XMO_Facebook_Logout);

// Bonuses that can be collected or have just been collected: diamonds for signing in and for a like, fuel for
// an invitation.
MESSAGE(XMO_Facebook_Bonus,
    (u32, bonus_money),
    (u32, bonus_like_money),
    (u32, current_money),
    (u32, bonus_energy),
    (u32, current_energy),
    (u32, role_message_id));

// --- Social-network friends ---

RECORD(XMO_Facebook_CommitFriends_list_info, (text, facebook_id));

// The player's friends, split into several messages.
MESSAGE(XMO_Facebook_CommitFriends,
    (u32, role_id),
    (text, facebook_id),
    (u32, oper_mode),  // 0: the start of a new list, 1: more of the same list
    (list<XMO_Facebook_CommitFriends_list_info>, list));

RECORD(XMO_Facebook_CommitFriends_S2c_list_info,
    (text, facebook_id),
    (u32, role_id));

// The friends who play the game.
MESSAGE(XMO_Facebook_CommitFriends_S2c,
    (u32, oper_mode),
    (u32, cd),  // seconds until fund can be collected again
    (u32, obtain_fund),  // fund collected so far; returns to 0 when `cd` has run out
    (list<XMO_Facebook_CommitFriends_S2c_list_info>, list));

// Asks for a page of the friends' ranking.
MESSAGE(XMO_Facebook_Friends_C2s,
    (u32, findex),  // first row of the page
    (u32, tindex));  // last row of the page

RECORD(XMO_Facebook_Friends_S2c_list_info,
    (text, facebook_id),
    (u32, role_id),
    (text, nickname),
    (u32, exploit),
    (u32, rank_level),
    (u32, online_tag),
    (u32, cd),  // seconds until fund can be collected from the friend
    (u32, fund));  // fund that can be collected

MESSAGE(XMO_Facebook_Friends_S2c,
    (u32, findex),
    (u32, tindex),
    (u32, fri_num),  // total number of friends
    (text, nickname),  // the player's own row: this and the next four fields
    (u32, exploit),
    (u32, rank_level),
    (u32, fund),
    (u32, rank),
    (list<XMO_Facebook_Friends_S2c_list_info>, list));

// Collects fund from a friend.
MESSAGE(XMO_Facebook_Friends_Obtain_C2s,
    (text, facebook_id),
    (u32, role_id));

MESSAGE(XMO_Facebook_Friends_Fund_Add_S2c,
    (u32, add_money),
    (u32, cd),
    (u32, obtain_fund),
    (u32, role_message_id),
    (u64, cur_money));

MESSAGE(XMO_Facebook_Friends_Err_S2c, (text, error_str));

MESSAGE(XMO_Facebook_Friends_Change_S2c,
    (u32, role_id),
    (u32, cd),
    (u32, fund));

MESSAGE(XMO_Facebook_Friends_Has_Fund_S2c, (u32, has_fund));  // how many friends have fund to collect

// Sent regularly while the list of friends is on screen.
MESSAGE(XMO_Facebook_Friends_Heartbeat_C2s);

MESSAGE(XMO_Facebook_Friends_Elsewhere_Login_S2c);

// --- Store rating ---

// Reports that the player has rated the game. The server answers with a message of the same type, which
// contains the reward.
MESSAGE(XMO_IOS_Appraise,
    (u32, role_id),
    (text, client_version),
    (u32, bonus_money),
    (u32, current_money),
    (u32, bonus_energy),
    (u32, current_energy),
    (u32, role_message_id));
