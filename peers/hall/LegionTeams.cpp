// How team battles involve the legions: news, a rival legion, badges on the tanks, and the history.
#include "data/BattleKind.h"
#include "data/rows/LegionRows.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SeasonMessages.h"
#include "peers/hall/Chat.h"
#include "peers/hall/Garage.h"
#include "peers/hall/Legions.h"
#include "peers/hall/Matching.h"

namespace hall {

namespace {

// Types of news about a team's battle.
constexpr uint32_t Begun = 7, Won = 8, Lost = 9, Drawn = 10, Over = 12;
constexpr uint32_t PointsOfAWin = 10;
constexpr size_t FullTeam = 4;
constexpr LEGION_MEDAL_TYPE Victory = LEGION_MEDAL_TYPE::VICTORY;

// Battles that are not over yet. `matched` (before the battle) and `running` map the id of a team's first
// player to the entry that will be added to the legion's history.
struct OpenBattles {
    std::map<uint32_t, XMO_NewLegionTeamResultMsg> matched, running;
    std::map<uint32_t, XMO_LegionTeamMsg> told;  // player -> the news that the team's battle has begun
};

void list(std::vector<Ref<XMO_LegionTeamMemberMsg>>& members, Role& role) {
    auto& member = *members.emplace_back(make<XMO_LegionTeamMemberMsg>());
    member.role_id = role.id();
    member.role_nickname = role.profile.nickname;
    member.tank_model = tankInUse(role).model_id;
}

// Returns the legion's first members, who fight for it when another legion's team attacks.
std::vector<Role*> defendersOf(Legions& legions, uint32_t army_id) {
    const Legion* legion = legions.find(army_id);
    std::vector<Role*> roles = legion ? legions.rolesOf(*legion) : std::vector<Role*>{};
    if (roles.size() > FullTeam) roles.resize(FullTeam);
    return roles;
}

void findRival(const Team& team, Entry& entry, XMO_Legion_Arena_Fight_Info& meeting) {
    Hall& hall = team.members[0]->hall;
    Legions& legions = hall.part<Legions>();
    const Legion* own = legions.of(*team.members[0]);
    auto others = legions.all();
    std::erase_if(others, [&](const auto& legion) {
        return legion.get() == own || legion->members.size() < FullTeam;  // too few members to fill a team
    });
    if (!own || others.empty()) return;
    const Legion& rival = *hall.dice.pick(others);
    entry.rivals = {{rival.army_id, rival.army_name}};

    meeting.army_id = own->army_id;
    meeting.army_name = own->army_name;
    meeting.new_army_icon = own->new_army_icon;
    meeting.match_army_id = rival.army_id;
    meeting.match_army_name = rival.army_name;
    meeting.match_new_army_icon = rival.new_army_icon;

    XMO_NewLegionTeamResultMsg battle;
    battle.battle_type = num(entry.terms.type);
    for (Role* member : team.members) list(battle.member, *member);
    auto& other = *battle.armys.emplace_back(make<XMO_NewLegionTeamResultMsgElement>());
    other.army_id = rival.army_id;
    other.army_name = rival.army_name;
    other.new_match_army_icon = rival.new_army_icon;
    for (Role* role : defendersOf(legions, rival.army_id)) {
        list(other.match_member, *role);
        auto& shown = *meeting.match_members.emplace_back(
            make<XMO_Legion_Arena_Fight_Info_match_members_match_member>());
        shown.nick_name = role->profile.nickname;
        shown.tank_model_id = tankInUse(*role).model_id;
        shown.rank_level = role->profile.rank_level;
    }
    const auto player = std::ranges::find_if(team.members, &Role::online);
    // In the land war, `battle` would name the wrong rival, since LandWar::admit() replaces it.
    if (player != team.members.end() && !team.land_id)
        hall.part<OpenBattles>().matched[(*player)->id()] = battle;
}

void wear(const Legion& legion, XMO_BC_StaticPlayerInfo& info) {
    info.army_id = legion.army_id;
    info.army_name = legion.army_name;
    info.army_icon = legion.army_icon;
    for (const auto& badge : legion.new_army_icon) {
        auto& icon = info.new_army_icon.emplace_back();
        icon.army_icon = badge->army_icon;
        icon.shape = badge->shape;
        icon.background = badge->background;
        icon.pattern = badge->pattern;
    }
}

void signTicket(Role& role, arena::Ticket& ticket) {
    OpenBattles& open = role.hall.part<OpenBattles>();
    open.told.erase(role.id());
    open.running.erase(role.id());
    open.running.insert(open.matched.extract(role.id()));

    Legions& legions = role.hall.part<Legions>();
    const Legion* legion = legions.of(role);
    if (!legion) return;
    wear(*legion, ticket.entrant.info);
    for (const arena::Legion& rival : ticket.rivals) {
        for (Role* foe : defendersOf(legions, rival.id))
            wear(*legions.find(rival.id), ticket.foes.emplace_back(Battles::entrantOf(*foe)).info);
    }
}

void writeHistory(Role& role, const arena::Outcome& outcome, XMO_GameResult_200&) {
    const auto open = role.hall.part<OpenBattles>().running.extract(role.id());
    Legion* const legion = role.hall.part<Legions>().of(role);
    if (!open || !legion || outcome.left) return;
    XMO_NewLegionTeamResultMsg& battle = open.mapped();
    battle.msg_type = outcome.won ? Won : outcome.winner == TEAM_TYPE::TEAM_NONE ? Drawn : Lost;
    for (const arena::Standing& each : outcome.standings)
        (each.team == outcome.own().team ? battle.score : battle.armys[0]->score) += each.tally.kills;
    if (battle.battle_type == num(BATTLE_TYPE::LEGION_VS_LEGION_TYPE)) {
        battle.lvl_cup = Legions::clashCups(battle.msg_type == Won);
        battle.armys[0]->lvl_cup = Legions::clashCups(battle.msg_type == Lost);
    }
    role.hall.part<Legions>().post(*legion, std::move(battle));
}

void postNews(Role& sender, XMO_LegionTeamMsg& item) {
    Legion* const legion = sender.hall.part<Legions>().of(sender);
    if (!legion) return;
    sender.hall.part<Legions>().post(*legion, item);
    if (item.msg_type != Begun) return;
    for (const auto& member : item.members) {
        if (sender.hall.find(member->role_id)->kind != Role::Bot)
            sender.hall.part<OpenBattles>().told.insert_or_assign(member->role_id, item);
    }
}

// Posts the team's result as soon as one member has fought to the end, or when all members have left.
void postEnd(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    auto& told = role.hall.part<OpenBattles>().told;
    const auto begun = told.find(role.id());
    // Ignores the result of an earlier battle that the player has left, and that ends only now.
    if (begun == told.end() || begun->second.battle_type != result.battle_type) return;
    const auto own = told.extract(begun);
    Legion* const legion = role.hall.part<Legions>().of(role);
    if (!legion) return;
    XMO_LegionTeamMsg item = own.mapped();
    const auto isOfTeam = [&](const auto& other) { return other.second.team_id == item.team_id; };
    if (outcome.left && std::ranges::any_of(told, isOfTeam)) return;
    std::erase_if(told, isOfTeam);
    item.msg_type = outcome.left                             ? Over
                    : outcome.won                            ? Won
                    : outcome.winner == TEAM_TYPE::TEAM_NONE ? Drawn
                                                             : Lost;
    item.msg_time_stamp = role.hall.now();
    role.hall.part<Legions>().post(*legion, item);
}

// Returns how many rewards for the victory medal the role has received today.
uint32_t& medalRewardsOf(Role& role) {
    auto& counts = role.profile.medal_type_limits;
    if (counts.empty())
        counts.emplace_back(make<XMO_Attribute_Info_200_medal_type_limits_medal_type_day_limit>())
            ->medal_type = num(Victory);
    const int64_t today = role.hall.now() / 86'400;
    if (std::exchange(role.savedNumber("day of the medal"), today) != today) counts[0]->day_count = 0;
    return counts[0]->day_count;
}

// Adds the player's score to the legion's. A win advances the legion's victory medal, whose level gives the
// player a reward a few times a day.
void contribute(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    Legions& legions = role.hall.part<Legions>();
    Legion* const legion = legions.of(role);
    result.medal_day_count = medalRewardsOf(role);
    if (!legion) return;
    Legions::memberOf(*legion, role.id())->exploit_score += result.exploit;
    legion->total_exploit = legion->total_exploit + result.exploit;

    if (!outcome.won || !BattleKind::of(result.battle_type).isEveryday) return;
    const uint32_t reached = legions.addMedalPoints(*legion, Victory, PointsOfAWin);
    const auto level = table<DB_LEGION_MEDAL>().find(&DB_LEGION_MEDAL::medal_type, num(Victory),
                                                     &DB_LEGION_MEDAL::medal_level, reached);
    const auto kind = table<DB_LEGION_MEDAL_TYPE>().find(&DB_LEGION_MEDAL_TYPE::medal_type, num(Victory));
    if (!level || std::cmp_greater_equal(result.medal_day_count, kind->reward_day_limit)) return;
    result.medal_day_count = ++medalRewardsOf(role);
    result.medal_reward_type = level->medal_level_reward_type;
    result.medal_reward_model = level->medal_level_reward_model;
    result.medal_reward_number = level->medal_level_reward_number;
    role.change(REWARD_TYPE(result.medal_reward_type), result.medal_reward_model, result.medal_reward_number);
}

// Occasionally lets the first bot of the player's legion create a team.
void invite(Role& player, Dice& dice) {
    Legions& legions = player.hall.part<Legions>();
    if (!legions.of(player) || !dice.chance(8)) return;
    const std::vector<Role*> members = legions.rolesOf(*legions.of(player));
    const auto bot = std::ranges::find(members, Role::Bot, &Role::kind);
    XMO_Team_Base_Create request;
    request.battle_type = num(BATTLE_TYPE::LEGION_ENCOUNTER_TYPE);
    try {
        if (bot != members.end()) player.hall.part<Matching>().found(**bot, request);
    } catch (const Refusal&) {  // the bot is already in a team
    }
}

const Feature legionTeams(35, [](Hall& hall) {
    hall.part<Legions>().onLeaving.add([](Role& role) { role.hall.part<Matching>().leave(role); });
    hall.part<Matching>().onNews.add(postNews);
    hall.part<Matching>().onMatched.add(findRival);
    hall.part<Battles>().onTicket.add(signTicket);
    hall.part<Battles>().onResult.add(writeHistory);
    hall.part<Battles>().onResult.add(postEnd);
    hall.part<Battles>().onResult.add(contribute);
    hall.part<Chat>().onSmallTalk.add(invite);
    hall.beforeProfile.add(medalRewardsOf);
});

}  // namespace

}  // namespace hall
