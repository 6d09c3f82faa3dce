// Accepts the client's reports about itself, and ignores them.
#include "net/messages/PurchaseMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "peers/hall/Hall.h"

namespace hall {
namespace {

const Feature telemetry(1, [](Hall& hall) {
    hall.ignore<XMO_Activation, XMO_Loading_Info, XMO_Click_Store, XMO_Click_Tag_Page, XMO_Click_Goods,
                XMO_Click_Close_Info, XMO_Click_Store_Back, XMO_Client_Click, XMO_Client_UI_Events,
                XMO_Log_Runtime_216, XMO_Dot_Log_Rookie_Step, XMO_Dot_Log_Battle_Start, XMO_Dot_Log_Token,
                XMO_PingResult, XMO_Pay_Price_Info>();
});

}  // namespace
}  // namespace hall
