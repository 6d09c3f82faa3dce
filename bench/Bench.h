#pragma once
#include <functional>
#include <string>

// A case of `./dev bench`, compared with its *baseline*: the least work that any implementation would have to
// do. The ratio of the two is about the same on every machine.
//
//     const Bench timers("1,000 timers a turn", [](const Compare& compare) {
//         EventLoop loop(...);                                   // setup, not measured
//         compare([&] { the baseline }, [&] { our implementation });
//     });
using Compare = std::function<void(const std::function<void()>& baseline, const std::function<void()>& ours)>;

struct Bench {
    Bench(std::string name, std::function<void(const Compare&)> run);
};

// Prints a result, formatted as by printf. For work that happens only once and so can't be compared with a
// baseline.
[[gnu::format(printf, 2, 3)]] void printResult(const std::string& name, const char* format, ...);
double threadCpuMs();        // CPU time of the calling thread so far
double residentMB(int pid);  // resident memory of the process `pid`

// Keeps the compiler from optimising the value away.
template <class T>
void doNotOptimize(const T& value) {
    asm volatile("" : : "g"(&value) : "memory");
}
