#pragma once
#include "runtime/base/Bytes.h"

// Cuts a received stream into its frames. What it gives stands until it is told of more bytes.
class FrameReader {
public:
    void add(Span bytes);
    Span take(size_t count);  // empty while fewer bytes are there
    Span next();  // empty while the frame is not whole; throws Error for a length that no frame can have
    void clear() { _bytes.clear(), _taken = 0; }

private:
    Bytes _bytes;
    size_t _taken = 0;
};
