#pragma once
#include <optional>
#include <string>

#include "runtime/base/Bytes.h"

enum class Packing {
    Unpacked,  // was packed; `bytes` is what was inside
    Plain,     // was never packed; `bytes` is the input
    Damaged    // has an LZMA header but can't be unpacked
};
struct UnlzmaResult {
    Packing packing;
    Bytes bytes;
};
UnlzmaResult unlzma(Bytes packed);
Bytes lzma(Span bytes);  // the ".lzma" format: 5 bytes of properties, 8 bytes with the size, then the stream

// Raw DEFLATE, without a header. inflateRaw returns false if the stream is damaged or unpacks to more than
// the limit.
bool inflateRaw(Span packed, Bytes& out, size_t limit = 1 << 20);  // replaces `out`
void deflateRaw(Span bytes, Bytes& out);                           // appends to `out`

std::string base64(Span bytes);
std::optional<Bytes> fromBase64(std::string_view text);
