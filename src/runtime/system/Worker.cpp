#include "runtime/system/Worker.h"

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

Worker::~Worker() {
    {
        const std::lock_guard lock(_mutex);
        _ending = true;
        _jobs.clear();
    }
    _more.notify_one();
    if (_thread.joinable()) _thread.join();
}

void Worker::add(Task job) {
    {
        const std::lock_guard lock(_mutex);
        if (!_thread.joinable()) _thread = std::thread([this] { work(); });
        _jobs.push_back(std::move(job));
    }
    _more.notify_one();
}

void Worker::work() {
    for (;;) {
        Task job;
        {
            std::unique_lock lock(_mutex);
            _more.wait(lock, [this] { return _ending || !_jobs.empty(); });
            if (_ending) return;
            job = std::move(_jobs.front());
            _jobs.pop_front();
        }
        try {
            job();
        } catch (...) {
            logLines("[Worker] " + describe(std::current_exception()));
        }
    }
}

void workLater(Task work, Task done) {
    Task job = [work = std::move(work), done = std::move(done), post = rt().loop.poster()]() mutable {
        try {
            work();
        } catch (...) {
            logLines("[Worker] " + describe(std::current_exception()));
        }
        post(std::move(done));
    };
    if (Worker* worker = rt().worker) {
        worker->add(std::move(job));
    } else {
        job();
    }
}
