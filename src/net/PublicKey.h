#pragma once
#include <array>

#include "runtime/base/Bytes.h"

// Calculates the answer to a server's greeting, by which the server recognises a game client. Not encryption:
// anybody can calculate the answer.
class PublicKey {
public:
    static constexpr size_t PUBLIC_KEY_RECV_DATA_LEN = 10;  // length of the server's greeting
    static constexpr size_t PUBLIC_KEY_LEN = 4;             // length of the nonce at the greeting's end
    static constexpr size_t VALLIDATE_DATA_LEN = 16;  // 8 random bytes, and the same XORed with the nonce
    static constexpr std::array<uint8_t, 2> FILTER_WORD{0x42, 0x4B};  // the answer's first bytes

    using Answer = std::array<uint8_t, FILTER_WORD.size() + VALLIDATE_DATA_LEN>;
    static Answer getConnectionVerifyCode(Span greeting);
};
