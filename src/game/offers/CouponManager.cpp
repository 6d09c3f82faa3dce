/*
 * Holds the coupons from the latest message, which replaces the whole list, and posts a reward
 * request when one of them is due.
 */
#include "game/offers/CouponManager.h"

#include "data/Tables.h"
#include "data/rows/StoreRows.h"
#include "game/requests/Request.h"
#include "net/messages/OfferMessages.h"

CouponManager::CouponManager()
    : COUPON_CONTENT_INFO(table<DB_COUPON_CONTENT_INFO>()), COUPON_INFO_MAP(table<DB_COUPON_INFO_MAP>()) {}

void CouponManager::setCouponDate(const XMO_Coupons_Data& message) {
    _couponDateList.clear();
    for (const auto& coupon : message.coupon_list) _couponDateList.emplace_back(*coupon);
}

void CouponManager::update() {
    // One coupon whose gap is zero or negative is enough. An empty list gives false, so nothing is
    // sent before coupons arrive.
    if (std::ranges::any_of(_couponDateList, [](const CouponInfo& card) { return card.next_get_gap <= 0; }))
        sendGetReward();
}

void CouponManager::sendGetReward() {
    if (!std::exchange(_isSendGetReward, true)) ops::post(XMO_Coupons_Get_Reward{});
}
