#pragma once
#include <vector>

#include "data/OfferInfo.h"
#include "data/Rows.h"
#include "shell/Single.h"

struct DB_COUPON_CONTENT_INFO;
struct DB_COUPON_INFO_MAP;
struct XMO_Coupons_Data;

// The player's coupons: cards that give rewards at regular intervals. The client has to request the rewards.
class CouponManager : public Single<CouponManager> {
public:
    CouponManager();
    void update();

    const Ref<Rows<DB_COUPON_CONTENT_INFO>> COUPON_CONTENT_INFO;
    const Ref<Rows<DB_COUPON_INFO_MAP>> COUPON_INFO_MAP;

    void setCouponDate(const XMO_Coupons_Data& message);
    void sendGetReward();  // sends only one request per session

private:
    std::vector<CouponInfo> _couponDateList;
    bool _isSendGetReward = false;
};
