#pragma once
#include "runtime/base/Bytes.h"

// Splits a received stream into frames. Returned spans are valid until the next `add`.
class FrameReader {
public:
    void add(Span bytes);
    Span take(size_t count);  // empty if fewer bytes have arrived
    Span next();              // empty while the frame is incomplete; throws Error for an impossible length
    void clear() { _bytes.clear(), _taken = 0; }

private:
    Bytes _bytes;
    size_t _taken = 0;
};
