#pragma once
#include <array>

#include "runtime/base/Bytes.h"

// Answers the greeting by which a server checks that a game client has connected. It keeps nothing secret.
class PublicKey {
public:
    static constexpr size_t PUBLIC_KEY_RECV_DATA_LEN = 10;  // of the server's greeting
    static constexpr size_t PUBLIC_KEY_LEN = 4;             // of the nonce at its end
    static constexpr size_t VALLIDATE_DATA_LEN = 16;  // 8 random bytes, then the same XORed with the nonce
    static constexpr std::array<uint8_t, 2> FILTER_WORD{0x42, 0x4B};  // precedes them

    using Answer = std::array<uint8_t, FILTER_WORD.size() + VALLIDATE_DATA_LEN>;
    static Answer getConnectionVerifyCode(Span greeting);
};
