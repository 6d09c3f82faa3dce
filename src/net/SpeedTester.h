#pragma once
#include <vector>

#include "net/FrameReader.h"
#include "net/FrameWriter.h"
#include "net/messages/TelemetryMessages.h"
#include "runtime/system/TcpSocket.h"
#include "shell/Signal.h"
#include "shell/Single.h"

// Measures the ping to each server of a list, over a separate connection to each. Calls `signalFinished`
// once, when all servers are done or the time is up.
class SpeedTester : public Single<SpeedTester> {
public:
    static constexpr size_t MaxServers = 20;        // limits the connections; further servers count as failed
    static constexpr uint32_t MSG_TYPE_VERIFY = 5;  // the message that contains the greeting
    static constexpr uint32_t MSG_TYPE_PONG = 178;
    static constexpr int32_t RESULT_ERROR_CODE = -1;
    static constexpr int64_t DEFAULT_LIMIT_TASK_TIME = 40;  // seconds

    static void start(const XMO_PingList& list);  // queued while another test runs
    static inline Signal<const Ref<XMO_PingResult>&> signalFinished{"SpeedTester.signalFinished"};

private:
    struct TaskInfo {
        Ref<XMO_PingResult_result_list_result_info> result;
        std::unique_ptr<TcpSocket> socket;  // null once the server is done
        int64_t asked = 0;                  // when the last ping was sent, ms
        FrameReader received;
    };
    explicit SpeedTester(const XMO_PingList& list);
    void read(TaskInfo& task, Span bytes);
    void ping(TaskInfo& task);
    static void note(XMO_PingResult_result_list_result_info& result, int64_t milliseconds);
    void fail(TaskInfo& task);
    void finish(TaskInfo& task);
    void timeUp();
    void report();

    const uint32_t _count;  // pings per server
    std::vector<TaskInfo> _tasks;
    size_t _open = 0;  // tasks that are not finished
    const Ref<XMO_PingResult> _result = make<XMO_PingResult>();
    FrameWriter _writer;
    TimerId _limit = 0;  // the timer's callback keeps this object alive
};
