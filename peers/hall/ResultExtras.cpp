// Adds to a battle's result: the chest that the player gets after three wins, a legion's prize, the elite
// bonus, and both sides of a land war's final.
#include "data/rows/StoreRows.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/NoticeMessages.h"
#include "peers/hall/Battles.h"
#include "peers/hall/Economy.h"
#include "peers/hall/Legions.h"

namespace hall {

namespace {

using enum BATTLE_TYPE;
using enum REWARD_TYPE;

constexpr uint32_t WinsForAChest = 3, ClashFundOfAWin = 600, ClashFund = 200;
constexpr const char *Streak = "wins towards the chest", *Wins = "wins with a step", *Chests = "chests";

struct Content {
    REWARD_TYPE type;
    uint32_t id, number;
};
constexpr Content Contents[]{{DIAMOND, 0, 15},   {FUND, 0, 4'000}, {FUND, 0, 7'500}, {TECH_PART, 8, 3},
                             {TECH_PART, 17, 2}, {VIP_TIME, 0, 6}, {VIP_EXP, 0, 20}};

// Counts the player's wins; a defeat doesn't reset the count. Every third win earns a chest.
void countWin(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    const BATTLE_TYPE type{result.battle_type};
    if (type == FREE_FAK_DIAMOND_TYPE || type == FREE_FAK_FUND_TYPE || type == LEGION_VS_LEGION_TYPE ||
        type == ROOKIE_TYPE)
        return;
    if (outcome.won && !outcome.left) {
        ++role.savedNumber(Streak);
        result.first_check_box = ++role.savedNumber(Wins) == 1;
    }
    result.death_match_count = uint32_t(role.savedNumber(Streak));
    role.savedNumber(Streak) %= WinsForAChest;
}

void fillChest(Role& role, XMO_GameResult_200& result) {
    if (result.death_match_count != WinsForAChest) return;
    const int64_t chests = ++role.savedNumber(Chests);
    result.first_get_box = chests == 1;
    const Content& content = Dice(uint64_t(role.id() * 1000 + chests)).pick(Contents);
    result.resources_change_list = {role.change(content.type, content.id, content.number)};
}

void payClash(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    if (!result.lvl_group_type || outcome.left) return;
    result.lvl_battle_fund = outcome.won ? ClashFundOfAWin : ClashFund;
    result.total_fund += role.change(FUND, 0, result.lvl_battle_fund)->number;
}

// Adds the elite level's share of all funds that the player has earned in this battle.
void payElite(Role& role, const arena::Outcome&, XMO_GameResult_200& result) {
    const auto level = table<DB_VIP_LEVEL>().find(&DB_VIP_LEVEL::level, role.profile.vip_level);
    if (!level || eliteSecondsLeft(role) == 0) return;
    result.vip_fund = result.total_fund * uint32_t(level->battle_fund_increase_rate) / 100;
    if (result.vip_fund) result.total_fund += role.change(FUND, 0, result.vip_fund)->number;
}

void listFinalists(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    if (result.battle_type != LAND_WAR_4V4) return;
    result.land_final_infos = {make<XMO_Land_Final_Battle_Element>(), make<XMO_Land_Final_Battle_Element>()};
    const uint32_t own = outcome.own().team;
    result.land_final_infos[0]->army_id = role.profile.army_id;
    result.land_final_infos[0]->win_point = outcome.points[own - 1];
    result.land_final_infos[1]->win_point = outcome.points[2 - own];
    for (const arena::Standing& each : outcome.standings) {
        XMO_Land_Final_Battle_Element& side = *result.land_final_infos[each.team != own];
        if (!side.army_id) side.army_id = each.legion.id;
        auto& member = *side.members.emplace_back(make<XMO_Land_Final_Battle_Element_Role_Info>());
        member.element_role_id = each.role;
        member.nickname = each.nickname;
        member.nationality = each.country;
        member.kill = uint32_t(each.tally.kills);
        member.pick_battle_scroe = uint32_t(each.tally.gems);
    }
    for (const auto& side : result.land_final_infos) {
        const Legion* legion = role.hall.part<Legions>().find(side->army_id);
        if (!legion) continue;
        side->army_name = legion->army_name;
        side->new_army_icon = legion->new_army_icon;
    }
}

// Makes the client lead new players to their profile after some battles. The client ignores the message if
// the free change of name was used.
void pointToProfile(Role& role, const arena::Outcome&, XMO_GameResult_200&) {
    constexpr uint32_t AfterBattles = 10;
    if (role.profile.total_war_count == AfterBattles) role.send(XMO_Guide_Personal_Info());
}

// The order is 60, so that the rankings set the legion's league and pay the player's first.
const Feature resultExtras(60, [](Hall& hall) {
    Battles& battles = hall.part<Battles>();
    for (const auto step : {countWin, payClash, payElite, listFinalists, pointToProfile})
        battles.onResult.add(step);
    battles.afterTotals.add(fillChest);
    hall.onCreated.add([](Role& role) {
        if (role.kind == Role::Veteran)
            role.savedNumber(Streak) = role.savedNumber(Wins) = role.savedNumber(Chests) = 1;
    });
});

}  // namespace

}  // namespace hall
