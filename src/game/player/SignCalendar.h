#pragma once
#include <optional>
#include <vector>

#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_MonthSignIn_Checkout;
struct XMO_MonthSignIn_Checkout_month_signs_month_sign_info;

// The calendar of daily rewards for signing in.
class SignCalendar : public Single<SignCalendar>, public Tracked {
public:
    static void checkSignIn(Callback<> succeeded = {});  // requests the calendar from the game server
    static bool onDayCheck();                            // true while checkSignIn() waits for its reply
    // Calls back when the pending checkSignIn() has ended, or at once if none is pending.
    static void whenChecked(Callback<> callback);
    // Shows the waiting indicator. The rewards are applied before the callback.
    static void signToday(Callback<> succeeded = {});

    void updateSign();  // checks again when a day or the period is over

    // All of these are empty until the first check has been answered.
    Ref<XMO_MonthSignIn_Checkout> signIn;
    bool isSignUp = false;                    // signed in today
    std::optional<uint32_t> dayCount;         // days signed in this period
    std::optional<uint32_t> expiredDayCount;  // days left in this period
    std::vector<Ref<XMO_MonthSignIn_Checkout_month_signs_month_sign_info>> monthSigns;  // each day's reward
    std::optional<int64_t> expiredTime() const;     // ms until the period ends
    std::optional<int64_t> expiredDayTime() const;  // ms until the next day begins

    void setSignIn(const Ref<XMO_MonthSignIn_Checkout>& checkout);

private:
    int64_t _checkedAt = 0;  // time of the last check, on the frame clock
};

inline SignCalendar& signCalendar() { return *SignCalendar::instance(); }
