#pragma once
#include "peers/hall/ClientConnection.h"
#include "runtime/base/EventLoop.h"

namespace hall {

struct Acceptor;

// Runs a server on a loopback port.
class Port {
public:
    Port(EventLoop& loop, Server& server, uint16_t number);  // 0 selects any free port
    ~Port();

    uint16_t number() const;

private:
    void accept();

    EventLoop& _loop;
    Server& _server;
    const std::unique_ptr<Acceptor> _inside;
    const TimerId _timer;
};

// Answers HTTP requests on a loopback port. If `answer` returns nothing, the reply is 404.
class WebPort {
public:
    using Answer =
        std::function<std::optional<std::string>(const std::string& path, const std::string& body)>;

    WebPort(EventLoop& loop, Answer answer);  // on any free port
    ~WebPort();

    std::string address() const;  // "http://127.0.0.1:PORT"

private:
    void accept();

    EventLoop& _loop;
    const Answer _answer;
    const std::unique_ptr<Acceptor> _inside;
    const TimerId _timer;
};

}  // namespace hall
