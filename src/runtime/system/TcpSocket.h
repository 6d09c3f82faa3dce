#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "runtime/base/Bytes.h"
#include "runtime/base/EventLoop.h"

struct Endpoint {
    std::string address;  // empty when unknown
    uint16_t port = 0;
};

// One TCP connection. Events come on later turns of the loop; the last data comes before `closed`; exactly
// one of `closed` and `error` ends it; an own close() raises neither, and no event follows it. A handler may
// close, reconnect or destroy its socket. It has no time-out: the owner watches the silence.
struct TcpSocket {
    struct Events {
        Task connected;
        std::function<void(Span)> data;  // at most 256 KiB a turn
        Task closed;
        std::function<void(std::string)> error;
    };
    virtual ~TcpSocket() = default;
    virtual void connect(std::string host, uint16_t port, Events events) = 0;
    virtual bool write(Span bytes) = 0;  // only gathers; false when not connected
    virtual void flush() = 0;            // sends all in order; more than 8 MiB unsent is an error
    virtual void close() = 0;
    virtual bool connected() const = 0;
    virtual Endpoint local() const = 0;
    virtual Endpoint remote() const = 0;
};

struct Network {
    virtual ~Network() = default;
    virtual std::unique_ptr<TcpSocket> socket() = 0;
};
