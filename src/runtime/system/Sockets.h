#pragma once
#include "runtime/system/TcpSocket.h"

// The system's sockets. The event loop calls waitUntil() when it has nothing to do, and the sockets are
// served during this wait.
class Sockets : public Waiter {
public:
    explicit Sockets(const Clock& clock);
    ~Sockets() override;
    void waitUntil(int64_t ms) override;
    void wake() override;
    std::unique_ptr<Network> network(EventLoop& loop);

private:
    struct Inside;
    const Clock& _clock;
    std::unique_ptr<Inside> _inside;
};
