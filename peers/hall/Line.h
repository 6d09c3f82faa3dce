#pragma once
#include "peers/hall/HallLine.h"

namespace hall {

class Line;

// What listens at a port: the hall, the battle server. It knows no socket, so tests run the same code.
struct Server {
    virtual ~Server() = default;
    virtual void opened(const Ref<Line>&) {}  // the client has answered the greeting
    virtual void received(const Ref<Line>& line, const Ref<XMO_Interface>& message) = 0;
    virtual void closed(const Ref<Line>&) {}  // by either end; never inside a call of the server's own

    // For tests: gives what goes out in place of a message, or null to leave it as it is.
    std::function<Ref<XMO_Interface>(const XMO_Interface&)> distort;
};

// A client's line to a server. Whoever likes may keep it; once it is closed, nothing more is sent.
class Line : public std::enable_shared_from_this<Line> {
public:
    // What carries the bytes. After `close` it lets what was sent arrive, and calls ended() on a later turn.
    struct Carrier {
        std::function<void(Span)> send;
        std::function<void()> close;
    };
    Line(Server& server, Carrier carrier);  // greets at once

    void send(const XMO_Interface& message);
    void hangUp();
    bool closed() const { return _closed; }

    // For the carrier.
    void arrived(Span bytes);
    void ended();
    bool cut = false;  // as if the cable were: nothing passes, not even a ping, and nobody is told

private:
    Server& _server;
    const Carrier _carrier;
    bool _opened = false, _closed = false;
    HallLine _coder;
};

}  // namespace hall
