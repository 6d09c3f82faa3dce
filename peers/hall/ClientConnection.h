#pragma once
#include "peers/hall/ServerProtocol.h"

namespace hall {

class ClientConnection;

// Base class of the hall and the battle server. It uses no sockets, so tests need no network.
struct Server {
    virtual ~Server() = default;
    virtual void opened(const Ref<ClientConnection>&) {}  // called when the client has answered the greeting
    virtual void received(const Ref<ClientConnection>& connection, const Ref<XMO_Interface>& message) = 0;
    // Called after either end has closed the connection, always in a later turn of the event loop.
    virtual void closed(const Ref<ClientConnection>&) {}

    // For tests: returns a replacement for an outgoing message, or null to send it unchanged.
    std::function<Ref<XMO_Interface>(const XMO_Interface&)> distort;
};

// A client's connection to a server. It may be kept after it is closed, but sends nothing then.
class ClientConnection : public std::enable_shared_from_this<ClientConnection> {
public:
    // The network code that transports the data. After `close` it still delivers what was sent, and calls
    // ended() in a later turn of the event loop.
    struct Carrier {
        std::function<void(Span)> send;
        std::function<void()> close;
    };
    ClientConnection(Server& server, Carrier carrier);  // sends the greeting at once

    void send(const XMO_Interface& message);
    void hangUp();
    bool closed() const { return _closed; }

    // Called by the network code when data has arrived, and when the connection has ended.
    void arrived(Span bytes);
    void ended();
    // Simulates a broken network: nothing passes, not even a ping, and neither end is notified.
    bool cut = false;

private:
    Server& _server;
    const Carrier _carrier;
    bool _opened = false, _closed = false;
    ServerProtocol _protocol;
};

}  // namespace hall
