#pragma once
#include <array>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "runtime/base/EventLoop.h"

// Threads for what would hold up a frame. Files are unpacked one after the other. Pictures have a lane of
// their own, where several are decoded at once and no file waits behind them.
class Worker {
public:
    enum Lane { Files, Pictures };

    ~Worker();  // waits for the running jobs and forgets the others
    // Within a lane, `then` is called in the order of adding, on one of the threads. It must be short.
    void add(Task work, Task then = {}, Lane lane = Files);

private:
    struct Job {
        Task work, then;
        bool finished = false;
    };
    struct Line {
        std::deque<Job> jobs;
        size_t taken = 0;  // so many at the front are running or finished
        std::condition_variable more;
        std::vector<std::thread> threads;
    };
    void serve(Line& line);

    std::mutex _mutex;
    std::array<Line, 2> _lines;
    bool _ending = false;
};

// Runs `work` on the runtime's worker, or here where there is none, and then `done` on a later turn of the
// loop, also when `work` has failed. What `done` holds never leaves the loop's thread.
void workLater(Task work, Task done, Worker::Lane lane = Worker::Files);
