/*
 * Connects loopback sockets to the program's event loop. A timer polls each port's asio context,
 * so the socket handlers run inside the loop and stop when the timer is cancelled. Port passes the
 * bytes of each client to a ClientConnection and writes what that sends back, while WebPort
 * collects one HTTP request per connection and writes one answer. Nothing keeps a list of the
 * connections: the handler of each pending operation holds a shared pointer to its object, which
 * disappears when no operation is left.
 */
#include "peers/hall/Port.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>

#include "runtime/base/Strings.h"

using asio::ip::tcp;

namespace hall {

// The context is declared before the acceptor because the acceptor is built on it and must be
// destroyed first.
struct Acceptor {
    asio::io_context io;
    tcp::acceptor acceptor;
    explicit Acceptor(uint16_t port) : acceptor(io, {asio::ip::address_v4::loopback(), port}) {}
};

namespace {

// The connection of one client. It exists until the client disconnects.
class Client : public std::enable_shared_from_this<Client> {
public:
    explicit Client(tcp::socket socket) : _socket(std::move(socket)) {
        _socket.set_option(tcp::no_delay(true), _ignored);
    }

    void start(Server& server) {
        // Both callbacks hold weak pointers, because the client owns the connection that stores
        // them. Shared pointers would form a cycle that keeps both alive after the client has
        // disconnected.
        const auto send = [self = weak_from_this()](Span bytes) {
            if (const auto client = self.lock()) client->write(bytes, false);
        };
        const auto close = [self = weak_from_this()] {
            if (const auto client = self.lock()) client->write({}, true);
        };
        _connection = make<ClientConnection>(server, ClientConnection::Carrier{send, close});
        read();
    }

private:
    void read() {
        _socket.async_read_some(asio::buffer(_in), [client = shared_from_this()](auto error, size_t size) {
            // No new read is started after an error, which includes the other side closing the
            // connection.
            if (error) return client->_connection->ended();
            // The bytes are copied because the next read, started before they are handled, uses
            // the same buffer.
            const Bytes arrived(client->_in.begin(), client->_in.begin() + size);
            client->read();  // called first, so that an exception in a handler doesn't end the connection
            client->_connection->arrived(arrived);
        });
    }
    // Only one write runs at a time. Its bytes stay untouched in `_sending`, and whatever arrives
    // meanwhile gathers in `_out` until the handler calls this method again.
    void write(Span bytes, bool last) {
        _out.insert(_out.end(), bytes.begin(), bytes.end());
        _closing |= last;
        if (!_sending.empty()) return;
        if (_out.empty()) {
            // Both buffers are empty here, so everything queued before the request to close has
            // been sent.
            if (_closing) _socket.shutdown(tcp::socket::shutdown_both, _ignored);
            return;
        }
        _sending.swap(_out);
        asio::async_write(_socket, asio::buffer(_sending), [client = shared_from_this()](auto error, size_t) {
            client->_sending.clear();
            if (!error) client->write({}, false);
        });
    }

    tcp::socket _socket;
    asio::error_code _ignored;
    Bytes _out, _sending;
    bool _closing = false;
    Ref<ClientConnection> _connection;
    std::array<uint8_t, 65536> _in;
};

// One request and its answer.
class HttpRequest : public std::enable_shared_from_this<HttpRequest> {
public:
    HttpRequest(tcp::socket socket, const WebPort::Answer& answer)
        : _socket(std::move(socket)), _answer(answer) {}

    void read() {
        _socket.async_read_some(asio::buffer(_in), [request = shared_from_this()](auto error, size_t size) {
            if (error) return;
            request->_text.append(request->_in.data(), size);
            if (!request->reply()) request->read();
        });
    }

private:
    // Returns false, with nothing changed, as long as the request is incomplete. The caller then
    // reads more and tries again.
    bool reply() {
        constexpr std::string_view Length = "content-length:";
        const size_t headEnd = _text.find("\r\n\r\n");
        if (headEnd == _text.npos) return false;
        // Header names may be written in any case, so they are searched in lower case, while the
        // body keeps its original bytes.
        const std::string head = lowerCase(_text.substr(0, headEnd)), body = _text.substr(headEnd + 4);
        const size_t length = head.find(Length);
        // With "Content-Length: 5" and 3 bytes of body so far, the method waits for more. Without
        // the header, the body is whatever has arrived.
        if (length != head.npos && body.size() < std::strtoul(&head[length + Length.size()], nullptr, 10))
            return false;
        // In "GET /a HTTP/1.1" the path starts at 4 and the next space is at 6, which gives "/a".
        const size_t path = _text.find(' ') + 1;
        const auto page = _answer(_text.substr(path, _text.find(' ', path) - path), body);
        // The answer replaces the request in the member because the text must exist until the
        // write ends. The request is then destroyed, which closes the socket.
        _text = std::string("HTTP/1.1 ") + (page ? "200 OK" : "404 Not Found") +
                "\r\nConnection: close\r\nContent-Length: " + std::to_string(page.value_or("").size()) +
                "\r\n\r\n" + page.value_or("");
        asio::async_write(_socket, asio::buffer(_text), [request = shared_from_this()](auto, size_t) {});
        return true;
    }

    tcp::socket _socket;
    // This refers to the WebPort's own function. It is called only from handlers, which run only
    // while that port polls.
    const WebPort::Answer& _answer;
    std::string _text;
    std::array<char, 4096> _in;
};

}  // namespace

Port::Port(EventLoop& loop, Server& server, uint16_t number)
    : _loop(loop),
      _server(server),
      _inside(std::make_unique<Acceptor>(number)),
      _timer(loop.every(2, [this] { _inside->io.poll(); })) {
    accept();
}

// The timer's function uses `this`, so it must not run after the port is gone.
Port::~Port() { _loop.cancel(_timer); }

// The socket is asked because the system chooses the number if 0 was requested.
uint16_t Port::number() const { return _inside->acceptor.local_endpoint().port(); }

// Each accepted client starts the wait for the next one. The client isn't stored here, since the
// read begun by start() keeps it alive.
void Port::accept() {
    _inside->acceptor.async_accept([this](auto error, tcp::socket socket) {
        if (error) return;
        make<Client>(std::move(socket))->start(_server);
        accept();
    });
}

WebPort::WebPort(EventLoop& loop, Answer answer)
    : _loop(loop),
      _answer(std::move(answer)),
      _inside(std::make_unique<Acceptor>(0)),
      _timer(loop.every(20, [this] { _inside->io.poll(); })) {
    accept();
}

WebPort::~WebPort() { _loop.cancel(_timer); }

std::string WebPort::address() const {
    return "http://127.0.0.1:" + std::to_string(_inside->acceptor.local_endpoint().port());
}

void WebPort::accept() {
    _inside->acceptor.async_accept([this](auto error, tcp::socket socket) {
        if (error) return;
        make<HttpRequest>(std::move(socket), _answer)->read();
        accept();
    });
}

}  // namespace hall
