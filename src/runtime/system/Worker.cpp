#include "runtime/system/Worker.h"

#include <algorithm>

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

namespace {

void attempt(const Task& work) {
    try {
        work();
    } catch (...) {
        logLines("[Worker] " + describe(std::current_exception()));
    }
}

}  // namespace

Worker::~Worker() {
    {
        const std::lock_guard lock(_mutex);
        _ending = true;
    }
    for (Line& line : _lines) {
        line.more.notify_all();
        for (std::thread& thread : line.threads) thread.join();
    }
}

void Worker::add(Task work, Task then, Lane lane) {
    const size_t maxThreads = lane == Files ? 1 : std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u);
    Line& line = _lines[lane];
    {
        const std::lock_guard lock(_mutex);
        line.jobs.push_back({std::move(work), std::move(then)});
        if (line.threads.size() < std::min(maxThreads, line.jobs.size()))
            line.threads.emplace_back([this, &line] { serve(line); });
    }
    line.more.notify_one();
}

void Worker::serve(Line& line) {
    std::unique_lock lock(_mutex);
    for (;;) {
        line.more.wait(lock, [&] { return _ending || line.taken < line.jobs.size(); });
        if (_ending) return;
        Job& job = line.jobs[line.taken++];  // stays valid when jobs are added to a deque
        lock.unlock();
        attempt(std::exchange(job.work, {}));
        lock.lock();
        job.finished = true;
        for (; line.taken > 0 && line.jobs.front().finished; --line.taken) {
            if (const Task& then = line.jobs.front().then) attempt(then);
            line.jobs.pop_front();
        }
    }
}

void runInBackground(Task work, Task done, Worker::Lane lane) {
    Task handBack = [done = std::move(done), post = rt().loop.poster()]() mutable { post(std::move(done)); };
    if (Worker* worker = rt().worker) return worker->add(std::move(work), std::move(handBack), lane);
    attempt(work);
    handBack();
}
