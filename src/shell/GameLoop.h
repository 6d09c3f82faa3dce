#pragma once
#include "runtime/base/EventLoop.h"

// Sends the client's reports, slowly and never during a battle.
class GameLoop {
public:
    GameLoop(Task execNext, Task execEngineLog)  // the oldest report; the oldest line of the developer's log
        : _execNext(std::move(execNext)), _execEngineLog(std::move(execEngineLog)) {}
    void mainLoop();  // once a frame

private:
    Task _execNext, _execEngineLog;
    uint32_t timerServerLogProcesser = 0;  // frames since the last report
};
