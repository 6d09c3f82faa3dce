#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

// Technology state.

MESSAGE(XMO_Get_Tech_Info);

RECORD(XMO_Tech_Info_techs_tech_info,
    (u32, type),  // technology type
    (u32, level),  // the level researched or under research
    (u32, left_time),  // seconds left of the research
    (u32, state),  // 1: the level is researched and collected
    (u32, is_assist));  // 1 once legion assistance has been asked for this research

RECORD(XMO_Tech_Info_tank_techs_tank_tech_info_techs_tech_info,
    (u32, index),  // position of the fitting
    (u32, type));  // technology type

RECORD(XMO_Tech_Info_tank_techs_tank_tech_info,
    (u32, tank_model_id),
    // the technologies fitted to that tank
    (list<XMO_Tech_Info_tank_techs_tank_tech_info_techs_tech_info>, techs));

MESSAGE(XMO_Tech_Info,
    (list<XMO_Tech_Info_techs_tech_info>, techs),
    (list<XMO_Tech_Info_tank_techs_tank_tech_info>, tank_techs));

MESSAGE(XMO_Tech_Update,
    (u32, type),
    (u32, level),
    (u32, left_time),
    (u32, state),
    (u32, is_assist));

// Research.

MESSAGE(XMO_Tech_Upgrade,
    (u32, type),
    (u32, level));  // the level to research

MESSAGE(XMO_Tech_Upgrade_Succeed,
    (u32, type),
    (u32, level),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Tech_Upgrade_Failed, (text, failed_description));

MESSAGE(XMO_Tech_Deliver,
    (u32, type),
    (u32, level));

MESSAGE(XMO_Tech_Deliver_Succeed,
    (u32, type),
    (u32, level),
    (u32, resource_type),  // resource type code of the price
    (u32, role_message_id),
    (u32, cost_value),
    (u64, resource_value));  // the player's new total of that resource, set as the counter

MESSAGE(XMO_Tech_Deliver_Failed, (text, failed_description));

MESSAGE(XMO_Tech_Obtain,
    (u32, type),
    (u32, level));

MESSAGE(XMO_Tech_Obtain_Succeed,
    (u32, type),
    (u32, level));

MESSAGE(XMO_Tech_Obtain_Failed, (text, failed_description));

// Fitting on the current tank.

MESSAGE(XMO_Tech_Equip, (u32, type));
MESSAGE(XMO_Tech_Equip_Succeed, (u32, type));
MESSAGE(XMO_Tech_Equip_Failed, (text, failed_description));
MESSAGE(XMO_Tech_Unload, (u32, type));
MESSAGE(XMO_Tech_Unload_Succeed, (u32, type));
MESSAGE(XMO_Tech_Unload_Failed, (text, failed_description));

MESSAGE(XMO_Tech_Exchange,
    (u32, from_type),  // the fitted technology
    (u32, to_type));  // the one that takes its place

MESSAGE(XMO_Tech_Exchange_Succeed,
    (u32, from_type),
    (u32, to_type));

MESSAGE(XMO_Tech_Exchange_Failed, (text, failed_description));

// Tech-part offer.

MESSAGE(XMO_Get_CanBuyTechPart);

MESSAGE(XMO_CanBuyTechPart,
    (u32, tech_type),  // technology type whose parts are offered
    (u32, tech_part_number),  // parts per purchase
    (u32, pay_type),  // resource type code of the price
    (u32, pay_number),  // price
    (u32, left_time),  // seconds until the offer changes
    (u32, can_buy),  // non-zero when the offer can be bought now
    (u32, tech_part_stock),  // stock left today
    (u32, day_can_buy_tech_part),  // the daily stock
    (u32, has_all_tech_part),  // non-zero when the player needs no more parts
    (u32, already_buy_times));

MESSAGE(XMO_Buy_TechPart,
    (u32, tech_type),
    (u32, tech_part_number),
    (u32, pay_type),
    (u32, pay_number));

MESSAGE(XMO_Buy_TechPart_Response,
    (u32, error_code),  // 0: success
    (text, error_str),
    (u32, role_message_id),
    (list<XMO_CanBuyTechPart>, can_buy_tech_part_list),  // the offer after the purchase
    (list<XMO_Resources_Change>, resources_change_list));  // the price charged and the parts granted
