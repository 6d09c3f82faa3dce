#pragma once
#include "peers/hall/Line.h"
#include "runtime/base/EventLoop.h"

namespace hall {

// Puts a server on a port of this machine's loopback.
class Port {
public:
    Port(EventLoop& loop, Server& server, uint16_t number);  // 0: any free one
    ~Port();

    uint16_t number() const;

private:
    struct Inside;
    void accept();

    EventLoop& _loop;
    Server& _server;
    const std::unique_ptr<Inside> _inside;
    const TimerId _timer;
};

}  // namespace hall
