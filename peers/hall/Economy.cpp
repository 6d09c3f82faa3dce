/*
 * Reports finished battles to the rest of the economy and holds the helpers its features share. A
 * result from Battles becomes a FinishedBattle, which gives the result its challenge score and is
 * then passed to the listeners of onBattleFinished. The other functions tell when a day or week
 * begins anew, turn goods into reward lists or credit them to a role, and delay a push until the
 * profile is out.
 */
#include "peers/hall/Economy.h"

#include <set>

#include "net/messages/BattleResultMessages.h"
#include "peers/hall/Battles.h"

namespace hall {

static void countBattle(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    if (outcome.left) return;
    const arena::Tally& tally = outcome.own().tally;
    const FinishedBattle battle{.type = BATTLE_TYPE(result.battle_type),
                                .won = outcome.won,
                                .kills = uint32_t(tally.kills),
                                .oneShotKills = uint32_t(tally.oneShotKills),
                                .mineKills = uint32_t(tally.mineKills),
                                .assists = uint32_t(tally.assists),
                                .longestStreak = uint32_t(tally.longestStreak),
                                .metres = uint32_t(tally.distance),
                                .fund = result.total_fund};
    result.challenge_quest_score = int32_t(challengePoints(battle));
    role.hall.part<Economy>().onBattleFinished.tell(role, battle);
}

// The order is 70, so that the result contains all funds when it is counted.
static const Feature economy(70, [](Hall& hall) { hall.part<Battles>().onResult.add(countBattle); });

// Saves the period's number plus 1, so that a saved 0 never equals a real period. The call itself
// uses up the period, so test other conditions first.
bool beginsAnew(uint32_t period, Role& role, const char* what) {
    const int64_t current = numberOf(period, role) + 1;
    return std::exchange(role.savedNumber(what), current) != current;
}

std::vector<Ref<XMO_Reward>> rewardsOf(std::span<const Goods> goods) {
    std::vector<Ref<XMO_Reward>> rewards;
    for (const Goods& one : goods) rewards.push_back(make<XMO_Reward>(num(one.type), one.model, one.number));
    return rewards;
}

Change give(Role& role, const Goods& goods) {
    // Looks are given in hours but credited in units of a sixtieth: 24 becomes 1,440.
    const bool look = goods.type == REWARD_TYPE::PATTERN || goods.type == REWARD_TYPE::DECAL;
    return role.change(goods.type, goods.model, int64_t{goods.number} * (look ? 60 : 1));
}

std::vector<Change> give(Role& role, const std::vector<Ref<XMO_Reward>>& rewards) {
    std::vector<Change> changes;
    for (const auto& reward : rewards)
        changes.push_back(
            give(role, {REWARD_TYPE(reward->reward_type), reward->reward_model, reward->reward_num}));
    return changes;
}

// Both callbacks share one set of ids. erase() returns 1 only for the first profile after a
// sign-in, so profiles sent later push nothing.
void afterSignIn(Hall& hall, std::function<void(Role&)> push) {
    const auto waiting = make<std::set<uint32_t>>();
    hall.onSignedIn.add([waiting](Role& role) { waiting->insert(role.id()); });
    hall.afterProfile.add([waiting, push](Role& role) {
        if (waiting->erase(role.id())) push(role);
    });
}

}  // namespace hall
