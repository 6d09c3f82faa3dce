#include "game/offers/Vip.h"

#include "game/requests/Request.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/QuestMessages.h"

namespace ops {
// These requests don't apply their reply: VipManager also receives it as a pushed message.
struct VipInfoGet : BackgroundOp<XMO_Get_Vip_Info, XMO_New_Vip_Info> {};
struct VipInfoAwaited : Op<XMO_Get_Vip_Info, XMO_New_Vip_Info> {};
}  // namespace ops

void Vip::getVipInfo(bool withIndicator) {
    if (!ops::canRequest<ops::VipInfoGet>() || ops::pending<ops::VipInfoAwaited>()) return;
    withIndicator ? GameDataManager::requestData<ops::VipInfoAwaited>()
                  : GameDataManager::requestData<ops::VipInfoGet>();
}

bool Vip::canRequestVipInfoAgain() { return ops::canRequestAgain<ops::VipInfoGet>(); }

void Vip::getVipDayBonus() { ops::post(XMO_Get_Vip_MonthSign_Reward{}); }
