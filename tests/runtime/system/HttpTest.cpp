/*
 * Runs the HTTP client on a real event loop against a small server on another thread, over the
 * loopback interface. The server sends fixed raw responses, so it can also cut a body short or
 * leave out a header. All requests are started before the loop runs. Each callback checks its
 * answer and lowers a common count, and the last one ends the loop.
 */
#include "runtime/system/Http.h"

#include <gtest/gtest.h>
#include <sys/socket.h>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <map>
#include <thread>

#include "runtime/system/Sockets.h"

using asio::ip::tcp;

namespace {

// A server that always sends the same text for an address, and handles one connection at a time.
class Server {
public:
    // The thread starts in the body, when the acceptor and the other members that serve() uses
    // have been built.
    explicit Server(std::map<std::string, std::string> pages) : _pages(std::move(pages)) {
        _thread = std::thread([this] { serve(); });
    }
    ~Server() {
        // Makes a blocked accept() fail, which is how serve() ends. The join must follow before
        // the members are destroyed.
        shutdown(_acceptor.native_handle(), SHUT_RDWR);
        _thread.join();
    }
    std::string address() const {
        return "http://127.0.0.1:" + std::to_string(_acceptor.local_endpoint().port());
    }

private:
    void serve() {
        asio::error_code error;
        for (;;) {
            tcp::socket peer(_io);
            if (_acceptor.accept(peer, error)) return;
            std::string request;
            // `head` is the length up to and including the blank line. The buffer may already hold
            // part of the body after it.
            const size_t head = asio::read_until(peer, asio::dynamic_buffer(request), "\r\n\r\n", error);
            if (error) continue;  // a cancelled request closes the connection
            // Cuts "GET /page HTTP/1.1" down to "GET /page". The key for _pages begins after the
            // four characters of "GET ".
            const std::string path = request.substr(0, request.find(" HTTP"));
            // Sends the fields of a POST request back.
            if (path.starts_with("POST")) {
                // Both posted bodies finish with "end", which tells the server where to stop
                // reading.
                const size_t end = asio::read_until(peer, asio::dynamic_buffer(request), "end", error);
                const std::string form = request.substr(head, end - head);
                // The response has no length, so its body ends when the peer goes out of scope and
                // the connection closes.
                asio::write(peer, asio::buffer("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + form), error);
            } else {
                asio::write(peer, asio::buffer("HTTP/1.1 " + _pages[path.substr(4)]), error);
            }
        }
    }
    std::map<std::string, std::string> _pages;
    asio::io_context _io;
    // Port 0 lets the system choose a free port, which address() then reads back.
    tcp::acceptor _acceptor{_io, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
    std::thread _thread;
};

TEST(Http, AnswersOnceWithTheBodyOrAnError) {
    // Keeps a proxy set in the environment from being used for the local server.
    setenv("no_proxy", "127.0.0.1", 1);
    const Server server({
        {"/page", "200 OK\r\nConnection: close\r\nContent-Length: 4\r\n\r\npage"},
        {"/moved", "302 Found\r\nConnection: close\r\nLocation: /page\r\nContent-Length: 4\r\n\r\ngone"},
        {"/circle", "302 Found\r\nConnection: close\r\nLocation: /circle\r\nContent-Length: 0\r\n\r\n"},
        {"/file",
         "302 Found\r\nConnection: close\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n"},
        {"/same", "304 Not Modified\r\nConnection: close\r\n\r\n"},
        {"/nowhere", "302 Found\r\nConnection: close\r\nContent-Length: 0\r\n\r\n"},
        {"/missing", "404 Not Found\r\nConnection: close\r\nContent-Length: 2\r\n\r\nno"},
        {"/cut", "200 OK\r\nConnection: close\r\nContent-Length: 9\r\n\r\nhalf"},
    });
    struct Case {
        std::string url;
        int status;
        bool ok;
        std::string body;
    };
    // Status 0 means that no HTTP response arrived. A redirect is followed to a page, but one that
    // goes in a circle, leads to a file or names no target leaves the 302 as a failure. The page
    // /cut promises 9 bytes and sends 4, so it is not ok despite its status 200, though its
    // partial body is kept.
    const Case cases[] = {
        {server.address() + "/page", 200, true, "page"},
        {server.address() + "/moved", 200, true, "page"},
        {server.address() + "/circle", 302, false, ""},
        {server.address() + "/file", 302, false, ""},
        {server.address() + "/same", 304, false, ""},
        {server.address() + "/nowhere", 302, false, ""},
        {server.address() + "/missing", 404, false, "no"},
        {server.address() + "/cut", 200, false, "half"},
        {"http://127.0.0.1:1/nobody", 0, false, ""},
        {"file:///etc/passwd", 0, false, ""},
        {"", 0, false, ""},
    };

    SystemClock clock;
    Sockets sockets(clock);
    EventLoop loop(clock, sockets);
    const auto http = openHttp(loop);
    // The two extra answers are those of the posts. The cancelled request is not counted, as it
    // must not call back.
    size_t waiting = std::size(cases) + 2;
    const auto answered = [&] {
        // Quits from a timer, so the last callback has returned before the loop ends.
        if (--waiting == 0) loop.after(1, [&] { loop.quit(0); });
    };
    for (const Case& asked : cases) {
        http->get(asked.url, [&](const HttpAnswer& answer) {
            EXPECT_EQ(answer.status, asked.status) << asked.url;
            EXPECT_EQ(answer.ok(), asked.ok) << asked.url << ": " << answer.error;
            EXPECT_EQ(view(answer.body), asked.body) << asked.url;
            answered();
        });
    }
    // A space becomes %20, and ä its two UTF-8 bytes, %C3%A4. The & and = inside a value are
    // encoded too, so they cannot be taken for the separators. postBody() below sends its text
    // unchanged.
    http->post(server.address(), {{"a b", "ä&="}, {"last", "end"}}, [&](const HttpAnswer& answer) {
        EXPECT_EQ(view(answer.body), "a%20b=%C3%A4%26%3D&last=end");
        answered();
    });
    http->postBody(server.address(), "MI+/ =last=end", [&](const HttpAnswer& answer) {
        EXPECT_EQ(view(answer.body), "MI+/ =last=end");
        answered();
    });
    http->cancel(http->get(server.address() + "/page",
                           [](const auto&) { ADD_FAILURE() << "a cancelled request must not call back"; }));
    // Even requests that fail at once, such as the one for an empty address, must not call back
    // before the loop runs.
    EXPECT_EQ(waiting, std::size(cases) + 2);
    loop.run();
}

}  // namespace
