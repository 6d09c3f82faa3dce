#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

// --- Tanks ---

MESSAGE(XMO_Tank_Buy,
    (u32, model_id),
    (text, keyword));

MESSAGE(XMO_Tank_Buy_Succeed,
    (u32, tank_id),
    (u32, model_id),
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, haul_seconds),
    (u32, haul_off),  // 1: the tank is delivered at once and becomes the tank in use
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Tank_Buy_Failed, (text, failed_description));

// Pays for the immediate delivery of a tank.
MESSAGE(XMO_Tank_Haul,
    (u32, model_id),
    (text, keyword));

MESSAGE(XMO_Tank_Haul_Succeed,
    (u32, tank_id),
    (u32, model_id),
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, haul_seconds),
    (u32, haul_off),
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Tank_Haul_Failed, (text, failed_description));

// Makes an owned tank the one in use.
MESSAGE(XMO_Tank_SetDefault, (u32, model_id));

MESSAGE(XMO_Tank_SetDefault_Succeed,
    (u32, tank_id),
    (u32, model_id));

MESSAGE(XMO_Tank_SetDefault_Failed, (text, failed_description));

MESSAGE(XMO_Set_Tank_Show,
    (u32, type),  // TANK_SHOW_TYPE
    (u32, show),
    (u32, tank_model_id));

MESSAGE(XMO_Set_Tank_Show_Succeed,
    (u32, type),
    (u32, show),
    (u32, tank_model_id));

MESSAGE(XMO_Set_Tank_Show_Failed, (text, failed_description));
MESSAGE(XMO_Get_Tank_Sale_List);

RECORD(XMO_Tank_Sale_List_tank_sale_list_tank_sale_info,
    (u32, tank_model),
    (u32, start_time));  // when it goes on sale

MESSAGE(XMO_Tank_Sale_List, (list<XMO_Tank_Sale_List_tank_sale_list_tank_sale_info>, tank_sale_list));

// The server has given the player a tank.
MESSAGE(XMO_Got_Super_Tank,
    (u32, tank_id),
    (u32, model_id),
    (u32, haul_seconds),
    (u32, haul_off));

RECORD(XMO_Simply_Sub_Tank_Upgrade,
    (u32, upgrade_type_id),  // the part that is upgraded
    (u32, upgrade_level),
    (u32, full_time),
    (u32, finish_time),  // seconds until the upgrade is finished
    (u32, is_started),
    (u32, is_assisted));  // the legion has been asked for help

RECORD(XMO_Simply_Sub_Tank_Info,
    (u32, tank_id),  // the tank model
    (u32, haul_seconds),
    (u32, haul_off),
    (list<XMO_Simply_Sub_Tank_Upgrade>, upgrades));

// The remaining times of tank deliveries and part upgrades.
MESSAGE(XMO_Simply_Tank_Info, (list<XMO_Simply_Sub_Tank_Info>, tanks));

// --- Part upgrades ---

// Asks for the levels and upgrades of all parts of the tank in use.
MESSAGE(XMO_Upgrade_GetPrice,
    (u32, tank_id),  // always 0
    (u32, type_id));  // always 0

// The client ignores the prices and attributes: it takes them from its own tables.
RECORD(XMO_Upgrade_Price_list_info,
    (u32, tank_id),
    (u32, role_level),
    (u32, current_armor),
    (u32, current_attack),
    (u32, current_movement),
    (u32, current_firespeed),
    (u32, type_id),  // the part that is upgraded
    (text, type_name),
    (u32, current_component_level),
    (text, current_component_name),
    (text, next_component_name),
    (u32, full_time),  // seconds that the next level takes; the client multiplies it by the tank's own factor
    (u32, finish_time),  // seconds until the running upgrade is finished
    (u32, is_started),
    (u32, next_armor),
    (u32, next_attack),
    (u32, next_movement),
    (u32, next_firespeed),
    (u32, role_level_required),
    (u32, price_money),
    (u32, price_fund),
    (u32, complete_pay_money),
    (u32, complete_pay_fund),
    (text, introduction),
    (i32, is_buy_locked),
    (u32, is_assisted));  // the legion has been asked for help

MESSAGE(XMO_Upgrade_Price, (list<XMO_Upgrade_Price_list_info>, list));

MESSAGE(XMO_Upgrade_Buy,
    (u32, tank_id),  // 0: the tank in use
    (u32, type_id),  // the part to upgrade
    (u32, currency));  // 1: pay fund to start the upgrade; 2: pay diamonds to finish it at once

MESSAGE(XMO_Upgrade_Buy_Succeed,
    (u32, type_id),
    (u32, target_level),  // the level whose upgrade has been started or finished
    (u32, full_time),
    (u32, finish_time),
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Upgrade_Buy_Failed, (text, failed_description));

// Uses items to speed up a running upgrade.
MESSAGE(XMO_Upgrade_Item_Use,
    (u32, tank_id),
    (u32, type_id),  // the part that is being upgraded
    (u32, item_id),
    (u32, number));

MESSAGE(XMO_Upgrade_Item_Use_Succeed,
    (u32, item_id),
    (u32, type_id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resource_changes),  // the items used up
    (list<XMO_Simply_Tank_Info>, simple_tank_info));

MESSAGE(XMO_Upgrade_Item_Use_Failed, (text, failed_description));

// --- Tank elements ---

// Exchanges the collected elements of a tank for the tank itself.
MESSAGE(XMO_Tank_Element_Use, (u32, model_id));

MESSAGE(XMO_Tank_Element_Use_Succeed,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Tank_Element_Use_Failed, (text, failed_description));

MESSAGE(XMO_Tank_Element_Sale,
    (u32, model_id),
    (u32, count));

MESSAGE(XMO_Tank_Element_Sale_Succeed,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Tank_Element_Sale_Failed, (text, failed_description));
