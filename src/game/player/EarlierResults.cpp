/*
 * Applies one waiting battle result per call while the lobby is the current state, running the
 * steps for money, rank and goods directly after each other.
 */
#include "game/player/EarlierResults.h"

#include "data/BattleInfo.h"
#include "game/player/GameManager.h"
#include "net/messages/BattleResultMessages.h"
#include "shell/StateController.h"

void EarlierResults::update() {
    if (_results.empty() || StateController::instance()->currentType() != StateType::ExhibitionState) return;
    const GameResultInfo info{std::move(_results.front())};
    // Leaves the queue before it is applied; `info` keeps the package for the loop below.
    _results.pop_front();
    GameManager& game = hub();
    game.handlerGameResult(info);
    game.handlerGameResulRankAndExp(info);
    const XMO_GameResult_200& result = *info.gameResultPackage;
    for (const auto& good : result.resources_change_list)
        game.setbonus(*good, result.role_message_id, false, {});
}
