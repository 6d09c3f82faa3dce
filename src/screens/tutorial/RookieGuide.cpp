/*
 * Leads the player through the tutorial step by step. When GameStepManager signals a step, the
 * guide opens the page that belongs to it, lets the instructor speak and then runs the step's
 * action, which shows a gift or locks everything except one control. That action waits in
 * _afterSpeech; goOn() runs it when the speech closes or, if something still covers the lobby, on
 * a later update(). A press arrives through show_hl_completed, removes the lock and then runs the
 * code for the control, which often asks GameStepManager for the next step.
 */
#include "screens/tutorial/RookieGuide.h"

#include "analytics/Trackers.h"
#include "data/TankData.h"
#include "data/TechInfo.h"
#include "game/garage/TechManager.h"
#include "game/player/BattleResults.h"
#include "game/player/GameStepManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RunningBattle.h"
#include "lobby/Page.h"
#include "lobby/Pages.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TutorialLock.h"
#include "ui/core/UIWindow.h"

using namespace GAMESTEP;
using enum GAME_STEP_LOG_STEP;

namespace {

constexpr uint32_t GiftTank = 8;
constexpr const char *GarageHub = ExhibitionUI::BOTTOM_UI_STR, *Workshop = ExhibitionUI::UPGRADE_UI_STR,
                     *Battles = ExhibitionUI::BATTLE_UI_STR;
constexpr auto report = GameStepManager::sendGameStepLog;

// Any name other than the two hubs opens the workshop, so a further page needs its own branch. The
// lobby may have a page that is not the current one, which is why enterInLobby() also compares
// currentUIName() before it speaks.
void ensure(std::string_view page) {
    if (lobby().has(page)) return;
    if (page == GarageHub) return lobby().enterBottomUI();
    if (page == Battles) return lobby().enterBattleUI();
    lobby().prevSelected.part.reset();
    lobby().enterUpgradeUI();
}

}  // namespace

RookieGuide::RookieGuide() {
    gameSteps().signalStepEntered.add(this, &RookieGuide::enterGameStep);
    gameSteps().signalUpgradeBought.add(this, &RookieGuide::onUpgradeBought);
}

// Gives touches back if the guide is destroyed in the middle of a gift; otherwise the window would
// keep ignoring them.
RookieGuide::~RookieGuide() { setGiving(false); }

// --- Entering a step ---

void RookieGuide::enterGameStep(const std::string& step) {
    // Drops an action still waiting from the previous step, or else goOn() would run it during the
    // new one.
    _afterSpeech = nullptr;
    if (step == NEW_WELCOME) {
        say(step, &RookieGuide::joinBattle);
    } else if (step == NEW_NAME) {
        views().createThisDialog(views().createAvatar(
            {step, LT(LTString(step), "Avatar", "COLOR_LIGHTKHAKI"), AvatarUI::NAMED_MODE}));
    } else if (step == NEW_NAME_FINISH) {
        RunningBattle::current().enterLessonStep();
    } else if (ExhibitionUI::instance()) {
        enterInLobby(step);
    }
}

void RookieGuide::enterInLobby(const std::string& step) {
    // The game server doesn't store NEW_UPGRADE_DELIVER. So a player who restarts the game during that step
    // returns to NEW_UPGRADE_BUY, which is skipped here, since he has ordered the upgrade already.
    if (const auto turret = ownedTanks().getThisUpgrades(num(UPGRADE::TURRET));
        turret && step == NEW_UPGRADE_BUY) {
        // The level is tested first: a turret at level 2 with another upgrade started goes to
        // NEW_UPGRADE_COMPLETE, not to NEW_UPGRADE_DELIVER.
        if (turret->level() > 1) return gameSteps().enterRookieGameStep(NEW_UPGRADE_COMPLETE);
        if (turret->is_started()) return gameSteps().enterRookieGameStep(NEW_UPGRADE_DELIVER);
    }

    // For each step: the page on which the instructor speaks, and what follows. The step's name is also the
    // key of the spoken text.
    static constexpr struct {
        std::string_view step;
        const char* page;
        GAME_STEP_LOG_STEP log;
        void (RookieGuide::*then)();
    } Speeches[] = {
        {NEW_AVATA, GarageHub, TANK_STORE, &RookieGuide::enterNextStep},
        {NEW_GIVE_TANK, GarageHub, ADA_TALKS_GIVE_TANK, &RookieGuide::showTank},
        {NEW_TO_UPGRADE, GarageHub, ADA_TALKS_TO_ARMORY, &RookieGuide::showHLUpgradeButton},
        {NEW_UPGRADE_BUY, Workshop, ADA_TALKS_UPGRADE, &RookieGuide::showHLUpgradeBuyButton},
        {NEW_UPGRADE_DELIVER, Workshop, ADA_TALKS_GIVE_DIAMOND, &RookieGuide::getRookieDiamondInUpgrade},
        {NEW_UPGRADE_COMPLETE, Workshop, ADA_TALKS_TO_FIGHT, &RookieGuide::enterNextStep},
        {NEW_SECONDBATTLE, Battles, ADA_TALKS_FFA1, &RookieGuide::showHLBattleMapButton},
        {NEW_TO_THIRD_BATTLE, GarageHub, BACK_TO_MAP_CHOICE, &RookieGuide::showHLBattleButton},
        {NEW_THIRD_BATTLE, Battles, ADA_TALKS_FFA2, &RookieGuide::showHLBattleMapButton},
    };
    for (const auto& speech : Speeches) {
        if (speech.step != step) continue;
        ensure(speech.page);
        report(speech.log);
        if (lobby().currentUIName() == speech.page) return say(step, speech.then);
        // The speech is about the page, so it waits until the page is loaded.
        const auto speak = [this, step, then = speech.then] {
            // The player may be in another step by the time the page is loaded; the old speech is
            // then dropped. The step's name is captured by value, since the caller's string may be
            // gone by then.
            if (gameSteps().currentRookieStepName() == step) say(step, then);
        };
        return views().createWaitingResource({this, speak});
    }

    // This step has no speech, so it is not in the table and singles out the back button at once.
    if (step == NEW_TO_SECOND_BATTLE) {
        ensure(Workshop);
        showHLBackButton();
        report(LEAD_TO_BACK);
    } else if (step == NEW_FINISHED) {
        // Must be asked before ensure(), which opens the garage hub if the lobby lacks it.
        if (!lobby().has(GarageHub)) lobby().pushBackListByJumpUI(GarageHub);
        ensure(GarageHub);
        lobby().showTips();
        lobby().showExclamationButton();
        report(COURSE_FINISHED);
        Trackers::logGameStepFinish();
        GameStepManager::showAvatar(step);
    } else if (step == TECH_1) {
        say(step, &RookieGuide::showHLTechButton);
    } else if (step == TECH_2) {
        lobby().enterTechnologyUI();
        say(step, &RookieGuide::enterTechGift);
    } else if (step == TECH_3) {
        say(step, &RookieGuide::showHLTech);
    } else if (step == TECH_FINISHED) {
        lobby().pushBackListByJumpUI(ExhibitionUI::TECHNOLOGY_UI_STR);
        lobby().pushBackList(ExhibitionUI::TECHNOLOGY_UI_STR);
        lobby().showTips();
    }
}

// Does nothing if the speech is already open: entering a page may enter the step again.
void RookieGuide::say(const std::string& key, void (RookieGuide::*then)()) {
    // The colon makes the whole key count: a dialog whose detail ends with ":NEW_X" is not taken
    // for the speech "X".
    const auto saysIt = [&](const Ref<UIView>& dialog) { return dialog->logDetail().ends_with(":" + key); };
    // The action is stored only when this callback runs, so update() cannot start it earlier.
    if (std::ranges::none_of(views().dialogViews(), saysIt))
        GameStepManager::showAvatar(key, {this, [this, then] { _afterSpeech = then, goOn(); }});
}

// Continues after the speech, but waits while a dialog is open or a level-up is still to be shown: the next
// step would cover them.
void RookieGuide::goOn() {
    // update() comes here on each call in the lobby, mostly with nothing waiting. The action is
    // cleared before it is called, so that a step entered from inside it can store its own.
    if (!_afterSpeech) return;
    // Outside the lobby it must not wait, because update() tries again only while ExhibitionUI
    // exists. So the welcome speech leads straight to joinBattle().
    if (ExhibitionUI::instance() && (!views().dialogViews().empty() ||
                                     notifications().hasNotificationByType(Notification::RANK_LEVEL_UP)))
        return;
    (this->*std::exchange(_afterSpeech, nullptr))();
}

// Serves two speeches of the table: after NEW_AVATA it enters NEW_GIVE_TANK, after
// NEW_UPGRADE_COMPLETE it enters NEW_TO_SECOND_BATTLE.
void RookieGuide::enterNextStep() {
    gameSteps().enterRookieGameStep(gameSteps().currentRookieStepName() == NEW_AVATA ? NEW_GIVE_TANK
                                                                                     : NEW_TO_SECOND_BATTLE);
}

void RookieGuide::joinBattle() { battleResults().joinBattle(); }

// --- The gifts ---

void RookieGuide::setGiving(bool giving) {
    // Only a real change reaches the window, so ending a gift that was not started leaves it as it
    // is. The instance check covers a guide that outlives the window.
    if (std::exchange(_isGiving, giving) != giving && UIWindow::instance()) uiWindow().setTouchable(!giving);
}

// Starts a chain: the tank, then getRookieFundInUpgrade() with the fund, then enterToUpgrade().
// _isGiving stays set throughout and is cleared by enterToUpgrade() or, on failure, by
// offerAgain().
void RookieGuide::showTank() {
    setGiving(true);
    views().createHighLight("tank", 1, GiftTank, {this, &RookieGuide::getRookieFundInUpgrade});
    report(HYDRUS_RECEIVED);
}

void RookieGuide::getRookieFundInUpgrade() {
    // When the step is repeated, a player who already has the fund goes on without a second
    // request.
    if (me().xAttributeInfo()->has_rookie_fund) return enterToUpgrade();
    const auto show = [this](uint32_t fund) {
        views().createHighLight("number.fund", fund, 0, {this, &RookieGuide::enterToUpgrade});
    };
    gameSteps().requestRookieFund({this, show}, {this, &RookieGuide::offerAgain});
}

void RookieGuide::enterToUpgrade() {
    setGiving(false);
    gameSteps().enterRookieGameStep(NEW_TO_UPGRADE);
}

// Shows no highlight and doesn't set _isGiving: once the diamonds are granted, or if the player
// had them already, the buy button is singled out directly.
void RookieGuide::getRookieDiamondInUpgrade() {
    if (me().xAttributeInfo()->has_rookie_money) return showHLUpgradeBuyButton();
    gameSteps().requestRookieDiamond({this, &RookieGuide::showHLUpgradeBuyButton},
                                     {this, &RookieGuide::offerAgain});
}

// Only sets a flag, since the error dialog may still be open; update() enters the step again
// later.
void RookieGuide::offerAgain() {
    setGiving(false);
    _offersAgain = true;
}

void RookieGuide::update() {
    if (ExhibitionUI::instance()) goOn();
    if (_isGiving) uiWindow().setTouchable(views().haveDialog());  // an error dialog must react to touches
    if (!_offersAgain || views().haveDialog()) return;
    // Cleared before the step is entered, so that another failure can set it again.
    _offersAgain = false;
    gameSteps().enterNowRookieGameStep();
}

void RookieGuide::enterTechGift() { gameSteps().enterTriggerGameStep(TECH_3); }

void RookieGuide::showHLTech() {
    const Callback<> finish{this, [] { gameSteps().enterTriggerGameStep(TECH_FINISHED); }};
    bool hasGift = false;
    for (const auto& tech : techs().techInfos()) {
        if (!tech->isFree()) continue;
        views().createHighLight("tech", 0, tech->type(), finish);
        hasGift = true;
    }
    // Without a free technology no highlight would call `finish`, and the step would never end.
    if (!hasGift) finish();
}

// --- Singling out a control ---

void RookieGuide::singleOut(const char* page, const char* control, std::function<void()> pressed) {
    // If the lobby lacks the page, nothing is locked, but the press is still awaited.
    if (Page* owner = lobby().page(page)) owner->lockExceptBy(control);
    awaitPress(std::move(pressed));
}

void RookieGuide::awaitPress(std::function<void()> pressed) {
    // There is one slot, so a new control replaces the one awaited before. showHLCompleted() must
    // run before `pressed`: it empties the slot, which `pressed` may fill again by singling out
    // the next control.
    gameSteps().show_hl_completed = {this, [this, pressed] {
                                         showHLCompleted();
                                         if (pressed) pressed();
                                     }};
}

void RookieGuide::showHLCompleted() {
    TutorialLock::release();
    gameSteps().show_hl_completed = {};
    gameSteps().setBattleEntryWaiting(false);
}

void RookieGuide::showHLUpgradeButton() {
    singleOut(GarageHub, "upgrade_button", [] {
        report(CLICK_ARMORY);
        gameSteps().enterRookieGameStep(NEW_UPGRADE_BUY);
    });
    GameStepManager::setTipsForGameStep();
    report(LEAD_TO_ARMORY);
}

// Leaves only the workshop's buy button unlocked. No callback is needed, since the purchase itself enters the
// next step.
void RookieGuide::showHLUpgradeBuyButton() { singleOut(Workshop, "buy", {}); }

// The buy button has no code of its own to run, so the purchase does the cleanup. Outside the
// deliver step the lock stays and only the hand is removed.
void RookieGuide::onUpgradeBought() {
    GameStepManager::isUpgradeDeliver() ? showHLCompleted() : TutorialLock::removeHand();
}

void RookieGuide::showHLBackButton() {
    if (TopBar* bar = lobby().topBar()) bar->lockExceptByBackButton();
    awaitPress([] {
        report(CLICK_BACK);
        lobby().enterBottomUI();
    });
}

void RookieGuide::showHLBattleButton() {
    // Decided when the button is shown and kept for the press, so that both reports and the next
    // step agree: true gives LEAD_TO_FIGHT now, then CLICK_BATTLE and NEW_SECONDBATTLE.
    const bool toSecond = GameStepManager::isToSecondBattle();
    singleOut(GarageHub, "battle_button", [toSecond] {
        report(toSecond ? CLICK_BATTLE : INTO_MAP_CHOICE2);
        gameSteps().enterRookieGameStep(toSecond ? NEW_SECONDBATTLE : NEW_THIRD_BATTLE);
    });
    report(toSecond ? LEAD_TO_FIGHT : LEAD_TO_FIGHT_AGAIN);
}

void RookieGuide::showHLBattleMapButton() {
    singleOut(Battles, "battle_button", [] { battleResults().joinBattle(); });
    // A press clears this flag through showHLCompleted() before joinBattle() is called.
    gameSteps().setBattleEntryWaiting(true);
    report(GameStepManager::isSecondBattle() ? LEAD_TO_FFA1 : LEAD_TO_FFA2);
}

void RookieGuide::showHLTechButton() {
    singleOut(GarageHub, "technology_button", [] { gameSteps().enterTriggerGameStep(TECH_2); });
}
