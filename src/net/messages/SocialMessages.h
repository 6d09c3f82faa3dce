#pragma once
#include "net/XMO_Interface.h"

// --- Social-network bonuses ---

// Asks which bonuses can still be collected. The next three messages collect one each.
MESSAGE(XMO_Facebook_Check, (u32, role_id));

MESSAGE(XMO_Facebook_Sign, (u32, role_id));
MESSAGE(XMO_Facebook_Invited, (u32, role_id));
MESSAGE(XMO_Facebook_Like, (u32, role_id));
MESSAGE(XMO_Facebook_Logout);

// A bonus that can be collected, or has been: for signing in, for a like, and fuel for an invitation.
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
    (u32, oper_mode),  // 0 a new list, 1 more of it
    (list<XMO_Facebook_CommitFriends_list_info>, list));

RECORD(XMO_Facebook_CommitFriends_S2c_list_info,
    (text, facebook_id),
    (u32, role_id));

// Those friends who play the game.
MESSAGE(XMO_Facebook_CommitFriends_S2c,
    (u32, oper_mode),
    (u32, cd),  // seconds until fund can be collected again
    (u32, obtain_fund),  // collected in this period
    (list<XMO_Facebook_CommitFriends_S2c_list_info>, list));

// Asks for a page of the friends' ranking.
MESSAGE(XMO_Facebook_Friends_C2s,
    (u32, findex),  // first and last of the page
    (u32, tindex));

RECORD(XMO_Facebook_Friends_S2c_list_info,
    (text, facebook_id),
    (u32, role_id),
    (text, nickname),
    (u32, exploit),
    (u32, rank_level),
    (u32, online_tag),
    (u32, cd),  // seconds until there is fund to collect
    (u32, fund));  // to collect

MESSAGE(XMO_Facebook_Friends_S2c,
    (u32, findex),
    (u32, tindex),
    (u32, fri_num),  // friends in all
    (text, nickname),  // the player's own row, up to rank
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

// Sent as long as the friends are on screen.
MESSAGE(XMO_Facebook_Friends_Heartbeat_C2s);

MESSAGE(XMO_Facebook_Friends_Elsewhere_Login_S2c);

// --- Store rating ---

// Reports that the player has rated the game. The server returns it with the reward.
MESSAGE(XMO_IOS_Appraise,
    (u32, role_id),
    (text, client_version),
    (u32, bonus_money),
    (u32, current_money),
    (u32, bonus_energy),
    (u32, current_energy),
    (u32, role_message_id));
