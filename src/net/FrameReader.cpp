/*
 * Buffers the stream and hands it out by a given count or by the length in each frame's first two
 * bytes.
 */
#include "net/FrameReader.h"

#include "runtime/base/Error.h"

void FrameReader::add(Span bytes) {
    _bytes.erase(_bytes.begin(), _bytes.begin() + static_cast<ptrdiff_t>(_taken));
    _taken = 0;
    _bytes.insert(_bytes.end(), bytes.begin(), bytes.end());
}

Span FrameReader::take(size_t count) {
    // Takes nothing if bytes are missing, so the caller can ask again after the next `add`.
    if (_bytes.size() - _taken < count) return {};
    _taken += count;
    return Span(_bytes).subspan(_taken - count, count);
}

Span FrameReader::next() {
    if (_bytes.size() - _taken < 2) return {};
    const size_t length = _bytes[_taken] | _bytes[_taken + 1] << 8;
    // The length includes its own two bytes and the type word, hence the minimum of 4.
    if (length < 4) throw Error("[FrameReader] invalid frame length: " + std::to_string(length));
    return take(length);
}
