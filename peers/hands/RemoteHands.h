#pragma once
#include "peers/hands/Hands.h"
#include "runtime/base/EventLoop.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/Single.h"

// Controls the program by lines from the standard input: the orders of Hands::execute(), and "picture FILE".
// Each line is printed when it is done. The end of the input ends the program.
class RemoteHands : public Single<RemoteHands> {
public:
    explicit RemoteHands(SystemRuntime& system);
    static void take(SystemRuntime& system) { create(system); }  // for Launch::play

private:
    void frame();
    void read();
    void execute(const std::string& line);

    SystemRuntime& _system;
    Hands _hands;
    std::string _input;
    Subscription _frames;
};
