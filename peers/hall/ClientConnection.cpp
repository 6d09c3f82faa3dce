/*
 * Sits between a carrier and the message protocol: arriving bytes pass through _protocol to the
 * server as messages, and outgoing messages pass through it to the carrier. Once _closed is set,
 * by either end, nothing more goes either way.
 */
#include "peers/hall/ClientConnection.h"

namespace hall {

// _protocol is declared last, because the greeting it sends while being constructed already uses
// _carrier and _closed.
ClientConnection::ClientConnection(Server& server, Carrier carrier)
    : _server(server),
      _carrier(std::move(carrier)),
      _protocol(
          [this](Span bytes) {
              if (!_closed && !cut) _carrier.send(bytes);
          },
          [this](ServerProtocol&, const Ref<XMO_Interface>& message) {
              if (!_closed) _server.received(shared_from_this(), message);
          },
          [this] {
              _opened = true;
              _server.opened(shared_from_this());
          }) {}

void ClientConnection::send(const XMO_Interface& message) {
    const Ref<XMO_Interface> other = !_closed && _server.distort ? _server.distort(message) : nullptr;
    _protocol.send(other ? *other : message);
}

void ClientConnection::hangUp() {
    if (!std::exchange(_closed, true)) _carrier.close();
}

void ClientConnection::arrived(Span bytes) {
    // Keeps this object alive while the server's callbacks run, even if they drop the last other
    // reference.
    const Ref<ClientConnection> held = shared_from_this();
    if (!_closed && !cut && !_protocol.receive(bytes)) hangUp();
}

void ClientConnection::ended() {
    _closed = true;
    // Only a connection that was reported as opened is reported as closed, and clearing _opened
    // keeps a repeated call silent.
    if (std::exchange(_opened, false)) _server.closed(shared_from_this());
}

}  // namespace hall
