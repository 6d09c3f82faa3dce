// The end of a battle, and the way back from it.
#include "battle/GameplayWorld.h"
#include "data/BattleInfo.h"
#include "game/player/BattleResults.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "net/QXNetworkMonitor.h"
#include "net/messages/BattleResultMessages.h"
#include "shell/NotifyCenter.h"
#include "sound/SoundController.h"
#include "ui/core/UIViewManager.h"

namespace {

using Steps = GameStepManager;

void raiseGameOver() { NotifyCenter::instance()->notifyGameOver(); }

void tellOfBrokenBattle(Callback<> then) { alertOnTop("NEW_GAMESTEP_BATTLE_NET_ERROE", std::move(then)); }

}  // namespace

// Moves the tutorial on only when the lesson was really played to its end. Any other value of
// lesson() leaves the step as it is, so an ordinary battle passes through here without effect.
void BattleLesson::gameOverHandler(bool isUnLink) {
    if (isUnLink) return;  // after a lost connection, the same lesson is played again
    if (Steps::lesson() == LESSON::FIRST) {
        Steps::instance()->setCurrentRookieStepName(GAMESTEP::NEW_FIRSTBATTLE_OVER);
    } else if (Steps::lesson() == LESSON::SECOND) {
        Steps::instance()->setCurrentRookieStepName(GAMESTEP::NEW_TO_THIRD_BATTLE);
    }
}

bool BattleLesson::needShowGameOverDialog() {
    return Steps::instance()->currentRookieStepName() != GAMESTEP::NEW_NAME_FINISH &&
           !Steps::isFirstBattleOver() && !Steps::isSecondBattle() && !Steps::isToThirdBattle();
}

// True if the world was marked as dropped, or if a result has arrived that carries the offline
// flag. The result is tested first because there may be none yet.
bool GameplayWorld::isOffline() const {
    const auto& result = battleResults().gameResultInfo;
    return _isDropped || (result && result->gameResultPackage->is_offline);
}

uint32_t BattleParameters::target() const {
    switch (kind().goal) {
        case BattleKind::KILLS:
            return killTarget;
        case BattleKind::LAND:
            return battleScoreTarget;
        case BattleKind::STRONGHOLD:
            return dominationWinPointTarget;
        default:
            return 0;
    }
}

// The test of endsAtTarget() must come first. For a goal without a limit target() returns 0, and a
// team with 0 points would already have reached that.
bool GameplayWorld::isTargetReached() const {
    return kind().endsAtTarget() && std::ranges::any_of(statisticObject.team, [&](const Ref<Team>& team) {
               return kind().points(*team) >= target();
           });
}

void GameplayWorld::checkGameEnd() {
    if (gameOver()) return;
    // The battle goes on only while none of these reasons to end it holds: no frames left,
    // offline, target reached, finished, or no enemy.
    if (frameSync.gameLeftFrames() > 0 && !isOffline() && !isTargetReached() && !isFinishGame && !isNoEnemy)
        return;
    // A finished game counts more than a lost connection: if both are true, isUnLink is false and
    // the battle ends in the normal way.
    const bool isUnLink = isOffline() && !isFinishGame;
    if (views().haveWaitingView()) views().setWaitingPrepared();
    // Removing the waiting view may have led out of the battle, which disposes of the world.
    if (!_networkObject) return;
    frameSync.isOver = true;
    QXNetworkMonitor::instance()->sendStatistic(true);
    _hud->setGameOver();
    SoundController::stopAll("end_battle");
    finishGame(isUnLink, false);
}

// Ends the battle. After a lost connection, a lesson is repeated: the splash screen starts it again.
void GameplayWorld::finishGame(bool isUnLink, bool isNetError) {
    // Comes before the questions to Steps below, since it may change the step. With isUnLink it
    // changes nothing.
    BattleLesson::gameOverHandler(isUnLink);
    // Here the game-over notice is handed to the alert as its callback, instead of being raised
    // directly.
    if (isUnLink && Steps::lesson() != LESSON::FIRST) tellOfBrokenBattle(&raiseGameOver);
    if (Steps::isFirstBattleOver() || Steps::isToThirdBattle()) raiseGameOver();
    // Only an interrupted lesson goes on from here, back to the root.
    if (!isUnLink || Steps::lesson() == LESSON::NONE) return;
    if (isNetError) {
        GameManager::back2Root();
    } else {
        tellOfBrokenBattle(&GameManager::back2Root);
    }
}
