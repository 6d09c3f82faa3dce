// Rewards for signing in: the calendar of thirty days, and a gift each week.
#include "net/messages/QuestMessages.h"
#include "peers/hall/Achievements.h"
#include "peers/hall/Economy.h"

namespace hall {
namespace {

using enum REWARD_TYPE;

// --- The calendar ---

// clang-format off
constexpr Goods Days[] = {
    {FUND, 0, 2'000},  {FUEL, 0, 3},     {DIAMOND, 0, 10}, {EXP, 0, 40},       {DECAL, 3, 24},
    {FUND, 0, 4'000},  {VOUCHER, 0, 3},  {SCORE, 0, 100},  {FUEL, 0, 4},       {PATTERN, 3, 48},
    {FUND, 0, 6'000},  {DIAMOND, 0, 20}, {EXP, 0, 80},     {VOUCHER, 0, 5},    {DECAL, 7, 72},
    {FUND, 0, 8'000},  {FUEL, 0, 5},     {SCORE, 0, 200},  {DIAMOND, 0, 30},   {TANK, 1, 1},
    {FUND, 0, 10'000}, {VOUCHER, 0, 8},  {EXP, 0, 120},    {FUEL, 0, 6},       {PATTERN, 8, 72},
    {FUND, 0, 15'000}, {SCORE, 0, 300},  {VOUCHER, 0, 10}, {FUND, 0, 20'000},  {DIAMOND, 0, 100},
};
// clang-format on
constexpr int64_t Period = std::size(Days);

// The references point at the role's saved numbers, so writing a field changes the role, and even
// constructing a Calendar can do so.
struct Calendar {
    int64_t &firstDay, &daysSigned, &lastSigned;
    int64_t today;

    explicit Calendar(Role& role)
        : firstDay(role.savedNumber("calendar: first day")),
          daysSigned(role.savedNumber("calendar: days signed")),
          lastSigned(role.savedNumber("calendar: last signed")),
          today(numberOf(Day, role)) {
        // A period covers 30 days from firstDay: with firstDay 100, days 100 to 129 belong to it,
        // and day 130 begins a new one with no days signed. A day before firstDay begins a new one
        // too.
        if (today >= firstDay && today < firstDay + Period) return;
        firstDay = today;
        daysSigned = 0;
    }
    bool isSigned() const { return lastSigned == today; }
};

void check(Role& role, const XMO_MonthSignIn_Check&) {
    const Calendar calendar(role);
    XMO_MonthSignIn_Checkout reply;
    reply.role_id = role.id();
    reply.isSigned = calendar.isSigned();
    reply.dayCount = static_cast<uint32_t>(calendar.daysSigned);
    // Runs from 30 on the first day of the period to 1 on the last. The constructor rules out 0,
    // so the subtraction of 1 for expiredTime can't wrap.
    reply.expiredDayCount = static_cast<uint32_t>(calendar.firstDay + Period - calendar.today);
    reply.tommorrowTime = secondsLeftOf(Day, role) * 1000;
    reply.expiredTime = reply.tommorrowTime + (reply.expiredDayCount - 1) * Day * 1000;
    std::tie(reply.achievement_id, reply.day) = nextSignInLevel(role);
    for (const Goods& goods : Days) {
        const auto day = static_cast<uint32_t>(reply.month_signs.size() + 1);
        // For patterns and decals the table's number isn't a quantity: {DECAL, 3, 24} is sent as
        // one item of model 3, with 24 * 60 = 1440 in the field after the model.
        const bool look = goods.type == PATTERN || goods.type == DECAL;
        reply.month_signs.push_back(make<XMO_MonthSignIn_Checkout_month_signs_month_sign_info>(
            day, day, num(goods.type), look ? 1 : goods.number, goods.model, look ? goods.number * 60 : 0,
            ""));
    }
    role.send(reply);
}

void sign(Role& role, const XMO_MonthSignIn&) {
    Calendar calendar(role);
    require(!calendar.isSigned(), "SERVER_ERROR_ALREADY_TAKEN");
    calendar.lastSigned = calendar.today;
    // The old count is the index and the new one goes into the reply: the first sign-in takes
    // Days[0] and reports 1. One sign-in a day within 30 days keeps the index below 30.
    const Goods& goods = Days[calendar.daysSigned++];
    XMO_MonthSignIn_Succeed_200 reply;
    reply.current_day_count = static_cast<uint32_t>(calendar.daysSigned);
    countSignIn(role);
    std::tie(reply.achievement_id, reply.day) = nextSignInLevel(role);
    sendWith(role, reply, {give(role, goods)});
}

// --- The weekly gift; its id is the number of the week ---

constexpr Goods Gift[] = {{FUND, 0, 10'000}, {VOUCHER, 0, 5}};
// The week whose gift was taken last. A newcomer begins with the current week, as if its gift were
// taken.
const char* const GiftTaken = "gift taken";

void offerGift(Role& role) {
    XMO_Login_Reward_Activity gift;
    gift.activity_id = numberOf(Week, role);
    if (role.savedNumber(GiftTaken) == gift.activity_id || !role.hall.part<Economy>().popUps) return;
    gift.activity_title = "LOGIN_GIFT_TITLE";
    gift.activity_desc = "LOGIN_GIFT_TEXT";
    gift.reward_list = rewardsOf(Gift);
    role.send(gift);
}

// An offer stays valid after its week: if week 10 was taken last and it is week 12 now, 11 and 12
// are both accepted, but 11 is refused once 12 is saved.
void takeGift(Role& role, const XMO_Login_Reward_Activity_Get& request) {
    require(request.activity_id <= numberOf(Week, role));
    require(request.activity_id > role.savedNumber(GiftTaken), "SERVER_ERROR_ALREADY_TAKEN");
    role.savedNumber(GiftTaken) = request.activity_id;
    sendWith(role, XMO_Login_Reward_Activity_Get_Succeed(), give(role, rewardsOf(Gift)));
}

const Feature signInGifts(45, [](Hall& hall) {
    hall.on<XMO_MonthSignIn_Check>(check);
    hall.on<XMO_MonthSignIn, XMO_MonthSignIn_Failed>(sign);
    hall.on<XMO_Login_Reward_Activity_Get, XMO_Login_Reward_Activity_Get_Failed>(takeGift);

    hall.onCreated.add([](Role& role) {
        if (role.kind == Role::Newcomer)
            // A new player gets the first weekly gift in the next week.
            role.savedNumber(GiftTaken) = numberOf(Week, role);
        if (role.kind != Role::Veteran) return;
        // Puts a veteran on the 13th day of a period with 11 days signed. Today is still open and
        // brings Days[11], 20 diamonds. The 18 days left raise the count to 29 at most, which the
        // table covers.
        Calendar calendar(role);
        calendar.firstDay -= 12;
        calendar.daysSigned = 11;
    });
    afterSignIn(hall, offerGift);
});

}  // namespace
}  // namespace hall
