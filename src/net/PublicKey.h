#pragma once
#include <array>

#include "runtime/base/Bytes.h"

// How a server makes sure that a client has come. It keeps no secret.
class PublicKey {
public:
    static constexpr size_t PUBLIC_KEY_RECV_DATA_LEN = 10;  // of the server's greeting
    static constexpr size_t PUBLIC_KEY_LEN = 4;             // of the nonce at its end
    static constexpr size_t VALLIDATE_DATA_LEN = 16;        // eight random bytes, and mixed with the nonce
    static constexpr std::array<uint8_t, 2> FILTER_WORD{0x42, 0x4B};  // before them

    using Answer = std::array<uint8_t, FILTER_WORD.size() + VALLIDATE_DATA_LEN>;
    static Answer getConnectionVerifyCode(Span greeting);
};
