#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

// --- Market state ---

MESSAGE(XMO_Market_Box_Get);

// The progress toward the super box of another group.
RECORD(XMO_Sub_Market_Box,
    (u32, super_market_box_id),
    (u32, super_market_box_count),
    (u32, super_market_box_progress));

// Boxes that are sold for a time.
RECORD(XMO_Market_Box_Static_Info,
    (u32, id),  // also the id of the sale offer that ends with them
    (text, title),
    (text, banner),
    (u32, box_group),  // the group of its boxes
    (u32, tank_id),  // for the icon
    (text, activity_title));

MESSAGE(XMO_Market_Box,
    (u32, super_market_box_count),  // earned and not opened, in the standard group
    (u32, super_market_box_progress),  // toward the next one
    (u32, free_market_box_count),  // that can be opened now
    (u32, market_box_quest_type),  // how to get the next free box: 1 wait, 2 fight, 0 not at all
    (u32, market_box_quest_current),  // battles fought for it
    (u32, market_box_quest_target),  // battles, or seconds from now
    (u32, market_box_activity_end),  // until there are no more free boxes; 0 without such an end
    (list<XMO_Sub_Market_Box>, sub_market_boxs),
    (list<XMO_Market_Box_Static_Info>, market_box_static_infos));

// The progress toward the next free box, as above.
MESSAGE(XMO_Market_Box_Quest,
    (u32, free_market_box_count),
    (u32, market_box_quest_type),
    (u32, market_box_quest_current),
    (u32, market_box_quest_target));

// --- Opening boxes ---

MESSAGE(XMO_Market_Box_Use,
    (u32, model_id),
    (u32, count),
    (u32, is_free));

MESSAGE(XMO_Market_Box_Use_Succeed,
    (u32, super_market_box_count),
    (u32, super_market_box_progress),
    (u32, free_market_box_count),
    (u32, role_message_id),
    (u32, super_market_box_id),  // the super box of the opened one's group
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Market_Box_Use_Failed, (text, failed_description));

// Takes the gift that comes with the market's opening.
MESSAGE(XMO_Market_Box_Guide);

MESSAGE(XMO_Market_Box_Guide_Result,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

// --- Market season ---

MESSAGE(XMO_Market_Box_Normal_Info_Get);

// The season: with a new month the standard group starts again.
MESSAGE(XMO_Market_Box_Normal_Info,
    (u32, left_sec),
    (u32, month));

// --- Exchange store ---

MESSAGE(XMO_Exchange_Merchandise_Get);

RECORD(XMO_Exchange_Merchandise_Info,
    (u32, id),
    (u32, from_reward_type),  // the price, as the next two
    (u32, from_reward_model),
    (u32, from_number),
    (u32, to_reward_type),  // the goods, as the next two
    (u32, to_reward_model),
    (u32, to_number),
    (u32, label),  // the store's tab
    (u32, serial),  // order within it
    (u32, upper_limit));  // how many can be bought in all

// What the player has bought.
RECORD(XMO_Exchange_Merchandise_Record,
    (u32, merchandise_id),
    (u32, merchandise_count));

MESSAGE(XMO_Exchange_Merchandise_Get_Succeed,
    (u32, refresh_sec),  // until there are new goods
    (list<XMO_Exchange_Merchandise_Info>, exchange_merchandise_info),
    (list<XMO_Exchange_Merchandise_Record>, records));

MESSAGE(XMO_Exchange_Merchandise_Buy,
    (u32, merchandise_id),
    (u32, number));

MESSAGE(XMO_Exchange_Merchandise_Buy_Succeed,
    (u32, merchandise_id),
    (u32, merchandise_count),  // bought in all
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Exchange_Merchandise_Buy_Failed, (text, failed_description));
