/*
 * Turns the schedule and the ticket record into a list of coming slots, earliest first within each
 * group. Whenever a record arrives, a slot runs out or the local day changes, getBattleActivitys()
 * builds the list from nothing. For each free place it asks nextStart() of every activity in the
 * group and takes the earliest answer. New slots know nothing of tickets, so
 * updateBattleActivityTicket() has to run after the list is built, not before. Times in the
 * records are in seconds, but all calculations here use milliseconds.
 */
#include "game/matching/BattleActivityManager.h"

#include <ranges>

#include "game/goals/ActiveChallengeManager.h"
#include "game/player/ServerClock.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "runtime/base/Find.h"
#include "runtime/base/Strings.h"

namespace {

constexpr int64_t DayMs = 86'400'000;
constexpr uint32_t MaxSlotsPerGroup = 100;  // a limit, since an event may repeat without end

int64_t ms(uint32_t seconds) { return int64_t{seconds} * 1000; }
// Weekdays are counted in UTC with Sunday as 0: day 0 gives 4, a Thursday, and day 3 gives 7 % 7 =
// 0, a Sunday.
int weekdayOf(int64_t date) { return static_cast<int>((date / DayMs + 4) % 7); }  // 1970 began on a Thursday

// Returns the start of the slot after `start`. If that would be on another weekday than `date`, returns the
// first slot of the next day on which the event takes place. Returns nullopt if there is no later slot.
std::optional<int64_t> stepOn(const BattleActivityInfo& slot, int64_t start, int64_t date) {
    std::optional<int64_t> next = start + ms(slot.date->interval);
    // A slot at 22:00 with an interval of 3 hours would be followed by one at 01:00. That is
    // another day, so the result is day_begin_time on the first permitted day from there on.
    if (weekdayOf(*next) != weekdayOf(date)) {
        next = BattleActivityManager::getTimeAccordWithWeekNumber(*next, slot.weekNumber);
        if (next) *next += ms(slot.date->day_begin_time);
    }
    // An empty `next` compares as less than any number, so it gives nullopt. So does an interval
    // of 0, which would otherwise keep the loop in nextStart() on the same slot forever.
    return next > start ? next : std::nullopt;
}

bool isHeld(const BattleActivityInfo::Activity& activity) {
    if (activity.battle_type != BATTLE_TYPE::LEGION_VS_LEGION_TYPE) return true;
    return TopListManager::isLegionSeasonOpen();
}

}  // namespace

std::optional<int64_t> BattleActivityManager::getTimeAccordWithWeekNumber(int64_t date,
                                                                          const std::string& weekNumber) {
    // Seven days cover each weekday once. From a Friday (5) with "1" as `weekNumber`, the search
    // stops at days = 3, since (5 + 3) % 7 = 1.
    for (int64_t days = 0; days < 7; ++days) {
        const int64_t midnight = (date / DayMs + days) * DayMs;
        if (weekNumber.find(static_cast<char>('0' + weekdayOf(midnight))) != std::string::npos)
            return midnight;
    }
    return {};
}

Ref<BattleActivityInfo> BattleActivityManager::getBattleActivityInfo(uint32_t activity_id) const {
    return findBy(_battleActivitys, &BattleActivityInfo::activityID, activity_id);
}

// --- Building the list ---

BattleActivityManager::Slots BattleActivityManager::getBattleActivitys() {
    Slots all;
    if (!_battleActivityData) return all;
    const int64_t now = ServerClock::nowDate();
    for (const auto& group : _battleActivityData->show_infos) {
        // This is a copy, because the activities of other groups are erased from it and the record
        // must keep them for the next group.
        auto activities = _battleActivityData->activitys;
        std::erase_if(activities, [&](const Activity& each) {
            return each->show_type != group->show_type || !isHeld(*each);
        });
        if (!activities.empty()) _lastDay = localDate(now).day;
        Slots listed;
        while (listed.size() < std::min(group->show_count, MaxSlotsPerGroup)) {
            Ref<BattleActivityInfo> earliest;
            // An activity that is not chosen offers the same start again in the next pass. On a
            // tie the one that comes first in the record wins, and the other follows in a later
            // pass.
            for (const Activity& activity : activities) {
                const auto start = nextStart(activity, listed, now);
                if (start && (!earliest || *start < earliest->activityStartTime))
                    earliest = make<BattleActivityInfo>(activity, *start);
            }
            if (!earliest) break;
            listed.push_back(earliest);
        }
        all.insert(all.end(), listed.begin(), listed.end());
    }
    return all;
}

std::optional<int64_t> BattleActivityManager::nextStart(const Activity& activity, const Slots& listed,
                                                        int64_t now) const {
    if (now > ms(activity->end_time) && now >= ms(activity->start_time)) return {};
    const auto backwards = listed | std::views::reverse;
    const auto last = std::ranges::find(backwards, activity->activity_id, &BattleActivityInfo::activityID);
    // Before its start time an activity offers a single slot, so once that one is listed there is
    // nothing more to offer.
    if (now < ms(activity->start_time)) {
        if (last != backwards.end()) return {};
        return ms(activity->start_time) + ms(activity->day_begin_time);
    }
    // The search runs backwards, so it finds the activity's latest listed slot, and the next one
    // is counted from there.
    if (last != backwards.end())
        return stepOn(**last, (*last)->activityStartTime, (*last)->activityStartTime);

    const BattleActivityInfo slot(activity, 0);
    auto start = getTimeAccordWithWeekNumber(now, slot.weekNumber);
    if (start) *start += ms(activity->day_begin_time);
    if (start >= ms(activity->end_time)) return {};
    // Skips slots that are over or have no tickets left. With slots from 10:00 every 2 hours, each
    // 1 hour long, at 13:30 the 10:00 slot is too old, the 12:00 slot ended at 13:00, and 14:00 is
    // taken. For a future slot `now - *start` is negative, which passes the first test.
    for (; start; start = stepOn(slot, *start, now)) {
        const int64_t end = *start + ms(activity->duration);
        if (now - *start <= ms(activity->interval) && now < end && !usedUp(activity->activity_id, end)) break;
    }
    return start;
}

// A ticket entry belongs to the slot that ends exactly when the entry expires. Entries for other
// slots of the same activity don't count, and without a ticket record no slot is used up.
bool BattleActivityManager::usedUp(uint32_t activity_id, int64_t slotEnd) const {
    return _tickets && std::ranges::any_of(_tickets->tickets, [&](const auto& entry) {
               return entry->activity_id == activity_id && ms(entry->expire_time) == slotEnd &&
                      !entry->left_ticket;
           });
}

// Looks at the expiry time instead of a listed slot, since nextStart() leaves a used-up slot out
// of the list.
bool BattleActivityManager::hasUsedItsTickets(uint32_t activity_id) const {
    return _tickets && std::ranges::any_of(_tickets->tickets, [&](const auto& entry) {
               return entry->activity_id == activity_id && !entry->left_ticket &&
                      ms(entry->expire_time) > ServerClock::nowDate();
           });
}

// Returns whether players can enter the slot's battles now. The tank season's battles end some time before
// the season itself, even if the schedule still lists them.
bool BattleActivityManager::isOpen(const BattleActivityInfo& slot) {
    return slot.eventState() == BATTLE_ACTIVE_EVENT_TYPE::GOING &&
           (slot.date->battle_type != BATTLE_TYPE::TANK_SEASON || tankSeason().seasonBattleEndTime() > 0);
}

void BattleActivityManager::updateBattleActivityTicket() {
    if (!_tickets) return;
    for (const auto& entry : _tickets->tickets) {
        const auto slot = getBattleActivityInfo(entry->activity_id);
        // Only the activity's first slot is compared. If the entry expires at another time, it is
        // for another slot, and this one keeps its value.
        if (slot && slot->activityEndTime() == ms(entry->expire_time)) slot->ticket = entry->left_ticket;
    }
}

// --- Updates ---

void BattleActivityManager::setBattleActivityData(const Ref<XMO_Battle_Activity_Data>& record) {
    _battleActivityData = record;
    // Groups with a higher show_type come first; groups with the same one keep the server's order.
    std::ranges::stable_sort(record->show_infos, std::greater{},
                             &XMO_Battle_Activity_Data_show_infos_show_info::show_type);
    _battleActivitys = getBattleActivitys();
}

void BattleActivityManager::setBattleActivityTicket(const Ref<XMO_Battle_Activity_Ticket>& record) {
    // The clock and the tickets must both be set before the list is built, because nextStart()
    // depends on them.
    ServerClock::setNowTime(record->current_time);
    _tickets = record;
    _battleActivitys = getBattleActivitys();
    updateBattleActivityTicket();
}

void BattleActivityManager::rebuild() {
    _battleActivitys = getBattleActivitys();
    updateBattleActivityTicket();
    if (auto* challenges = ActiveChallengeManager::instance()) challenges->getChallenge();
}

void BattleActivityManager::update() {
    if (std::ranges::any_of(_battleActivitys, [](const auto& slot) { return slot->time() <= 0; })) rebuild();
    if (!_lastDay) return;
    const int today = localDate(ServerClock::nowDate()).day;
    // The exchange stores the new day at once, so a change of day causes one rebuild. If the line
    // above has just rebuilt the list, _lastDay is normally today's already, and nothing happens
    // here.
    if (std::exchange(_lastDay, today) != today) rebuild();
}
