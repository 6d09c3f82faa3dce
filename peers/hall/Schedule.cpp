/*
 * Works out from the clock which activities are open, tells the client about them and checks who
 * may enter. The fixed table of plans is the only source: openSlot turns a plan and a time into
 * the current slot, and the other functions build on that. Tickets are kept per role and activity
 * and are refilled when first looked at in a new slot, so no timer is needed. An entry is checked
 * and completed by scheduled, while the ticket is only taken by takeTicket.
 */
#include "peers/hall/Schedule.h"

#include "data/rows/TankRows.h"
#include "net/messages/BattleEntryMessages.h"
#include "peers/hall/Garage.h"
#include "peers/hall/WarClock.h"

namespace hall {

namespace {

using enum BATTLE_TYPE;
using Bonus = BATTLE_BOUNS_TYPE;

constexpr uint32_t Minute = 60, Hour = 3600, Day = 86'400;
constexpr uint32_t Maps[] = {1, 2, 3}, HighestTier = 4;

// The daily opening times of an activity, and the conditions for taking part. The last slot of a day must end
// by midnight.
struct Plan {
    // Times are in seconds, with begin counted from the start of the day and interval from one
    // slot's start to the next. The tickets are for one slot, not for the day.
    Activity id;
    BATTLE_TYPE type;
    uint32_t group, begin, interval, duration;
    uint32_t tickets, fuel, level, lowestTier;
    Bonus bonus = Bonus::FUND;
    uint32_t bonusRate = 100;
};
// A plan whose `duration` equals its `interval` is always open.
constexpr Plan Plans[] = {
    {FundHunt, FREE_FAK_FUND_TYPE, 1, 0, Hour, Hour, 3, 1, 5, 1},
    {RichBrawl, FREE_MULTI_PLAY_TYPE, 1, 5 * Minute, 20 * Minute, 10 * Minute, 2, 1, 3, 1, Bonus::FUND, 200},
    {DiamondHunt, FREE_FAK_DIAMOND_TYPE, 1, 30 * Minute, 2 * Hour, 30 * Minute, 1, 2, 5, 1},
    {TeamDrill, TEAM_MULTI_PLAY_TYPE, 1, 15 * Minute, Hour, 30 * Minute, 3, 1, 4, 1, Bonus::SCORE, 150},
    {Stronghold, DOMINATION, 2, 0, 2 * Hour, 2 * Hour, 5, 1, 8, 2},
    // The client never shows a lock on the championship's card, so it needs no level, only a tank of tier II.
    {TankSeason, TANK_SEASON, 3, 0, 4 * Hour, 4 * Hour, 8, 1, 1, 2},
    {LegionClash, LEGION_VS_LEGION_TYPE, 4, 0, 6 * Hour, 6 * Hour, 5, 1, 8, 1},
};
// The position in this array is the group number minus one, so a new group in Plans needs a new
// element here.
constexpr uint32_t SlotsShown[] = {4, 1, 1, 1};  // number of time slots that the client lists, by group

struct Slot {
    uint32_t number;  // counted from the start of the day
    uint32_t end;
};

// Returns the slot that is open now, or nothing before the first slot and in the pauses. RichBrawl
// at 00:27 is 1320 seconds past its begin, which is 120 seconds into slot 1, so the slot ends at
// 00:35. At 00:37 it is 720 seconds in, past the duration of 600, and thus closed.
std::optional<Slot> openSlot(const Plan& plan, uint32_t now) {
    if (now % Day < plan.begin) return {};
    const uint32_t since = now % Day - plan.begin, open = since % plan.interval;
    if (open >= plan.duration) return {};
    return Slot{since / plan.interval, now - open + plan.duration};
}

// An unknown id, which may come from a request, is answered with a Refusal.
const Plan& planOf(uint32_t id) {
    const auto plan = std::ranges::find(Plans, Activity(id), &Plan::id);
    require(plan != std::end(Plans));
    return *plan;
}

int64_t& ticketsLeft(Role& role, const Plan& plan, const Slot& slot) {
    const std::string name = "activity " + std::to_string(plan.id);
    int64_t& left = role.savedNumber(name + ": tickets");
    // The slot's end is an absolute time, so it also differs from the same slot of the day before,
    // which the slot number would not. If it has changed, the tickets are refilled. The reference
    // taken above must stay valid while this second number is looked up.
    if (std::exchange(role.savedNumber(name + ": slot"), slot.end) != slot.end) left = plan.tickets;
    return left;
}

void sendTickets(Role& role) {
    XMO_Battle_Activity_Ticket message;
    message.current_time = role.hall.now();
    for (const Plan& plan : Plans) {
        const auto slot = openSlot(plan, message.current_time);
        // Closed activities are left out of the message, so their tickets are not touched either.
        if (!slot) continue;
        auto& entry = *message.tickets.emplace_back(make<XMO_Battle_Activity_Ticket_tickets_ticket>());
        entry.activity_id = plan.id;
        entry.left_ticket = static_cast<uint32_t>(ticketsLeft(role, plan, *slot));
        entry.expire_time = slot->end;
    }
    role.send(message);
}

void append(std::string& list, uint32_t number) {
    list += (list.empty() ? "" : ",") + std::to_string(number);
}

void sendSchedule(Role& role) {
    XMO_Battle_Activity_Data message;
    for (const Plan& plan : Plans) {
        auto& told = *message.activitys.emplace_back(make<XMO_Battle_Activity_Data_activitys_activity>());
        told.activity_id = plan.id;
        told.battle_type = num(plan.type);
        told.show_type = plan.group;
        told.week_number = "1234567";
        told.day_begin_time = plan.begin;
        told.interval = plan.interval;
        told.duration = plan.duration;
        told.end_time = INT32_MAX;
        told.normal_ticket = plan.tickets;
        told.fuel_cost = plan.fuel;
        told.min_join_level = plan.level;
        told.bonus_type = num(plan.bonus);
        told.bonus_rate = plan.bonusRate;
        told.fall_rate = 100;
        for (const uint32_t map : Maps) append(told.map_ids, map);
        // Lists the admitted tiers, so a lowest tier of 2 gives "2,3,4".
        for (uint32_t tier = plan.lowestTier; tier <= HighestTier; ++tier) append(told.tank_group, tier);
    }
    for (const uint32_t count : SlotsShown) {
        auto& group = *message.show_infos.emplace_back(make<XMO_Battle_Activity_Data_show_infos_show_info>());
        // The size is read after the element was added, so the groups are numbered from 1.
        group.show_type = static_cast<uint32_t>(message.show_infos.size());
        group.show_count = count;
    }
    role.send(message);
    // The tickets are sent after the schedule, since a client deletes its tickets when it gets a new
    // schedule. The message with the tickets also sets the client's clock.
    sendTickets(role);
}

const Feature schedule(25, [](Hall& hall) { hall.afterProfile.add(sendSchedule); });

}  // namespace

// Refuses an unknown id instead of returning false. The championship needs a running season as
// well as an open slot.
bool isOpen(Hall& hall, uint32_t activity_id) {
    if (!activity_id) return true;
    const Plan& plan = planOf(activity_id);
    return openSlot(plan, hall.now()) &&
           (plan.type != TANK_SEASON || hall.part<WarClock>().secondsOfChampionship() > 0);
}

Entry scheduled(Role& role, Entry entry) {
    if (!entry.terms.activity_id) return entry;
    const Plan& plan = planOf(entry.terms.activity_id);
    require(isOpen(role.hall, plan.id) && entry.terms.type == plan.type, "SERVER_ERROR_ACTIVITY_CLOSED");
    const auto slot = openSlot(plan, role.hall.now());
    // Bots need no level, tank or ticket, but the check above refuses them too when the activity
    // is closed.
    if (role.kind != Role::Bot) {
        require(role.profile.level >= plan.level, "SERVER_ERROR_LEVEL_NOT_FIT");
        require(tierOf(tankInUse(role)).group_id >= plan.lowestTier, "SERVER_ERROR_TANK_NOT_FIT");
        require(ticketsLeft(role, plan, *slot) > 0, "SERVER_ERROR_NO_TICKET");
    }
    entry.fuel = plan.fuel;
    // The map changes from slot to slot and starts again after the third, so slot 4 gets Maps[1].
    entry.terms.map = Maps[slot->number % std::size(Maps)];
    entry.terms.bonus_type = num(plan.bonus);
    entry.terms.bonus_rate = plan.bonusRate;
    return entry;
}

void takeTicket(Role& role, uint32_t activity_id) {
    if (!activity_id || role.kind == Role::Bot) return;
    const Plan& plan = planOf(activity_id);
    // If the slot has closed since the role entered, no ticket is taken, but the client still gets
    // the current numbers.
    if (const auto slot = openSlot(plan, role.hall.now())) --ticketsLeft(role, plan, *slot);
    sendTickets(role);
}

}  // namespace hall
