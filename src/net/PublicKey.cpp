/*
 * Builds the 18-byte answer to a greeting: two fixed bytes, eight random bytes, and those eight
 * mixed with the nonce.
 */
#include "net/PublicKey.h"

#include <algorithm>

#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

PublicKey::Answer PublicKey::getConnectionVerifyCode(Span greeting) {
    if (greeting.size() < PUBLIC_KEY_RECV_DATA_LEN) throw Error("[PublicKey] the greeting is incomplete");
    const Span nonce = greeting.subspan(PUBLIC_KEY_RECV_DATA_LEN - PUBLIC_KEY_LEN, PUBLIC_KEY_LEN);
    Answer answer;
    uint8_t* random = std::copy(FILTER_WORD.begin(), FILTER_WORD.end(), answer.begin());
    uint8_t* mixed = random + VALLIDATE_DATA_LEN / 2;
    for (size_t i = 0; i < VALLIDATE_DATA_LEN / 2; ++i) {
        random[i] = static_cast<uint8_t>(rt().app.random() * 100);
        // The nonce repeats after four bytes, so the random byte at index 5 is combined with the
        // nonce byte at index 1.
        mixed[i] = random[i] ^ nonce[i % PUBLIC_KEY_LEN];
    }
    return answer;
}
