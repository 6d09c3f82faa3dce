#pragma once
#include "net/JSONEncoder.h"

// Turns messages into frames: the length (16 bits, little-endian), the type word, the body.
class FrameWriter {
public:
    // `flags` are Connection::MESSAGE_FLAG_... bits. The result is valid until the next call. If the message
    // is too long or has no number, reports this through ServerLog and returns an empty result.
    Span write(const XMO_Interface& message, uint32_t flags);

private:
    bool writeText(const XMO_Interface& message, uint32_t id, Bytes& payload);

    JSONEncoder _encoder;
    Bytes _frame, _payload;
};
