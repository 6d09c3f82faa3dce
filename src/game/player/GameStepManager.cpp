/*
 * Moves the player through two tutorials: the rookie steps, which have an order and are partly
 * reported to the game server, and the trigger steps, which are only kept here. Entering a step
 * stores its name first, then raises signalStepEntered and last updates the lobby's top bar, so
 * listeners already see the new state. The file also requests the two gifts, prepares the first
 * battle and presses a battle entry for a player who waits too long.
 */
#include "game/player/GameStepManager.h"

#include "data/GameQueries.h"
#include "data/RewardCodes.h"
#include "game/matching/BattleManager.h"
#include "game/player/BattleResults.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIViewManager.h"
#include "world/TankDisplayObject.h"
#include "world/TankInfoManager.h"

namespace ops {

// There are two gifts, fund and diamonds. One reply may contain both, and then answers both requests.
struct Rookie : Op<XMO_Get_Rookie_Money, XMO_Get_Rookie_Money_Succeed, XMO_Get_Rookie_Money_Failed> {
    bool sharesReply() const override { return true; }
};

struct GET_ROOKIE_FUND : Rookie {
    // A reply without fund leaves this request unanswered. With fund 500 and money 0 it answers
    // only this one; with both above 0 it also answers GET_ROOKIE_DIAMOND.
    bool accepts(const Reply& gift) const override { return gift.fund != 0; }
    void apply(const Ref<Reply>& gift) override {
        me().xAttributeInfo()->has_rookie_fund = 1;
        me().setFund(gift->fund_current, gift->role_message_id);
    }
};

struct GET_ROOKIE_DIAMOND : Rookie {
    bool accepts(const Reply& gift) const override { return gift.money != 0; }
    void apply(const Ref<Reply>& gift) override {
        me().xAttributeInfo()->has_rookie_money = 1;
        // The balance is set to the total in money_current, while the window below shows money,
        // the size of the gift.
        me().setDiamond(gift->money_current, gift->role_message_id);
        views().createHighLight("number.diamond", gift->money, 0);
    }
};

}  // namespace ops

namespace {

constexpr uint32_t TUTORIAL_TANK = 4, TUTORIAL_DECAL = 400;
constexpr int64_t BATTLE_ENTRY_TIMEOUT_MS = 30'000;

// May be null, so callers test it before they read a field.
const XMO_Attribute_Info_200* profile() { return GameQueries::current().xAttributeInfo(); }

}  // namespace

GameStepManager::~GameStepManager() {
    if (_tutorialTank) _tutorialTank->dispose();
}

// Compares positions in the order of steps. _rookieOrdinal starts at -1, which is why no step
// counts as reached until one has been stored.
bool GameStepManager::reached(std::string_view step) {
    return instance()->_rookieOrdinal >= stepOrdinal(step);
}

// --- Steps and reports ---

void GameStepManager::setCurrentStepName(std::string_view stored) {
    // The stored step goes through resumedStep() first, so the step kept here may differ from the
    // one passed in.
    setCurrentRookieStepName(resumedStep(stored));
}

void GameStepManager::setCurrentRookieStepName(std::string_view step) {
    // Entering the current step again with force therefore sends no second report. It also covers
    // enterNowRookieGameStep(), which passes a view of _rookieStep itself: the string is not
    // assigned from its own contents.
    if (step == _rookieStep) return;
    _rookieStep = step;
    // Must change together with the name, since at() compares the name and reached() the ordinal.
    _rookieOrdinal = stepOrdinal(_rookieStep);
    if (!isSubmittedStep(_rookieStep)) return;
    // Sent at once, without waiting for the reply to the previous step: the game server chooses the next
    // battle's lesson by the last step it has received.
    if (!ops::online()) return GameDataManager::errorHandling(ops::ERROR_OFFLINE);
    ops::post(XMO_Update_New_Status({.new_status = _rookieStep}));
}

// Any nickname but the placeholder means that the player has a name. The first test keeps a player
// who is past the naming from being set back to it.
void GameStepManager::checkNameStep() {
    if (!isNameComplete() && profile() && profile()->nickname != "NEW_NICKNAME")
        setCurrentRookieStepName(GAMESTEP::NEW_NAME_FINISH);
}

void GameStepManager::enterRookieGameStep(std::string_view step, bool force) {
    if (!force && step == _rookieStep) return;
    setCurrentRookieStepName(step);
    enterGameStep(_rookieStep);
}

// The order of the tests matters, because isFirstBattleComplete() is also true at
// NEW_FIRSTBATTLE_OVER, which has to move on to NEW_AVATA. Later steps and the welcome are entered
// again. What remains lies between the welcome and the end of the first battle, and leads back
// into that battle.
void GameStepManager::resume() {
    if (isOutOfGamestep() || _rookieStep.empty()) return;
    if (isFirstBattleOver()) return enterRookieGameStep(GAMESTEP::NEW_AVATA);
    if (isFirstBattleComplete() || isWelcome()) return enterNowRookieGameStep();
    joinFirstBattle();
}

void GameStepManager::enterTriggerGameStep(std::string_view step, bool force) {
    if (!force && step == _triggerStep) return;
    _triggerStep = step;
    enterGameStep(_triggerStep);
}

// The name is taken by value: a listener may enter another step during the signal and so overwrite
// _rookieStep or _triggerStep, but the name being announced must not change.
void GameStepManager::enterGameStep(std::string step) {
    // The technology tutorial is offered only once.
    if (step == GAMESTEP::TECH_1) RoleFlagsManager::setTechGameStepFlagsTrue();
    if (step == GAMESTEP::NEW_THIRD_BATTLE_FINISH) {
        // The end of the third battle leads straight to NEW_FINISHED. The nested call raises the
        // signal for that step, so listeners are not told of NEW_THIRD_BATTLE_FINISH.
        enterRookieGameStep(GAMESTEP::NEW_FINISHED);
    } else {
        signalStepEntered.execute(step);
    }
    setTipsForGameStep();
}

void GameStepManager::enterGameStepByBuyUpgradeSucceed() {
    signalUpgradeBought.execute();
    // One purchase advances one step at most: the first leads from buying to delivery, the next
    // from delivery to completion. Two independent tests would let a single purchase run through
    // both.
    if (isUpgradeBuy()) {
        enterRookieGameStep(GAMESTEP::NEW_UPGRADE_DELIVER);
    } else if (isUpgradeDeliver()) {
        enterRookieGameStep(GAMESTEP::NEW_UPGRADE_COMPLETE);
        ownedTanks().hasUpgrade();
    }
}

void GameStepManager::sendGameStepLog(GAME_STEP_LOG_STEP step) {
    // Stores the new step and compares the previous one in a single expression. After a different
    // step, the calls A, A, B, A send A, B, A.
    if (std::exchange(instance()->_lastLog, step) == step) return;
    ops::post(XMO_Dot_Log_Rookie_Step({.step = static_cast<int32_t>(step)}));
}

// --- What the tutorials need ---

bool GameStepManager::needShowTechGameStep() {
    // The flag is set by enterGameStep() when TECH_1 begins, so the offer ends there even if the
    // tutorial is not finished.
    return profile() && profile()->rank_level >= Configuration::serverSetting.min_tech_rank &&
           !RoleFlagsManager::hasFlag(RoleFlagsManager::IS_SHOW_TECH_GAME_STEP);
}

std::string GameStepManager::getTutorialPlayerName(const std::string& nickname) {
    return !isNameComplete() && (!profile() || profile()->nickname == "SERVER_ROOKIE") ? "NEW_NICKNAME"
                                                                                       : nickname;
}

void GameStepManager::joinFirstBattle() {
    if (isFirstBattleComplete() || BattleManager::isJoining()) return;
    if (_tutorialTank) _tutorialTank->dispose();
    _tutorialTank = make<TankDisplayObject>(true);
    // The battle is joined only from the callback, once the tank's model has been loaded.
    _tutorialTank->setTankModel(TUTORIAL_TANK, Callback<>(this, &GameStepManager::preloadTankCallback));
}

void GameStepManager::preloadTankCallback() {
    // Set before joinBattle(), so that it already holds for whatever that call opens.
    isRookieOnLoading = true;
    battleResults().joinBattle();
}

std::vector<std::string> GameStepManager::getTankCache() {
    return tankInfos().getTankUrlList(TUTORIAL_TANK, 0, 0, TUTORIAL_DECAL);
}

Ref<UIView> GameStepManager::getAvatar(const std::string& key, Callback<> dismissed) {
    constexpr uint32_t NORMAL_MODE = 1;
    return views().createAvatar(
        {key, LT(LTString(key), "Avatar", "COLOR_LIGHTKHAKI"), NORMAL_MODE, std::move(dismissed)});
}

void GameStepManager::showAvatar(const std::string& key, Callback<> dismissed) {
    views().createThisDialog(getAvatar(key, std::move(dismissed)));
}

void GameStepManager::setTipsForGameStep() {
    auto* lobby = ExhibitionUI::instance();
    if (!lobby) return;
    lobby->has(ExhibitionUI::MAIN_UI_STR) ? lobby->hideTips() : lobby->showTips();
    // Both tutorials must be over. _triggerStep starts as TECH_FINISHED, so a player who never
    // began the technology tutorial is held back only by the rookie steps.
    isOutOfGamestep() && isOutTechGameStep() ? lobby->enableUserbutton() : lobby->unableUserbutton();
}

void GameStepManager::requestRookieFund(Callback<uint32_t> succeeded, Callback<> failed) {
    const auto granted = [succeeded](const XMO_Get_Rookie_Money_Succeed& gift) { succeeded(gift.fund); };
    GameDataManager::requestData<ops::GET_ROOKIE_FUND>({.type = num(REWARD_TYPE::FUND)}, {this, granted},
                                                       std::move(failed));
}

void GameStepManager::requestRookieDiamond(Callback<> succeeded, Callback<> failed) {
    GameDataManager::requestData<ops::GET_ROOKIE_DIAMOND>({.type = num(REWARD_TYPE::DIAMOND)},
                                                          std::move(succeeded), std::move(failed));
}

void GameStepManager::setBattleEntryWaiting(bool waiting) {
    // Each call with true starts the 30 seconds anew; false cancels the wait.
    _battleEntrySince = waiting ? std::optional(frameClock()) : std::nullopt;
}

void GameStepManager::update() {
    if (!_battleEntrySince || frameClock() - *_battleEntrySince < BATTLE_ENTRY_TIMEOUT_MS) return;
    // Cleared before the callback runs, so the entry is pressed once per wait, and a new wait
    // started by the callback is not wiped out afterwards.
    _battleEntrySince.reset();
    const Callback<> pressed = show_hl_completed;  // copied, since the callback clears the field
    pressed();
}
