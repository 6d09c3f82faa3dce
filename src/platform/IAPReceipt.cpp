/*
 * Posts a receipt once and keeps the answer: a flag set before the post blocks repeats, and a
 * failed answer resets it so that sending can be tried again.
 */
#include "platform/IAPReceipt.h"

#include "runtime/system/Http.h"
#include "runtime/system/Runtime.h"

void IAPReceipt::sendReceipt(const std::string& address, Callback<> answered) {
    if (std::exchange(isSend, true)) return;
    const Callback<HttpAnswer> done(this, [this, answered](const HttpAnswer& answer) {
        if (!answer.ok()) return discardAnswer();
        _receiptJson = view(answer.body);
        answered();
    });
    rt().http.postBody(address, _receiptKey, done);
}

void IAPReceipt::discardAnswer() {
    _receiptJson.clear();
    isSend = false;
}
