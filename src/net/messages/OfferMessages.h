#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;
struct XMO_Reward_With_Show;

// Sale offers.

RECORD(XMO_Sales_Promotion_List_sales_map_sales_info,
    (u32, sales_type),  // sale type
    (u32, sales_sub_type),
    (u32, sales_model_id),
    (u32, linked_type),
    (u32, linked_sub_type),
    (u32, linked_model_id),  // a second item the offer is tied to, coded the same way
    (u32, original_price_fund),
    (u32, original_price_money),  // normal price in fund and diamonds
    (u32, current_price_fund),
    (u32, current_price_money),  // price under the offer
    (u32, discount),  // percent: up to 100, the share of the normal price charged
    (text, topic_title),  // localisation key of the offer's title
    (text, introduction),
    (text, start_time),  // the start as a date text
    (text, end_time),  // the end as a date text
    (u32, end_seconds),  // seconds until the offer ends
    (text, keyword),  // the offer's keyword, sent back with a purchase made under it
    (text, resource_conf),
    (text, xml_conf),
    (u32, from_mystery),
    (u32, lmt_act_max_count),  // how many purchases the offer allows
    (u32, lmt_act_cur_count));  // how many the player has made

MESSAGE(XMO_Sales_Promotion_List, (list<XMO_Sales_Promotion_List_sales_map_sales_info>, sales_map));

RECORD(XMO_Active_Promotion_List_active_map_active_info,
    (u32, sales_type),
    (u32, sales_sub_type),
    (u32, sales_model_id),
    (u32, linked_type),
    (u32, linked_sub_type),
    (u32, linked_model_id),
    (u32, original_price_fund),
    (u32, original_price_money),
    (u32, current_price_fund),
    (u32, current_price_money),
    (u32, discount),
    (text, topic_title),
    (text, introduction),
    (text, start_time),
    (text, end_time),
    (u32, end_seconds),
    (text, keyword),
    (text, resource_conf),
    (text, xml_conf));

MESSAGE(XMO_Active_Promotion_List, (list<XMO_Active_Promotion_List_active_map_active_info>, active_map));

// Package discount offers.

RECORD(XMO_Pack_Discount_Group,
    (u32, group_id),
    (text, group_name));

RECORD(XMO_Pack_Discount,
    (u32, id),  // the offer
    (u32, type),
    (u32, expire_left_sec),  // seconds until the offer ends
    (u32, price),  // types 2 and 3: the price in diamonds or vouchers
    (u32, original_price),  // coded like price
    (u32, show_mode),  // layout variant of the offer's row, 1 to 13
    (u32, discount),  // percent shown as the offer's discount
    (list<XMO_Pack_Discount_Group>, group_list),
    (list<XMO_Reward_With_Show>, content));

MESSAGE(XMO_Pack_Discount_List, (list<XMO_Pack_Discount>, discount_list));
MESSAGE(XMO_Pack_Discount_Buy, (u32, id));  // the offer

MESSAGE(XMO_Pack_Discount_Buy_Succeed,
    (u32, id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resource_change_list));

MESSAGE(XMO_Pack_Discount_Buy_Failed,
    (u32, id),  // the offer
    (text, failed_description));

// Packages held.

RECORD(XMO_Package_Buy_Info_buy_infos_info,
    (u32, package_id),
    (u32, left_sec));

MESSAGE(XMO_Package_Buy_Info, (list<XMO_Package_Buy_Info_buy_infos_info>, buy_infos));

// Elite level.

MESSAGE(XMO_Get_Vip_Info);

MESSAGE(XMO_New_Vip_Info,
    (u32, vip_level),  // elite level, from 1
    (u32, exp),  // elite experience
    (u32, vip_left_sec));  // seconds of elite time left

MESSAGE(XMO_Buy_Vip_Failed,
    (u32, vip_id),
    (text, err_str));  // the failure key

// Coupons.

RECORD(XMO_Coupons_Data_coupon_list_coupon_info,
    (u32, coupon_id),
    (u32, is_valid),
    (u32, valid_num),  // these three are not read
    (u32, next_get_gap));  // seconds until the coupon's next reward can be collected

MESSAGE(XMO_Coupons_Data, (list<XMO_Coupons_Data_coupon_list_coupon_info>, coupon_list));
MESSAGE(XMO_Coupons_Get_Reward);
