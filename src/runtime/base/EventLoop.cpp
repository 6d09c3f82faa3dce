#include "runtime/base/EventLoop.h"

#include <ctime>
#include <deque>
#include <mutex>
#include <optional>
#include <queue>
#include <thread>
#include <vector>

#include "runtime/base/Error.h"
#include "runtime/base/Ref.h"

namespace {

int64_t now(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000;
}

#ifdef CLOCK_BOOTTIME
constexpr clockid_t SinceBoot = CLOCK_BOOTTIME;
#else
// On systems without CLOCK_BOOTTIME, this clock also runs during standby.
constexpr clockid_t SinceBoot = CLOCK_MONOTONIC;
#endif

// Tasks posted by any thread. Outlives the loop, since a thread may still post a task after the loop has
// ended.
struct PostedTasks {
    std::mutex mutex;
    std::deque<Task> tasks;
    Waiter* waiter;  // null once the loop has ended
    const std::thread::id owner = std::this_thread::get_id();

    explicit PostedTasks(Waiter& waiter) : waiter(&waiter) {}
    void post(Task task) {
        const std::lock_guard lock(mutex);
        if (!waiter) return;
        tasks.push_back(std::move(task));
        if (std::this_thread::get_id() != owner) waiter->wake();
    }
    size_t size() {
        const std::lock_guard lock(mutex);
        return tasks.size();
    }
    Task take() {
        const std::lock_guard lock(mutex);
        Task task = std::move(tasks.front());
        tasks.pop_front();
        return task;
    }
    void close() {
        // Declared before the lock, so that the tasks are destroyed after the unlock: the destructor of a
        // captured object may post another task, which would deadlock.
        std::deque<Task> rest;
        const std::lock_guard lock(mutex);
        waiter = nullptr;
        rest.swap(tasks);
    }
};

struct Timer {
    TimerId id = 0;
    int64_t period = 0;
    Task task;
};
struct Due {
    int64_t at;
    TimerId id;
    friend auto operator<=>(const Due&, const Due&) = default;
};
struct FrameTask {
    Task task;
    bool over = false;
};

}  // namespace

SystemClock::SystemClock() : _start(now(SinceBoot)) {}
int64_t SystemClock::ms() const { return now(SinceBoot) - _start; }
int64_t SystemClock::wallMs() const { return now(CLOCK_REALTIME); }

void ManualClock::waitUntil(int64_t ms) {
    if (ms == Forever)
        throw Error("[ManualClock] the loop would wait forever: no task, timer or frame is pending");
    _ms = std::max(_ms, ms);
}

struct EventLoop::Inside {
    // The high bits of an id count the timers, so ids also sort by age; the low bits are the timer's slot.
    static constexpr int SlotBits = 20;
    static constexpr TimerId SlotMask = (1 << SlotBits) - 1;

    Clock& clock;
    Waiter& waiter;
    const Ref<PostedTasks> posted = make<PostedTasks>(waiter);
    std::vector<Timer> timers;
    std::vector<TimerId> freeSlots;
    // May contain cancelled timers, which are dropped when they reach the top.
    std::priority_queue<Due, std::vector<Due>, std::greater<>> due;
    TimerId timerCount = 0;
    std::vector<Ref<FrameTask>> frameTasks;
    double framePeriod = 0, nextFrame = 0;
    bool deferred = false;  // a timer without a delay was added during this turn
    bool running = false;
    std::optional<int> quitCode;
    std::function<void(std::exception_ptr)> errorHandler;
    Task quitTask;

    Inside(Clock& clock, Waiter& waiter) : clock(clock), waiter(waiter) {}

    Timer& timer(TimerId id) { return timers[id & SlotMask]; }

    TimerId add(int64_t ms, int64_t period, Task task) {
        if (freeSlots.empty()) {
            if (timers.size() > SlotMask) throw Error("[EventLoop] too many timers");
            freeSlots.push_back(timers.size());
            timers.emplace_back();
        }
        const TimerId id = ++timerCount << SlotBits | freeSlots.back();
        freeSlots.pop_back();
        timer(id) = {id, period, std::move(task)};
        due.push({clock.ms() + std::max<int64_t>(ms, 0), id});
        if (ms <= 0) deferred = true;
        return id;
    }

    void cancel(TimerId id) {
        if (id == 0 || (id & SlotMask) >= timers.size() || timer(id).id != id) return;
        // The task is destroyed last, since that may cancel other timers.
        const Task ending = std::exchange(timer(id), {}).task;
        freeSlots.push_back(id & SlotMask);
    }

    void guarded(const Task& task) noexcept {
        try {
            task();
        } catch (...) {
            report(std::current_exception());
        }
    }

    void report(std::exception_ptr error) noexcept {
        try {
            if (const auto handler = errorHandler) {  // a copy, since the handler may install another one
                handler(error);
            } else {
                logLines(describe(error));
            }
        } catch (...) {
            logLines("error while handling an error: " + describe(std::current_exception()));
        }
    }

    int64_t nextDueMs() {
        if (posted->size()) return 0;
        while (!due.empty() && timer(due.top().id).id != due.top().id) due.pop();
        const int64_t timer = due.empty() ? Waiter::Forever : due.top().at;
        return framePeriod > 0 ? std::min(timer, static_cast<int64_t>(nextFrame)) : timer;
    }

    void runTimers(int64_t now, TimerId newest) {
        while (!quitCode && !due.empty() && due.top().at <= now && due.top().id <= newest) {
            const auto [at, id] = due.top();
            due.pop();
            if (timer(id).id != id) continue;
            // The task is moved out of its slot while it runs, since it may cancel itself.
            Task task = std::exchange(timer(id).task, nullptr);
            const int64_t period = timer(id).period;
            if (period > 0) {
                due.push({now + period - (now - at) % period, id});
            } else {
                cancel(id);
            }
            guarded(task);
            if (period > 0 && timer(id).id == id) timer(id).task = std::move(task);
        }
    }

    void runFrame(int64_t now) {
        nextFrame += framePeriod;
        if (nextFrame <= now) nextFrame = now + framePeriod;
        for (size_t i = 0, present = frameTasks.size(); i < present; ++i) {
            const auto entry = frameTasks[i];
            if (!quitCode && !entry->over) guarded(entry->task);
        }
        std::erase_if(frameTasks, [](const auto& entry) { return entry->over; });
    }

    void turn(int64_t end) {
        waiter.waitUntil(std::min(end, nextDueMs()));
        const int64_t now = clock.ms();
        const TimerId newest = timerCount << SlotBits | SlotMask;
        const size_t waiting = posted->size();
        deferred = false;
        guarded([this] { waiter.poll(); });
        for (size_t i = 0; i < waiting && !quitCode; ++i) guarded(posted->take());
        runTimers(now, newest);
        // Timers without a delay run before the frame, unless the frame is already a whole period late.
        const bool frameDue = framePeriod > 0 && now >= static_cast<int64_t>(nextFrame);
        if (!quitCode && frameDue && (!deferred || now >= nextFrame + framePeriod)) runFrame(now);
    }

    void runUntil(int64_t end) {
        if (running)
            throw Error("[EventLoop] run() and runFor() must not be called in a callback of the loop");
        running = true;
        const Subscription stop([this] { running = false; });
        while (!quitCode) {
            turn(end);
            const int64_t now = clock.ms();
            if (now > end || (now == end && nextDueMs() > end)) break;
        }
        if (quitCode && quitTask) guarded(quitTask);
    }
};

EventLoop::EventLoop(Clock& clock, Waiter& waiter)
    : _clock(clock), _inside(std::make_unique<Inside>(clock, waiter)) {}
EventLoop::~EventLoop() {
    _inside->posted->close();
    // Cancels the timers one by one, since destroying a task may destroy objects that cancel timers of their
    // own.
    for (auto& due = _inside->due; !due.empty();) {
        const TimerId id = due.top().id;
        due.pop();
        cancel(id);
    }
}

TimerId EventLoop::after(int64_t ms, Task task) { return _inside->add(ms, 0, std::move(task)); }
TimerId EventLoop::every(int64_t ms, Task task) {
    ms = std::max<int64_t>(ms, 1);
    return _inside->add(ms, ms, std::move(task));
}
void EventLoop::cancel(TimerId timer) { _inside->cancel(timer); }
void EventLoop::post(Task task) { _inside->posted->post(std::move(task)); }
std::function<void(Task)> EventLoop::poster() const {
    return [posted = _inside->posted](Task task) { posted->post(std::move(task)); };
}

Subscription EventLoop::onFrame(Task task) {
    const auto entry = make<FrameTask>(std::move(task));
    _inside->frameTasks.push_back(entry);
    return Subscription([entry] { entry->over = true; });
}
void EventLoop::frameRate(double framesPerSecond) {
    const double period = framesPerSecond > 0 ? 1000 / framesPerSecond : 0;
    if (period == _inside->framePeriod) return;
    _inside->framePeriod = period;
    _inside->nextFrame = static_cast<double>(_clock.ms()) + period;
}

void EventLoop::onError(std::function<void(std::exception_ptr)> handler) {
    _inside->errorHandler = std::move(handler);
}
void EventLoop::onQuit(Task task) { _inside->quitTask = std::move(task); }
void EventLoop::report(std::exception_ptr error) noexcept { _inside->report(std::move(error)); }

int EventLoop::run() {
    _inside->runUntil(Waiter::Forever);
    return std::exchange(_inside->quitCode, std::nullopt).value_or(0);
}
void EventLoop::runFor(int64_t ms) {
    _inside->runUntil(_clock.ms() + ms);
    _inside->quitCode.reset();
}
void EventLoop::quit(int code) { _inside->quitCode = code; }
