/*
 * Runs the registered benchmarks and prints for each the best time per call, that of the baseline,
 * their ratio and the allocations per call. Bench constructors fill cases() before main() starts,
 * and main() runs each selected case in a child process. There the case prepares its data and
 * calls compare(), which leads to measure().
 */
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdarg>
#include <cstdio>
#include <fstream>
#include <vector>

#include "bench/Bench.h"

namespace {

// Per thread, so that allocations of other threads aren't counted with those of the measured work.
thread_local size_t allocations = 0;

struct Case {
    std::string name;
    std::function<void(const Compare&)> run;
};
std::vector<Case>& cases() {
    // A local static is ready at the first call, in whatever order the Bench objects of the other
    // files are constructed.
    static std::vector<Case> list;
    return list;
}

double seconds(const std::function<void()>& work, int times) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i) work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Returns how often to run `work` so that the clock's resolution doesn't matter.
int timesFor(const std::function<void()>& work) {
    // Doubles until a run takes 10 ms: work of 3 ms takes 3, 6, then 12 ms, so the result is 4.
    int times = 1;
    while (seconds(work, times) < 0.01) times *= 2;
    return times;
}

std::string readable(double seconds) {
    const char* units[] = {"s", "ms", "us", "ns"};
    size_t unit = 0;
    // 0.00025 s becomes 0.25 ms and then "250 us".
    for (; seconds < 1 && unit < 3; ++unit) seconds *= 1000;
    char text[32];
    std::snprintf(text, sizeof text, "%.3g %s", seconds, units[unit]);
    return text;
}

// Runs both functions alternately, so that other load on the machine affects both alike. Uses the fastest
// round of each.
void measure(const std::string& name, const std::function<void()>& baseline,
             const std::function<void()>& ours) {
    const int baselineTimes = timesFor(baseline), ourTimes = timesFor(ours);
    double bestBaseline = 1e9, best = 1e9, spent = 0;
    size_t fewest = SIZE_MAX;
    // Runs 3 to 25 rounds and stops in between once `ours` has taken 5 seconds in total.
    for (int round = 0; round < 25 && (round < 3 || spent < 5); ++round) {
        bestBaseline = std::min(bestBaseline, seconds(baseline, baselineTimes) / baselineTimes);
        // Reset after the baseline has run, so that its allocations don't count.
        allocations = 0;
        const double taken = seconds(ours, ourTimes);
        fewest = std::min(fewest, allocations);
        best = std::min(best, taken / ourTimes);
        spent += taken;
    }
    printResult(name, "%10s   baseline %10s   %6.2f times   %.2f allocations", readable(best).c_str(),
                readable(bestBaseline).c_str(), best / bestBaseline, double(fewest) / ourTimes);
}

}  // namespace

Bench::Bench(std::string name, std::function<void(const Compare&)> run) {
    cases().push_back({std::move(name), std::move(run)});
}

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Must match the malloc() in operator new.
void operator delete(void* memory) noexcept { std::free(memory); }

void printResult(const std::string& name, const char* format, ...) {
    va_list values;
    va_start(values, format);
    std::printf("%-48s ", name.c_str());
    std::vprintf(format, values);
    std::puts("");
    // Text left in the buffer would be copied into the next child by fork() and printed twice.
    std::fflush(stdout);
    va_end(values);
}

double threadCpuMs() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double residentMB(int pid) {
    std::ifstream status("/proc/" + std::to_string(pid) + "/status");
    for (std::string line; std::getline(status, line);) {
        // The kernel gives kB, so "VmRSS: 2048 kB" becomes 2.
        if (line.starts_with("VmRSS:")) return std::stod(line.substr(6)) / 1024;
    }
    return 0;
}

// With an argument, runs only the cases whose names contain it.
int main(int argc, char** argv) {
    const std::string word = argc > 1 ? argv[1] : "";
    int failures = 0;
    for (const auto& [name, run] : cases()) {
        if (name.find(word) == std::string::npos) continue;
        // A crash or an uncaught exception ends only this child; wait() then gives a non-zero
        // status and the next case still runs.
        if (fork() == 0) {
            run([&name = name](const auto& baseline, const auto& ours) { measure(name, baseline, ours); });
            return 0;
        }
        int status = 0;
        wait(&status);
        if (status != 0) ++failures, printResult(name, "has failed");
    }
    return failures > 0;
}
