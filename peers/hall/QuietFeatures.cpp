// What the client asks after every sign-in, answered as by a hall in which nothing is going on. A feature's
// own file replaces these.
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SeasonMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "peers/hall/Hall.h"

namespace hall {
namespace {

constexpr uint32_t Day = 86'400;

// A time of 0 would make the client ask again at once.
template <class Request, class Reply>
void answer(Hall& hall, std::initializer_list<uint32_t Reply::*> times = {}) {
    Reply reply;
    for (const auto time : times) reply.*time = Day;
    hall.on<Request>([reply](Role& role, const Request&) { role.send(reply); });
}

const Feature quiet(1, [](Hall& hall) {
    answer<XMO_LegionVsLegionTime_Request>(hall, {&XMO_LegionVsLegionTime_Response::season_left_time});
    answer<XMO_Personal_Season_TopList_Request>(hall, {&XMO_Personal_Season_TopList::season_end_time});
    answer<XMO_Tank_Season_Info_Get>(hall, {&XMO_Tank_Season_Info::season_end_left_sec});
    answer<XMO_Land_War_Stage_Request, XMO_Land_War_Stages>(hall);

    hall.ignore<XMO_Activation, XMO_Loading_Info, XMO_Click_Store, XMO_Click_Tag_Page, XMO_Click_Goods,
                XMO_Click_Close_Info, XMO_Click_Store_Back, XMO_Client_Click, XMO_Client_UI_Events,
                XMO_Log_Runtime_216, XMO_Dot_Log_Rookie_Step, XMO_Dot_Log_Battle_Start, XMO_Dot_Log_Token,
                XMO_PingResult, XMO_Pay_Price_Info>();
});

}  // namespace
}  // namespace hall
