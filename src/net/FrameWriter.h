#pragma once
#include "net/JSONEncoder.h"

// Turns messages into frames: the length (16 bits, little-endian), the type word, the body.
class FrameWriter {
public:
    // The flags are Connection's. The frame stands until the next; it is empty, with a report, for a message
    // that cannot be sent.
    Span write(const XMO_Interface& message, uint32_t flags);

private:
    bool writeText(const XMO_Interface& message, uint32_t id, Bytes& payload);

    JSONEncoder _encoder;
    Bytes _frame, _payload;
};
