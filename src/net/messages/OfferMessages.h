#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;
struct XMO_Reward_With_Show;

// --- Sale offers ---

// One offer. With a keyword and no limits it is for this player alone.
RECORD(XMO_Sales_Promotion_List_sales_map_sales_info,
    (u32, sales_type),  // SALE_TYPE
    (u32, sales_sub_type),  // a decal's type
    (u32, sales_model_id),  // a row of that type's table
    (u32, linked_type),  // what the offer depends on, as the next two
    (u32, linked_sub_type),
    (u32, linked_model_id),
    (u32, original_price_fund),
    (u32, original_price_money),
    (u32, current_price_fund),
    (u32, current_price_money),
    (u32, discount),  // percent of the price; above 100, of the goods
    (text, topic_title),
    (text, introduction),
    (text, start_time),  // a date text, as the next
    (text, end_time),
    (u32, end_seconds),
    (text, keyword),  // sent back with a purchase
    (text, resource_conf),  // address of the icon
    (text, xml_conf),  // address of the page's layout, or empty
    (u32, from_mystery),
    (u32, lmt_act_max_count),  // purchases allowed, 0 without a limit
    (u32, lmt_act_cur_count));  // purchases made

MESSAGE(XMO_Sales_Promotion_List, (list<XMO_Sales_Promotion_List_sales_map_sales_info>, sales_map));

// An offer on the main page, with the fields above.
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

// --- Package discount offers ---

RECORD(XMO_Pack_Discount_Group,
    (u32, group_id),
    (text, group_name));

RECORD(XMO_Pack_Discount,
    (u32, id),
    (u32, type),  // PACK_DISCOUNT_TYPE
    (u32, expire_left_sec),
    (u32, price),  // diamonds or vouchers; in the platform's store, the merchandise
    (u32, original_price),
    (u32, show_mode),  // 1 to 13
    (u32, discount),  // percent, 0 for a gift
    (list<XMO_Pack_Discount_Group>, group_list),
    (list<XMO_Reward_With_Show>, content));

MESSAGE(XMO_Pack_Discount_List, (list<XMO_Pack_Discount>, discount_list));
MESSAGE(XMO_Pack_Discount_Buy, (u32, id));

MESSAGE(XMO_Pack_Discount_Buy_Succeed,
    (u32, id),
    (u32, role_message_id),
    (list<XMO_Resources_Change>, resource_change_list));

MESSAGE(XMO_Pack_Discount_Buy_Failed,
    (u32, id),
    (text, failed_description));

// --- Packages held ---

RECORD(XMO_Package_Buy_Info_buy_infos_info,
    (u32, package_id),
    (u32, left_sec));

// Not used.
MESSAGE(XMO_Package_Buy_Info, (list<XMO_Package_Buy_Info_buy_infos_info>, buy_infos));

// --- Elite level ---

MESSAGE(XMO_Get_Vip_Info);

// The elite level: the answer to the one above, or news.
MESSAGE(XMO_New_Vip_Info,
    (u32, vip_level),
    (u32, exp),
    (u32, vip_left_sec));

MESSAGE(XMO_Buy_Vip_Failed,
    (u32, vip_id),
    (text, err_str));

// --- Coupons ---

RECORD(XMO_Coupons_Data_coupon_list_coupon_info,
    (u32, coupon_id),
    (u32, is_valid),
    (u32, valid_num),
    (u32, next_get_gap));  // until there is another reward

MESSAGE(XMO_Coupons_Data, (list<XMO_Coupons_Data_coupon_list_coupon_info>, coupon_list));
MESSAGE(XMO_Coupons_Get_Reward);
