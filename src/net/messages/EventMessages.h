#pragma once
#include "net/XMO_Interface.h"

struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;
struct XMO_Reward;

// --- Collection (pick-up) event ---

MESSAGE(XMO_Get_Pickup_Active_Stage);

MESSAGE(XMO_Pickup_Active_Stage,
    (u32, active_stage),  // 0 none, 1 announced, 2 running, 3 over
    (u32, active_time));  // seconds until the next stage; 0: no countdown

MESSAGE(XMO_Get_Pickup_Active_Quest);

// A reward for a number of collected points.
RECORD(XMO_Pickup_Active_Quest_Info,
    (u32, quest_id),
    (u32, quest_target),  // points needed
    (u32, quest_stage),  // 1: the reward has been collected
    (u32, serial),
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Pickup_Active_Quest,
    (u32, box_max),  // boxes on sale
    (u32, box_count),  // boxes bought
    (u32, box_collection),  // points in a box
    (u32, box_end_time),
    (u32, box_cost_diamond),  // price of the next box; 0: free
    (u32, buy_original_price),
    (u32, buy_price),  // price of all remaining rewards after the event; 0: not offered
    (list<XMO_Pickup_Active_Quest_Info>, active_quest));

MESSAGE(XMO_Get_Pickup_Active_Reward, (u32, quest_id));

MESSAGE(XMO_Get_Pickup_Active_Reward_Succeed,
    (u32, quest_id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Get_Pickup_Active_Reward_Failed, (text, failed_description));

// Buys all remaining rewards.
MESSAGE(XMO_Get_Pickup_Active_Buy);

MESSAGE(XMO_Get_Pickup_Active_Buy_Succeed,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Get_Pickup_Active_Buy_Failed, (text, failed_description));
MESSAGE(XMO_Get_Pickup_Active_Box_Buy);

MESSAGE(XMO_Get_Pickup_Active_Box_Buy_Succeed,
    (u32, box_max),
    (u32, box_count),
    (u32, box_end_time),
    (u32, box_cost_diamond),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Get_Pickup_Active_Box_Buy_Failed, (text, failed_description));

// --- Card-flip event ---

MESSAGE(XMO_Card_Game_Get_Activity, (u32, card_game_id));

RECORD(XMO_Card_Game_Card_Info,
    (u32, item_id),
    (u32, item_type),  // REWARD_TYPE of the prize
    (u32, item_model),
    (u32, item_number),
    (u32, item_serial),  // the card's position on the table, from 1
    (u32, item_status));  // 0: face down, 1: removed, 2: won

RECORD(XMO_Card_Game_Cost_Info,
    (u32, cost_type),  // REWARD_TYPE
    (u32, cost_model),
    (u32, cost_number),
    (u32, cost_free),
    (u32, cost_serial));

MESSAGE(XMO_Card_Game_Get_Activity_Succeed,
    (u32, card_game_id),
    (list<XMO_Card_Game_Card_Info>, card_box),
    (list<XMO_Card_Game_Cost_Info>, cost_list));  // the first element is the price of the next card

MESSAGE(XMO_Card_Game_Get_Activity_Failed, (text, failed_description));
RECORD(XMO_Card_Game_Remove_Card_remove_items_item_info, (u32, item_id));

// Removes cards before the game begins.
MESSAGE(XMO_Card_Game_Remove_Card,
    (u32, card_game_id),
    (list<XMO_Card_Game_Remove_Card_remove_items_item_info>, remove_items));

MESSAGE(XMO_Card_Game_Remove_Card_Succeed,
    (u32, card_game_id),
    (list<XMO_Card_Game_Card_Info>, card_box));

MESSAGE(XMO_Card_Game_Remove_Card_Failed, (text, failed_description));

MESSAGE(XMO_Card_Game_Open_Card,
    (u32, card_game_id),
    (u32, item_serial));

MESSAGE(XMO_Card_Game_Open_Card_Succeed,
    (u32, card_game_id),
    (u32, item_id),
    (u32, role_message_id),
    (list<XMO_Card_Game_Card_Info>, card_box),
    (list<XMO_Card_Game_Cost_Info>, cost_list),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Card_Game_Open_Card_Failed, (text, failed_description));
