#include "peers/hall/Hall.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>

using asio::ip::tcp;

struct Hall::Inside {
    asio::io_context io;
    tcp::acceptor acceptor;
    explicit Inside(uint16_t port) : acceptor(io, {asio::ip::address_v4::loopback(), port}) {}
};

namespace {

// Lives as long as the client stays.
class Guest : public std::enable_shared_from_this<Guest> {
public:
    Guest(tcp::socket socket, const bool& silent, HallLine::Answer answer, Task greeted)
        : _socket(std::move(socket)),
          _silent(silent),
          _line([this](Span bytes) { send(bytes); }, std::move(answer), std::move(greeted)) {}

    void start() {
        read();
        write();
    }

private:
    void send(Span bytes) {
        _out.insert(_out.end(), bytes.begin(), bytes.end());
        if (const auto started = weak_from_this().lock()) started->write();  // not yet for the greeting
    }
    void read() {
        _socket.async_read_some(asio::buffer(_in), [guest = shared_from_this()](auto error, size_t size) {
            if (error || (!guest->_silent && !guest->_line.receive(Span(guest->_in).first(size)))) return;
            guest->read();
        });
    }
    void write() {
        if (!_sending.empty() || _out.empty()) return;
        _sending.swap(_out);
        asio::async_write(_socket, asio::buffer(_sending), [guest = shared_from_this()](auto error, size_t) {
            guest->_sending.clear();
            if (!error) guest->write();
        });
    }

    tcp::socket _socket;
    const bool& _silent;
    Bytes _out, _sending;
    HallLine _line;
    std::array<uint8_t, 65536> _in;
};

}  // namespace

Hall::Hall(EventLoop& loop, uint16_t port, HallLine::Answer answer, Task greeted)
    : _loop(loop),
      _answer(std::move(answer)),
      _greeted(std::move(greeted)),
      _inside(std::make_unique<Inside>(port)),
      _timer(loop.every(5, [this] { _inside->io.poll(); })) {
    accept();
}

Hall::~Hall() { _loop.cancel(_timer); }

uint16_t Hall::port() const { return _inside->acceptor.local_endpoint().port(); }

void Hall::accept() {
    _inside->acceptor.async_accept([this](auto error, tcp::socket socket) {
        if (error) return;
        make<Guest>(std::move(socket), silent, _answer, _greeted)->start();
        accept();
    });
}
