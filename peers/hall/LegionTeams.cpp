// What teams and battles mean to the legions: news, a rival, their names over the tanks, the history.
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SeasonMessages.h"
#include "peers/hall/Garage.h"
#include "peers/hall/Legions.h"
#include "peers/hall/Matching.h"

namespace hall {

namespace {

constexpr uint32_t Won = 8, Lost = 9, Drawn = 10;

// By a team's first player: the entry in his legion's history, until his battle ends or he enters another.
struct OpenBattles {
    std::map<uint32_t, XMO_NewLegionTeamResultMsg> matched, running;
};

void list(std::vector<Ref<XMO_LegionTeamMemberMsg>>& members, Role& role) {
    auto& member = *members.emplace_back(make<XMO_LegionTeamMemberMsg>());
    member.role_id = role.id();
    member.role_nickname = role.profile.nickname;
    member.tank_model = tankInUse(role).model_id;
}

void findRival(const Team& team, Entry& entry, XMO_Legion_Arena_Fight_Info& meeting) {
    Hall& hall = team.members[0]->hall;
    Legions& legions = hall.part<Legions>();
    const Legion* own = legions.of(*team.members[0]);
    auto others = legions.all();
    std::erase_if(others, [&](const auto& legion) { return legion.get() == own; });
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
    for (Role* role : legions.rolesOf(rival)) {
        if (other.match_member.size() == team.members.size()) break;
        list(other.match_member, *role);
        auto& shown = *meeting.match_members.emplace_back(
            make<XMO_Legion_Arena_Fight_Info_match_members_match_member>());
        shown.nick_name = role->profile.nickname;
        shown.tank_model_id = tankInUse(*role).model_id;
        shown.rank_level = role->profile.rank_level;
    }
    const auto player = std::ranges::find_if(team.members, &Role::online);
    if (player != team.members.end() && !team.land_id)  // the land war chooses its own rivals
        hall.part<OpenBattles>().matched[(*player)->id()] = battle;
}

void signTicket(Role& role, arena::Ticket& ticket) {
    OpenBattles& open = role.hall.part<OpenBattles>();
    open.running.erase(role.id());
    open.running.insert(open.matched.extract(role.id()));

    const Legion* legion = role.hall.part<Legions>().of(role);
    if (!legion) return;
    XMO_BC_StaticPlayerInfo& info = ticket.entrant.info;
    info.army_id = legion->army_id;
    info.army_name = legion->army_name;
    info.army_icon = legion->army_icon;
    for (const auto& badge : legion->new_army_icon) {
        auto& icon = info.new_army_icon.emplace_back();
        icon.army_icon = badge->army_icon;
        icon.shape = badge->shape;
        icon.background = badge->background;
        icon.pattern = badge->pattern;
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
    role.hall.part<Legions>().post(*legion, std::move(battle));
}

const Feature legionTeams(35, [](Hall& hall) {
    hall.part<Matching>().onNews.add([&hall](Role& sender, XMO_LegionTeamMsg& item) {
        if (Legion* legion = hall.part<Legions>().of(sender)) hall.part<Legions>().post(*legion, item);
    });
    hall.part<Matching>().onMatched.add(findRival);
    hall.part<Battles>().onTicket.add(signTicket);
    hall.part<Battles>().onResult.add(writeHistory);
});

}  // namespace

}  // namespace hall
