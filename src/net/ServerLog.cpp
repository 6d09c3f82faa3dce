/*
 * Gathers reports and delivers them by several routes. pushLog and pushRunTimeLog stamp an entry
 * and leave it in a queue of the singleton, from which execNext posts one entry per call over HTTP
 * and findNext hands one to its caller. ErrorLog and reportNetworkFailed bypass the queues and
 * post at once, while execEngineLog works off the lines held by PushServerLog. The posts share one
 * address, looked up anew for each of them.
 */
#include "net/ServerLog.h"

#include <ctime>

#include "net/Feature.h"
#include "net/HttpPoster.h"
#include "net/PushServerLog.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"

namespace {

constexpr const char* BuiltInUrl = "https://report.brakmoor.example/report.asp";

// Sending 500 reports takes hours. If a fault causes more, the first ones show its cause, so later ones are
// dropped.
constexpr size_t MaxQueued = 500;

// A setting that arrives while reports wait applies to them too, since the address isn't stored
// with an entry.
std::string reportUrl() {
    const std::string& tuned = Configuration::serverSetting.ClientReportURL;
    return tuned.empty() ? BuiltInUrl : tuned;
}

std::string localDate() {
    tm local{};
    // time_t counts whole seconds, so the division drops the rest: 1999 ms becomes 1.
    const time_t now = rt().clock.wallMs() / 1000;
    localtime_r(&now, &local);
    return HttpPoster::dateText(local, "GMT%z %Y");
}

// The time and the role are fixed here, so an entry that waits long in a queue still shows when it
// was made and for which role.
LogInfo entry(const std::string& type, const std::string& module, const std::string& description,
              const std::string& remark) {
    return {localDate(), Player::current().roleId(), type, module, description, remark};
}

void post(const LogInfo& log) {
    HttpPoster::post(reportUrl(), HttpPoster::REPORT_TYPE_RUNTIME_LOG,
                     Json::Object{{"create_time", log.create_time},
                                  {"role_id", log.role_id},
                                  {"type", log.type},
                                  {"module", log.module},
                                  {"description", log.description},
                                  {"remark", log.remark}});
}

std::optional<LogInfo> takeFirst(std::deque<LogInfo>& queue) {
    if (queue.empty()) return std::nullopt;
    // Moved out before pop_front destroys it.
    const std::optional first = std::move(queue.front());
    queue.pop_front();
    return first;
}

const char* connectionType() {
    const std::string network = Feature::getCurrentNetworkType();
    return network == Feature::NETWORK_WIFI ? "WiFi" : network == Feature::NETWORK_WWAN ? "WWAN" : "Unknown";
}

}  // namespace

ServerLog& ServerLog::queues() { return instance() ? *instance() : create(); }

void ServerLog::pushLog(const std::string& type, const std::string& module, const std::string& description,
                        const std::string& remark) {
    // With 500 entries waiting, the new one isn't even built. The two queues are counted apart, so
    // a full one doesn't hold up the other.
    if (queues()._posts.size() < MaxQueued)
        queues()._posts.push_back(entry(type, module, description, remark));
}

void ServerLog::pushRunTimeLog(const std::string& type, const std::string& module,
                               const std::string& description, const std::string& remark) {
    if (queues()._hallLogs.size() < MaxQueued)
        queues()._hallLogs.push_back(entry(type, module, description, remark));
}

void ServerLog::ErrorLog(const std::string& type, const std::string& module, const std::string& description,
                         const std::string& remark) {
    post(entry(type, module, description, remark));
}

void ServerLog::execNext() {
    // The entry has left the queue before it is posted, so it isn't put back here if the post
    // fails.
    if (const auto log = takeFirst(queues()._posts)) post(*log);
}

std::optional<LogInfo> ServerLog::findNext() { return takeFirst(queues()._hallLogs); }

void ServerLog::execEngineLog() {
    auto& lines = PushServerLog::report_array;
    if (lines.empty()) return;
    HttpPoster::post(reportUrl(), HttpPoster::REPORT_TYPE_ENGINE_LOG,
                     Json::Object{{"message", lines.front()}});
    // Removed only after the message has been built, because front() refers to an element inside
    // the queue.
    lines.pop_front();
}

void ServerLog::reportNetworkFailed(const std::string& serverType, const Endpoint& local,
                                    const Endpoint& server, const std::string& serverIp,
                                    const std::string& description) {
    // current() is asked only after provided() has confirmed a player. A failure in the background
    // returns here and doesn't raise the count below, which starts at 1 in the first report.
    if (!Player::provided() || Player::current().inBackground()) return;
    HttpPoster::post(reportUrl(), HttpPoster::REPORT_TYPE_NET_FAILED,
                     Json::Object{{"report_time", localDate()},
                                  {"connection_type", connectionType()},
                                  {"role_id", Player::current().roleId()},
                                  {"failed_count", ++queues()._failedCount},
                                  {"local_ip", local.address},
                                  {"local_port", local.port},
                                  {"server_address", server.address},
                                  {"server_type", serverType},
                                  {"server_ip", serverIp},
                                  {"server_port", server.port},
                                  {"description", description}});
}
