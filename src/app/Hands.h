#pragma once
#include <deque>
#include <string>

#include "runtime/base/EventLoop.h"
#include "runtime/system/SystemRuntime.h"

// Plays the program by what it reads on the standard input, a line at a time:
//
//     await SIGN      until a view of that name or a text that says so is on the screen
//     press SIGN      like a finger
//     picture FILE    saves what the window shows
//
// Each is answered by itself once it is done. The end of the input ends the program.
class Hands {
public:
    explicit Hands(SystemRuntime& system);

private:
    void frame();
    void read();
    bool obey(const std::string& word, const std::string& rest);

    SystemRuntime& _system;
    std::string _input;
    Subscription _frames;
};
