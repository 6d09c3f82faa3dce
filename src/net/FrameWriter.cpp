/*
 * Builds a frame in a reused buffer: it looks up the message's number, writes the body as binary
 * or as JSON text, deflates it unless told not to, and fills in the header last. A message that
 * can't be sent is logged and gives an empty span.
 */
#include "net/FrameWriter.h"

#include "net/Connection.h"
#include "net/ServerLog.h"
#include "runtime/base/Codecs.h"

namespace {

constexpr size_t MaxUtf16Units = 65525, MaxFrameBytes = 0xFFFF;

void refuse(const XMO_Interface& message, const std::string& why) {
    ServerLog::pushLog("WRONG", "Connection",
                       "XMO_SendMessage Warning: DataType=" + std::string(message.recordType().name) + why,
                       "Discard Send");
}

void setWord(uint8_t* at, size_t word) {
    at[0] = static_cast<uint8_t>(word);
    at[1] = static_cast<uint8_t>(word >> 8);
}

size_t utf16Units(std::string_view text) {
    // UTF-8 continuation bytes count as 0, and the first byte of a four-byte character as 2, since
    // UTF-16 needs a surrogate pair for it. Other first bytes count as 1.
    const auto units = [](char byte) { return (byte & 0xC0) == 0x80 ? 0 : (byte & 0xF8) == 0xF0 ? 2 : 1; };
    size_t count = 0;
    for (const char byte : text) count += units(byte);
    return count;
}

}  // namespace

Span FrameWriter::write(const XMO_Interface& message, uint32_t flags) {
    const auto id = DataType::classTypeByName(message.recordType().name);
    if (!id) {
        refuse(message, ", no type id");
        return {};
    }
    const bool plain = flags & Connection::MESSAGE_FLAG_NOT_DEFLATE;
    // Leaves room for the header, whose length is known only once the body is complete.
    _frame.resize(4);
    _payload.clear();
    Bytes& payload = plain ? _frame : _payload;
    if (flags & Connection::MESSAGE_FLAG_GATEWAY) payload.resize(payload.size() + 4);
    if (flags & Connection::MESSAGE_FLAG_BINARY) {
        message.packetData(payload, true, false, false);
    } else if (!writeText(message, *id, payload)) {
        return {};
    }
    if (!plain) deflateRaw(_payload, _frame);
    if (_frame.size() > MaxFrameBytes) {
        refuse(message, ", DataLength=" + std::to_string(_frame.size()));
        return {};
    }
    setWord(&_frame[0], _frame.size());
    // The number and the flags share one 16-bit word.
    setWord(&_frame[2], *id | flags);
    return _frame;
}

bool FrameWriter::writeText(const XMO_Interface& message, uint32_t id, Bytes& payload) {
    const std::string_view text = _encoder.getString(message, DataType::classMemberToAlias(id));
    // UTF-8 text never has more UTF-16 units than bytes, so the units need counting only if the
    // bytes exceed the limit.
    if (text.size() > MaxUtf16Units) {
        const size_t units = utf16Units(text);
        // The byte count must also fit into the 16-bit length that precedes the text.
        if (units > MaxUtf16Units || text.size() > MaxFrameBytes) {
            refuse(message, ", jsonLength=" + std::to_string(units));
            return false;
        }
    }
    const size_t start = payload.size();
    payload.resize(start + 2);
    setWord(&payload[start], text.size());
    payload.insert(payload.end(), text.begin(), text.end());
    return true;
}
