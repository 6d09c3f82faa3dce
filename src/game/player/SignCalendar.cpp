/*
 * Keeps the month's sign-in calendar and renews it when it runs out. A check stores the server's
 * reply through setSignIn(), which also notes the frame time, and the remaining times are counted
 * from there. updateSign() polls these countdowns and sends a new check when one has ended.
 * Signing in for the day is a separate operation of two messages, which updates the same stored
 * calendar.
 */
#include "game/player/SignCalendar.h"

#include "analytics/Trackers.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/SharedMessages.h"
#include "shell/FrameClock.h"
#include "ui/core/UIViewManager.h"

namespace ops {

struct DAY_MONTH_CKECK_TYPE
    : BackgroundOp<XMO_MonthSignIn_Check, XMO_MonthSignIn_Checkout, XMO_MonthSignIn_Failed> {
    void apply(const Ref<Reply>& checkout) override { signCalendar().setSignIn(checkout); }

    // Keeps the current calendar, and requests it again after a pause.
    void refused(const XMO_MonthSignIn_Failed&) override {
        // Both countdowns restart at 5 minutes (300000 ms), and setSignIn() sets their starting
        // point to now. Without this they would stay at or below zero, and updateSign() would try
        // again as soon as it was allowed to.
        constexpr uint32_t Pause = 5 * 60'000;
        const auto calendar = signCalendar().signIn;
        if (!calendar) return;
        calendar->expiredTime = calendar->tommorrowTime = Pause;
        signCalendar().setSignIn(calendar);
    }
};

// Sends a check first, and signs in for the day when that has been answered.
class DAY_MONTH_SIGN_IN_TYPE
    : public Op<XMO_MonthSignIn_Check, XMO_MonthSignIn_Succeed_200, XMO_MonthSignIn_Failed> {
    // Runs for incoming messages before the normal verdict. The first checkout triggers the actual
    // sign-in message, and `_signed` prevents a second one if another checkout arrives while this
    // operation waits. The method is const, so the flag has to be mutable.
    Verdict judge(const XMO_Interface& message, std::string& key) const override {
        if (dynamic_cast<const XMO_MonthSignIn_Checkout*>(&message) && !std::exchange(_signed, true))
            ops::post(XMO_MonthSignIn());
        return Op::judge(message, key);
    }

    void apply(const Ref<Reply>& reply) override {
        signCalendar().isSignUp = true;
        signCalendar().dayCount = reply->current_day_count;
        // refused() passes this object to setSignIn() again, which copies isSigned and dayCount
        // from it. With old values there, a later refusal would undo today's sign-in.
        if (const auto& calendar = signCalendar().signIn) {  // refused() may need these values
            calendar->isSigned = 1;
            calendar->dayCount = reply->current_day_count;
            calendar->achievement_id = reply->achievement_id;
            calendar->day = reply->day;
        }
        Trackers::logComboDaily(*reply);
        rewards().setbonuses(reply->resources_change_list, reply->role_message_id);
        rewards().setRankExpLevelUp(reply->level_up_bonus_list, reply->role_message_id);
    }

    mutable bool _signed = false;
};

}  // namespace ops

void SignCalendar::checkSignIn(Callback<> succeeded) {
    GameDataManager::requestData<ops::DAY_MONTH_CKECK_TYPE>({}, std::move(succeeded));
}

void SignCalendar::whenChecked(Callback<> callback) {
    if (!onDayCheck()) return callback();
    // The same callback serves success and failure, so the caller continues either way.
    GameDataManager::requestData<ops::DAY_MONTH_CKECK_TYPE>({}, callback, callback);
}

bool SignCalendar::onDayCheck() { return ops::pending<ops::DAY_MONTH_CKECK_TYPE>(); }

void SignCalendar::signToday(Callback<> succeeded) {
    GameDataManager::requestData<ops::DAY_MONTH_SIGN_IN_TYPE>({}, std::move(succeeded));
}

void SignCalendar::setSignIn(const Ref<XMO_MonthSignIn_Checkout>& checkout) {
    isSignUp = checkout->isSigned != 0;
    dayCount = checkout->dayCount;
    monthSigns = checkout->month_signs;
    expiredDayCount = checkout->expiredDayCount;
    signIn = checkout;
    _checkedAt = frameClock();
}

std::optional<int64_t> SignCalendar::expiredTime() const {
    // The result becomes negative once the time has passed. If a check at 1000 reported 60000 ms,
    // 40000 are left at 21000.
    return signIn ? std::optional(_checkedAt + signIn->expiredTime - frameClock()) : std::nullopt;
}

std::optional<int64_t> SignCalendar::expiredDayTime() const {
    return signIn ? std::optional(_checkedAt + signIn->tommorrowTime - frameClock()) : std::nullopt;
}

void SignCalendar::updateSign() {
    // The earlier of the two countdowns decides. The test of signIn comes first because both
    // optionals are empty without it, and reading them would be undefined.
    if (!signIn || std::min(*expiredTime(), *expiredDayTime()) > 0 ||
        !ops::canRequestAgain<ops::DAY_MONTH_CKECK_TYPE>())
        return;
    checkSignIn({this, [] {
                     auto* lobby = ExhibitionUI::instance();
                     // Opens the sign-in window again with the new data, but only if the player
                     // has it open now.
                     if (lobby && lobby->has("SignUI")) enterSignInUI({}, {});
                 }});
}
