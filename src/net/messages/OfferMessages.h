#pragma once
#include "net/XMO_Interface.h"

struct XMO_Resources_Change;
struct XMO_Reward_With_Show;

// --- Sale offers ---

// A sale offer. If it has a keyword and no purchase limit, only this player gets it.
RECORD(XMO_Sales_Promotion_List_sales_map_sales_info,
    (u32, sales_type),  // SALE_TYPE
    (u32, sales_sub_type),  // only for decals: the decal's type
    (u32, sales_model_id),  // row id in the table for sales_type: a tank, a pattern, ...
    (u32, linked_type),  // this and the next two fields: another item to which the offer is tied
    (u32, linked_sub_type),
    (u32, linked_model_id),
    (u32, original_price_fund),
    (u32, original_price_money),
    (u32, current_price_fund),
    (u32, current_price_money),
    (u32, discount),  // percent of the normal price; above 100: percent of the normal amount of goods
    (text, topic_title),
    (text, introduction),
    (text, start_time),  // a date text, like the next field
    (text, end_time),
    (u32, end_seconds),
    (text, keyword),  // the client sends it back with a purchase
    (text, resource_conf),  // address of the icon
    (text, xml_conf),  // address of the offer page's layout, or empty
    (u32, from_mystery),
    (u32, lmt_act_max_count),  // purchases allowed, 0 without a limit
    (u32, lmt_act_cur_count));  // purchases made

MESSAGE(XMO_Sales_Promotion_List, (list<XMO_Sales_Promotion_List_sales_map_sales_info>, sales_map));

// An offer on the main page. The fields are explained in the previous record.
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
    (u32, price),  // in diamonds or vouchers; for real money, the merchandise id
    (u32, original_price),
    (u32, show_mode),  // which layout shows the offer, 1 to 13
    (u32, discount),  // percent of the normal price; 0 for a gift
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

// Ignored by the client.
MESSAGE(XMO_Package_Buy_Info, (list<XMO_Package_Buy_Info_buy_infos_info>, buy_infos));

// --- Elite level ---

MESSAGE(XMO_Get_Vip_Info);

// The player's elite level. Answers XMO_Get_Vip_Info, and is also sent when the level changes.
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
    (u32, next_get_gap));  // seconds until the next reward can be collected

MESSAGE(XMO_Coupons_Data, (list<XMO_Coupons_Data_coupon_list_coupon_info>, coupon_list));
MESSAGE(XMO_Coupons_Get_Reward);
