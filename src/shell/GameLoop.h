#pragma once
#include "runtime/base/EventLoop.h"

// Sends the client's queued reports and log lines, but never during a battle.
class GameLoop {
public:
    // `execNext` sends the oldest report, and `execEngineLog` the oldest line of the developer log.
    GameLoop(Task execNext, Task execEngineLog)
        : _execNext(std::move(execNext)), _execEngineLog(std::move(execEngineLog)) {}
    void mainLoop();  // call once per frame

private:
    Task _execNext, _execEngineLog;
    uint32_t timerServerLogProcesser = 0;  // frames since the last report
};
