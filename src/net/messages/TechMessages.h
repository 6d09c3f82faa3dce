#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

// --- Technology state ---

MESSAGE(XMO_Get_Tech_Info);

RECORD(XMO_Tech_Info_techs_tech_info,
    (u32, type),  // the technology
    (u32, level),
    (u32, left_time),
    (u32, state),  // 1: researched and collected, 0: not yet
    (u32, is_assist));  // the legion has been asked for help

RECORD(XMO_Tech_Info_tank_techs_tank_tech_info_techs_tech_info,
    (u32, index),  // number of the slot that contains the technology
    (u32, type));

RECORD(XMO_Tech_Info_tank_techs_tank_tech_info,
    (u32, tank_model_id),
    (list<XMO_Tech_Info_tank_techs_tank_tech_info_techs_tech_info>, techs));

// The whole technology tree.
MESSAGE(XMO_Tech_Info,
    (list<XMO_Tech_Info_techs_tech_info>, techs),
    (list<XMO_Tech_Info_tank_techs_tank_tech_info>, tank_techs));  // the technologies fitted to each tank

MESSAGE(XMO_Tech_Update,
    (u32, type),
    (u32, level),
    (u32, left_time),
    (u32, state),
    (u32, is_assist));

// --- Research ---

// Starts to research a level of a technology.
MESSAGE(XMO_Tech_Upgrade,
    (u32, type),
    (u32, level));

MESSAGE(XMO_Tech_Upgrade_Succeed,
    (u32, type),
    (u32, level),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Tech_Upgrade_Failed, (text, failed_description));

// Pays to finish a research at once.
MESSAGE(XMO_Tech_Deliver,
    (u32, type),
    (u32, level));

MESSAGE(XMO_Tech_Deliver_Succeed,
    (u32, type),
    (u32, level),
    (u32, resource_type),  // REWARD_TYPE of the price
    (u32, role_message_id),
    (u32, cost_value),
    (u64, resource_value));  // the player's total after the payment

MESSAGE(XMO_Tech_Deliver_Failed, (text, failed_description));

// Collects the result of a finished research.
MESSAGE(XMO_Tech_Obtain,
    (u32, type),
    (u32, level));

MESSAGE(XMO_Tech_Obtain_Succeed,
    (u32, type),
    (u32, level));

MESSAGE(XMO_Tech_Obtain_Failed, (text, failed_description));

// --- Fitting on the current tank ---

// Fits a technology to the tank in use.
MESSAGE(XMO_Tech_Equip, (u32, type));

MESSAGE(XMO_Tech_Equip_Succeed, (u32, type));
MESSAGE(XMO_Tech_Equip_Failed, (text, failed_description));
MESSAGE(XMO_Tech_Unload, (u32, type));
MESSAGE(XMO_Tech_Unload_Succeed, (u32, type));
MESSAGE(XMO_Tech_Unload_Failed, (text, failed_description));

// Replaces a fitted technology by another.
MESSAGE(XMO_Tech_Exchange,
    (u32, from_type),
    (u32, to_type));

MESSAGE(XMO_Tech_Exchange_Succeed,
    (u32, from_type),
    (u32, to_type));

MESSAGE(XMO_Tech_Exchange_Failed, (text, failed_description));

// --- Tech-part offer ---

MESSAGE(XMO_Get_CanBuyTechPart);

// The tech parts that the store offers now.
MESSAGE(XMO_CanBuyTechPart,
    (u32, tech_type),  // the technology
    (u32, tech_part_number),  // parts per purchase
    (u32, pay_type),  // REWARD_TYPE of the price
    (u32, pay_number),  // 0: free
    (u32, left_time),  // seconds until the offer changes
    (u32, can_buy),
    (u32, tech_part_stock),  // how many of `day_can_buy_tech_part` can still be bought today
    (u32, day_can_buy_tech_part),
    (u32, has_all_tech_part),  // 1: the player needs no more parts for this technology
    (u32, already_buy_times));

MESSAGE(XMO_Buy_TechPart,
    (u32, tech_type),
    (u32, tech_part_number),
    (u32, pay_type),
    (u32, pay_number));

MESSAGE(XMO_Buy_TechPart_Response,
    (u32, error_code),  // 0: bought
    (text, error_str),
    (u32, role_message_id),
    (list<XMO_CanBuyTechPart>, can_buy_tech_part_list),  // the offer after the purchase
    (list<XMO_Resources_Change>, resources_change_list));
