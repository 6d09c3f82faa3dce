#pragma once
#include <array>
#include <string>

#include "data/Countdown.h"
#include "runtime/base/Ref.h"

struct DB_VIP_LEVEL;
struct XMO_Active_Promotion_List_active_map_active_info;
struct XMO_Coupons_Data_coupon_list_coupon_info;
struct XMO_MailSystem_MailDetails;
struct XMO_Notice_Left_Time;
struct XMO_Pack_Discount;
struct XMO_Sales_Promotion_List_sales_map_sales_info;

// Offers, notices and benefits that the server or the tables define. `endTime` tells when an offer expires.

struct SaleInfo {
    Ref<XMO_Sales_Promotion_List_sales_map_sales_info> info;
    Countdown endTime;

    explicit SaleInfo(Ref<XMO_Sales_Promotion_List_sales_map_sales_info> record);
    bool isPersonalSale() const;
    bool hasTimeLimit() const;     // despite the name, whether the number of purchases is limited
    std::string timeNum() const;   // purchases left
    std::string timeToal() const;  // purchases allowed
};

struct ActiveInfo {
    Ref<XMO_Active_Promotion_List_active_map_active_info> info;
    Countdown endTime;
    explicit ActiveInfo(Ref<XMO_Active_Promotion_List_active_map_active_info> record);
};

struct PackageSaleInfo {
    Ref<XMO_Pack_Discount> info;
    Countdown endTime;
    explicit PackageSaleInfo(Ref<XMO_Pack_Discount> record);
};

struct NoticeInfo {
    Ref<XMO_Notice_Left_Time> xmo;
    Countdown endTime;
    explicit NoticeInfo(Ref<XMO_Notice_Left_Time> record);
};

struct MailInfo {
    Ref<XMO_MailSystem_MailDetails> xmo;
    Countdown leftSec;  // in ms, despite the name
    explicit MailInfo(Ref<XMO_MailSystem_MailDetails> record);
};

// A bought card that gives a reward again and again.
struct CouponInfo {
    Countdown next_get_gap;
    explicit CouponInfo(const XMO_Coupons_Data_coupon_list_coupon_info& record);
};

// An elite level and its benefits.
struct VipInfo {
    // The benefits, as indexes of `info_list`. The last one isn't in that list, since it has no amount.
    enum : uint32_t {
        VIP_LIST_ITEM_TYPE_BATTLE_FUND_RATE = 0,
        VIP_LIST_ITEM_TYPE_UPDATE_RATE = 1,
        VIP_LIST_ITEM_TYPE_SIGN_FUND = 2,
        VIP_LIST_ITEM_TYPE_SIGN_DIAMOND = 3,
        VIP_LIST_ITEM_TYPE_TECHPART_SUPPORT = 4,
        VIP_LIST_ITEM_TYPE_UPDATE_SUPPORT = 5,
        VIP_LIST_ITEM_TYPE_UNLOCK_DECAL_PATTERN = 6,
    };

    uint32_t level;
    uint32_t upgrade_increase_rate;       // percent that is really applied
    uint32_t upgrade_increase_show_rate;  // percent that the player sees
    uint32_t reward_hour;
    uint32_t exp;  // elite experience needed for the level
    std::array<uint32_t, 6> info_list;

    explicit VipInfo(const DB_VIP_LEVEL& row);
    uint32_t battle_fund_increase_rate() const { return info_list[VIP_LIST_ITEM_TYPE_BATTLE_FUND_RATE]; }
};

// An offer of the exchange store.
struct ExchangeMechandiseInfo {
    uint32_t merchandise_id = 0;
    uint32_t have_buy_count = 0;                                            // bought since the offers changed
    uint32_t from_reward_type = 0, from_reward_model = 0, from_number = 0;  // the price
    uint32_t to_reward_type = 0, to_reward_model = 0, to_number = 0;
    uint32_t label = 0;   // EXCHANGE_TYPE, the store's tab
    uint32_t serial = 0;  // position in the tab
    uint32_t upper_limit = 0;
    std::string icon_name, item_name;  // image path and text key
    uint32_t can_buy_count() const { return upper_limit > have_buy_count ? upper_limit - have_buy_count : 0; }
};
