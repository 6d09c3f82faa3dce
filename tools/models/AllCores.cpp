#include "AllCores.h"

#include <atomic>
#include <thread>
#include <vector>

void onAllCores(int count, const std::function<void(int)>& work) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) {
        worker = std::jthread([&] {
            for (int i; (i = next++) < count;) work(i);
        });
    }
}
