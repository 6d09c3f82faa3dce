#pragma once
#include "runtime/base/EventLoop.h"

// Sends the client's queued reports and log lines, but never during a battle.
class GameLoop {
public:
    // The functions send the oldest report and the oldest line of the developer log.
    GameLoop(Task execNext, Task execEngineLog)
        : _execNext(std::move(execNext)), _execEngineLog(std::move(execEngineLog)) {}
    void mainLoop();  // once a frame

private:
    Task _execNext, _execEngineLog;
    uint32_t timerServerLogProcesser = 0;  // frames since the last report
};
