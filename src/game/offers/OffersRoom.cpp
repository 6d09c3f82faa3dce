/*
 * Registers with Rooms the same sale, coupon and VIP handling that addOffersFeature() registers
 * with the feature registry. A change to a lambda here has to be repeated there to keep both
 * alike.
 */
#include "game/offers/CouponManager.h"
#include "game/offers/SaleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/Rooms.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/OfferMessages.h"

void addOffersRoom(Rooms& rooms) {
    rooms.route(&SaleManager::handlerXMOSalePromotionList);
    rooms.route(&SaleManager::handlerXMOActivePromotionList);
    rooms.route(&SaleManager::handlerXMOPackageList);
    // The instance is looked up when a message arrives, not at registration.
    rooms.route<XMO_Set_Target_Marketing_Result>([](const XMO_Set_Target_Marketing_Result& choice) {
        if (auto* sales = SaleManager::instance())
            sales->forbidden_target_marketing = choice.forbidden_target_marketing;
    });
    rooms.route(&CouponManager::setCouponDate);
    rooms.route<XMO_New_Vip_Info>([](const XMO_New_Vip_Info& info) {
        if (auto* elite = VipManager::instance())
            elite->setVipInfo(info.vip_level, info.exp, info.vip_left_sec);
    });
}
