#include "game/offers/CouponManager.h"
#include "game/offers/VipManager.h"
#include "game/player/Rooms.h"
#include "net/messages/OfferMessages.h"

void addOffersRoom(Rooms& rooms) {
    rooms.route(&CouponManager::setCouponDate);
    rooms.route<XMO_New_Vip_Info>([](const XMO_New_Vip_Info& info) {
        if (auto* elite = VipManager::instance())
            elite->setVipInfo(info.vip_level, info.exp, info.vip_left_sec);
    });
}
