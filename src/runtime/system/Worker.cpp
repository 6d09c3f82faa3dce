/*
 * Runs jobs on background threads and reports their ends in order. add() queues a job and may
 * start a thread; serve() runs `work` without the lock, so that others can proceed, but calls
 * `then` with it. runInBackground() uses `then` to post `done` to the event loop.
 */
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
    for (Queue& queue : _queues) {
        queue.more.notify_all();
        for (std::thread& thread : queue.threads) thread.join();
    }
}

void Worker::add(Task work, Task then, Lane lane) {
    // The number of processors may be unknown (0), and half of 1 is 0, so at least 1 is used; 16
    // give 4.
    const size_t maxThreads = lane == Files ? 1 : std::clamp(std::thread::hardware_concurrency() / 2, 1u, 4u);
    Queue& queue = _queues[lane];
    {
        const std::lock_guard lock(_mutex);
        queue.jobs.push_back({std::move(work), std::move(then)});
        if (queue.threads.size() < std::min(maxThreads, queue.jobs.size()))
            queue.threads.emplace_back([this, &queue] { serve(queue); });
    }
    queue.more.notify_one();
}

void Worker::serve(Queue& queue) {
    std::unique_lock lock(_mutex);
    for (;;) {
        queue.more.wait(lock, [&] { return _ending || queue.taken < queue.jobs.size(); });
        if (_ending) return;
        Job& job = queue.jobs[queue.taken++];  // the reference stays valid when jobs are added to the deque
        lock.unlock();
        attempt(std::exchange(job.work, {}));
        lock.lock();
        job.finished = true;
        // If the second of two running jobs ends first, the loop stops at the unfinished first
        // one. When that ends, both are reported in order, and `taken` falls from 2 to 0.
        for (; queue.taken > 0 && queue.jobs.front().finished; --queue.taken) {
            if (const Task& then = queue.jobs.front().then) attempt(then);
            queue.jobs.pop_front();
        }
    }
}

void runInBackground(Task work, Task done, Worker::Lane lane) {
    Task handBack = [done = std::move(done), post = rt().loop.poster()]() mutable { post(std::move(done)); };
    if (Worker* worker = rt().worker) return worker->add(std::move(work), std::move(handBack), lane);
    attempt(work);
    handBack();
}
