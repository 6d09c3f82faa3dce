#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

// --- Market state ---

MESSAGE(XMO_Market_Box_Get);

// The progress toward the next super box, for a group of boxes other than the standard group.
RECORD(XMO_Sub_Market_Box,
    (u32, super_market_box_id),
    (u32, super_market_box_count),
    (u32, super_market_box_progress));

// An event in which boxes of a special group are sold for a limited time.
RECORD(XMO_Market_Box_Static_Info,
    (u32, id),  // equal to sales_model_id of the event's sale offer, which contains the event's end time
    (text, title),
    (text, banner),
    (u32, box_group),  // the group of the event's boxes
    (u32, tank_id),  // shown as the event's icon
    (text, activity_title));

MESSAGE(XMO_Market_Box,
    (u32, super_market_box_count),  // unopened super boxes of the standard group
    (u32, super_market_box_progress),  // progress toward the next super box
    (u32, free_market_box_count),  // free boxes that can be opened now
    (u32, market_box_quest_type),  // how to get the next free box: 1: wait, 2: fight battles, 0: not possible
    (u32, market_box_quest_current),  // battles already fought for the next free box
    (u32, market_box_quest_target),  // battles needed, or seconds to wait
    (u32, market_box_activity_end),  // seconds until there are no more free boxes; 0: no end
    (list<XMO_Sub_Market_Box>, sub_market_boxs),
    (list<XMO_Market_Box_Static_Info>, market_box_static_infos));

// The progress toward the next free box. The fields are explained in XMO_Market_Box.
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
    (u32, super_market_box_id),  // the super box of the opened box's group
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Market_Box_Use_Failed, (text, failed_description));

// Collects the gift that the player gets when the market becomes available.
MESSAGE(XMO_Market_Box_Guide);

MESSAGE(XMO_Market_Box_Guide_Result,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

// --- Market season ---

MESSAGE(XMO_Market_Box_Normal_Info_Get);

// The market season. When `month` changes, the progress in the standard group starts again at 0.
MESSAGE(XMO_Market_Box_Normal_Info,
    (u32, left_sec),
    (u32, month));

// --- Exchange store ---

MESSAGE(XMO_Exchange_Merchandise_Get);

RECORD(XMO_Exchange_Merchandise_Info,
    (u32, id),
    (u32, from_reward_type),  // the price: this and the next two fields
    (u32, from_reward_model),
    (u32, from_number),
    (u32, to_reward_type),  // the goods: this and the next two fields
    (u32, to_reward_model),
    (u32, to_number),
    (u32, label),  // the store's tab that shows the offer
    (u32, serial),  // position in the tab
    (u32, upper_limit));  // how often a player can buy the offer

// How often the player has bought an offer.
RECORD(XMO_Exchange_Merchandise_Record,
    (u32, merchandise_id),
    (u32, merchandise_count));

MESSAGE(XMO_Exchange_Merchandise_Get_Succeed,
    (u32, refresh_sec),  // seconds until the offers change
    (list<XMO_Exchange_Merchandise_Info>, exchange_merchandise_info),
    (list<XMO_Exchange_Merchandise_Record>, records));

MESSAGE(XMO_Exchange_Merchandise_Buy,
    (u32, merchandise_id),
    (u32, number));

MESSAGE(XMO_Exchange_Merchandise_Buy_Succeed,
    (u32, merchandise_id),
    (u32, merchandise_count),  // how often the player has bought the offer
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Exchange_Merchandise_Buy_Failed, (text, failed_description));
