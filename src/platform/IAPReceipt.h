#pragma once
#include <string>

#include "runtime/base/Callback.h"

// An iOS receipt on its way to the address that tells whether it is genuine.
class IAPReceipt : public Tracked {
public:
    explicit IAPReceipt(std::string receiptKey) : _receiptKey(std::move(receiptKey)) {}

    // Posts it, unless it is on its way or has been answered. A post that fails tells nobody.
    void sendReceipt(const std::string& address, Callback<> answered);
    void discardAnswer();  // it was of no use: the next call posts again

    const std::string& receiptKey() const { return _receiptKey; }
    const std::string& receiptJson() const { return _receiptJson; }

private:
    const std::string _receiptKey;
    std::string _receiptJson;
    bool isSend = false;
};
