/*
 * Uses the silence of the game hall to send waiting events and log entries, and hands arriving
 * ping lists to SpeedTester; sendTelemetry attaches both handlers to the connection's signals.
 */
#include "net/Telemetry.h"

#include "net/Connection.h"
#include "net/ServerLog.h"
#include "net/SpeedTester.h"
#include "net/messages/TelemetryMessages.h"
#include "shell/ApplicationManager.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"

namespace {

constexpr size_t MaxEvents = 255;  // in one message

void sendEvents(Connection& gamehall) {
    auto& waiting = ApplicationManager::events;
    if (!Configuration::serverSetting.arrived || waiting.empty()) return;
    XMO_Client_UI_Events message;
    message.role_id = Player::current().roleId();
    // What exceeds the limit stays for a later call: 600 events go out as 255, 255 and 90.
    while (!waiting.empty() && message.list.size() < MaxEvents) {
        message.list.push_back(make<XMO_Client_UI_Events_list_events>());
        message.list.back()->event_time_sec = waiting.front().event_time_sec;
        message.list.back()->event_log = waiting.front().event_log;
        waiting.pop_front();
    }
    gamehall.sendMessage(message);
}

void sendLog(Connection& gamehall) {
    // findNext removes the entry, so it is passed on at most once.
    const auto log = ServerLog::findNext();
    if (!log) return;
    gamehall.sendMessage(XMO_Log_Runtime_216({.create_time = log->create_time,
                                              .category = log->type,
                                              .module = log->module,
                                              .description = log->description,
                                              .remark = log->remark}));
}

// The bounds are exclusive and the ranges don't overlap: a silence of 3000 ms sends one log entry,
// 6000 ms sends events, and 4000 or 9000 ms sends nothing.
void onQuiet(Connection& gamehall, int64_t ms) {
    if (ms > 5000 && ms < 8000) sendEvents(gamehall);
    if (ms > 2000 && ms < 3500) sendLog(gamehall);
}

void onMessage(Connection&, const Ref<XMO_Interface>& message) {
    // Messages of other types give null here and are ignored.
    if (const auto* list = dynamic_cast<const XMO_PingList*>(message.get())) SpeedTester::start(*list);
}

}  // namespace

void sendTelemetry(Connection& gamehall) {
    gamehall.signalQuiet.add({&onQuiet});
    gamehall.signalMessageArrival.add({&onMessage});
}
