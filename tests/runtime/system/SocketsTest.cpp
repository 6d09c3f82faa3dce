/*
 * Runs the TCP client on a real event loop against a blocking server on another thread. The
 * handlers made by noting() append to one string, so a test can compare the events and their
 * order. Those for a close and an error also quit the loop, which ends run(). Where a test must
 * know that the server has finished, it joins the server's thread.
 */
#include "runtime/system/Sockets.h"

#include <gtest/gtest.h>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/write.hpp>
#include <thread>

#include "runtime/base/Error.h"

using asio::ip::tcp;

namespace {

// The system's clock, which can jump ahead as after a laptop's sleep.
struct LeapingClock : SystemClock {
    // A test adds to this to let time pass at a stroke.
    int64_t slept = 0;
    int64_t ms() const override { return SystemClock::ms() + slept; }
};

// A client on a real event loop, and a server on another thread, connected over the loopback interface.
struct SocketsTest : testing::Test {
    // The order matters: the sockets are given the clock, and the loop is given both.
    LeapingClock clock;
    Sockets sockets{clock};
    EventLoop loop{clock, sockets};
    const std::unique_ptr<Network> network = sockets.network(loop);
    const std::unique_ptr<TcpSocket> socket = network->socket();
    asio::io_context io;
    tcp::acceptor acceptor{io, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
    std::thread server;
    std::string events;

    ~SocketsTest() override {
        socket->close();
        // There is nothing to wait for if the test started no server or has already joined it.
        if (!server.joinable()) return;
        // Connects, so that accept() ends if the client has never connected.
        asio::error_code ignored;
        // If accept() has already returned, this connection merely waits in the queue and does no
        // harm.
        tcp::socket(io).connect(acceptor.local_endpoint(ignored), ignored);
        server.join();
    }

    void serve(std::function<void(tcp::socket&)> answer) {
        server = std::thread([this, answer] {
            try {
                // The peer is closed at the end of this block, so the client is told of the close
                // once `answer` has returned.
                tcp::socket peer = acceptor.accept();
                answer(peer);
            } catch (const std::exception&) {
                // The client has disconnected. This is no error, since tests check only the client's events.
            }
        });
    }
    uint16_t port() const { return acceptor.local_endpoint().port(); }
    TcpSocket::Events noting(Task connected = [] {}) {
        return {[this, connected] {
                    events += "connected ";
                    connected();
                },
                [this](Span bytes) { events += view(bytes); },
                [this] {
                    events += " closed";
                    loop.quit(0);
                },
                [this](const std::string&) {
                    events += " error";
                    loop.quit(0);
                }};
    }
};

TEST_F(SocketsTest, TellTheLastDataBeforeTheClose) {
    serve([](tcp::socket& peer) {
        char greeting[5];
        asio::read(peer, asio::buffer(greeting));
        // Returns the five bytes of "he" and "llo", which shows that both writes arrived in order.
        asio::write(peer, asio::buffer(greeting));
        asio::write(peer, asio::buffer(std::string(1 << 20, '.')));
    });
    socket->connect("localhost", port(), noting([this] {
                        EXPECT_EQ(socket->remote().port, port());
                        EXPECT_EQ(socket->local().address, "127.0.0.1");
                        socket->write(span("he"));
                        socket->write(span("llo"));
                        socket->flush();
                        throw Error("an error in one event does not stop the next");
                    }));
    // connect() returns before the connection is made, and the handler above runs inside
    // loop.run().
    EXPECT_FALSE(socket->connected());
    loop.run();
    // EXPECT_TRUE with a short excerpt keeps a failure from printing the whole mebibyte.
    EXPECT_TRUE(events == "connected hello" + std::string(1 << 20, '.') + " closed") << events.substr(0, 99);
    EXPECT_FALSE(socket->connected());
}

TEST_F(SocketsTest, TellNothingAfterAnOwnClose) {
    serve([](tcp::socket& peer) { asio::write(peer, asio::buffer(std::string("data"))); });
    auto handlers = noting();
    handlers.data = [this](Span) {
        // From here on, neither more data nor the server's close may be reported. The string would
        // then contain more than "closing".
        socket->close();
        events += "closing";
        server.join();  // waits until the server has closed the connection
        // No other handler will end the loop after an own close. The timer also leaves a turn in
        // which a wrong event would show.
        loop.after(1, [this] { loop.quit(0); });
    };
    socket->connect("127.0.0.1", port(), handlers);
    loop.run();
    EXPECT_EQ(events, "connected closing");
}

TEST_F(SocketsTest, TellWhatCameDuringALongSleepBeforeAnyTimer) {
    serve([](tcp::socket& peer) { asio::write(peer, asio::buffer(std::string("data"))); });
    socket->connect("127.0.0.1", port(), noting([this] {
                        // Due in 90 s, and the clock leaps by 100 s below. When this handler
                        // returns, the timer and the received data are therefore both waiting, and
                        // the data must come first.
                        loop.after(90'000, [this] { events += " timer"; });
                        server.join();  // waits until the server has sent everything
                        clock.slept += 100'000;
                    }));
    loop.run();
    // These 14 characters are "connected " and "data". What follows is left open.
    EXPECT_EQ(events.substr(0, 14), "connected data");
}

TEST_F(SocketsTest, TellOfARefusedConnection) {
    // Read before the acceptor closes, so that the port is one where nobody listens any more.
    const uint16_t nobody = port();
    acceptor.close();
    socket->connect("127.0.0.1", nobody, noting());
    EXPECT_EQ(events, "");
    loop.run();
    EXPECT_EQ(events, " error");
}

TEST_F(SocketsTest, GiveUpOnAPeerThatTakesNothing) {
    std::mutex reading;
    std::unique_lock hold(reading);
    // Keeps the connection open without reading from it, until the test releases the mutex.
    serve([&](tcp::socket&) { const std::lock_guard wait(reading); });
    socket->connect("127.0.0.1", port(), noting([this] {
                        loop.every(1, [this] {
                            // Adds 1 MiB every millisecond. The buffers of the system fill up, and
                            // the rest waits in the client until it reports an error, which ends
                            // the loop.
                            socket->write(Bytes(1 << 20));
                            socket->flush();
                        });
                    }));
    loop.run();
    // Must come before the join, because the server's thread is waiting for this mutex.
    hold.unlock();
    server.join();
    EXPECT_EQ(events, "connected  error");
}

}  // namespace
