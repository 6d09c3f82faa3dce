#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;

// Tanks.

MESSAGE(XMO_Tank_Buy,
    (u32, model_id),  // the tank model to buy
    (text, keyword));  // keyword of the running tank sale offer of SALE_TYPE 1 for that model

MESSAGE(XMO_Tank_Buy_Succeed,
    (u32, tank_id),
    (u32, model_id),  // the model bought
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, haul_seconds),  // seconds left until the tank is delivered
    (u32, haul_off),  // 1: delivered and usable at once, so it becomes the current tank
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Tank_Buy_Failed, (text, failed_description));

MESSAGE(XMO_Tank_Haul,
    (u32, model_id),  // the tank model
    (text, keyword));  // always sent empty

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
MESSAGE(XMO_Tank_SetDefault, (u32, model_id));

MESSAGE(XMO_Tank_SetDefault_Succeed,
    (u32, tank_id),
    (u32, model_id));  // the new current tank

MESSAGE(XMO_Tank_SetDefault_Failed, (text, failed_description));

MESSAGE(XMO_Set_Tank_Show,
    (u32, type),  // TANK_SHOW_TYPE: 1 pattern, 2 decal, 3 composed pattern, 4 skin
    (u32, show),  // 1 shown, 0 hidden
    (u32, tank_model_id));  // the current tank

MESSAGE(XMO_Set_Tank_Show_Succeed,
    (u32, type),
    (u32, show),
    (u32, tank_model_id));

MESSAGE(XMO_Set_Tank_Show_Failed, (text, failed_description));
MESSAGE(XMO_Get_Tank_Sale_List);

RECORD(XMO_Tank_Sale_List_tank_sale_list_tank_sale_info,
    (u32, tank_model),  // a tank model with a timed sale start
    (u32, start_time));  // server time in seconds since 1970 at which the model goes on sale

MESSAGE(XMO_Tank_Sale_List, (list<XMO_Tank_Sale_List_tank_sale_list_tank_sale_info>, tank_sale_list));

MESSAGE(XMO_Got_Super_Tank,
    (u32, tank_id),
    (u32, model_id),
    (u32, haul_seconds),
    (u32, haul_off));

RECORD(XMO_Simply_Sub_Tank_Upgrade,
    (u32, upgrade_type_id),  // part type
    (u32, upgrade_level),  // its level
    (u32, full_time),
    (u32, finish_time),  // seconds left until the level is built
    (u32, is_started),  // 1 while the level is being built
    (u32, is_assisted));  // 1 once legion assistance has been asked for it

RECORD(XMO_Simply_Sub_Tank_Info,
    (u32, tank_id),
    (u32, haul_seconds),  // seconds left of the delivery
    (u32, haul_off),
    (list<XMO_Simply_Sub_Tank_Upgrade>, upgrades));

MESSAGE(XMO_Simply_Tank_Info, (list<XMO_Simply_Sub_Tank_Info>, tanks));

// Part upgrades.

MESSAGE(XMO_Upgrade_GetPrice,
    (u32, tank_id),
    (u32, type_id));  // both sent as 0: every part of the current tank

RECORD(XMO_Upgrade_Price_list_info,
    (u32, tank_id),
    (u32, role_level),
    (u32, current_armor),
    (u32, current_attack),
    (u32, current_movement),
    (u32, current_firespeed),
    (u32, type_id),  // part type
    (text, type_name),
    (u32, current_component_level),  // the part's level now
    (text, current_component_name),
    (text, next_component_name),
    (u32, full_time),  // full build time of the next level in seconds
    (u32, finish_time),  // seconds left of the level under construction
    (u32, is_started),  // 1 while a level is being built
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
    (u32, is_assisted));  // 1 once legion assistance has been asked

MESSAGE(XMO_Upgrade_Price, (list<XMO_Upgrade_Price_list_info>, list));

MESSAGE(XMO_Upgrade_Buy,
    (u32, tank_id),  // sent as 0: the current tank
    (u32, type_id),  // part type
    (u32, currency));  // 1: pay fund and start building the next level

MESSAGE(XMO_Upgrade_Buy_Succeed,
    (u32, type_id),
    (u32, target_level),  // the level started or finished
    (u32, full_time),
    (u32, finish_time),
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Upgrade_Buy_Failed, (text, failed_description));

MESSAGE(XMO_Upgrade_Item_Use,
    (u32, tank_id),  // the current tank's model id
    (u32, type_id),  // part type
    (u32, item_id),  // the speed-up item's id in the item tables
    (u32, number));  // how many items

MESSAGE(XMO_Upgrade_Item_Use_Succeed,
    (u32, item_id),
    (u32, type_id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resource_changes),  // the items consumed
    // the tank's new upgrade timers, applied as the push of that name
    (list<XMO_Simply_Tank_Info>, simple_tank_info));

MESSAGE(XMO_Upgrade_Item_Use_Failed, (text, failed_description));

// Tank elements.

MESSAGE(XMO_Tank_Element_Use, (u32, model_id));  // id in the tank-element table

MESSAGE(XMO_Tank_Element_Use_Succeed,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Tank_Element_Use_Failed, (text, failed_description));

MESSAGE(XMO_Tank_Element_Sale,
    (u32, model_id),  // id in the tank-element table
    (u32, count));  // how many to sell

MESSAGE(XMO_Tank_Element_Sale_Succeed,
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resources_change_list));

MESSAGE(XMO_Tank_Element_Sale_Failed, (text, failed_description));
