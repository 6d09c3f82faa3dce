#pragma once
#include "runtime/base/Codecs.h"

// Returns a frame as the servers send it: length, type word, body.
inline Bytes frame(uint32_t typeWord, std::string_view payload) {
    Bytes frame{0, 0, static_cast<uint8_t>(typeWord), static_cast<uint8_t>(typeWord >> 8)};
    if (typeWord & 0x8000) {
        for (const char byte : payload) frame.push_back(static_cast<uint8_t>(byte));
    } else {
        deflateRaw(span(payload), frame);
    }
    frame[0] = static_cast<uint8_t>(frame.size());
    frame[1] = static_cast<uint8_t>(frame.size() >> 8);
    return frame;
}

inline Bytes jsonFrame(uint32_t typeWord, std::string_view json) {
    const char size[2] = {static_cast<char>(json.size()), static_cast<char>(json.size() >> 8)};
    return frame(typeWord, std::string(size, 2).append(json));
}
