#pragma once
#include <set>

#include "peers/phone/Services.h"
#include "platform/StoreEdition.h"

namespace phone {

// Simulates the SDK of any app store firm, and the firm's server. It has two accounts: Alder, and Birch, who
// is a minor.
class Firm : public StoreSdk, public InvocationLog {
public:
    Firm(const StoreEdition& edition, std::string paymentServer);
    std::string call(const std::string& function, const Json::Array& arguments) override;
    // Reports the status to the game a moment later.
    void answer(StoreEdition::Status status, const std::string& info = {});

    static constexpr const char* Session = "session of the firm";
    bool asks = true;  // if false, signs in Alder without showing a dialog
    // Each call as "function [arguments]"; the inherited log contains only the function names.
    std::vector<std::string> calls;
    std::set<std::string> failing, deaf;  // names of functions that throw, and of functions that never answer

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
