/*
 * Runs one socket connection from the greeting through framed messages to its end. Received bytes
 * collect in `_received`; once the greeting is answered, `readFrame` takes out one frame after
 * another, has it parsed and passes the message to `arrive`, which answers pings and signals the
 * rest. A timer watches for silence, sends pings and finally times out. Every way of closing goes
 * through `stop`, which resets the state for another `connect`. Signal listeners may destroy the
 * connection, so code that goes on after a signal checks a weak reference first.
 */
#include "net/Connection.h"

#include "net/PublicKey.h"
#include "net/ServerLog.h"
#include "net/messages/BattleSessionMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/Player.h"

namespace {

// In ms. After so long without received data, the client sends a ping, then another one, and then closes the
// connection.
constexpr int64_t FirstPing = 30'000, SecondPing = 60'000, TimeOut = 90'000;
// The limits above are therefore noticed up to about a second late.
constexpr int64_t CheckEvery = 1000;

int64_t randomLag() { return static_cast<int64_t>(rt().app.random() * Configuration::LAG_MSEC); }

}  // namespace

int64_t Connection::getTickCount() { return rt().clock.ms(); }

Connection::Connection(uint32_t id) : id(id), _socket(rt().network.socket()) {}

// --- Opening and closing ---

void Connection::connect(const std::string& address, uint16_t port) {
    // Ends any earlier connection first, so that its timer and half-received data don't reach the
    // new one. The state is set afterwards because `stop` overwrites it.
    stop(STATE_NOT_READY);
    _remoteAddress = address;
    _remotePort = port;
    _localEnd = _remoteEnd = {};
    // Silence counts from here, so an attempt to connect that gets no answer also times out after
    // 90 s.
    _lastTransferTime = getTickCount();
    _state = STATE_CONNECTING;
    _timer = rt().loop.every(CheckEvery, Callback<>(this, &Connection::checkSilence));
    _socket->connect(address, port,
                     {[this] { onConnected(); }, [this](Span bytes) { onData(bytes); },
                      [this] { onClosed(); }, [this](const std::string& error) { onError(error); }});
}

void Connection::closeConnection() { stop(STATE_CLOSED); }

void Connection::safeCloseConnection() {
    if (_state == STATE_NOT_READY || _state == STATE_CLOSED || _state == STATE_ERROR) return;
    closeConnection();
}

void Connection::dispose() { stop(STATE_ABORTED); }

// Leaves the addresses alone, because `onClosed` reports them after calling this.
void Connection::stop(int32_t state) {
    rt().loop.cancel(std::exchange(_timer, 0));
    _state = state;
    _wasPingCount = 0;
    _socketConnectVerified = false;
    _received.clear();
    _socket->close();
}

void Connection::onConnected() {
    _lastTransferTime = getTickCount();
    _localEnd = _socket->local();
    _remoteEnd = _socket->remote();
}

void Connection::onClosed() {
    // Here the connection is stopped before the signal, so listeners already see `isOnline()` as
    // false, unlike in `fail`.
    stop(STATE_CLOSED);
    report("Connection disconnected.");
    signalDisconnected.execute(*this);
}

// Calls `tell` before closing the connection, since signal listeners may still ask `isOnline()`. They may
// also reconnect or destroy this object.
template <class Tell>
void Connection::fail(int32_t state, const std::string& failure, Tell tell) {
    report(failure);
    _state = state;
    const Weak<Connection> self(this);
    guarded(tell);
    // A listener that called `connect` has changed the state to `STATE_CONNECTING`, and the new
    // connection must not be stopped. Otherwise a timeout goes from `STATE_CLOSING` to
    // `STATE_CLOSED`, while an error keeps `STATE_ERROR`.
    if (self && _state == state) stop(state == STATE_CLOSING ? STATE_CLOSED : state);
}

void Connection::onError(const std::string& error) {
    fail(STATE_ERROR, "Connection Error: " + error, [&] { signalSocketError.execute(*this, error); });
}

void Connection::timeOut() {
    // The wording tells a silent server from one that the socket never reached.
    fail(STATE_CLOSING, isAvailable() ? "Connection timeout." : "Connecting timeout.",
         [this] { signalTimeout.execute(*this); });
}

// Sends no report if the program came to the foreground less than 90 s ago: then a lost connection is normal.
void Connection::report(const std::string& failure) const {
    if (Player::current().activeMs() <= TimeOut) return;
    ServerLog::reportNetworkFailed(id == CONNECTION_TYPE_BATTLE ? "BATTLE" : "PRIMARY", _localEnd,
                                   {_remoteAddress, _remotePort}, _remoteEnd.address, failure);
}

// --- Receiving ---

void Connection::onData(Span bytes) {
    _lastTransferTime = getTickCount();
    _wasPingCount = 0;
    _received.add(bytes);
    const Weak<Connection> self(this);
    if (!_socketConnectVerified) {
        const Span greeting = _received.take(PublicKey::PUBLIC_KEY_RECV_DATA_LEN);
        // The greeting may come in pieces; an empty result means waiting for the next data.
        if (greeting.empty()) return;
        sendBytes(PublicKey::getConnectionVerifyCode(greeting), true);
        // Set before the signal, so that listeners find `isOnline()` true and can send at once.
        // The answer is already written by then and stays ahead of their messages.
        _socketConnectVerified = true;
        _state = STATE_CONNECTED;
        guarded([this] { signalConnected.execute(*this); });
    }
    // One piece of data can hold several frames, or the rest of one. `self` is tested before each
    // round because a listener may have destroyed the connection.
    for (bool more = true; self && more;) more = readFrame();
}

// Returns false if no complete frame is left or the data is damaged, and true if another frame may
// follow.
bool Connection::readFrame() {
    Ref<XMO_Interface> message;
    try {
        const Span frame = _received.next();
        if (frame.empty()) return false;
        message = _parser.getObject(frame);
    } catch (const std::exception& error) {
        onDamagedData(error.what());
        return false;
    }
    const bool late = Configuration::NetDebugMode == Configuration::LAG;
    // A message of unknown type is null and is skipped without ending the connection. After this
    // line no member may be touched, since a listener may have destroyed the object.
    if (message) guarded([&] { late ? arriveLater(message) : arrive(message); });
    return true;
}

// Closes the connection, because the start of the next message can't be found after damaged data.
void Connection::onDamagedData(const std::string& why) {
    ServerLog::pushLog("WRONG", "Connection", "Received data is damaged: " + why, _remoteAddress);
    closeConnection();
    if (auto* center = NotifyCenter::instance()) center->notifyDateException();
}

void Connection::arrive(const Ref<XMO_Interface>& message) {
    Player::current().onMessageReceived();
    if (const auto* ping = dynamic_cast<const XMO_Ping*>(message.get())) {
        const XMO_Pong pong({.ping_id = ping->ping_id});
        // The primary connection flushes the pong at once; the battle connection leaves it for the
        // next regular flush.
        return sendBytes(_writer.write(pong, packageFlags), id == CONNECTION_TYPE_PRIMARY);
    }
    if (dynamic_cast<const XMO_Pong*>(message.get())) return;
    signalMessageArrival.execute(*this, message);
}

// The first timer to fire delivers all messages received so far, so the random delays don't change their
// order.
void Connection::arriveLater(const Ref<XMO_Interface>& message) {
    _late.push_back(message);
    rt().loop.after(randomLag(), Callback<>(this, &Connection::arriveAll));
}

void Connection::arriveAll() {
    const Weak<Connection> self(this);
    // Emptying `_late` first leaves nothing for the timers that fire later, and messages that
    // arrive during the loop go into a new batch.
    for (const auto& message : std::exchange(_late, {})) {
        if (self) guarded([&] { arrive(message); });
    }
}

// --- Sending ---

void Connection::sendMessage(const XMO_Interface& message) {
    // Without a connected socket the message is dropped, not kept for later.
    if (!isAvailable()) return;
    const Span frame = _writer.write(message, packageFlags);
    if (Configuration::NetDebugMode == Configuration::NORMAL) return sendBytes(frame, false);
    // A `Span` doesn't own its bytes, and the writer is used again before the delayed sending, so
    // the frame must be copied.
    Bytes copy(frame.begin(), frame.end());
    if (Configuration::NetDebugMode == Configuration::LAG) {
        rt().loop.after(randomLag(), Callback<>(this, [this, copy] { sendBytes(copy, false); }));
        return;
    }
    // While blocking is on, messages pile up here. Once it is off, the next call sends them all in
    // their order, its own message last.
    _sendPackageQueue.push_back(std::move(copy));
    if (networkBlocking) return;
    for (const Bytes& waiting : std::exchange(_sendPackageQueue, {})) sendBytes(waiting, false);
}

void Connection::sendBytes(Span bytes, bool withFlush) {
    _socket->write(bytes);
    if (withFlush) _socket->flush();
}

void Connection::flush() { _socket->flush(); }

// --- Silence ---

void Connection::checkSilence() {
    const int64_t idle = getTickCount() - _lastTransferTime;
    // Returns at once because a listener of the timeout may have destroyed the object.
    if (idle > TimeOut) return timeOut();
    // An idle time of 30,001 ms sends the first ping. With one ping counted the limit is 60,000
    // ms, and after two no more are sent until data arrives and resets the count.
    if (idle > (_wasPingCount ? SecondPing : FirstPing) && _wasPingCount < 2) sendPing();
    if (isOnline()) signalQuiet.execute(*this, idle);
}

void Connection::sendPing() {
    // A ping skipped here isn't counted, so `checkSilence` tries again a second later.
    if (!isOnline() || (Configuration::isAndroidDevice() && Player::current().inBackground())) return;
    sendBytes(_writer.write(XMO_Ping({.session = id, .ping_id = id}), packageFlags), false);
    ++_wasPingCount;
}
