/*
 * Threads take numbers from a shared counter until none are left. It is declared before `workers`,
 * whose destructor joins them, so it outlives the last thread.
 */
#include "AllCores.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <thread>
#include <vector>

void onAllCores(int count, const std::function<void(int)>& work) {
    const char* jobs = std::getenv("JOBS");
    const int cores = jobs ? std::atoi(jobs) : static_cast<int>(std::thread::hardware_concurrency());
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers(std::max(1, cores));
    for (auto& worker : workers) {
        worker = std::jthread([&] {
            for (int i; (i = next++) < count;) work(i);
        });
    }
}
