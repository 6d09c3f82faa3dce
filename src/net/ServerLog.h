#pragma once
#include <deque>
#include <optional>
#include <string>

#include "runtime/system/TcpSocket.h"
#include "shell/Single.h"

struct LogInfo {
    std::string create_time;  // local
    uint32_t role_id = 0;
    std::string type, module, description, remark;
};

// The reports that the client sends to the game's operators. None of this fails or waits.
class ServerLog : public Single<ServerLog> {
public:
    static constexpr const char* TYPE_INFO = "INFO";
    static constexpr const char* TYPE_STAT = "STAT";
    static constexpr const char* TYPE_BATTLE_STAT = "BATTLE_STAT";  // how the line was in a battle
    static constexpr const char* TYPE_WRONG = "WRONG";              // the client gets over it
    static constexpr const char* TYPE_ERROR = "ERROR";              // inconsistent data, uncaught errors
    static constexpr const char* TYPE_EXCEPTION = "EXCEPTION";      // failed assertions
    static constexpr const char* TYPE_LOG = "LOG";

    // By HTTP, one about every half minute and none during a battle.
    static void pushLog(const std::string& type = TYPE_INFO, const std::string& module = {},
                        const std::string& description = {}, const std::string& remark = {});
    // Through the game hall, when it is quiet.
    static void pushRunTimeLog(const std::string& type = TYPE_INFO, const std::string& module = {},
                               const std::string& description = {}, const std::string& remark = {});
    // By HTTP, at once.
    static void ErrorLog(const std::string& type = TYPE_INFO, const std::string& module = {},
                         const std::string& description = {}, const std::string& remark = {});
    static void reportNetworkFailed(const std::string& serverType, const Endpoint& local,
                                    const Endpoint& server, const std::string& serverIp,
                                    const std::string& description);

    static void execNext();                    // posts the oldest of pushLog's
    static std::optional<LogInfo> findNext();  // takes the oldest of pushRunTimeLog's
    static void execEngineLog();               // posts the oldest of PushServerLog

private:
    static ServerLog& queues();

    std::deque<LogInfo> _posts, _hallLogs;
    uint32_t _failedCount = 0;
};
