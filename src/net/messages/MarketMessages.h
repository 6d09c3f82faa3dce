#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

// Market state.

MESSAGE(XMO_Market_Box_Get);

RECORD(XMO_Sub_Market_Box,
    (u32, super_market_box_id),  // box-model id of the group's super box
    (u32, super_market_box_count),
    (u32, super_market_box_progress));

RECORD(XMO_Market_Box_Static_Info,
    (u32, id),  // the activity
    (text, title),  // localisation key of the activity's tip in the store
    (text, banner),  // image frame of the box background of the activity's group
    (u32, box_group),  // the box group of the activity's boxes
    (u32, tank_id),  // the tank model shown as the activity's icon
    (text, activity_title));  // localisation key of the activity's name

MESSAGE(XMO_Market_Box,
    (u32, super_market_box_count),  // super boxes earned and not yet opened in the standard group
    (u32, super_market_box_progress),  // progress toward the next super box of the standard group
    (u32, free_market_box_count),  // free boxes that can be opened now
    (u32, market_box_quest_type),
    (u32, market_box_quest_current),  // battles played toward it, type 2
    (u32, market_box_quest_target),  // type 1: seconds until the next free box
    (u32, market_box_activity_end),  // seconds until the free-box activity ends
    (list<XMO_Sub_Market_Box>, sub_market_boxs),  // super-box progress of the other box groups
    (list<XMO_Market_Box_Static_Info>, market_box_static_infos));  // the running time-limited box activities

MESSAGE(XMO_Market_Box_Quest,
    (u32, free_market_box_count),
    (u32, market_box_quest_type),
    (u32, market_box_quest_current),
    (u32, market_box_quest_target));

// Opening boxes.

MESSAGE(XMO_Market_Box_Use,
    (u32, model_id),  // box-model id
    (u32, count),
    (u32, is_free));  // 1: open one of the free boxes

MESSAGE(XMO_Market_Box_Use_Succeed,
    (u32, super_market_box_count),
    (u32, super_market_box_progress),  // new super-box state of the opened box's group
    (u32, free_market_box_count),
    (u32, role_message_id),
    (u32, super_market_box_id),  // box-model id of that group's super box
    (list<XMO_Resources_Change>, resources_change_list));  // the price and the box contents

MESSAGE(XMO_Market_Box_Use_Failed, (text, failed_description));
MESSAGE(XMO_Market_Box_Guide);

MESSAGE(XMO_Market_Box_Guide_Result,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));  // the unlock gift, granted as gains

// Market season.

MESSAGE(XMO_Market_Box_Normal_Info_Get);

MESSAGE(XMO_Market_Box_Normal_Info,
    (u32, left_sec),  // seconds until the market season ends
    (u32, month));  // the season

// Exchange store.

MESSAGE(XMO_Exchange_Merchandise_Get);

RECORD(XMO_Exchange_Merchandise_Info,
    (u32, id),  // exchange merchandise id
    (u32, from_reward_type),
    (u32, from_reward_model),
    (u32, from_number),  // the price: resource type, model and amount
    (u32, to_reward_type),
    (u32, to_reward_model),
    (u32, to_number),
    (u32, label),  // the store tab that lists it
    (u32, serial),  // order within the tab, ascending
    (u32, upper_limit));  // how many can be bought

RECORD(XMO_Exchange_Merchandise_Record,
    (u32, merchandise_id),
    (u32, merchandise_count));  // how many the player has bought

MESSAGE(XMO_Exchange_Merchandise_Get_Succeed,
    (u32, refresh_sec),  // seconds until the goods are renewed
    (list<XMO_Exchange_Merchandise_Info>, exchange_merchandise_info),
    (list<XMO_Exchange_Merchandise_Record>, records));

MESSAGE(XMO_Exchange_Merchandise_Buy,
    (u32, merchandise_id),
    (u32, number));  // how many to buy

MESSAGE(XMO_Exchange_Merchandise_Buy_Succeed,
    (u32, merchandise_id),
    (u32, merchandise_count),  // the new count bought, which replaces the old
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Exchange_Merchandise_Buy_Failed, (text, failed_description));
