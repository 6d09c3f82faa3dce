#pragma once
#include <optional>
#include <vector>

#include "shell/Signal.h"

struct XMO_MonthSignIn_Checkout;
struct XMO_MonthSignIn_Checkout_month_signs_month_sign_info;

// The calendar of daily rewards for signing in. A piece of GameManager.
class SignCalendar {
public:
    // Ask the game hall; who asks while the request is in flight is answered by that one.
    void checkSignIn(Callback<> succeeded = {}, Callback<const std::string&> failed = {});
    void signToday(Callback<> succeeded = {}, Callback<const std::string&> failed = {});  // applies its rewards
    static bool onDayCheck();  // a check is in flight

    void updateSign();  // checks again when a day or the period is over
    Signal<> signalSignRenewed{"SignCalendar.signalSignRenewed"};  // by updateSign: an open calendar enters again

    // All of these are empty until the first check has been answered.
    Ref<XMO_MonthSignIn_Checkout> signIn;
    bool isSignUp = false;                     // today
    std::optional<uint32_t> dayCount;          // days signed in this period
    std::optional<uint32_t> expiredDayCount;   // days left in it
    std::vector<Ref<XMO_MonthSignIn_Checkout_month_signs_month_sign_info>> monthSigns;  // each day's reward
    std::optional<int64_t> expiredTime() const;     // ms until the period ends
    std::optional<int64_t> expiredDayTime() const;  // ms until the next day begins

    void setSignIn(const Ref<XMO_MonthSignIn_Checkout>& checkout);

private:
    int64_t _checkedAt = 0;  // on the frame clock
};
