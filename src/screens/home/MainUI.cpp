/*
 * Drives the lobby's main page: its buttons, its badges, the widgets for offers and events, and
 * the strip of season rankings. Building the layout prepares the static parts and starts the
 * social and purchase services; afterPlace() then either resumes the guided game steps or shows
 * notices. refresh() derives badges and visibility from the state of the lobby and the player.
 * update() runs the widget slots and replaces the ranking strip when the lobby's memory holds
 * another list. Several flags in that memory are cleared as they are read, so that their action
 * happens once.
 */
#include "screens/home/MainUI.h"

#include "analytics/AnalyticsManager.h"
#include "analytics/Log.h"
#include "analytics/Trackers.h"
#include "game/goals/LoginBounsManager.h"
#include "game/offers/Links.h"
#include "game/offers/VipManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/LobbyMemory.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleFlagsManager.h"
#include "game/player/RoleManager.h"
#include "game/player/ServerNews.h"
#include "game/player/SignCalendar.h"
#include "game/rankings/TopListManager.h"
#include "game/store/IAPManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/Pages.h"
#include "platform/GameCenterIOS.h"
#include "platform/IAP.h"
#include "screens/home/MainBattleEntranceUI.h"
#include "screens/home/MainSeason.h"
#include "screens/home/OfferWidgets.h"
#include "screens/home/Tiles.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TutorialLock.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "social/Implementor.h"
#include "social/Social.h"
#include "social/SocialBonuses.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/Lights.h"

// Connects names in the layout with the page's views and with click handlers. Handlers that need
// nothing from the page are lambdas that go straight to the lobby or a service.
const ScreenLayout MainUI::Layout{
    LayoutName{"main"},
    {
        {"background", &MainUI::_background},
        {"scrollbar", &MainUI::_scrollbar},
        {"week_button", &MainUI::_week},
        {"option_button", &MainUI::_option},
        {"next_button", &MainUI::_next},
        {"sign_in", &MainUI::_signInButton},
        {"fackbook_login_button", &MainUI::_fackbookLoginButton},
        {"fackbook_like_button", &MainUI::_fackbookLikeButton},
        {"fackbook_invite_button", &MainUI::_fackbookInviteButton},
        {"google_login_button", &MainUI::_googleLoginButton},
        {"google_leaderboard_button", &MainUI::_googleleaderboardButton},
        {"google_achievement_button", &MainUI::_googleAchievementButton},
        {"google_icon_button", &MainUI::_googleIconButton},
        {"onLeaderboardButtonClicked", &MainUI::onLeaderboardButtonClicked},
        {"onLegionButtonClicked", [] { lobby().enterMyLegionUI(); }},
        {"onTankShowRoomButtonClicked", &MainUI::onTankShowRoomButtonClicked},
        {"onOptionButtonClicked", [] { lobby().enterOptionUI(); }},
        {"onNextButtonClicked", &MainUI::onNextButtonClicked},
        {"onSignInButtonClicked", [] { enterSignInUI({}, {}); }},
        {"onFackbookLoginButtonClicked", [] { SocialBonuses::loginFaceBook(); }},
        {"onFackbookLikeButtonClicked", [] { Social::openPage(); }},
        {"onFackbookInviteButtonClicked",
         [] { lobby().enterExclamationUI(ExclamationOverlay::FRIEND_MODE); }},
        {"onGooglePlayLoginButtonClicked", [] { RoleManager::showLoginGooglePlay(); }},
        {"onGooglePlayLeaderDoardButtonClicked", [] { GameCenterIOS::showLeaderboard(); }},
        {"onGooglePlayAchievementButtonClicked", [] { GameCenterIOS::showStandardAchievements(); }},
        {"onGooglePlayIconLoginButtonClicked", &MainUI::onGooglePlayIconLoginButtonClicked},
    }};

namespace {

// Returns a factory for a widget slot. The content is checked at each call of the factory, not
// here, and null means that there is nothing to show at that moment.
template <class Widget>
WidgetSlot::Create createIfHasContent(UIView* page) {
    return [page] { return Widget::hasContent() ? make<Widget>(page) : nullptr; };
}

}  // namespace

MainUI::MainUI()
    : _widgets{WidgetSlot(createIfHasContent<BillboardUI>(this)),
               WidgetSlot(createIfHasContent<MainSaleButtonUI>(this)),
               WidgetSlot(createIfHasContent<MainSpecialButtonUI>(this)),
               WidgetSlot(createIfHasContent<MainBattleEntranceUI>(this))} {
    Layout.load(*this);
}

void MainUI::onBuilt() {
    coverWindow();
    spreadTiles(*_scrollbar);
    // refresh() uses `_hl` without a check, so the light must be created here before the first
    // refresh.
    _hl = lightTile(*_next);
    Social::onEnterMainUI({this, &MainUI::showSocialButtons});
    IAPManager::instance()->updateRecipet();
    // The products are requested only if they have not been received yet, so a return to this page
    // doesn't load them again.
    if (!IAP::_is_get_product()) IAPManager::initProducts();

    ServerNews::claimRateBonus();
    // The flag is read last and cleared in the same step. Other platforms stop at an earlier
    // condition and leave it as it is, while here the purchases are fetched once each time it is
    // set.
    if (Configuration::isAndroidDevice() && !Configuration::isAndroidCN() &&
        std::exchange(LobbyMemory::needUpdatePurchase(), false))
        IAP::getPurchases();
}

// Scales the background picture to fill the screen without distortion, with its tank between the top bar and
// the tiles.
void MainUI::coverWindow() {
    // The picture is dark below y = `Floor`. This part stays behind the tiles, which are `BelowFloor` high.
    constexpr double Floor = 635, BelowFloor = 105;
    const glm::dvec2 size{_background->xmlWidth(), _background->xmlHeight()},
        screen = uiWindow().screenResolution();
    // The first ratio fills the width, and the second brings the picture's floor down to the top
    // of the tiles. For a picture 1280 wide and a screen of 1600 x 900 they are 1.25 and 795 / 635
    // = 1.252. The larger one wins, and the floor lands at y = 795, which is 105 above the bottom
    // edge.
    const double scale = std::max(screen.x / size.x, (screen.y - BelowFloor) / Floor);
    _background->setXmlWidth(size.x * scale);
    _background->setXmlHeight(size.y * scale);
}

void MainUI::dispose() {
    // The slots and the tutorial hand are cleared while the page's views still exist; the base
    // class disposes the page last.
    for (WidgetSlot& slot : _widgets) slot.close();
    removeHand();
    UISprite::dispose();
}

// --- Entering ---

void MainUI::becameCurrent() { lobby().hideBackbutton(); }

void MainUI::afterPlace() {
    // Notices and the sale window wait until the guided steps are over, so that they don't get in
    // the way of a step.
    GameStepManager::isOutOfGamestep() ? showNotices() : gameSteps().resume();
    RoleFlagsManager::checkGettingFreeEnergy();
    Log::dispatchLoadingTimeEvent();
    vip().checkVipTip();
    // The flag is cleared as it is read, so one request is sent each time it is set. update()
    // notices when the lobby's list is replaced.
    if (std::exchange(lobbyMemory().needSendMainSeasonList, false)) TopListManager::requestMainSeasonList();
}

// The sale window opens once after each sign-in, but not together with a notice from the game server.
void MainUI::showNotices() {
    LobbyMemory& memory = lobbyMemory();
    // The order matters: the server's notice gets its chance first. If one is shown, the sale
    // flags stay untouched, and a later entry to the page can still open the sale.
    if (!serverNews().showServerNotification() && me().canShowMainUISale() && memory.needShowMainUISale &&
        !memory.isShowSale) {
        // Both flags are set before the window opens, so entering the page again doesn't open it a
        // second time.
        memory.isShowSale = true;
        memory.needShowMainUISale = false;
        Links::showSale();
    }
    showHand();
    LoginBounsManager::instance()->pushLoginBouns();
}

// The name must belong to a view of this page, because the result of find() is dereferenced
// unchecked.
void MainUI::lockExceptBy(std::string_view control) { lockExceptByTile(*find(control)); }
void MainUI::showHand() { TutorialLock::showIdleHand(*_next); }
void MainUI::removeHand() { TutorialLock::removeIdleHand(); }

// --- Contents ---

void MainUI::refresh() {
    // The light on the next button is off during the guided steps and while the chat panel is in
    // the lobby.
    _hl->visible = GameStepManager::isOutOfGamestep() && !lobby().has(ChatPanel.name);
    if (lobbyMemory().needShowOptionUserInfoPrompt || lobbyMemory().needShowOptionNewsPrompt)
        showBadge(*_option, true);
    showBadge(*_fackbookInviteButton, socialBonuses().noRewardFund());
    showBadge(*_signInButton, !signCalendar().isSignUp);
    showBadge(*_week, lobbyMemory().needShowSeasonAvatar);
    if (Configuration::isAndroidDevice()) showGoogleButtons();
}

void MainUI::showGoogleButtons() {
    const bool offered = !Configuration::isAndroidCN(), signedIn = !roles().canShowLogin();
    _googleLoginButton->setVisible(offered && !signedIn);
    _googleIconButton->setVisible(offered && signedIn);
    // For a signed-in player the two buttons keep the state that the icon button last gave them.
    // Without this return, each refresh would fold them away again.
    if (signedIn) return;
    _googleleaderboardButton->setVisible(false);
    _googleAchievementButton->setVisible(false);
}

// Runs as the callback of Social::onEnterMainUI(), since the set of offered buttons comes from the
// social service.
void MainUI::showSocialButtons() {
    const Implementor::Buttons& offered = Implementor::buttons();
    _fackbookLoginButton->setVisible(offered.login);
    _fackbookLikeButton->setVisible(offered.like);
    _fackbookInviteButton->setVisible(offered.invite);

    // The layout nests two groups of the same name: the outer one is the button's face, the inner
    // one the bonus. The bonus and the plain icon replace each other, so exactly one of them is
    // visible.
    const Ref<UIView> face = _fackbookLoginButton->find("icon_group"), bonus = face->find("icon_group");
    face->find("fb_icon")->setVisible(!offered.loginBonus);
    bonus->setVisible(offered.loginBonus);
    const ServerSetting& setting = Configuration::serverSetting;
    // The amounts come from the server's settings. If one is not set, the text from the layout
    // stays.
    if (setting.fackbook_login_diamond) bonus->find<UIText>("text")->show(*setting.fackbook_login_diamond);
    if (setting.fackbook_like_diamond)
        _fackbookLikeButton->find<UIText>("icon_group/text")->show(*setting.fackbook_like_diamond);
}

void MainUI::update(double dt) {
    for (WidgetSlot& slot : _widgets) slot.update();
    // exchange() stores the current list and returns the previous one, which is compared with the
    // current. The strip is thus rebuilt once per change and not in each frame.
    if (std::exchange(_season, lobbyMemory().mainSeasonList) != lobbyMemory().mainSeasonList)
        createMainSeason();
    UISprite::update(dt);
}

void MainUI::createMainSeason() {
    // The old strip goes even if the new list has nothing to show; the page then has no strip.
    if (_mainSeason) _mainSeason->removeFromParent(true);
    // `_season` must be tested first, because hasContent() dereferences the list.
    _mainSeason = _season && MainSeason::hasContent() ? make<MainSeason>(this) : nullptr;
}

// --- Buttons ---

void MainUI::onLeaderboardButtonClicked() {
    lobbyMemory().is_season = false;
    lobby().enterLeaderBoardUI();
    Trackers::logClickMainMenuTournaments();
}

void MainUI::onTankShowRoomButtonClicked() {
    lobby().enterMyShowRoomUI(0);
    Trackers::logClickMainMenuShowroom();
}

void MainUI::onNextButtonClicked() {
    lobby().enterBottomUI();
    AnalyticsManager::sendClick(ClientType::HOME_START);
}

void MainUI::onGooglePlayIconLoginButtonClicked() {
    // Each click flips both buttons, so the icon works as a switch that unfolds and folds them.
    for (const auto& button : {_googleleaderboardButton, _googleAchievementButton})
        button->setVisible(!button->visible());
}
