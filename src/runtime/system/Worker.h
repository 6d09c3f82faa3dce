#pragma once
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "runtime/base/EventLoop.h"

// A thread for what would hold up a frame, such as decoding. Jobs run one after the other in the order of
// adding; they hand back what they have made through the loop's `post`.
class Worker {
public:
    ~Worker();  // waits for the running job and forgets the others
    void add(Task job);

private:
    void work();
    std::mutex _mutex;
    std::condition_variable _more;
    std::deque<Task> _jobs;
    bool _ending = false;
    std::thread _thread;
};

// Runs `work` on the runtime's worker, or here where there is none, and then `done` on a later turn of the
// loop, also when `work` has failed. What `done` holds never leaves the loop's thread.
void workLater(Task work, Task done);
