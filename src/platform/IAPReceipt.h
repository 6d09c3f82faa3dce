#pragma once
#include <string>

#include "runtime/base/Callback.h"

// Sends an iOS receipt to the server that checks whether it is genuine.
class IAPReceipt : public Tracked {
public:
    explicit IAPReceipt(std::string receiptKey) : _receiptKey(std::move(receiptKey)) {}

    // Sends the receipt, unless it is being sent or has been answered. `answered` isn't called if sending
    // fails.
    void sendReceipt(const std::string& address, Callback<> answered);
    void discardAnswer();  // forgets the answer, so that the next sendReceipt() sends the receipt again

    const std::string& receiptKey() const { return _receiptKey; }
    const std::string& receiptJson() const { return _receiptJson; }

private:
    const std::string _receiptKey;
    std::string _receiptJson;
    bool isSend = false;
};
