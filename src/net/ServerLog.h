#pragma once
#include <deque>
#include <optional>
#include <string>

#include "runtime/system/TcpSocket.h"
#include "shell/Single.h"

struct LogInfo {
    std::string create_time;  // local time
    uint32_t role_id = 0;
    std::string type, module, description, remark;
};

// Sends the client's reports to the game's operators. Its functions neither fail nor block.
class ServerLog : public Single<ServerLog> {
public:
    static constexpr const char* TYPE_INFO = "INFO";
    static constexpr const char* TYPE_STAT = "STAT";
    static constexpr const char* TYPE_BATTLE_STAT = "BATTLE_STAT";  // the connection's quality in a battle
    static constexpr const char* TYPE_WRONG = "WRONG";              // errors from which the client recovers
    static constexpr const char* TYPE_ERROR = "ERROR";              // inconsistent data, uncaught errors
    static constexpr const char* TYPE_EXCEPTION = "EXCEPTION";      // failed assertions
    static constexpr const char* TYPE_LOG = "LOG";

    // Posts by HTTP, about one report every half minute and none during a battle.
    static void pushLog(const std::string& type = TYPE_INFO, const std::string& module = {},
                        const std::string& description = {}, const std::string& remark = {});
    // Sends to the game hall, after 2 seconds without a message from it.
    static void pushRunTimeLog(const std::string& type = TYPE_INFO, const std::string& module = {},
                               const std::string& description = {}, const std::string& remark = {});
    // Posts by HTTP, at once.
    static void ErrorLog(const std::string& type = TYPE_INFO, const std::string& module = {},
                         const std::string& description = {}, const std::string& remark = {});
    static void reportNetworkFailed(const std::string& serverType, const Endpoint& local,
                                    const Endpoint& server, const std::string& serverIp,
                                    const std::string& description);

    static void execNext();                    // posts the oldest report of pushLog
    static std::optional<LogInfo> findNext();  // takes the oldest report of pushRunTimeLog
    static void execEngineLog();               // posts the oldest line of PushServerLog

private:
    static ServerLog& queues();

    std::deque<LogInfo> _posts, _hallLogs;
    uint32_t _failedCount = 0;
};
