/*
 * Owns the lobby's single instance, its open views and the history behind the back button. The
 * enter functions hand a page's constant and arguments to a temporary LobbyNavigator, while
 * overlays are made without becoming the current page. `_made` is searched for any open view by
 * name, and `_uiDictionary` for the current page. Page changes are recorded by pushBackList(), and
 * backUI() takes the last record off and returns to it; `_isBack` links the two, so that a step
 * back isn't recorded as a new one.
 */
#include "lobby/ExhibitionUI.h"

#include "lobby/ExhibitionCasement.h"
#include "lobby/LobbyNavigator.h"
#include "sound/SoundController.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "world/ExhibitionWorld.h"

namespace {

// Keeps the lobby alive between the loader's state, which creates it, and the lobby's state, which shows it.
struct Present : OnDemand<Present> {
    Ref<ExhibitionUI> lobby;
};

}  // namespace

ExhibitionUI& ExhibitionUI::createInstance(Ref<ExhibitionWorld> world) {
    // The old lobby must go first: its dispose() clears the stored reference, which would
    // otherwise be overwritten while its views are still open. While the new constructor runs,
    // instance() returns null.
    if (auto* last = instance()) last->dispose();
    return *(Present::instance()->lobby = make<ExhibitionUI>(std::move(world)));
}

ExhibitionUI* ExhibitionUI::instance() {
    // Asks Single rather than OnDemand, and handles null, so that merely looking for the lobby
    // doesn't have to create its holder.
    const auto* present = Single<Present>::instance();
    return present ? present->lobby.get() : nullptr;
}

ExhibitionUI::ExhibitionUI(Ref<ExhibitionWorld> world) : _world(std::move(world)) {
    setName("exhibition");
    initRectFullScreen();
    _exhibitionCasement = make<ExhibitionCasement>();
    // The casement only borrows the camera. Without a world its pointer stays null.
    if (_world) _exhibitionCasement->cameraController = &_world->cameraController();
    addChild(_exhibitionCasement);
}

ExhibitionUI::~ExhibitionUI() = default;

void ExhibitionUI::dispose() {
    _backList.clear();
    _uiDictionary.clear();
    Screens::current().unlockExcept();
    SoundController::stop("main_bgm");
    UISprite::dispose();
    while (!_made.empty()) LobbyNavigator(*this).close(std::string(_made.begin()->first));
    // Released after the views are closed, because the casement's camera belongs to the world.
    _world = nullptr;
    // Must stay last: this can drop the final reference to the lobby and destroy it. The
    // comparison keeps a lobby that is no longer the current one from clearing its successor.
    if (instance() == this) Present::instance()->lobby = nullptr;
}

// --- Open views ---

UIView* ExhibitionUI::view(std::string_view name) const {
    // Several views can share a name, for example while a closed one is still listed. The search
    // runs backwards and skips disposed views, so the last live one is found.
    const auto [first, last] = _made.equal_range(name);
    for (auto made = last; made != first;) {
        if (!(--made)->second->disposed()) return made->second.get();
    }
    return nullptr;
}

// Null if no such view is open, and also if it is open but isn't a Page.
Page* ExhibitionUI::page(std::string_view name) const { return dynamic_cast<Page*>(view(name)); }
TopBar* ExhibitionUI::topBar() const { return dynamic_cast<TopBar*>(view(TopBarPanel.name)); }

Page* ExhibitionUI::currentPage() const {
    const auto current = _uiDictionary.find(_currentUIName);
    // An entry may hold a null view; the cast then gives null as well.
    return current == _uiDictionary.end() ? nullptr : dynamic_cast<Page*>(current->second.get());
}

std::string ExhibitionUI::getCurrentUIName() const {
    const Page* current = currentPage();
    return " UI:" + _currentUIName + (current ? current->modeForLog() : "");
}

// --- Pages ---

void ExhibitionUI::loadMainUI() { LobbyNavigator(*this).load(MainPage); }
void ExhibitionUI::loadBottomUI() { LobbyNavigator(*this).load(BottomPage); }
void ExhibitionUI::loadGameResultFrameUI() { LobbyNavigator(*this).load(GameResultPage); }
void ExhibitionUI::enterMainUI() { LobbyNavigator(*this).enterPage(MainPage); }
void ExhibitionUI::enterBottomUI() { LobbyNavigator(*this).enterPage(BottomPage); }
void ExhibitionUI::enterGarageUI() { LobbyNavigator(*this).enterPage(GaragePage); }
void ExhibitionUI::enterUpgradeUI() { LobbyNavigator(*this).enterPage(UpgradePage); }
void ExhibitionUI::enterOptionUI(uint32_t viewMode) { LobbyNavigator(*this).enterPage(OptionPage, viewMode); }
void ExhibitionUI::enterTankExteriroUI(TANK_EXTERIOR_TYPE show_type, Id look, Id timeMode) {
    LobbyNavigator(*this).enterPage(TankExteriorPage, show_type, look, timeMode);
}
void ExhibitionUI::enterTechnologyUI() { LobbyNavigator(*this).enterPage(TechnologyPage); }
void ExhibitionUI::enterBattleUI(std::optional<BATTLE_PLAY_MODE> mode, Id activity) {
    LobbyNavigator(*this).enterPage(BattlePage, mode, activity);
}
void ExhibitionUI::enterGameResultFrameUI() { LobbyNavigator(*this).enterPage(GameResultPage); }
void ExhibitionUI::enterMyShowRoomUI(uint32_t mode) { LobbyNavigator(*this).enterPage(MyShowRoomPage, mode); }
void ExhibitionUI::enterMailUI() { LobbyNavigator(*this).enterPage(MailPage); }
void ExhibitionUI::enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::Mode mode,
                                              std::optional<PrevTankSeasonLBStatus> status) {
    LobbyNavigator(*this).enterPage(TankSeasonLBPage, mode, status);
}
void ExhibitionUI::enterLeaderBoardUI(std::optional<PrevLeaderBoardStatus> status) {
    LobbyNavigator(*this).enterPage(LeaderBoardPage, std::move(status));
}
void ExhibitionUI::enterLandWarUI(uint32_t mode) { LobbyNavigator(*this).enterPage(LandWarPage, mode); }
void ExhibitionUI::enterLandInfoUI() { LobbyNavigator(*this).enterPage(LandWarInfoPage); }
// Goes through StoreEntrance, while enterStoreSpecialUI() enters the store page directly.
void ExhibitionUI::enterStoreUI(STORE_UI_TYPE mode, Id sub_model_id) { StoreEntrance(mode, sub_model_id); }
void ExhibitionUI::enterStoreSpecialUI(STORE_UI_TYPE mode, Id sub_model_id) {
    LobbyNavigator(*this).enterPage(StorePage, mode, sub_model_id);
}
void ExhibitionUI::enterUserStatisticsUI(USERSTATISTICS_UI_TYPE mode) {
    LobbyNavigator(*this).enterPage(UserStatisticsPage, mode);
}

void ExhibitionUI::enterMyLegionUI(std::optional<PrevLegionStatus> status) {
    LobbyNavigator(*this).close(ExclamationPanel.name);
    LobbyNavigator(*this).enterPage(MyLegionPage, status);
}

void ExhibitionUI::enterGameResultTabUI(Ref<XMO_GameResult_200> resultPackage) {
    // Gives the result page a history of its own. On a step back the history is already right, and
    // rebuilding it would discard the remaining entries.
    if (!_isBack) pushBackListByJumpUI(GAME_RESULT_TAB_STR);
    LobbyNavigator(*this).enterPage(GameResultTabPage, std::move(resultPackage));
}

void ExhibitionUI::removeUIinDictionary(const std::vector<std::string>& excludeUI) {
    // The dictionary is emptied before the first view is removed, so code that runs during the
    // removal finds no half-removed pages. Excluded views stay on screen but lose their entry too.
    for (const auto& [name, view] : std::exchange(_uiDictionary, {})) {
        if (view && std::ranges::find(excludeUI, name) == excludeUI.end()) view->removeFromParent(true);
    }
}

void ExhibitionUI::enterLandWarRankUI(uint32_t mode, uint32_t top_list_type) {
    LobbyNavigator(*this).make(LandWarRankPanel, mode, top_list_type);
}

void ExhibitionUI::enterExclamationUI(uint32_t mode, Id sub_mode) {
    for (const char* name : {MAIN_UI_STR, BOTTOM_UI_STR, BATTLE_UI_STR}) {
        if (Page* pointing = page(name)) pointing->removeHand();
    }
    // An overlay that is already open changes its mode in place, so no second one is stacked on
    // it.
    if (auto* open = dynamic_cast<ExclamationOverlay*>(view(ExclamationPanel.name)))
        return open->replaceMode(mode, sub_mode);
    const auto overlay = LobbyNavigator(*this).make(ExclamationPanel, mode, sub_mode);
    if (!overlay) return;
    // The overlay joins the screen, and the button disappears, only when the callback runs. The
    // callback holds a plain reference to the overlay, so it must not outlive it.
    views().createWaitingResource({overlay.get(), [this, &overlay = *overlay] {
                                       removeExclamationButton();
                                       overlay.addToParent(this);
                                   }});
}

// --- The top bar ---

void ExhibitionUI::showExclamationButton() {
    // Without a top bar this and the following functions do nothing, and the request isn't kept
    // for a bar made later.
    if (auto* bar = topBar()) bar->setExclamationButtonVisible(true);
}
void ExhibitionUI::removeExclamationButton() {
    if (auto* bar = topBar()) bar->setExclamationButtonVisible(false);
}
void ExhibitionUI::showBackbutton() {
    if (auto* bar = topBar()) bar->setBackButtonVisible(true);
}
void ExhibitionUI::hideBackbutton() {
    if (auto* bar = topBar()) bar->setBackButtonVisible(false);
}
void ExhibitionUI::enableUserbutton() {
    if (auto* bar = topBar()) bar->setUserBoxTouchable(true);
}
void ExhibitionUI::unableUserbutton() {
    if (auto* bar = topBar()) bar->setUserBoxTouchable(false);
}

// --- Back button ---

bool ExhibitionUI::isBehind(std::string_view ui) const {
    return ui != _currentUIName && !_backList.empty() && _backList.back().uiName == ui;
}

void ExhibitionUI::pushBackList(std::string_view ui, std::any saved) {
    // Clears `_isBack` even if this was only a step back inside a page. Otherwise the next change of the page
    // wouldn't be recorded.
    const bool back = std::exchange(_isBack, false);
    // Entering the same page again counts as a step only if its kind has steps and a state was
    // saved. Otherwise it leaves no entry.
    const bool isStep = ui == prevUI && LobbyNavigator::kind(ui).hasSteps && saved.has_value();
    // Records the page being left, not the one entered: going from A to B adds A with its saved
    // state. An empty `prevUI` means there is nothing to return to.
    if (!back && !prevUI.empty() && (ui != prevUI || isStep)) _backList.push_back({prevUI, std::move(saved)});
    prevUI = ui;
}

void ExhibitionUI::rememberStep() {
    // The entry bears the current page's own name, so the next backUI() restores an earlier state
    // of that same page.
    if (const Page* page = currentPage()) _backList.push_back({_currentUIName, page->saveState()});
}

// Removes entries only from the end and stops at the first other page. With A, B, A, A and A as
// the current page, A and B remain.
void ExhibitionUI::forgetSteps() {
    while (!_backList.empty() && _backList.back().uiName == _currentUIName) _backList.pop_back();
}

// Replaces the history for a jump, as if the player had walked there. For the garage it leaves the
// main page in the list and the bottom page in `prevUI`; pushBackList() then adds the latter, so
// going back leads to the bottom page and then to the main page. A page in neither list gets no
// history.
void ExhibitionUI::pushBackListByJumpUI(std::string_view ui) {
    static constexpr std::string_view AfterMain[]{BOTTOM_UI_STR, OPTION_UI_STR,       LeaderBoard_UI_STR,
                                                  MY_LEGION_STR, TANKSHOWROOM_UI_STR, LEGION_COMMAND_STR};
    static constexpr std::string_view AfterHub[]{
        GARAGE_UI_STR,    UPGRADE_UI_STR, PATTERN_UI_STR,         DECAL_UI_STR,      COMPOSE_PATTERN_UI_STR,
        TANK_SKIN_UI_STR, BATTLE_UI_STR,  GAMERESULTFRAME_UI_STR, TECHNOLOGY_UI_STR, GAME_RESULT_TAB_STR};
    _backList.clear();
    prevUI.clear();
    if (std::ranges::count(AfterMain, ui)) prevUI = MAIN_UI_STR;
    if (std::ranges::count(AfterHub, ui)) {
        _backList.push_back({MAIN_UI_STR});
        prevUI = BOTTOM_UI_STR;
    }
}

void ExhibitionUI::backUI() {
    // Returns before `_isBack` is set. Otherwise the flag would stay on and the next ordinary page
    // change wouldn't be recorded.
    if (_backList.empty()) return;
    _isBack = true;
    // Taken out of the list before the page is entered, since entering it can change the list.
    const BackInfo behind = std::move(_backList.back());
    _backList.pop_back();
    // The selection in the technology page survives only a return to the bottom page.
    if (_currentUIName == TECHNOLOGY_UI_STR && behind.uiName != BOTTOM_UI_STR)
        prevSelected.technology.reset();
    // The kind's own handler gets the saved arguments, which are empty for entries made by a jump.
    LobbyNavigator::kind(behind.uiName).back(*this, behind.arguments);
}
