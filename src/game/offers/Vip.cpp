#include "game/offers/Vip.h"

#include "game/requests/Request.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/QuestMessages.h"

namespace ops {
// The report is routed to VipManager before this sees it. Like every request it ends with the line.
struct VipInfoGet : Op<XMO_Get_Vip_Info, XMO_New_Vip_Info> {};
}  // namespace ops

void Vip::getVipInfo(bool behindWaiting) {
    if (!ops::mayAsk<ops::VipInfoGet>()) return;
    const auto request = ops::send<ops::VipInfoGet>();
    if (behindWaiting) request->behindWaiting();
}

bool Vip::mayRenewVipInfo() { return ops::mayRenew<ops::VipInfoGet>(); }

void Vip::getVipDayBonus() { ops::post(XMO_Get_Vip_MonthSign_Reward{}); }
