/*
 * Pings the servers of a list in parallel and gathers the times into one result. A list is either
 * tested at once or queued behind the running test. The constructor opens the connections, and
 * read drives each one from the greeting through ping and pong until enough times are noted. A
 * task ends in finish, after success, failure or timeUp, and the last one to end triggers report,
 * which publishes the result and starts the next waiting list.
 */
#include "net/SpeedTester.h"

#include <deque>

#include "net/Connection.h"
#include "net/PublicKey.h"
#include "net/messages/BattleSessionMessages.h"
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace {

struct LaterTests : OnDemand<LaterTests> {
    std::deque<XMO_PingList> lists;
};

}  // namespace

void SpeedTester::start(const XMO_PingList& list) {
    if (instance()) {
        auto& later = LaterTests::instance()->lists;
        // MaxServers limits the waiting lists as well: with 20 queued, a further list is dropped
        // and gets no result.
        if (later.size() < MaxServers) later.push_back(list);
        return;
    }
    const double tuned = Configuration::serverSetting.limit_ping_task_time;
    const int64_t seconds = tuned > 0 ? static_cast<int64_t>(tuned) : DEFAULT_LIMIT_TASK_TIME;
    const Ref<SpeedTester> test(new SpeedTester(list));
    test->_limit = rt().loop.after(seconds * 1000, [test] { test->timeUp(); });
}

SpeedTester::SpeedTester(const XMO_PingList& list)
    : _count(list.ping_count), _tasks(std::min(list.server_list.size(), MaxServers)) {
    for (size_t i = 0; i < list.server_list.size(); ++i) {
        const auto& server = *list.server_list[i];
        const auto result = make<XMO_PingResult_result_list_result_info>();
        result->ip_address = server.ip_address;
        result->port = server.port;
        // Of 25 servers, the last 5 have no task and get -1 right away.
        if (i >= _tasks.size()) {
            note(*result, RESULT_ERROR_CODE);
            _result->result_list.push_back(result);
            continue;
        }
        // The callbacks below keep a reference to this element, so _tasks has its full size from
        // the start and must not grow.
        TaskInfo& task = _tasks[i];
        ++_open;
        task.result = result;
        task.asked = rt().clock.ms();
        task.socket = rt().network.socket();
        task.socket->connect(
            server.ip_address, static_cast<uint16_t>(server.port),
            {[] {}, [this, &task](Span bytes) { read(task, bytes); }, [this, &task] { fail(task); },
             [this, &task](const std::string&) { fail(task); }});
    }
}

void SpeedTester::read(TaskInfo& task, Span bytes) {
    task.received.add(bytes);
    try {
        for (Span frame = task.received.next(); !frame.empty(); frame = task.received.next()) {
            // The type is in bytes 2 and 3, low byte first: before masking, 178 and 0 give 178, a
            // pong.
            const uint32_t type = (frame[2] | frame[3] << 8) & Connection::MESSAGE_CLASS_TYPE_MASK;
            if (type == MSG_TYPE_VERIFY) {
                task.socket->write(PublicKey::getConnectionVerifyCode(frame));
                ping(task);
            } else if (type == MSG_TYPE_PONG) {
                note(*task.result, rt().clock.ms() - task.asked);
                // Must return, since finish drops the socket and may, through report, destroy this
                // object.
                if (task.result->ping_list.size() >= _count) return finish(task);
                ping(task);
            }
        }
    } catch (const Error&) {  // the server doesn't speak this protocol
        fail(task);
    }
}

void SpeedTester::ping(TaskInfo& task) {
    task.asked = rt().clock.ms();
    task.socket->write(
        _writer.write(XMO_Ping(), Connection::MESSAGE_FLAG_BINARY | Connection::MESSAGE_FLAG_NOT_DEFLATE));
    task.socket->flush();
}

void SpeedTester::note(XMO_PingResult_result_list_result_info& result, int64_t milliseconds) {
    auto& pings = result.ping_list;
    pings.push_back(make<XMO_PingResult_result_list_result_info_ping_list_ping_info>());
    pings.back()->ping_time = static_cast<int32_t>(milliseconds);
}

void SpeedTester::fail(TaskInfo& task) {
    // Added after the times measured so far, so a list may read 31, 29, -1.
    note(*task.result, RESULT_ERROR_CODE);
    finish(task);
}

void SpeedTester::finish(TaskInfo& task) {
    task.socket = nullptr;
    _result->result_list.push_back(task.result);
    if (--_open == 0) report();
}

// For a server that hasn't answered, the result is the time waited so far.
void SpeedTester::timeUp() {
    // Without tasks nothing calls finish, so an empty list is reported only when the time is up.
    if (_tasks.empty()) return report();
    for (TaskInfo& task : _tasks) {
        if (!task.socket) continue;
        note(*task.result, rt().clock.ms() - task.asked);
        finish(task);
    }
}

void SpeedTester::report() {
    // Held locally because the next line may release this object and with it _result.
    const auto result = _result;
    rt().loop.cancel(_limit);  // may destroy this object, which the timer's callback owns
    signalFinished.execute(result);
    // Deferred so that this tester can be gone when instance() is checked. If another test has
    // started meanwhile, the list waits for that test's report.
    rt().loop.post([] {
        auto& later = LaterTests::instance()->lists;
        if (later.empty() || instance()) return;
        const XMO_PingList next = std::move(later.front());
        later.pop_front();
        start(next);
    });
}
