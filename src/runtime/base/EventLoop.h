#pragma once
#include <algorithm>
#include <cstdint>
#include <exception>
#include <functional>
#include <limits>
#include <memory>
#include <utility>

using Task = std::function<void()>;

struct Clock {
    virtual ~Clock() = default;
    virtual int64_t ms() const = 0;      // since the program's start, including standby; never goes backwards
    virtual int64_t wallMs() const = 0;  // since 1970, for dates only
};

class SystemClock : public Clock {
public:
    SystemClock();
    int64_t ms() const override;
    int64_t wallMs() const override;

private:
    int64_t _start;
};

// Lets the loop sleep until a given time or until something arrives from outside. A wait may also end early.
struct Waiter {
    static constexpr int64_t Forever = std::numeric_limits<int64_t>::max();

    virtual ~Waiter() = default;
    virtual void waitUntil(int64_t ms) = 0;  // also serves the sockets, even if `ms` is in the past
    virtual void poll() {}                   // delivers the operating system's events: input, lifecycle
    virtual void wake() {}                   // ends a wait early; may be called on any thread
};

// A simulated clock for tests: a wait doesn't sleep, but sets the time to the end of the wait.
class ManualClock : public Clock, public Waiter {
public:
    int64_t ms() const override { return _ms; }
    int64_t wallMs() const override { return _wallStart + _ms; }
    void waitUntil(int64_t ms) override;
    void advance(int64_t ms) { _ms += ms; }
    void setWall(int64_t ms) { _wallStart = ms - _ms; }

private:
    int64_t _ms = 0;
    int64_t _wallStart = 1'700'000'000'000;
};

using TimerId = uint64_t;  // 0 means no timer

// Keeps a callback registered as long as this object exists. After that the callback isn't called any more,
// not even if a call is already queued.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(Task end) : _end(std::move(end)) {}
    Subscription(Subscription&& other) noexcept : _end(std::exchange(other._end, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        std::swap(_end, other._end);
        return *this;
    }
    ~Subscription() { end(); }
    void end() {
        if (auto end = std::exchange(_end, nullptr)) end();
    }

private:
    Task _end;
};

// Each turn of the loop handles the operating system's events, then posted tasks, then due timers (by due
// time, then age), then at most one frame, and then waits until the next timer or frame is due. A turn runs
// only what was queued before it began. An exception in a callback goes to onError, and the next callback
// runs.
class EventLoop {
public:
    EventLoop(Clock& clock, Waiter& waiter);
    ~EventLoop();

    TimerId after(int64_t ms, Task task);  // with 0, runs on a later turn, before the next frame
    TimerId every(int64_t ms, Task task);  // runs at most once per turn; missed periods are dropped
    void cancel(TimerId timer);  // takes effect at once, also inside the task; 0 and ended timers are ignored
    void post(Task task);        // runs on a later turn; the only thread-safe function
    [[nodiscard]] Subscription onFrame(Task task);
    void frameRate(double framesPerSecond);                         // 0: no frames
    void onError(std::function<void(std::exception_ptr)> handler);  // without one, errors are logged
    void onQuit(Task task);                                         // the last task before run() returns
    void report(std::exception_ptr error) noexcept;  // handles an error as if a callback had thrown it

    int run();                // runs until quit() and returns its code
    void runFor(int64_t ms);  // also runs what is due exactly at the end; quit() ends it early
    void quit(int code);      // ends run() after the current callback
    const Clock& clock() const { return _clock; }

    // Returns a function like post() for threads that may outlive the loop. A task posted after the loop's
    // end is not run, but destroyed on the posting thread.
    std::function<void(Task)> poster() const;

private:
    struct Inside;
    Clock& _clock;
    std::unique_ptr<Inside> _inside;
};
