#pragma once
#include "net/XMO_Interface.h"

struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;
struct XMO_Tech_Part;

// --- Store merchandise list ---

MESSAGE(XMO_Trade_Merchandise_GetList, (u32, type_id));  // MERCHANDISE_TYPE, 0 for all

RECORD(XMO_Trade_Merchandise_List_merchandise_merchandise_info,
    (u32, merchandise_id),
    (u32, merchandise_type),
    (text, merchandise_name),
    (text, resource_name),
    (text, resource_url),
    (u32, free_number),
    (u32, total_number),
    (i32, is_most_popular),
    (i32, is_best_value),
    (text, introduction),
    (i32, is_buy_locked),
    (text, business_code),
    (text, merchandise_code),
    (text, add_ons),
    (text, price_unit),
    (real, price));

MESSAGE(XMO_Trade_Merchandise_List,
    (list<XMO_Trade_Merchandise_List_merchandise_merchandise_info>, merchandise));

// --- Payment on Android and in the store editions ---

// Reports a purchase that has been paid in the platform's store. On iOS, it is only sent for restored
// purchases: XMO_iOS_Paid reports the new ones.
MESSAGE(XMO_Trade_Merchandise_Paied,
    (u32, merchandise_id),  // always 0, like the next field
    (u32, merchandise_type),
    (text, trade_code),  // the product's code in the store
    (text, trade_info),  // the store's receipt
    (text, google_signature),
    (text, keyword));

MESSAGE(XMO_Trade_Merchandise_Buy_Succeed_200,
    (text, iap_trade_info),  // identifies the store's transaction, which the client now closes
    (u32, merchandise_id),
    (text, merchandise_name),
    (u32, merchandise_type_id),  // MERCHANDISE_TYPE
    (text, merchandise_type_name),
    (u32, free_number),
    (u32, total_number),
    (u32, money_current),
    (text, notify_text),
    (text, nickname),  // the new name, if the player bought a name change
    (text, nationality),
    (i32, has_double_pay),
    (i32, has_new_package),  // 1: the purchase includes a package
    (u32, role_message_id),
    (u32, package_flag),  // a bit to add to XMO_Attribute_Info_200::package_flag, or 0
    (u64, fund_current),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list),
    (list<XMO_Tech_Part>, tech_part_list));

MESSAGE(XMO_Trade_Merchandise_Buy_Failed,
    (u32, merchandise_type),
    (text, failed_description),
    (text, iap_transaction_id));  // the store's transaction, which the client closes as failed

// --- Payment on iOS ---

MESSAGE(XMO_iOS_Paid,
    (text, receipt),  // as received from the store
    (text, receipt_json));  // the answer of the store's server about the receipt

RECORD(XMO_iOS_Paid_Succeed_Ceil,
    (text, transaction_id),  // the store's transaction, which the client now closes
    (u32, merchandise_id),
    (u32, merchandise_type_id),  // MERCHANDISE_TYPE
    (u32, total_number),
    (i32, has_double_pay),
    (i32, has_new_package),  // 1: the purchase includes a package
    (u32, package_flag),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_iOS_Paid_Succeed,
    (u32, money_current),
    (text, nickname),  // the new name, if the player bought a name change
    (text, nationality),
    (u32, role_message_id),
    (u32, voucher_current),
    (u64, fund_current),
    (list<XMO_iOS_Paid_Succeed_Ceil>, paid_succeed_list));

RECORD(XMO_iOS_Paid_Failed_Ceil, (text, transaction_id));
MESSAGE(XMO_iOS_Paid_Failed, (list<XMO_iOS_Paid_Failed_Ceil>, paid_failed_list));

// --- Order preparation ---

// Asks for an order number before a purchase on Android.
MESSAGE(XMO_Trade_Google_GetUid,
    (u32, role_id),
    (text, sale_keyword),
    (text, product_code));  // the product's code in the store

MESSAGE(XMO_Trade_Google_Uid,
    (text, pay_uid),  // the order number
    (u32, err_code),
    (text, error_str));

// The Kestiv edition needs its orders signed by the server.
MESSAGE(XMO_Pay_Kestiv_Sign_Request,
    (text, amount),
    (text, callbackInfo),  // JSON: role, product, edition and whether it is a test server
    (text, notifyUrl),
    (text, roleId),
    (text, roleName));

MESSAGE(XMO_Pay_Kestiv_Sign_Response,
    (text, accountId),
    (text, amount),
    (text, callbackInfo),
    (text, notifyUrl),
    (text, roleId),
    (text, roleName),
    (text, sign));

// Asks when the role was created. Some store editions pass this time to the store's SDK.
MESSAGE(XMO_Pay_Get_Born_Sec_Request);

MESSAGE(XMO_Pay_Get_Born_Sec_Response, (u32, born_sec));

// The price of a purchase, for analytics.
MESSAGE(XMO_Pay_Price_Info,
    (text, product_id),
    (text, price_unit),  // currency code
    (u32, amount));  // in hundredths of the currency unit, such as cents

// --- Counters pushed by the server ---

// Counts purchases whose DB_MERCHANDISE_INFO::price is below 10. ServerSetting::iap_limit can limit them.
MESSAGE(XMO_Iap_Buy_info,
    (u32, role_buy_count),
    (u32, device_buy_count));

// A reward for watching an advert.
MESSAGE(XMO_Burstly_Reward,
    (u32, current_money),
    (u32, total_money),  // the player's diamonds after the reward
    (u32, role_message_id));

MESSAGE(XMO_Income_And_Expenses,
    (i32, income_diamond),
    (i32, expenses_diamond),
    (u64, income_fund),
    (u64, expenses_fund));

// --- Fuel ---

MESSAGE(XMO_Energy_GetPrice, (u32, role_id));

MESSAGE(XMO_Energy_Price,
    (u32, energy_current),
    (u32, energy_max),
    (u32, next_resume_time),  // seconds until some fuel refills by itself
    (text, introduction),
    // The price of a full refill. The client adjusts it for the tank, the rank and sale offers.
    (u32, price_money),
    (u32, price_fund),
    (u32, role_message_id));

MESSAGE(XMO_Energy_Buy, (u32, total));  // the amount of fuel after the refill

MESSAGE(XMO_Energy_Buy_Succeed,
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, energy_income),  // fuel added
    (u32, energy_max),
    (u32, energy_current),
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Energy_Buy_Failed, (text, failed_description));
