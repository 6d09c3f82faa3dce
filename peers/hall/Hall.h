#pragma once
#include "peers/hall/HallLine.h"
#include "runtime/base/EventLoop.h"

// A small game hall on this machine, for tests and for playing alone.
class Hall {
public:
    Hall(EventLoop& loop, uint16_t port, HallLine::Answer answer, Task greeted = {});  // port 0: any free one
    ~Hall();

    uint16_t port() const;
    bool silent = false;  // as if the line were cut: nothing more is read

private:
    struct Inside;
    void accept();

    EventLoop& _loop;
    const HallLine::Answer _answer;
    const Task _greeted;
    const std::unique_ptr<Inside> _inside;
    const TimerId _timer;
};
