#pragma once
#include "peers/hands/Hands.h"
#include "runtime/base/EventLoop.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/Single.h"

// Controls the program by lines from the standard input: the commands of Hands::execute(), and "picture
// FILE", which saves a screenshot. Each line is printed when it is done. The program exits at the end of the
// input.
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
