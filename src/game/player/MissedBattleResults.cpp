/*
 * Takes the oldest result from the queue, passes it to the two battle handlers and then hands its
 * resource changes to the rewards. In any other state the queue waits unchanged.
 */
#include "game/player/MissedBattleResults.h"

#include "data/BattleInfo.h"
#include "game/player/BattleResults.h"
#include "game/player/Rewards.h"
#include "net/messages/BattleResultMessages.h"
#include "shell/StateController.h"

void MissedBattleResults::update() {
    if (_results.empty() || StateController::instance()->currentType() != StateType::ExhibitionState) return;
    // `info` takes over the reference, so `result` below stays valid after the entry is popped.
    const GameResultInfo info{std::move(_results.front())};
    _results.pop_front();
    BattleResults& battles = battleResults();
    battles.handlerGameResult(info);
    battles.handlerGameResulRankAndExp(info);
    const XMO_GameResult_200& result = *info.gameResultPackage;
    for (const auto& good : result.resources_change_list)
        rewards().setbonus(*good, result.role_message_id, false, {});
}
