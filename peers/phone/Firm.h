#pragma once
#include <set>

#include "peers/phone/Services.h"
#include "platform/StoreEdition.h"

namespace phone {

// The SDK of any store firm, and the firm's server. It has two accounts: Alder, and Birch, who is a minor.
class Firm : public StoreSdk, public InvocationLog {
public:
    Firm(const StoreEdition& edition, std::string paymentServer);
    std::string call(const std::string& function, const Json::Array& arguments) override;
    void answer(StoreEdition::Status status, const std::string& info = {});  // asynchronously

    static constexpr const char* Session = "session of the firm";
    bool asks = true;                     // if false, signs in Alder without a sheet
    std::vector<std::string> calls;       // "function [arguments]"; the log contains only the names
    std::set<std::string> failing, deaf;  // functions that throw, and that get no answer

private:
    void chooseAccount();
    void signIn(bool alder);
    void takePayment();
    std::string openId() const;

    const StoreEdition& _edition;
    const std::string _paymentServer;
    bool _isAlder = true;
};

}  // namespace phone
