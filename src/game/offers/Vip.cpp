#include "game/offers/Vip.h"

#include "game/requests/Request.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/QuestMessages.h"

namespace ops {
// The reply is routed to VipManager before these requests see it.
struct VipInfoGet : BackgroundOp<XMO_Get_Vip_Info, XMO_New_Vip_Info> {};
struct VipInfoAwaited : Op<XMO_Get_Vip_Info, XMO_New_Vip_Info> {};
}  // namespace ops

void Vip::getVipInfo(bool withIndicator) {
    if (!ops::canRequest<ops::VipInfoGet>() || ops::pending<ops::VipInfoAwaited>()) return;
    withIndicator ? GameDataManager::requestData<ops::VipInfoAwaited>()
                  : GameDataManager::requestData<ops::VipInfoGet>();
}

bool Vip::mayRenewVipInfo() { return ops::canRequestAgain<ops::VipInfoGet>(); }

void Vip::getVipDayBonus() { ops::post(XMO_Get_Vip_MonthSign_Reward{}); }
