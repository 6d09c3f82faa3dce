#pragma once
#include "net/XMO_Interface.h"

struct XMO_Level_Up_Bonus_200;
struct XMO_Resources_Change;
struct XMO_Tech_Part;

// Store merchandise list.

MESSAGE(XMO_Trade_Merchandise_GetList, (u32, type_id));  // merchandise type to list, 0 for every type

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

// Payment on Android and in the store editions.

MESSAGE(XMO_Trade_Merchandise_Paied,
    (u32, merchandise_id),  // 0 from the purchase flow
    (u32, merchandise_type),  // 0 from the purchase flow
    (text, trade_code),  // the store product id, which is the merchandise code
    (text, trade_info),  // the store's receipt of the transaction
    (text, google_signature),  // the store's signature of the purchase data
    (text, keyword));

MESSAGE(XMO_Trade_Merchandise_Buy_Succeed_200,
    (text, iap_trade_info),
    (u32, merchandise_id),
    (text, merchandise_name),
    (u32, merchandise_type_id),
    (text, merchandise_type_name),
    (u32, free_number),
    (u32, total_number),  // the amount bought, as reported to analytics
    (u32, money_current),  // diamond total afterwards
    (text, notify_text),
    (text, nickname),
    (text, nationality),  // the player's name and nationality after a renaming
    (i32, has_double_pay),  // non-zero sets the player's double-pay flag
    (i32, has_new_package),  // non-zero: a package was added
    (u32, role_message_id),
    (u32, package_flag),  // a package bit that the player now holds, 0 for none
    (u64, fund_current),  // fund total afterwards
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list),
    (list<XMO_Tech_Part>, tech_part_list));

MESSAGE(XMO_Trade_Merchandise_Buy_Failed,
    (u32, merchandise_type),
    (text, failed_description),
    (text, iap_transaction_id));  // names the pending store purchase that the client closes as failed

// Payment on iOS.

MESSAGE(XMO_iOS_Paid,
    (text, receipt),  // the application receipt as the store gave it
    (text, receipt_json));  // the endpoint's JSON answer for that receipt, serialised again

RECORD(XMO_iOS_Paid_Succeed_Ceil,
    (text, transaction_id),  // store transaction to close
    (u32, merchandise_id),
    (u32, merchandise_type_id),
    (u32, total_number),
    (i32, has_double_pay),
    (i32, has_new_package),
    (u32, package_flag),
    (list<XMO_Resources_Change>, resources_change_list),
    (list<XMO_Level_Up_Bonus_200>, level_up_bonus_list));

MESSAGE(XMO_iOS_Paid_Succeed,
    (u32, money_current),  // diamond total
    (text, nickname),
    (text, nationality),  // after a renaming
    (u32, role_message_id),
    (u32, voucher_current),  // voucher total
    (u64, fund_current),  // fund total
    (list<XMO_iOS_Paid_Succeed_Ceil>, paid_succeed_list));

RECORD(XMO_iOS_Paid_Failed_Ceil, (text, transaction_id));  // a store transaction that the server refused
MESSAGE(XMO_iOS_Paid_Failed, (list<XMO_iOS_Paid_Failed_Ceil>, paid_failed_list));

// Order preparation.

MESSAGE(XMO_Trade_Google_GetUid,
    (u32, role_id),
    (text, sale_keyword),  // the merchandise's sale keyword, as in XMO_Trade_Merchandise_Paied
    (text, product_code));  // the store product id

MESSAGE(XMO_Trade_Google_Uid,
    (text, pay_uid),  // the order id handed to the store's purchase call
    (u32, err_code),  // 0: success
    (text, error_str));

MESSAGE(XMO_Pay_Kestiv_Sign_Request,
    (text, amount),  // the price
    (text, callbackInfo),
    (text, notifyUrl),  // the payment server's callback address
    (text, roleId),  // the role id
    (text, roleName));  // the player's nickname

MESSAGE(XMO_Pay_Kestiv_Sign_Response,
    (text, accountId),
    (text, amount),
    (text, callbackInfo),
    (text, notifyUrl),
    (text, roleId),
    (text, roleName),
    (text, sign));  // the server's signature over the order

MESSAGE(XMO_Pay_Get_Born_Sec_Request);
MESSAGE(XMO_Pay_Get_Born_Sec_Response, (u32, born_sec));

MESSAGE(XMO_Pay_Price_Info,
    (text, product_id),  // store product id
    (text, price_unit),  // currency code of the store price
    (u32, amount));  // the store price in hundredths of the currency unit, fraction cut

// Counters pushed by the server.

MESSAGE(XMO_Iap_Buy_info,
    (u32, role_buy_count),
    (u32, device_buy_count));  // small purchases made by this role and on this device

MESSAGE(XMO_Burstly_Reward,
    (u32, current_money),
    (u32, total_money),  // the player's diamond total after the reward
    (u32, role_message_id));

MESSAGE(XMO_Income_And_Expenses,
    (i32, income_diamond),
    (i32, expenses_diamond),
    (u64, income_fund),
    (u64, expenses_fund));

// Fuel.

MESSAGE(XMO_Energy_GetPrice, (u32, role_id));  // sent as 0

MESSAGE(XMO_Energy_Price,
    (u32, energy_current),  // fuel now
    (u32, energy_max),  // fuel capacity
    (u32, next_resume_time),  // seconds until fuel next regenerates
    (text, introduction),
    (u32, price_money),
    (u32, price_fund),
    (u32, role_message_id));

MESSAGE(XMO_Energy_Buy, (u32, total));  // the fuel level to fill up to

MESSAGE(XMO_Energy_Buy_Succeed,
    (u32, money_cost),
    (u32, money_current),
    (u32, fund_cost),
    (u32, energy_income),  // fuel added
    (u32, energy_max),
    (u32, energy_current),  // fuel now
    (u32, role_message_id),
    (u64, fund_current));

MESSAGE(XMO_Energy_Buy_Failed, (text, failed_description));
