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

// One TCP connection. Events come on later turns of the loop, with all data before `closed`. Exactly one of
// `closed` and `error` ends the connection; after the owner's close() there is neither, nor any other event.
// Handlers may close, reconnect or destroy their socket. There is no timeout: the owner must watch for
// silence.
struct TcpSocket {
    struct Events {
        Task connected;
        std::function<void(Span)> data;  // receives at most 256 KiB per turn of the loop
        Task closed;
        std::function<void(std::string)> error;
    };
    virtual ~TcpSocket() = default;
    virtual void connect(std::string host, uint16_t port, Events events) = 0;
    virtual bool write(Span bytes) = 0;  // only buffers the data; false if not connected
    virtual void flush() = 0;            // sends the buffer; more than 8 MiB unsent is an error
    virtual void close() = 0;
    virtual bool connected() const = 0;
    virtual Endpoint local() const = 0;
    virtual Endpoint remote() const = 0;
};

struct Network {
    virtual ~Network() = default;
    virtual std::unique_ptr<TcpSocket> socket() = 0;
};
