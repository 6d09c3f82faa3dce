/*
 * Turns server messages about battles into the values that the client works with: login data for a
 * battle, the time slots of an activity, and the rewards of a new rank or level. A slot stores
 * only its start. Its end, state, remaining time and map are calculated on each call from the
 * start, the activity's data and, where needed, the server's clock.
 */
#include "data/BattleInfo.h"

#include "data/GameQueries.h"
#include "data/RewardCodes.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Numbers.h"
#include "shell/Player.h"

BattleServerInfo::BattleServerInfo(const XMO_Battlefield_BattleServerInfo& reply, uint32_t battle_type)
    : role_id(reply.role_id),
      session_id(reply.session_id),
      bs_ip(reply.bs_ip),
      bs_port(reply.bs_port),
      battle_type(battle_type),
      role_battle_id(reply.role_battle_id) {}
// The role id is taken from the current player here, while the reply to a join request brings its
// own.
BattleServerInfo::BattleServerInfo(const XMO_Team_Base_Battle_Server_Info& push)
    : role_id(Player::current().roleId()),
      session_id(push.session_id),
      bs_ip(push.bs_ip),
      bs_port(push.bs_port),
      battle_type(push.battle_type),
      role_battle_id(push.role_battle_id) {}
BattleServerInfo::BattleServerInfo(const XMO_Single_Battle_Server_Info& push)
    : role_id(Player::current().roleId()),
      session_id(push.session_id),
      bs_ip(push.bs_ip),
      bs_port(push.bs_port),
      battle_type(push.battle_type),
      role_battle_id(push.role_battle_id) {}

namespace {

// Converts the weekdays of the server's schedule, where Sunday is 7, to those of the client, where it is 0.
std::string fromSunday(std::string days) {
    // Replaces only the first 7, which is enough as long as each weekday is listed once. The order
    // stays: "127" becomes "120".
    if (const size_t sunday = days.find('7'); sunday != std::string::npos) days[sunday] = '0';
    return days;
}

}  // namespace

// The other members read `date`, not `activity`, which has been moved from. This relies on `date`
// being declared first in the class.
BattleActivityInfo::BattleActivityInfo(Ref<Activity> activity, int64_t startTime)
    : date(std::move(activity)),
      weekNumber(fromSunday(date->week_number)),
      activityStartTime(startTime),
      ticket(date->normal_ticket) {}

uint32_t BattleActivityInfo::activityID() const { return date->activity_id; }
uint32_t BattleActivityInfo::total_ticket() const { return date->normal_ticket; }
int64_t BattleActivityInfo::activityEndTime() const {
    // Widened first, so that the conversion from seconds to ms is done in 64 bits.
    return activityStartTime + int64_t{date->duration} * 1000;
}

BATTLE_ACTIVE_EVENT_TYPE BattleActivityInfo::eventState() const {
    const int64_t now = GameQueries::current().nowDate();
    // Both ends belong to the slot. A slot that is over is WAITING again, and time() is then
    // negative, since it counts to a start in the past.
    return activityStartTime <= now && now <= activityEndTime() ? BATTLE_ACTIVE_EVENT_TYPE::GOING
                                                                : BATTLE_ACTIVE_EVENT_TYPE::WAITING;
}
int64_t BattleActivityInfo::time() const {
    const bool going = eventState() == BATTLE_ACTIVE_EVENT_TYPE::GOING;
    return (going ? activityEndTime() : activityStartTime) - GameQueries::current().nowDate();
}

uint32_t BattleActivityInfo::map_id() const {
    std::vector<uint32_t> maps;
    // With `<=`, even an empty list yields one entry, so maps[0] below exists. For "3,5", `from`
    // is 0, then 2, then 4, which ends the loop.
    for (size_t from = 0; from <= date->map_ids.size();) {
        const size_t to = std::min(date->map_ids.find(',', from), date->map_ids.size());
        maps.push_back(toU32(toNumber(std::string_view(date->map_ids).substr(from, to - from))));
        from = to + 1;
    }
    // Seconds from the day's first slot to this one, with the time of day in UTC. If the first
    // begins at 36000 and the interval is 7200, the slot at 50400 gives 14400 / 7200 = 2: the
    // third map, or with two maps the first again.
    const int64_t sinceFirst = activityStartTime / 1000 % 86'400 - int64_t{date->day_begin_time};
    // Prevents a division by zero, and a negative number from becoming a huge index.
    if (!date->interval || sinceFirst < 0) return maps[0];
    return maps[static_cast<size_t>(sinceFirst / date->interval) % maps.size()];
}

RankLevelUpInfo::RankLevelUpInfo(uint32_t id, const XMO_Level_Up_Bonus_200& bonus)
    : id(id), upTime(bonus.rank_up_time), level_up_type(bonus.level_up_type), bonus_level(bonus.bonus_level) {
    for (const auto& change : bonus.resources_change_list) {
        // N2O boosts and sights are granted, but not shown among the rewards.
        if (change->type != REWARD_TYPE::N2O && change->type != REWARD_TYPE::SCOPE)
            bonus_list.push_back(change);
    }
}
