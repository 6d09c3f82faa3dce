/*
 * Compares the timers of EventLoop with a plain heap; both schedule 1,000 small functions and then
 * run them.
 */
#include <queue>

#include "bench/Bench.h"
#include "runtime/base/EventLoop.h"

namespace {

// Baseline: a std::priority_queue with as many functions, called in the order of their times.
const Bench timers("1,000 timers a turn", [](const Compare& compare) {
    constexpr int Count = 1000;
    int ran = 0;

    struct Entry {
        int64_t at;
        Task task;
        // Reversed, because std::priority_queue puts the largest entry on top and the earliest
        // must come first.
        bool operator<(const Entry& other) const { return at > other.at; }
    };
    std::priority_queue<Entry> heap;
    const auto bare = [&] {
        for (int i = 0; i < Count; ++i) heap.push({i % 10, [&ran] { ++ran; }});
        for (; !heap.empty(); heap.pop()) heap.top().task();
    };

    ManualClock clock;
    EventLoop loop(clock, clock);
    const auto ours = [&] {
        for (int i = 0; i < Count; ++i) loop.after(i % 10, [&ran] { ++ran; });
        // The delays are 0 to 9, so after 10 all timers are due in one turn.
        clock.advance(10);
        loop.runFor(0);
    };
    compare(bare, ours);
    doNotOptimize(ran);
});

}  // namespace
