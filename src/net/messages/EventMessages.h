#pragma once
#include "net/XMO_Interface.h"

struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;
struct XMO_Reward;

// Collection (pick-up) event.

MESSAGE(XMO_Get_Pickup_Active_Stage);

MESSAGE(XMO_Pickup_Active_Stage,
    (u32, active_stage),  // table above
    (u32, active_time));  // seconds left of the stage

MESSAGE(XMO_Get_Pickup_Active_Quest);

RECORD(XMO_Pickup_Active_Quest_Info,
    (u32, quest_id),
    (u32, quest_target),
    (u32, quest_stage),  // 0 = reward not yet taken, 1 = taken
    (u32, serial),  // display order
    (list<XMO_Reward>, reward_list));

MESSAGE(XMO_Pickup_Active_Quest,
    (u32, box_max),  // boxes on sale in all
    (u32, box_count),  // boxes already bought
    (u32, box_collection),  // collection points one box holds
    (u32, box_end_time),  // seconds left of the box sale
    (u32, box_cost_diamond),  // diamond price of the next box
    (u32, buy_original_price),  // the former diamond price of buying all remaining rewards at once
    (u32, buy_price),  // the diamond price of buying all remaining rewards at once in stage 3
    (list<XMO_Pickup_Active_Quest_Info>, active_quest));  // ordered by quest_stage, then serial, ascending

MESSAGE(XMO_Get_Pickup_Active_Reward, (u32, quest_id));

MESSAGE(XMO_Get_Pickup_Active_Reward_Succeed,
    (u32, quest_id),  // its quest_stage becomes 1
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_Get_Pickup_Active_Reward_Failed, (text, failed_description));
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
    (u32, box_cost_diamond),  // replace the event's box values
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));  // applied as in XMO_Get_Pickup_Active_Buy_Succeed

MESSAGE(XMO_Get_Pickup_Active_Box_Buy_Failed, (text, failed_description));

// Card-flip event.

MESSAGE(XMO_Card_Game_Get_Activity, (u32, card_game_id));

RECORD(XMO_Card_Game_Card_Info,
    (u32, item_id),  // the card's id, used to remove it
    (u32, item_type),  // resource type code of the card's prize
    (u32, item_model),  // model within the type
    (u32, item_number),  // amount
    (u32, item_serial),  // the card's position, from 1
    (u32, item_status));  // 0 = face down, can be flipped

RECORD(XMO_Card_Game_Cost_Info,
    (u32, cost_type),  // resource type code of the price
    (u32, cost_model),
    (u32, cost_number),  // amount
    (u32, cost_free),
    (u32, cost_serial));

MESSAGE(XMO_Card_Game_Get_Activity_Succeed,
    (u32, card_game_id),
    (list<XMO_Card_Game_Card_Info>, card_box),  // ordered by item_serial on receipt
    (list<XMO_Card_Game_Cost_Info>, cost_list));  // the first entry is the price of the next flip

MESSAGE(XMO_Card_Game_Get_Activity_Failed, (text, failed_description));
RECORD(XMO_Card_Game_Remove_Card_remove_items_item_info, (u32, item_id));  // a card to remove

MESSAGE(XMO_Card_Game_Remove_Card,
    (u32, card_game_id),
    (list<XMO_Card_Game_Remove_Card_remove_items_item_info>, remove_items));

MESSAGE(XMO_Card_Game_Remove_Card_Succeed,
    (u32, card_game_id),
    (list<XMO_Card_Game_Card_Info>, card_box));  // replaces the kept cards

MESSAGE(XMO_Card_Game_Remove_Card_Failed, (text, failed_description));

MESSAGE(XMO_Card_Game_Open_Card,
    (u32, card_game_id),
    (u32, item_serial));  // position of the card flipped, from 1

MESSAGE(XMO_Card_Game_Open_Card_Succeed,
    (u32, card_game_id),
    (u32, item_id),  // the card won
    (u32, role_message_id),
    (list<XMO_Card_Game_Card_Info>, card_box),
    (list<XMO_Card_Game_Cost_Info>, cost_list),  // both replace the kept ones
    // a change whose number is 0 or less sets the resource to its cur_number
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Card_Game_Open_Card_Failed, (text, failed_description));
