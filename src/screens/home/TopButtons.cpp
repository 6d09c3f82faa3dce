/*
 * Handles the taps on the top bar, the Escape key and the tutorial's locks on the bar's buttons.
 * Most handlers follow one pattern: they do nothing in camera mode, ask before a team or a queue
 * is left, and then open a page through lobby(). The question does not block. The handler returns,
 * and a method passed as `retry` does the work after a yes. To avoid opening the same page twice,
 * some handlers go back when the wanted page lies directly behind the current one.
 */
#include "analytics/AnalyticsManager.h"
#include "analytics/Log.h"
#include "analytics/Trackers.h"
#include "data/ChatCodes.h"
#include "data/PlayerCodes.h"
#include "data/StoreCodes.h"
#include "game/chat/NewMessages.h"
#include "game/matching/BattleManager.h"
#include "game/offers/PackageManager.h"
#include "game/offers/VipManager.h"
#include "game/player/Fuel.h"
#include "game/player/GameStepManager.h"
#include "game/player/ServerNews.h"
#include "game/store/MarketManager.h"
#include "lobby/Pages.h"
#include "runtime/display/Stage.h"
#include "screens/home/BottomUI.h"
#include "screens/home/ExclamationUI.h"
#include "screens/home/TopUIBase.h"
#include "screens/kit/Kit.h"
#include "screens/kit/RenameTip.h"
#include "screens/kit/TutorialLock.h"
#include "shell/Configuration.h"
#include "social/Social.h"
#include "social/SocialBonuses.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UIKeyBoardEvent.h"

namespace {

// The pages that the user button and the elite button open. backToProfile() also compares them
// with the saved state of the page behind.
constexpr auto PersonalTab = USERSTATISTICS_UI_TYPE::USER_STATISTICS_MODE,
               EliteTab = USERSTATISTICS_UI_TYPE::VIP_LEVEL;

}  // namespace

// If the player is in a team or in the queue, returns true and asks whether to leave it. After a yes, calls
// `retry`.
bool TopUIBase::askToLeaveMatching(void (TopUIBase::*retry)()) {
    return battles().checkInTeamAndOnMatch({this, retry});
}

bool TopUIBase::isOnBattleOrStorePage() const { return _ui == BattlePage.name || _ui == StorePage.name; }

// --- Back ---

void TopUIBase::onBack(UIKeyBoardEvent& event) {
    const auto* key = event.getKeyBoard(this);
    // Input is ignored while the window is not touchable, so the key cannot get past a blocked
    // screen.
    if (!uiWindow().touchable() || !key || key->keycode != Key::Escape) return;
    if (Configuration::isAndroidDevice() && Social::onBack()) return;
    // The order matters. In camera mode onBackButtonClicked() returns at once, so the bottom bar
    // has to handle the key. Otherwise the key acts as the back button if that can be tapped, and
    // reaches OutGame() only if it cannot and the main page is open.
    if (isCamera && BottomUI::instance())
        BottomUI::instance()->onBackButtonClicked();
    else if (_back->visible() && touchable() && _back->touchable())
        _back->onButtonClicked();
    else if (lobby().has(MainPage.name))
        ServerNews::OutGame();
}

void TopUIBase::onBackButtonClicked() {
    if (isCamera) return;
    // A pending tutorial callback replaces the normal way back. It is copied before the call, so
    // it may clear or replace the member while it runs.
    if (const Callback<> pending = gameSteps().show_hl_completed) return pending();
    if (_ui == StorePage.name) Log::dispatchLeaveStoreEvent();
    // After a yes this method runs again from the top. Only then does the current page get the
    // chance to handle the step itself, and backUI() comes last.
    if (_ui == BattlePage.name && askToLeaveMatching(&TopUIBase::onBackButtonClicked)) return;
    if (Page* page = lobby().currentPage(); page && page->handleBackButton()) return;
    lobby().backUI();
}

// --- The store, mail, chat and fuel ---

STORE_UI_TYPE TopUIBase::getStroeEntertMode() const {
    // During the tutorial, if neither kind of package can be bought, the store opens on the
    // diamonds. In all other cases the box market is preferred once it is unlocked.
    if (!GameStepManager::isOutOfGamestep() && !packages().canBuyOilPackage() &&
        !packages().canBuyTankPackage())
        return STORE_UI_TYPE::DIAMOND;
    return market().hasUnlockedMarket() ? STORE_UI_TYPE::BOX : STORE_UI_TYPE::SPECIAL;
}

void TopUIBase::enterStore() {
    // The test for an open store comes before the question, so a tap there does not ask the player
    // to leave a team for nothing.
    if (isCamera || lobby().has(StorePage.name) || askToLeaveMatching(&TopUIBase::onStoreButtonClicked))
        return;
    AnalyticsManager::sendClick(ClientType::HOME_STORE);
    lobby().enterStoreUI(getStroeEntertMode());
}

void TopUIBase::onStoreButtonClicked() {
    enterStore();
    Log::dispatchEnterStoreEvent(StoreEvent::ENTER_FORM_STROE_BUTTON);
}

// Layout binds this method to the fund text and to the diamond button.
void TopUIBase::onFundTextClicked() {
    enterStore();
    Log::dispatchEnterStoreEvent(StoreEvent::ENTER_FORM_DIAMOND_FUND_VIP_BUTTON);
}

void TopUIBase::onMailButtonClicked() {
    if (isCamera || (isOnBattleOrStorePage() && askToLeaveMatching(&TopUIBase::onMailButtonClicked))) return;
    // If the mail page is directly behind, going back returns to it instead of stacking a second
    // one.
    if (lobby().isBehind(MailPage.name)) return onBackButtonClicked();
    if (!lobby().has(MailPage.name)) lobby().enterMailUI();
}

void TopUIBase::onExclamationButtonClicked() {
    if (isCamera) return;
    // Opens the overlay where something waits: team messages first, then team events, then
    // unclaimed friend rewards. With none of these it opens the plain chat.
    if (NewMessages::getNewLegionMessageCount())
        lobby().enterExclamationUI(ExclamationUI::CHAT_MODE, ChatChannel::LEGION_MODE);
    else if (NewMessages::getNewLegionEventMessageCount())
        lobby().enterExclamationUI(ExclamationUI::CHAT_MODE, ChatChannel::LEGION_EVENT_MODE);
    else
        lobby().enterExclamationUI(socialBonuses().noRewardFund() ? ExclamationUI::FRIEND_MODE
                                                                  : ExclamationUI::CHAT_MODE);
}

void TopUIBase::onEnergyButtonClicked() {
    if (isCamera) return;
    fuel().fillEnergy();
    AnalyticsManager::sendClick(ClientType::FUEL);
}

// --- The player's own pages ---

bool TopUIBase::backToProfile(USERSTATISTICS_UI_TYPE mode) {
    // The order of the tests protects the cast. The list must not be empty for back(), and
    // std::any_cast throws if the saved state has another type, so the page behind must first be
    // known to be the statistics page.
    const bool back = (_ui == StorePage.name || _ui == MailPage.name) &&
                      lobby().isBehind(UserStatisticsPage.name) &&
                      std::any_cast<USERSTATISTICS_UI_TYPE>(lobby().backList().back().arguments) == mode;
    if (back) onBackButtonClicked();
    return back;
}

// Separate from onUserButtonClicked() so that it can serve as the `retry` after the question.
void TopUIBase::enterStatistics() {
    if (backToProfile(PersonalTab)) return;
    lobby().enterUserStatisticsUI(PersonalTab);
    Trackers::logClickMainMenuStats();
}

void TopUIBase::onUserButtonClicked() {
    if (isCamera || (isOnBattleOrStorePage() && askToLeaveMatching(&TopUIBase::enterStatistics))) return;
    enterStatistics();
    if (_islockExceptByUserButton) unlockExceptByUserButton();
}

void TopUIBase::onvVipTextClicked() {
    if (isCamera || (isOnBattleOrStorePage() && askToLeaveMatching(&TopUIBase::onvVipTextClicked))) return;
    if (!backToProfile(EliteTab)) lobby().enterUserStatisticsUI(EliteTab);
    vip().checkVipTip2();
}

// --- The tutorial's locks ---

void TopUIBase::lockExceptByBackButton() {
    TutorialLock::lockExceptBy(*_back, {-12, -15, 24, 30}, TutorialLock::EAST_SOUTH_MODE);
}
void TopUIBase::vipTipsLockScreen() {
    TutorialLock::lockExceptBy(*_vipButton, {4, 4, -8, -16}, TutorialLock::EAST_SOUTH_MODE);
}

void TopUIBase::lockExceptByUserButton() {
    // Set before anything moves: if the bar slides in afterwards, the end of
    // playTopUIShowAnimation() sees the flag and calls this method again for the final position.
    _islockExceptByUserButton = true;
    if (isCamera && BottomUI::instance()) BottomUI::instance()->onBackButtonClicked();
    // playTopUIHideAnimation() switches touches off, and the user button must accept the tap that
    // ends the lock.
    setTouchable(true);
    TutorialLock::lockExceptBy(*_user, {2, -1, -8, -16}, TutorialLock::EAST_SOUTH_MODE);
}

void TopUIBase::unlockExceptByUserButton() {
    TutorialLock::release();
    // Cleared so that a later show animation does not lock the screen again.
    _islockExceptByUserButton = false;
    GameStepManager::showAvatar("TIPS_CHANGE_NAME",
                                {this, [] { RenameTip::instance()->needLockEdit = true; }});
}
