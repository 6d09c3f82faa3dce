/*
 * Runs the handshake and then the message loop for one client. The constructor sends a greeting
 * with random bytes, and receive accepts no messages until verify has matched the client's answer
 * to them. After that, complete frames are decoded and handled in order, while replies go out
 * through send with the flags of the latest frame.
 */
#include "peers/hall/ServerProtocol.h"

#include <algorithm>
#include <random>

#include "net/Connection.h"
#include "net/PublicKey.h"
#include "net/messages/BattleSessionMessages.h"
#include "runtime/base/Error.h"

ServerProtocol::ServerProtocol(std::function<void(Span)> out, Answer answer, std::function<void()> greeted)
    : _out(std::move(out)), _answer(std::move(answer)), _greeted(std::move(greeted)) {
    std::random_device random;
    std::generate_n(_greeting.end() - PublicKey::PUBLIC_KEY_LEN, PublicKey::PUBLIC_KEY_LEN,
                    [&] { return static_cast<uint8_t>(random()); });
    _out(_greeting);
}

bool ServerProtocol::verify(Span answer) const {
    const Span random = answer.subspan(PublicKey::FILTER_WORD.size());
    bool right = std::equal(PublicKey::FILTER_WORD.begin(), PublicKey::FILTER_WORD.end(), answer.begin());
    // The second eight bytes must be the first eight, each XORed with one of the greeting's last
    // four bytes in turn.
    for (size_t i = 0; i < 8; ++i) right &= random[8 + i] == (random[i] ^ _greeting[6 + i % 4]);
    return right;
}

bool ServerProtocol::receive(Span bytes) {
    _received.add(bytes);
    if (!_verified) {
        const Span answer = _received.take(PublicKey::Answer().size());
        if (answer.empty()) return true;
        if (!verify(answer)) return false;
        _verified = true;
        if (_greeted) _greeted();
    }
    for (;;) {
        Ref<XMO_Interface> message;
        // Catches only errors in the received bytes, which close the connection. Errors in `_answer` are
        // faults of the server, and must be reported.
        try {
            const Span frame = _received.next();
            // An incomplete frame stays buffered until the next call.
            if (frame.empty()) return true;
            // Set before the message is handled, because send uses these flags for the reply.
            _flags = (frame[2] | frame[3] << 8) & ~Connection::MESSAGE_CLASS_TYPE_MASK;
            message = _parser.getObject(frame);
        } catch (const Error&) {
            return false;
        }
        if (const auto* ping = dynamic_cast<const XMO_Ping*>(message.get())) {
            XMO_Pong pong;
            pong.ping_id = ping->ping_id;
            send(pong);
        } else if (message) {
            _answer(*this, message);
        }
    }
}

void ServerProtocol::send(const XMO_Interface& message) { _out(_writer.write(message, _flags)); }
