/*
 * Links a carrier of bytes to a server through a coder: arriving bytes become messages for the
 * server, and sent messages become bytes. Once the line is closed, neither passes. ended() reports
 * the closing only if the client had answered the greeting.
 */
#include "peers/hall/Line.h"

namespace hall {

Line::Line(Server& server, Carrier carrier)
    : _server(server),
      _carrier(std::move(carrier)),
      _coder(
          [this](Span bytes) {
              if (!_closed && !cut) _carrier.send(bytes);
          },
          [this](HallLine&, const Ref<XMO_Interface>& message) {
              if (!_closed) _server.received(shared_from_this(), message);
          },
          [this] {
              _opened = true;
              _server.opened(shared_from_this());
          }) {}

void Line::send(const XMO_Interface& message) {
    const Ref<XMO_Interface> other = !_closed && _server.distort ? _server.distort(message) : nullptr;
    _coder.send(other ? *other : message);
}

void Line::hangUp() {
    if (!std::exchange(_closed, true)) _carrier.close();
}

void Line::arrived(Span bytes) {
    // Keeps the line alive if a handler drops the last other reference during receive().
    const Ref<Line> held = shared_from_this();
    if (!_closed && !cut && !_coder.receive(bytes)) hangUp();
}

void Line::ended() {
    _closed = true;
    if (std::exchange(_opened, false)) _server.closed(shared_from_this());
}

}  // namespace hall
