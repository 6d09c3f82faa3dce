// Achievements. The hall stores the state of every level, and sends only what the client can't derive.
#include "peers/hall/Achievements.h"
#include "data/GoalCodes.h"
#include "data/rows/BattleRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/QuestMessages.h"
#include "net/messages/TechMessages.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Garage.h"
#include "peers/hall/Standings.h"

namespace hall {
namespace {

using Level = XMO_Achievement_Data_achievement_list_achievement_info;
using State = ACHIEVEMENT_STATE;

// Types in the table `new_achievement`.
enum Type : uint32_t {
    Kills = 1,
    Wins,
    OneShotKills,
    Kilometres,
    Assists,
    MineKills,
    Streak,
    Tanks,
    Parts,
    Techs,
    Legion,
    Place,
    Fund,
    Rank,
    SignIns
};

const auto& rows() { return table<DB_NEW_ACHIEVEMENT>(); }
int64_t& tally(Role& role, Type type) { return role.savedNumber("achievement " + std::to_string(type)); }

int64_t valueOf(Role& role, Type type) {
    const XMO_Attribute_Info_200& profile = role.profile;
    switch (type) {
        case Wins:
            return profile.total_win_count;
        case Kilometres:
            return tally(role, type) / 1000;
        case Tanks:
            return std::ssize(profile.tanks);
        case Legion:
            return profile.army_id != 0;
        case Rank:
            return profile.rank_level;
        case Place:
            return 1 + std::ranges::count_if(role.hall.roles(), [&](const Role* other) {
                       return other->profile.exploit > profile.exploit;
                   });
        case Parts: {
            int64_t finished = 0;
            for (const auto& tank : profile.tanks) {
                const uint32_t top = modelOf(tank->model_id).upgrade_limit;
                finished += std::ranges::count(tank->upgrades, top, &TankPart::upgrade_level);
            }
            return finished;
        }
        case Techs:
            return std::ranges::count_if(role.savedRecord<XMO_Tech_Info>().techs, [](const auto& tech) {
                const auto& steps = table<DB_TECH_UPGRADE>();
                return tech->level >= steps.count(&DB_TECH_UPGRADE::tech_type, tech->type);
            });
        default:
            return tally(role, type);
    }
}

// Returns the state of the role's achievements: one entry for each of rows(), in the same order.
std::vector<Ref<Level>>& levelsOf(Role& role) {
    auto& levels = role.savedRecord<XMO_Achievement_Data>().achievement_list;
    while (levels.size() < rows().size()) levels.push_back(make<Level>(rows()[levels.size()]->id, 0u, 0u));
    return levels;
}

// Updates the levels; reached ones stay reached. The rank (`Place`) is checked only when a week has ended.
void settle(Role& role, bool announce) {
    const bool weekEnded = beginsAnew(Week, role, "achievement week");
    const auto& levels = levelsOf(role);
    for (size_t i = 0; i < rows().size(); ++i) {
        const DB_NEW_ACHIEVEMENT& row = *rows()[i];
        Level& level = *levels[i];
        if (level.state != State::LOCK || (row.type == Place && !weekEnded)) continue;
        level.cur_value = static_cast<uint32_t>(valueOf(role, Type(row.type)));
        if (row.type == Place && role.kind == Role::Newcomer && role.profile.total_war_count == 0)
            level.cur_value = 9'999;  // a newcomer has no rank yet, and a rank this bad reaches no level
        if (row.type == Place ? level.cur_value > row.target_value : level.cur_value < row.target_value)
            continue;
        level.state = num(State::CAN_GET);
        ++role.profile.achievement_reward_num;
        XMO_Achievement_Finish reached;
        reached.achievement_id = row.id;
        if (announce && role.hall.part<Economy>().popUps) role.send(reached);
    }
}

// For each type of achievement, sends the lowest unclaimed level, and all claimed levels above it. If all
// levels are claimed, sends only the highest one.
void tell(Role& role, const XMO_Achievement_Get_Data&) {
    XMO_Achievement_Data data;
    const auto& levels = levelsOf(role);
    uint32_t toldType = 0;
    for (size_t i = 0; i < rows().size(); ++i) {
        const uint32_t type = rows()[i]->type;
        const bool claimed = levels[i]->state == State::GETED;
        const bool highest = i + 1 == rows().size() || rows()[i + 1]->type != type;
        if (type == toldType ? !claimed : claimed && !highest) continue;
        toldType = type;
        Level& told = *data.achievement_list.emplace_back(make<Level>(*levels[i]));
        // The client concludes from `cur_value` which of the other levels are reached.
        if (told.state != State::LOCK && type != Place)
            told.cur_value = std::max(told.cur_value, static_cast<uint32_t>(valueOf(role, Type(type))));
    }
    role.send(data);
}

const DB_NEW_ACHIEVEMENT& markClaimed(Role& role, Level& level) {
    const DB_NEW_ACHIEVEMENT& row = *rows().find(&DB_NEW_ACHIEVEMENT::id, level.achievement_id);
    level.state = num(State::GETED);
    --role.profile.achievement_reward_num;
    role.profile.achievement_point += row.achievement_point;
    return row;
}

void claim(Role& role, const XMO_Achievement_Get_Reward& request) {
    Level& level = requireEntry(levelsOf(role), &Level::achievement_id, request.achievement_id);
    require(level.state == State::CAN_GET);
    const DB_NEW_ACHIEVEMENT& row = markClaimed(role, level);
    XMO_Achievement_Get_Reward_Succeed_200 reply;
    reply.achievement_id = row.id;
    reply.reward_achievement_point = row.achievement_point;
    reply.cur_achievement_point = role.profile.achievement_point;
    sendWith(role, reply, {role.change(REWARD_TYPE(row.reward_type), 0, row.reward_value)});
}

void countBattle(Role& role, const FinishedBattle& battle) {
    tally(role, Kills) += battle.kills;
    tally(role, OneShotKills) += battle.oneShotKills;
    tally(role, Kilometres) += battle.metres;
    tally(role, Assists) += battle.assists;
    tally(role, MineKills) += battle.mineKills;
    tally(role, Fund) += battle.fund;
    tally(role, Streak) = std::max<int64_t>(tally(role, Streak), battle.longestStreak);
    settle(role, true);
}

// A veteran has claimed all reached levels except two. The counts that the profile shows are taken from it,
// so that both pages agree.
void beginAsVeteran(Role& role) {
    const XMO_State_Data profile = statisticsOf(role);
    for (const auto& [type, value] : {std::pair{Kills, profile.total_killed},
                                      {OneShotKills, profile.one_shot_killed},
                                      {Kilometres, profile.run_distance},
                                      {Assists, profile.help_killed},
                                      {MineKills, 18u},
                                      {Streak, 7u},
                                      {SignIns, 26u},
                                      {Fund, 3'400'000u}})
        tally(role, type) = value;
    settle(role, false);
    for (const auto& level : levelsOf(role)) {
        const bool waits =
            level->achievement_id == Assists * 10 + 3 || level->achievement_id == Fund * 10 + 3;
        if (level->state == State::CAN_GET && !waits) markClaimed(role, *level);
    }
    // This flag means that the client has already shown the message about unlocked achievements.
    role.profile.role_flags |= 32;
}

// The order is 90, because achievements count tanks and legions, which other features must create first.
const Feature achievements(90, [](Hall& hall) {
    hall.on<XMO_Achievement_Get_Data, XMO_Achievement_Get_Data_Failed>(tell);
    hall.on<XMO_Achievement_Get_Reward, XMO_Achievement_Get_Reward_Failed>(claim);

    hall.onConfigure.add([](Json& settings) { settings.set("locked_achievement", true); });
    hall.onCreated.add([](Role& role) {
        if (role.kind == Role::Veteran) beginAsVeteran(role);
    });
    hall.part<Economy>().onBattleFinished.add(countBattle);
    // At the sign-in, a single notice (below) replaces the announcements of the reached levels.
    hall.onSignedIn.add([](Role& role) { settle(role, false); });
    hall.onServed.add([](Role& role, const XMO_Interface&) { settle(role, true); });
    afterSignIn(hall, [](Role& role) {
        const bool returning = role.profile.login_times > 1;
        if (role.profile.achievement_reward_num > 0 && returning && role.hall.part<Economy>().popUps)
            role.send(XMO_Achievement_Login_Finish());
    });
});

}  // namespace

void countSignIn(Role& role) { ++tally(role, SignIns); }

std::pair<uint32_t, uint32_t> nextSignInLevel(Role& role) {
    const int64_t days = tally(role, SignIns);
    for (const auto& row : rows()) {
        if (row->type == SignIns && row->target_value > days)
            return {static_cast<uint32_t>(row->id), static_cast<uint32_t>(row->target_value - days)};
    }
    return {0, 0};
}

}  // namespace hall
