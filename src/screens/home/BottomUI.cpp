/*
 * Runs the garage hub: its tiles lead to the other pages, and badges, countdowns and a download
 * button show what needs attention. refresh works out the badges and the state buttons from the
 * game's managers, while update starts the download animation and drives the entrance panel and
 * the rank tip. The camera mode slides the tiles away; its flag is kept in the top bar, and most
 * button handlers and refresh check it. Some presses also complete a waiting tutorial step, in two
 * cases instead of opening a page.
 */
#include "screens/home/BottomUI.h"

#include "analytics/AnalyticsManager.h"
#include "content/packages/PackageController.h"
#include "data/TankData.h"
#include "data/TechInfo.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TechManager.h"
#include "game/goals/AchievementManager.h"
#include "game/goals/ActiveChallengeManager.h"
#include "game/goals/PickUpEventManager.h"
#include "game/goals/QuestManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/BattleResults.h"
#include "game/player/GameStepManager.h"
#include "game/player/NotificationManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/SaleRules.h"
#include "lobby/DialogOpeners.h"
#include "lobby/LobbyNavigator.h"
#include "runtime/base/Strings.h"
#include "runtime/display/Shape.h"
#include "screens/home/Tiles.h"
#include "screens/home/TopUIBase.h"
#include "screens/kit/DownloadSize.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TimeLeft.h"
#include "screens/kit/TutorialLock.h"
#include "screens/tutorial/RookieGuide.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/animation/Juggler.h"
#include "ui/widgets/native/Lights.h"

const ScreenLayout BottomUI::Layout{
    LayoutName{"bottom"},
    {
        {"scrollbar", &BottomUI::_scrollbar},
        {"garage_button", &BottomUI::_garage},
        {"upgrade_button", &BottomUI::_upgrade},
        {"technology_button", &BottomUI::_technology},
        {"customize_button", &BottomUI::_customize},
        {"battle_button", &BottomUI::_battle},
        {"task_button", &BottomUI::_task},
        {"back_button", &BottomUI::_back},
        {"full_button", &BottomUI::_full},
        {"logo", &BottomUI::_logo},
        {"downloading_button", &BottomUI::_downloading},
        {"downloading_button/icon", &BottomUI::_downloadIcon},
        {"pattern_cd_button", &BottomUI::_patternCountdown},
        {"decal_cd_button", &BottomUI::_decalCountdown},
        {"onGarageButtonClicked", &BottomUI::onGarageButtonClicked},
        {"onUpgradeButtonClicked", &BottomUI::onUpgradeButtonClicked},
        {"onTechnologyButtonClicked", &BottomUI::onTechnologyButtonClicked},
        {"onCustomizeButtonClicked", &BottomUI::onCustomizeButtonClicked},
        {"onBattleButtonClicked", &BottomUI::onBattleButtonClicked},
        {"onTaskButtonClicked", &BottomUI::onTaskButtonClicked},
        {"onFullButtonClicked", &BottomUI::onFullButtonClicked},
        {"onBackButtonClicked", &BottomUI::onBackButtonClicked},
        {"onDownloadingButtonClicked", &BottomUI::onDownloadingButtonClicked},
        {"onPatternCountdownButtonClicked", &BottomUI::onPatternCountdownButtonClicked},
        {"onDecalCountdownButtonClicked", &BottomUI::onDecalCountdownButtonClicked},
    }};

namespace {

// The flag belongs to the top bar, not to this page, so dispose has to clear it before the next
// page uses the bar.
bool isCamera() { return lobby().topBar()->isCamera; }

// Called when a button is pressed. If the tutorial is waiting for this, completes its step and returns true.
bool completeHighlight() {
    // Works on a copy, so the answer and the call refer to the same callback even if the call
    // changes show_hl_completed.
    const Callback<> pending = gameSteps().show_hl_completed;
    const bool waits = bool(pending);
    pending();
    return waits;
}

}  // namespace

// Both panels come from makers that the slots keep. The entrance maker returns null while the
// pick-up event has no entrance to show, so users of a slot must expect widget() to be null.
BottomUI::BottomUI()
    : _entrance([this] {
          return pickUpEvent().canShowEntrance() ? LobbyNavigator(lobby()).make(BottomEntrancePanel, this)
                                                 : nullptr;
      }),
      _exterior([this] { return LobbyNavigator(lobby()).make(BottomExteriorPanel, this); }) {
    Layout.load(*this);
}

void BottomUI::onBuilt() {
    spreadTiles(*_scrollbar);
    // The light is only created here; refresh decides whether it is visible.
    _hl = lightTile(*_battle);
    // A circle of radius 30 in the middle of the button masks the icon's parent. The icon moves
    // from top to bottom in playDownloadingAnimation and is seen only inside this circle.
    const auto window = make<Shape>();
    window->beginFill(0xFFFFFF);
    window->circle(_downloading->width() / 2, _downloading->height() / 2, 30);
    _downloadIcon->parent()->group2D()->setMask(window);
    _downloadIcon->parent()->group2D()->add(window);
    // During the tutorial no reminders are queued, so that they don't interrupt its steps.
    if (GameStepManager::isOutOfGamestep()) queueReminders();
    _exterior.create();
}

// Forgets the earlier selections of the lobby and the garage when the hub becomes the current
// page.
void BottomUI::becameCurrent() {
    lobby().prevSelected = {};
    garage().prevSelected.reset();
}

// Clears the preselected pattern and decal, then starts whatever tutorial step is due. Such a step
// may dispose this page, hence the test before showHand, which needs the battle tile.
void BottomUI::afterPlace() {
    garage().preSelectPatternID = garage().preSelectDecalID = 0;
    if (GameStepManager::needShowTechGameStep()) gameSteps().enterTriggerGameStep(GAMESTEP::TECH_1);
    if (GameStepManager::isToSecondBattle()) RookieGuide::instance()->showHLBattleButton();
    if (!disposed()) showHand();
}

// In camera mode the top bar is hidden. If a message from the game server opens another page meanwhile, the
// bar must be shown again.
void BottomUI::dispose() {
    _entrance.close();
    // The exchange clears the flag and returns its old value, so the bar is animated only if the
    // page is left in camera mode. The bar itself may already be gone.
    if (auto* bar = TopUIBase::instance(); bar && std::exchange(bar->isCamera, false))
        bar->playTopUIShowAnimation();
    removeHand();
    UISprite::dispose();
}

void BottomUI::lockExceptBy(std::string_view control) { lockExceptByTile(*find(control)); }
void BottomUI::showHand() { TutorialLock::showIdleHand(*_battle); }
void BottomUI::removeHand() { TutorialLock::removeIdleHand(); }

// --- Buttons ---

void BottomUI::onGarageButtonClicked() {
    // The page opens first and the tutorial step is completed afterwards, whether or not one was
    // waiting. onBattleButtonClicked keeps the same order.
    if (isCamera()) return;
    lobby().enterGarageUI();
    completeHighlight();
}

void BottomUI::onUpgradeButtonClicked() {
    // A waiting tutorial step takes the place of the normal action: it is completed and the
    // upgrade page is not opened from here. The camera test comes first, so a press in camera mode
    // cannot complete a step.
    if (!isCamera() && !completeHighlight()) lobby().enterUpgradeUI();
}

void BottomUI::onTechnologyButtonClicked() {
    // As with the upgrade button, a waiting step replaces the normal action. Otherwise a player
    // without technology sees a tip with the rank that is needed.
    if (isCamera() || completeHighlight()) return;
    me().hasUnlockedTech() ? lobby().enterTechnologyUI()
                           : _tip.show(Configuration::serverSetting.min_tech_rank);
}

void BottomUI::onCustomizeButtonClicked() {
    if (!isCamera()) lobby().enterTankExteriroUI(TANK_EXTERIOR_TYPE::DEFAULT);
}

void BottomUI::onBattleButtonClicked() {
    if (isCamera()) return;
    lobby().enterBattleUI();
    AnalyticsManager::sendClick(ClientType::SUBHOME_BATTLE);
    completeHighlight();
}

void BottomUI::onTaskButtonClicked() {
    if (!isCamera()) QuestButton::press(_tip);
}

void BottomUI::onPatternCountdownButtonClicked() {
    enterPatternDecalCountdownUI(1);
    removeHand();
}

void BottomUI::onDecalCountdownButtonClicked() {
    enterPatternDecalCountdownUI(2);
    removeHand();
}

// --- The camera mode ---

void BottomUI::onBackButtonClicked() {
    // Switches the buttons at once, without waiting for the end of the slide in setCamera, which
    // sets the same visibility again.
    _back->setVisible(false);
    _logo->setVisible(false);
    _full->setVisible(true);
    setCamera(false);
}

// Enters or leaves the camera mode. The flag changes at once, but the buttons follow only when the
// slide of half a second ends. Touch is off during the slide, so the mode cannot be switched again
// halfway.
void BottomUI::setCamera(bool on) {
    TopUIBase& bar = *TopUIBase::instance();
    bar.isCamera = on;
    on ? bar.playTopUIHideAnimation() : bar.playTopUIShowAnimation();
    if (MainSpecialUI* panel = _exterior.widget()) on ? panel->slideAway() : panel->playShowAnimation();
    setTouchable(false);
    // Drops a slide that is still running, so that two tweens never pull the tiles to different
    // places.
    juggler().removeTweens(_scrollbar.get());
    // The tiles move by their own height plus a margin: a height of 200 and an adapted margin of
    // 23 give -223. Leaving the mode brings them back to 0.
    const double offset = on ? -_scrollbar->height() - getAdaptY(23) : 0;
    // Touch is enabled again only in this callback. Code that removes the tween early must restore
    // touch itself.
    juggler().tween(_scrollbar.get(), 0.5, {{"alignPointY", offset}})->onComplete = {
        this, [this, on] {
            setTouchable(true);
            _back->setVisible(on);
            _logo->setVisible(on);
            _full->setVisible(!on);
            _task->setVisible(!on);
            if (MainSpecialUI* entrance = _entrance.widget()) entrance->setVisible(!on);
        }};
    removeHand();
}

// --- The download of the tanks' textures ---

void BottomUI::onDownloadingButtonClicked() {
    const ControllerTanks& packages = *ControllerTanks::instance();
    // Asks first only if downloading is not yet allowed and something is left to load. In all
    // other cases the download page opens directly.
    !packages.canDownLoad() && packages.getUnfinishSize() > 0 ? show3GDialog() : enterTextureDownloadingUI();
    removeHand();
}

// Tells the size that is left and asks for consent. Only the callback of the dialog allows the
// download, so closing the dialog without it changes nothing here.
void BottomUI::show3GDialog() {
    const std::string key = "MENU_DOWNLOAD_RESOURCE_POPUP_TIPS",
                      size = downloadSize(ControllerTanks::instance()->getUnfinishSize());
    views().createDialog(key, DialogModes::DIALOG_YES_MODE, "", replaceFirst(LTString(key), "#{value}", size),
                         {.callback1 = {this, [this] {
                                            ControllerTanks::instance()->canDownLoad(true);
                                            // This sets _downloadTween, so update does not start
                                            // the animation a second time.
                                            playDownloadingAnimation();
                                            enterTextureDownloadingUI();
                                        }}});
}

// Moves the icon from -50 to 50 in two seconds and then calls itself, so it repeats until the
// tween is removed. Old tweens are dropped first, which leaves one loop at a time.
void BottomUI::playDownloadingAnimation() {
    juggler().removeTweens(_downloadIcon.get());
    _downloadIcon->setAlignPointY(getAdaptY(-50));
    _downloadTween = juggler().tween(_downloadIcon.get(), 2, {{"alignPointY", getAdaptY(50)}});
    _downloadTween->onComplete = {this, &BottomUI::playDownloadingAnimation};
}

// Does nothing without a running animation, and then the button keeps its visibility too. Clearing
// _downloadTween lets update start the loop again if the button is shown later.
void BottomUI::removeDownloadingAnimation() {
    if (!_downloadTween) return;
    _downloading->setVisible(false);
    juggler().remove(std::exchange(_downloadTween, nullptr));
}

// --- Badges and reminders ---

void BottomUI::queueReminders() {
    // Of the task, achievement and challenge reminders at most one is queued, in that order of
    // preference. The pick-up reminder is independent and may come in addition.
    const auto remind = [](Notification::Type type) {
        notifications().pushUnlessQueued({type, Notification::PRIORITY_LOW});
    };
    if (quests().canGetActive() || quests().getCanGetQuest())
        remind(Notification::SHOW_TASK);
    else if (achievements().checkachievementNew())
        remind(Notification::SHOW_ACHIEVEMENT);
    else if (challenges().getCanGetBox())
        remind(Notification::SHOW_CHALLENGE_MODE);
    if (pickUpEvent().canShowNotification()) remind(Notification::SHOW_PICKUP);
}

// Enough funds for an upgrade outrank a finished one. A part counts as finished when it was
// started and has no time left; without a default tank there is none.
BottomUI::Badge BottomUI::upgradeBadge() {
    if (ownedTanks().canShowFundsEnough) return UPGRADE_FUND_ENOUGH;
    const auto tank = OwnedTanks::defaultTank();
    const bool finished = tank && std::ranges::any_of(tank->upgrades(), [](const auto& part) {
                              return part->is_started() && part->remnantMillisecond() <= 0;
                          });
    return finished ? UPGRADE_COMPLETE : UPGRADE_NONE;
}

// Collects four facts over all technologies and then picks one badge. Nothing is shown before
// technology is unlocked or during its tutorial.
BottomUI::Badge BottomUI::techBadge() {
    if (!me().hasUnlockedTech() || !GameStepManager::isOutTechGameStep()) return UPGRADE_NONE;
    bool developing = false, affordable = false, unlockable = false, finished = false;
    for (const auto& tech : techs().techInfos()) {
        const TECH_INFO_STATE state = tech->techState();
        // The maximum level is tested first, so a price is checked only for a technology that can
        // still rise.
        const bool canPay = !tech->isMaxLevel() &&
                            TechManager::canBuyTech(tech->costType(), tech->type(), tech->costNumber());
        developing |= state == TECH_INFO_STATE::TECH_STATE_DEVELOPING;
        finished |= state == TECH_INFO_STATE::TECH_STATE_CAN_OBTAIN;
        affordable |= canPay;
        unlockable |= canPay && tech->isLock();
    }
    // While one technology is developing, only an affordable locked one is worth a badge. If A is
    // developing and B is affordable but already unlocked, the result is UPGRADE_NONE; if B is
    // locked, it is UPGRADE_FUND_ENOUGH. This also hides a finished technology during development.
    if (developing && !unlockable) return UPGRADE_NONE;
    return affordable ? UPGRADE_FUND_ENOUGH : finished ? UPGRADE_COMPLETE : UPGRADE_NONE;
}

void BottomUI::refresh() {
    // The battle light stays off during both tutorials, behind the chat panel and in camera mode.
    _hl->visible = GameStepManager::isOutOfGamestep() && GameStepManager::isOutTechGameStep() &&
                   !lobby().has(ChatPanel.name) && !isCamera();
    showStateButtons();
    _technology->find("lock")->setVisible(!me().hasUnlockedTech());
    showBadge(*_garage, sales().getSales(SALE_TYPE::TANK));
    showBadge(*_customize, sales().getSales(SALE_TYPE::PATTERN) || sales().getSales(SALE_TYPE::DECAL) ||
                               ComposedPatternManager::hasSale());
    showBadge(*_battle, !battleResults().new_battles.empty());
    // Each of the two tiles shows at most one sign: the common badge for something finished, or
    // the arrow image for enough funds. Both are set on each refresh, so an old sign disappears.
    for (const auto& [tile, badge] :
         {std::pair{_upgrade.get(), upgradeBadge()}, {_technology.get(), techBadge()}}) {
        showBadge(*tile, badge == UPGRADE_COMPLETE);
        tile->children()["up_image"]->setVisible(badge == UPGRADE_FUND_ENOUGH);
    }
    QuestButton::updateBadge(*_task);
}

// No value means that there is nothing to renew, and the button is hidden. A value shows the
// button with the time left.
void BottomUI::showCountdown(UIButton2D& button, std::optional<int64_t> ms) {
    button.setVisible(ms.has_value());
    if (ms) showTimeLeft(*button.find<UIText>("time_text"), "", *ms);
}

// Updates the download button and the two countdowns, then stacks the visible ones. setCamera does
// not touch these three, so the camera mode hides them through here.
void BottomUI::showStateButtons() {
    const ControllerTanks& packages = *ControllerTanks::instance();
    const auto state = packages.getCurrentStatus();
    if (isCamera() || state == ControllerTanks::STATE::DOWNLOADING ||
        state == ControllerTanks::STATE::COMPLETED)  // in other states the button stays as it was
        _downloading->setVisible(!isCamera() && packages.getUnfinishSize() > 0);
    // A null tank makes both countdowns empty. This covers the camera mode as well as a player
    // without a default tank, and the tests below stop before they use the pointer.
    const auto tank = isCamera() ? nullptr : OwnedTanks::defaultTank();
    using Left = std::optional<int64_t>;
    showCountdown(*_patternCountdown, tank && SaleRules::canRenewCurrentPattern()
                                          ? tank->defaultPattern()->remnantMillisecond()
                                          : Left());
    showCountdown(*_decalCountdown, tank && SaleRules::canRenewCurrentDecal()
                                        ? tank->defaultDecal()->remnantMillisecond()
                                        : Left());
    // `place` grows only for visible buttons, because && skips the addition for hidden ones. Three
    // visible buttons stand at 185, 275 and 365; if only the decal countdown is visible, it moves
    // up to 185. The position is set only when it differs.
    double place = 95;
    for (UIView* button : {_downloading.get(), _patternCountdown.get(), _decalCountdown.get()}) {
        if (button->visible() && button->alignPointY() != getAdaptY(place += 90))
            button->setAlignPointY(getAdaptY(place));
    }
}

void BottomUI::update(double dt) {
    // Checked on each update, since permission and visibility can change at different times. An
    // existing tween means that the loop already runs.
    if (_downloading->visible() && ControllerTanks::instance()->canDownLoad() && !_downloadTween)
        playDownloadingAnimation();
    _entrance.update();
    _tip.update(dt);
    UISprite::update(dt);
}
