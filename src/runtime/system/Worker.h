#pragma once
#include <array>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "runtime/base/EventLoop.h"

// Threads for work that would delay a frame. There are two queues ("lanes"): files are unpacked one after the
// other, while several pictures are decoded at once.
class Worker {
public:
    enum Lane { Files, Pictures };

    ~Worker();  // waits for the running jobs and drops the others
    // Runs `work` on one of the threads. Afterwards, one of the threads calls `then`; within a lane, this
    // happens in the order in which the jobs were added. `then` must be short, since it blocks both lanes.
    void add(Task work, Task then = {}, Lane lane = Files);

private:
    struct Job {
        Task work, then;
        bool finished = false;
    };
    struct Queue {
        std::deque<Job> jobs;
        size_t taken = 0;  // number of jobs at the front that are running or finished
        std::condition_variable more;
        std::vector<std::thread> threads;
    };
    void serve(Queue& queue);

    std::mutex _mutex;
    std::array<Queue, 2> _queues;
    bool _ending = false;
};

// Runs `work` on the runtime's worker, or on this thread if there is none, and then `done` on a later turn of
// the loop, even if `work` has failed. `done` is called and destroyed on the loop's thread only.
void runInBackground(Task work, Task done, Worker::Lane lane = Worker::Files);
