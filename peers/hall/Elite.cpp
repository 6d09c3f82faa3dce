// Elite level and elite time, and the cards that pay every day.
#include "data/rows/StoreRows.h"
#include "net/messages/NoticeMessages.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/QuestMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Garage.h"
#include "shell/DescribeRecords.h"

// `next_day` is the number of the first day on which the card may pay again, as counted by
// numberOf().
RECORD(HeldCard, (u32, id), (u32, payments_left), (u32, next_day));
RECORD(HeldCards, (list<HeldCard>, cards));

namespace hall {
namespace {

using enum REWARD_TYPE;

const char* const EliteUntil = "elite until";

// Returns the last row whose `exp` the player has reached, which is the highest level as long as
// the rows are in ascending order. Starting from the first row gives a result even below its
// threshold; the table must not be empty.
const DB_VIP_LEVEL& levelOf(const Role& role) {
    const auto& levels = table<DB_VIP_LEVEL>();
    const DB_VIP_LEVEL* reached = levels[0].get();
    for (const auto& level : levels) {
        if (std::cmp_less_equal(level->exp, role.profile.vip_exp)) reached = level.get();
    }
    return *reached;
}

void tellElite(Role& role, const XMO_Get_Vip_Info&) {
    XMO_New_Vip_Info info;
    info.vip_level = role.profile.vip_level;
    info.exp = role.profile.vip_exp;
    info.vip_left_sec = static_cast<uint32_t>(eliteSecondsLeft(role));
    role.send(info);
}

void giveDayBonus(Role& role, const XMO_Get_Vip_MonthSign_Reward&) {
    // Elite time is checked first, so that a request without it does not use up the day's bonus.
    if (eliteSecondsLeft(role) == 0 || !beginsAnew(Day, role, "elite bonus day")) return;
    const DB_VIP_LEVEL& level = levelOf(role);
    role.push({role.change(FUND, 0, level.monthsign_fund), role.change(DIAMOND, 0, level.monthsign_diamond)});
}

// Refuses the request if no card has this id.
const DB_COUPON_INFO_MAP& cardOf(uint32_t id) {
    const auto card = table<DB_COUPON_INFO_MAP>().find(&DB_COUPON_INFO_MAP::id, id);
    require(card != nullptr);
    return *card;
}

void tellCards(Role& role) {
    XMO_Coupons_Data data;
    for (const auto& held : role.savedRecord<HeldCards>().cards) {
        // `next_day` is at most tomorrow, so the wait is the rest of today, or 0 if the card can
        // pay now.
        const uint32_t wait = held->next_day > numberOf(Day, role) ? secondsLeftOf(Day, role) : 0;
        data.coupon_list.push_back(make<XMO_Coupons_Data_coupon_list_coupon_info>(
            cardOf(held->id).coupon_id, 1u, held->payments_left, wait));
    }
    role.send(data);
}

// A second card of the same kind adds its payments to the one held, rather than becoming a new
// entry.
void grantCard(Role& role, const XMO_Resources_Change& change) {
    auto& cards = role.savedRecord<HeldCards>().cards;
    auto held = std::ranges::find(cards, change.id, &HeldCard::id);
    // With `next_day` at 0, a new card can pay on the day it is received.
    if (held == cards.end()) held = cards.insert(held, make<HeldCard>(change.id, 0u, 0u));
    (*held)->payments_left += cardOf(change.id).reward_times;
    tellCards(role);
}

// Pays each held card at most once a day, and answers with one bonus per card and then the new
// list. Days on which the player does not ask are not made up for, but cost no payment either; the
// card just lasts longer.
void payCards(Role& role, const XMO_Coupons_Get_Reward&) {
    auto& cards = role.savedRecord<HeldCards>().cards;
    for (const auto& held : cards) {
        if (held->next_day > numberOf(Day, role)) continue;
        held->next_day = numberOf(Day, role) + 1;
        // Cannot go below 0, as long as grants add at least one payment, because used-up cards are
        // removed below.
        --held->payments_left;
        const DB_COUPON_INFO_MAP& card = cardOf(held->id);
        std::vector<Change> changes;
        for (const auto& part :
             table<DB_COUPON_CONTENT_INFO>().where(&DB_COUPON_CONTENT_INFO::belong_coupon_id, card.coupon_id))
            changes.push_back(
                give(role, {REWARD_TYPE(part->reward_type), part->reward_model, part->reward_num}));
        XMO_Server_Bonus_200 bonus;
        // If the bonus has no texts, the client credits it without opening a window.
        if (role.hall.part<Economy>().popUps) {
            bonus.title = card.reward_mail_title;
            bonus.description = card.reward_mail_content;
        }
        sendWith(role, bonus, std::move(changes));
    }
    // Done after the loop, since erasing inside it would invalidate its iterators.
    std::erase_if(cards, [](const auto& held) { return held->payments_left == 0; });
    tellCards(role);
}

const Feature elite(40, [](Hall& hall) {
    hall.on<XMO_Get_Vip_Info>(tellElite);
    hall.on<XMO_Get_Vip_MonthSign_Reward>(giveDayBonus);
    hall.on<XMO_Coupons_Get_Reward>(payCards);

    // For the garage, bots have no elite time, whatever their saved number says.
    hall.part<GarageTerms>().eliteUntil = [](Role& role) {
        return role.kind == Role::Bot ? 0 : role.savedNumber(EliteUntil);
    };
    hall.grants[VIP_TIME] = [](Role& role, XMO_Resources_Change& change) {
        // Adds to the time that is left: 24 hours granted with 2 left give 26. Time that ran out
        // long ago counts as 0, so it does not shorten the new grant.
        role.savedNumber(EliteUntil) =
            role.hall.now() + eliteSecondsLeft(role) + int64_t{change.number} * Hour;
    };
    // Works out the level from the total in the profile, so one large grant can skip several
    // levels.
    hall.grants[VIP_EXP] = [](Role& role, XMO_Resources_Change&) {
        role.profile.vip_level = levelOf(role).level;
    };
    // Sets the maximum instead of raising it, so a repeated grant has no further effect.
    hall.grants[ENERGY_12] = [](Role& role, XMO_Resources_Change&) { role.profile.energy_max = 12; };
    hall.grants[CARD] = grantCard;

    hall.onCreated.add([](Role& role) {
        if (role.kind != Role::Veteran) return;
        role.change(VIP_EXP, 0, 1'000);
        role.change(VIP_TIME, 0, 5 * 24 + 7);
        // Twelve payments are left, the next one tomorrow, so a new veteran sees a card that has
        // already paid today.
        role.savedRecord<HeldCards>().cards = {make<HeldCard>(1u, 12u, numberOf(Day, role) + 1)};
        // This flag means that the client has already shown the tip about elite time.
        role.profile.role_flags |= 2048;
    });
    // These profile fields are derived from the saved end time, and would be out of date if they
    // were not renewed for each profile.
    hall.beforeProfile.add([](Role& role) {
        role.profile.vip_left_sec = static_cast<uint32_t>(eliteSecondsLeft(role));
        role.profile.is_vip = role.profile.vip_left_sec > 0;
    });
    afterSignIn(hall, tellCards);
});

}  // namespace

int64_t eliteSecondsLeft(Role& role) {
    // Never negative, which the callers rely on when they convert it to an unsigned number. A
    // saved 0, meaning no elite time yet, gives 0 too.
    return std::max<int64_t>(0, role.savedNumber(EliteUntil) - role.hall.now());
}

}  // namespace hall
