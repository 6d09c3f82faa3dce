/*
 * Routes sale, coupon and VIP messages to their managers through the feature registry. Most
 * handlers are member functions; two are lambdas that copy fields from the message.
 */
#include "game/offers/CouponManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/FeatureRegistry.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/OfferMessages.h"

void addOffersFeature(FeatureRegistry& registry) {
    registry.route(&SaleManager::handlerXMOSalePromotionList);
    registry.route(&SaleManager::handlerXMOActivePromotionList);
    registry.route(&SaleManager::handlerXMOPackageList);
    // A lambda stores the one field directly, and skips the message if no SaleManager exists.
    registry.route<XMO_Set_Target_Marketing_Result>([](const XMO_Set_Target_Marketing_Result& choice) {
        if (auto* sales = SaleManager::instance())
            sales->forbidden_target_marketing = choice.forbidden_target_marketing;
    });
    registry.route(&CouponManager::setCouponDate);
    // setVipInfo() takes separate values, so the lambda unpacks the message.
    registry.route<XMO_New_Vip_Info>([](const XMO_New_Vip_Info& info) {
        if (auto* elite = VipManager::instance())
            elite->setVipInfo(info.vip_level, info.exp, info.vip_left_sec);
    });
}
