#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

#include "bench/Floor.h"

namespace {

struct Case {
    std::string name;
    std::function<void(const Compare&)> run;
};
std::vector<Case>& cases() {
    static std::vector<Case> list;
    return list;
}

double seconds(const std::function<void()>& work, int times) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i) work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// How often to run it so that the clock's own steps do not count.
int timesFor(const std::function<void()>& work) {
    int times = 1;
    while (seconds(work, times) < 0.01) times *= 2;
    return times;
}

std::string readable(double seconds) {
    const char* units[] = {"s", "ms", "us", "ns"};
    size_t unit = 0;
    for (; seconds < 1 && unit < 3; ++unit) seconds *= 1000;
    char text[32];
    std::snprintf(text, sizeof text, "%.3g %s", seconds, units[unit]);
    return text;
}

// The two take turns, so that whatever else the machine does troubles both alike; the best round counts.
void measure(const std::string& name, const std::function<void()>& floor, const std::function<void()>& ours) {
    const int floorTimes = timesFor(floor), ourTimes = timesFor(ours);
    double bestFloor = 1e9, best = 1e9;
    for (int round = 0; round < 25; ++round) {
        bestFloor = std::min(bestFloor, seconds(floor, floorTimes) / floorTimes);
        best = std::min(best, seconds(ours, ourTimes) / ourTimes);
    }
    std::printf("%-48s %10s   floor %10s   %6.2f times\n", name.c_str(), readable(best).c_str(),
                readable(bestFloor).c_str(), best / bestFloor);
    std::fflush(stdout);
}

}  // namespace

Bench::Bench(std::string name, std::function<void(const Compare&)> run) {
    cases().push_back({std::move(name), std::move(run)});
}

// With a word, only the cases whose names hold it.
int main(int argc, char** argv) {
    const std::string word = argc > 1 ? argv[1] : "";
    for (const auto& [name, run] : cases()) {
        if (name.find(word) == std::string::npos) continue;
        run([&name = name](const auto& floor, const auto& ours) { measure(name, floor, ours); });
    }
}
