/*
 * Leads the player on from a battle result and posts to the social network. goContiune() takes one
 * of three ways: the next rookie step, the chest with its rewards, or straight back. In each case
 * it ends with judgeCallWhat(), which decides what may come up next.
 */
#include "screens/results/ResultButtons.h"

#include "game/goals/AchievementManager.h"
#include "game/player/BattleResults.h"
#include "game/player/GameStepManager.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/ServerNews.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"
#include "social/Implementor.h"
#include "social/Social.h"
#include "social/SocialBonuses.h"

namespace {

void judgeCallWhat() {
    if (!ExhibitionUI::instance()) return;
    RoleFlagsManager::checkGettingFreeEnergy();
    if (!GameStepManager::isOutOfGamestep()) return;
    // The news comes only if no achievement was shown, so the two do not appear together.
    if (!achievements().showUnlockAchievement()) serverNews().showServerNotification();
}

}  // namespace

void ResultButtons::goContiune(const XMO_GameResult_200& result) {
    if (!GameStepManager::isOutOfGamestep()) {
        GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP::CLICK_CONTINUE);
        gameSteps().enterRookieGameStep(GAMESTEP::NEW_FINISHED, true);
    } else if (battleResults().needHandlerGameResultChest) {
        // The callback runs when the player has closed the last reward. If he has already left the page by
        // the back key, backUI() would close another page.
        battleResults().handlerGameResultChest(result, true, {&lobby(), [page = lobby().currentUIName()] {
                                                                  if (lobby().currentUIName() == page)
                                                                      lobby().backUI();
                                                              }});
    } else {
        lobby().backUI();
    }
    // Runs at once, without waiting for the chest's callback. It uses neither the page nor result,
    // since backUI() may have disposed the page.
    judgeCallWhat();
}

bool ResultButtons::canShare() { return Configuration::isMobileDevice() && !Configuration::isAndroidCN(); }

void ResultButtons::share(UIButton2D& button) {
    // Without a local ID this press only starts the login and posts nothing.
    if (SocialBonuses::localFacebookID().empty()) return SocialBonuses::loginFaceBook();
    if (Implementor::isSupported()) Social::postMessage({&button, [&button] { button.setEnabled(false); }});
}
