#include "runtime/system/Sockets.h"

#include <asio/connect.hpp>
#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/post.hpp>
#include <thread>

#include "runtime/base/Ref.h"

using asio::ip::tcp;
using ErrorCode = asio::error_code;

namespace {

constexpr size_t MaxReadBytes = 256 << 10;
constexpr size_t MaxUnsentBytes = 8 << 20;

// One connection, from connect() to its end. Events are posted to the event loop, which also catches
// exceptions from their handlers.
class Link : public std::enable_shared_from_this<Link> {
public:
    Link(EventLoop& loop, asio::io_context& io, TcpSocket::Events events)
        : _loop(loop), _socket(io), _events(std::move(events)) {}

    void connect(const std::string& host, uint16_t port) {
        ErrorCode error;
        const auto address = asio::ip::make_address(host, error);
        if (!error) return connect({tcp::endpoint(address, port)});
        // Detached, since a name server may stay silent for very long: nothing waits for this thread, not
        // even the program's end.
        std::thread([post = _loop.poster(), link = weak_from_this(), host, port] {
            ErrorCode error;
            asio::io_context io;
            std::vector<tcp::endpoint> found;
            for (const auto& entry : tcp::resolver(io).resolve(host, std::to_string(port), error)) {
                found.push_back(entry.endpoint());
            }
            post([link, found, error] {
                const auto present = link.lock();
                if (!present || present->_over) return;
                error ? present->tellEnd(error.message()) : present->connect(found);
            });
        }).detach();
    }

    void write(Span bytes) {
        if (!_failure.empty()) return;
        if (_out.size() + bytes.size() > MaxUnsentBytes) return breakOff("too much unsent");
        _out.insert(_out.end(), bytes.begin(), bytes.end());
    }

    void flush() {
        _flushed = _out.size();
        if (!_blocked) send();
    }

    void end() {
        ErrorCode ignored;
        _over = true;
        _connected = false;
        _socket.close(ignored);
    }

    bool connected() const { return _connected; }
    Endpoint endpoint(bool remote) const {
        ErrorCode error;
        const auto end = remote ? _socket.remote_endpoint(error) : _socket.local_endpoint(error);
        return error || !_connected ? Endpoint{} : Endpoint{end.address().to_string(), end.port()};
    }

private:
    template <class Event>
    void tell(Event event) {
        _loop.post([link = shared_from_this(), event = std::move(event)] {
            if (!link->_over) event(*link);
        });
    }

    void tellEnd(const std::string& error) {
        tell([error](Link& link) {
            link.end();
            error.empty() ? link._events.closed() : link._events.error(error);
        });
    }

    void connect(const std::vector<tcp::endpoint>& found) {
        asio::async_connect(_socket, found, [link = shared_from_this()](const ErrorCode& error, const auto&) {
            if (link->_over) return;
            if (error) return link->tellEnd(error.message());
            ErrorCode ignored;
            link->_socket.set_option(tcp::no_delay(true), ignored);
            link->_socket.non_blocking(true, ignored);
            link->tell([](Link& l) {
                l._connected = true;
                l._events.connected();
            });
            link->tell([](Link& l) { l.read(); });
        });
    }

    // Reads a piece of data. The next one is read only after this one was handled, so that a flood of data
    // doesn't block the loop.
    void read() {
        _in.resize(MaxReadBytes);
        _socket.async_read_some(
            asio::buffer(_in), [link = shared_from_this()](const ErrorCode& error, size_t size) {
                if (link->_over) return;
                if (error) return link->tellEnd(error == asio::error::eof ? link->_failure : error.message());
                link->tell([size](Link& l) { l._events.data(Span(l._in).first(size)); });
                link->tell([](Link& l) { l.read(); });
            });
    }

    void send() {
        ErrorCode error;
        size_t sent = 0;
        while (sent < _flushed && !error) {
            sent += _socket.write_some(asio::buffer(_out.data() + sent, _flushed - sent), error);
        }
        _out.erase(_out.begin(), _out.begin() + static_cast<ptrdiff_t>(sent));
        _flushed -= sent;
        if (error == asio::error::would_block) {
            _blocked = true;
            _socket.async_wait(tcp::socket::wait_write, [link = shared_from_this()](const ErrorCode&) {
                link->_blocked = false;
                if (!link->_over) link->send();
            });
        } else if (error) {
            breakOff(error.message());
        }
    }

    // Ends the connection because of an error. Data that has already arrived is still delivered before the
    // error is reported.
    void breakOff(const std::string& error) {
        ErrorCode ignored;
        if (_failure.empty()) _failure = error;
        _out.clear();
        _flushed = 0;
        _socket.shutdown(tcp::socket::shutdown_receive, ignored);
    }

    EventLoop& _loop;
    tcp::socket _socket;
    TcpSocket::Events _events;
    Bytes _in, _out;
    size_t _flushed = 0;  // number of bytes in _out that flush() has released for sending
    bool _connected = false, _over = false;
    bool _blocked = false;  // the system's send buffer is full
    std::string _failure;
};

class SystemSocket : public TcpSocket {
public:
    SystemSocket(EventLoop& loop, asio::io_context& io) : _loop(loop), _io(io) {}
    ~SystemSocket() override { close(); }

    void connect(std::string host, uint16_t port, Events events) override {
        close();
        _link = make<Link>(_loop, _io, std::move(events));
        _link->connect(host, port);
    }
    bool write(Span bytes) override {
        if (!connected()) return false;
        _link->write(bytes);
        return true;
    }
    void flush() override {
        if (connected()) _link->flush();
    }
    void close() override {
        if (const auto link = std::exchange(_link, nullptr)) link->end();
    }
    bool connected() const override { return _link && _link->connected(); }
    Endpoint local() const override { return _link ? _link->endpoint(false) : Endpoint{}; }
    Endpoint remote() const override { return _link ? _link->endpoint(true) : Endpoint{}; }

private:
    EventLoop& _loop;
    asio::io_context& _io;
    Ref<Link> _link;
};

struct SystemNetwork : Network {
    SystemNetwork(EventLoop& loop, asio::io_context& io) : loop(loop), io(io) {}
    std::unique_ptr<TcpSocket> socket() override { return std::make_unique<SystemSocket>(loop, io); }
    EventLoop& loop;
    asio::io_context& io;
};

}  // namespace

struct Sockets::Inside {
    asio::io_context io{1};
    // Makes the context wait even if there is no socket; otherwise it would return at once.
    asio::executor_work_guard<asio::io_context::executor_type> busy{io.get_executor()};
};

Sockets::Sockets(const Clock& clock) : _clock(clock), _inside(std::make_unique<Inside>()) {}
Sockets::~Sockets() = default;

void Sockets::waitUntil(int64_t ms) {
    // The longest wait, in ms. Input from the player doesn't end a wait for sockets, so the loop must check
    // for input often.
    constexpr int64_t Longest = 10;
    const int64_t rest = std::min(ms - _clock.ms(), Longest);
    if (rest > 0) _inside->io.run_one_for(std::chrono::milliseconds(rest));
    _inside->io.poll();
}

void Sockets::wake() {
    asio::post(_inside->io, [] {});
}

std::unique_ptr<Network> Sockets::network(EventLoop& loop) {
    return std::make_unique<SystemNetwork>(loop, _inside->io);
}
