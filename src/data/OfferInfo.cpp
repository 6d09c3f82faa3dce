/*
 * Wraps server records and one table row in the objects that describe offers, mails and elite
 * levels. Most constructors keep the record and build a countdown from its seconds, while the
 * coupon keeps only its countdown. The sale's methods read the counts from the kept record at each
 * call.
 */
#include "data/OfferInfo.h"

#include "data/rows/StoreRows.h"
#include "net/messages/MailMessages.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/OfferMessages.h"

// `info` is declared before `endTime`, so it is filled first. The countdown must read from `info`,
// because `record` has been moved from by then; the same holds for the constructors below.
SaleInfo::SaleInfo(Ref<XMO_Sales_Promotion_List_sales_map_sales_info> record)
    : info(std::move(record)), endTime(info->end_seconds) {}
ActiveInfo::ActiveInfo(Ref<XMO_Active_Promotion_List_active_map_active_info> record)
    : info(std::move(record)), endTime(info->end_seconds) {}
PackageSaleInfo::PackageSaleInfo(Ref<XMO_Pack_Discount> record)
    : info(std::move(record)), endTime(info->expire_left_sec) {}
NoticeInfo::NoticeInfo(Ref<XMO_Notice_Left_Time> record) : xmo(std::move(record)), endTime(xmo->left_sec) {}
MailInfo::MailInfo(Ref<XMO_MailSystem_MailDetails> record)
    : xmo(std::move(record)), leftSec(xmo->expiration_seconds) {}
CouponInfo::CouponInfo(const XMO_Coupons_Data_coupon_list_coupon_info& record)
    : next_get_gap(record.next_get_gap) {}

bool SaleInfo::isPersonalSale() const {
    return !info->keyword.empty() && !info->lmt_act_max_count && !info->lmt_act_cur_count;
}
bool SaleInfo::hasTimeLimit() const { return !isPersonalSale() && info->lmt_act_max_count > 0; }
std::string SaleInfo::timeNum() const {
    // Widened to 64 bits before subtracting, so 3 allowed and 5 bought give "-2" instead of a huge
    // number.
    return std::to_string(int64_t{info->lmt_act_max_count} - info->lmt_act_cur_count);
}
std::string SaleInfo::timeToal() const { return std::to_string(info->lmt_act_max_count); }

// The order of `info_list` must match the VIP_LIST_ITEM_TYPE indexes. Its second entry is the rate
// shown to the player, not the applied one.
VipInfo::VipInfo(const DB_VIP_LEVEL& row)
    : level(static_cast<uint32_t>(row.level)),
      upgrade_increase_rate(static_cast<uint32_t>(row.upgrade_increase_rate)),
      upgrade_increase_show_rate(static_cast<uint32_t>(row.upgrade_increase_show_rate)),
      reward_hour(static_cast<uint32_t>(row.reward_hour)),
      exp(static_cast<uint32_t>(row.exp)),
      info_list{static_cast<uint32_t>(row.battle_fund_increase_rate),
                static_cast<uint32_t>(row.upgrade_increase_show_rate),
                static_cast<uint32_t>(row.monthsign_fund),
                static_cast<uint32_t>(row.monthsign_diamond),
                static_cast<uint32_t>(row.tech_part_give_count),
                static_cast<uint32_t>(row.upgrade_request_count)} {}
