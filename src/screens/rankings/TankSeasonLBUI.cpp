/*
 * Shows the tank championship on two tabs, the ranking and a description of the event. afterPlace
 * requests the ranking, and setModeData runs when it arrives; a click on a tab calls setModeData
 * directly with the list at hand. It shows the view that fits _mode and fills it, through initLB
 * for the ranking or initAbout for the description. When a change in the championship is noticed,
 * update clears the description and requests the ranking again.
 */
#include "screens/rankings/TankSeasonLBUI.h"

#include "analytics/AnalyticsManager.h"
#include "data/BattleCodes.h"
#include "data/BattleInfo.h"
#include "data/PlayerCodes.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/RankingMessages.h"
#include "screens/kit/BoardRow.h"
#include "screens/kit/Kit.h"
#include "screens/kit/SelectTab.h"
#include "screens/kit/TimeLeft.h"
#include "screens/rankings/TankSeasonAbout.h"
#include "ui/core/UIWindow.h"

namespace {

using Self = TankSeasonLBUI;

constexpr uint32_t RowHeight = 66, Width = 938;

const ScreenLayout PersonRow{BoardRow::Layout, LayoutName{"tank_championships_LB"}.row("row"), {}};

// A window 768 high leaves 579 for the lists. The height is read on each call, so a reset uses the
// current window.
uint32_t seenHeight() { return static_cast<uint32_t>(uiWindow().windowSize().y) - 189; }
LTPieces flags(uint32_t number) { return LT(number, "number.tank_season", "ALIGN_RIGHT"); }

}  // namespace

const ScreenLayout Self::Layout{LayoutName{"tank_championships_LB"},
                                {{"tabs", &Self::_tabs},
                                 {"list", &Self::_ranking},
                                 {"tips_text", &Self::_noRows},
                                 {"mylist", &Self::_pinned},
                                 {"about", &Self::_about},
                                 {"cup_text", &Self::_cups},
                                 {"cup_cooldown", &Self::_cupTime},
                                 {"cooldown_text", &Self::_seasonTime},
                                 {"onAboutButtonClicked", &Self::onAboutButtonClicked},
                                 {"onRankingButtonClicked", &Self::onRankingButtonClicked},
                                 {"onGoButtonClicked", &Self::onGoButtonClicked}}};

Self::TankSeasonLBUI(Mode mode, const std::optional<PrevTankSeasonLBStatus>& status)
    : Scroll2DUI(RowHeight, 0, 1, Width, seenHeight(), status ? status->scrollStatus : std::nullopt),
      _mode(mode) {
    Layout.load(*this);
}

// Only marks the tab, for which _tabs must be bound. The content has to wait for the ranking.
void Self::onBuilt() { setMode(_mode); }

void Self::refresh() {
    // Until there is a season record, a default one is used, so the texts below need no null
    // checks.
    const auto record = tankSeason().season_info() ? *tankSeason().season_info() : XMO_Tank_Season_Info{};
    find<UIText>("last_text/value")->show(placeText(record.last_season_serial, "—"));
    find<UIText>("good_text/value")->show(placeText(record.best_serial, "—"));
    _cups->show(std::to_string(record.consecutive_tank_championship_cup) + "/" +
                std::to_string(record.total_tank_championship_cup));
    const bool holdsCup = me().xAttributeInfo()->tank_toplist_cup != 0;
    // The cup gets its own countdown only while the player holds one and it ends at another time
    // than the season. Otherwise the cup count moves into the free room.
    _cupTime->setVisible(holdsCup && tankSeason().seasonRewardEndTime() != tankSeason().seasonEndTime());
    if (!_cupTime->visible()) _cups->setAlignPointY(0);

    showTimeLeft(*_seasonTime, LTString("SEASON_REMAINDR_TITLE"), tankSeason().seasonEndTime());
    showTimeLeft(*_cupTime, "", tankSeason().seasonRewardEndTime());
}

void Self::afterPlace() {
    // Sized before the request, because setModeData may fill this list as soon as the answer
    // comes.
    _about->init(Width, seenHeight());
    tankSeason().getSeasonTopList({this, &Self::setModeData});
}

// The description has to be emptied before the new request: setModeData fills it only if it has no
// children, and would otherwise keep the old one.
void Self::update(double dt) {
    Scroll2DUI::update(dt);
    if (!_standings.haveChanged(StandingsWatch::CHAMPIONSHIP, false)) return;
    _about->clearList();  // the description still shows the prizes of the previous season
    tankSeason().getSeasonTopList({this, &Self::setModeData});
}

std::any Self::saveState() const { return PrevTankSeasonLBStatus{_mode, getCurrentScrollStatus()}; }

// --- Tabs ---

void Self::setMode(Mode mode) {
    _mode = mode;
    selectTab(*_tabs, mode == ABOUT_MODE ? "about_button" : "ranking_button");
}

// Serves as the answer to the request and as the second half of a tab click. A click before the
// first answer does nothing here; the answer then shows the mode chosen meanwhile. Exactly one of
// description, ranking and "no rows" text is visible afterwards.
void Self::setModeData() {
    const auto& list = tankSeason().top_list();
    if (!list) return;
    const bool about = _mode == ABOUT_MODE, hasRows = !list->top_list.empty();
    _about->setVisible(about);
    _ranking->setVisible(!about && hasRows);
    _noRows->setVisible(!about && !hasRows);
    if (about) {
        // Built on the first visit and kept, so later visits only scroll it back to the top.
        if (_about->content()->children().empty()) initAbout(*_about);
        _about->moveToHead();
    } else {
        initLB();
    }
    // Comes after initLB, which assigns _mylist.
    setMyListVisible(!about);
}

// Needs a fetched list, which setModeData has checked. It also runs for an empty ranking, where
// the player's own row is still created.
void Self::initLB() {
    const XMO_Tank_Toplist& list = *tankSeason().top_list();
    // The own row is made anew on each call, so the old one must go first or the rows would pile
    // up.
    _pinned->removeAllChildren(true);
    _pinned->addChild(make<PersonListUI>(
        PersonRow, PersonListUI::Player::self(),
        Standing{.place = placeText(list.role_serial), .score = flags(list.flag), .open = [] {
                     enterPersonalInfoUI(RoleManager::currentRoleID(),
                                         PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
                 }}));
    _mylist = _pinned;
    initList(0, list.top_list.size());
}

// `index` has to be below the size given to initList; at() throws for anything else.
Ref<Scroll2DListUI> Self::creatListItem(uint32_t index) {
    const XMO_Tank_Toplist_Ceil& row = *tankSeason().top_list()->top_list.at(index);
    const PersonListUI::Player player{row.role_id, row.role_nickname, row.role_nationality, row.rank_level,
                                      row.online_state};
    // Copies the id, because `row` refers into a list that a later request may replace before the
    // click.
    const auto open = [id = row.role_id] { enterPersonalInfoUI(id, PERSONAL_INFO_TYPE::NO_BACK_NO_LEIGION); };
    return make<PersonListUI>(
        PersonRow, player,
        Standing{.place = std::to_string(row.serial_number), .score = flags(row.flag), .open = open});
}

// --- Buttons ---

void Self::onAboutButtonClicked() {
    reSetScroll(RowHeight, 0, 1, Width, seenHeight());  // resets the scroll position of the ranking
    setMode(ABOUT_MODE);
    setModeData();
}

void Self::onRankingButtonClicked() {
    setMode(LEADERBOARD_MODE);
    setModeData();
    AnalyticsManager::sendClick(ClientType::SUBHOME_BATTLE_INFO, "1");
}

void Self::onGoButtonClicked() {
    const auto slot = TankSeasonManager::getTankSeasonBattleInfo();
    // With no championship slot, the event battles open without a chosen activity.
    lobby().enterBattleUI(BATTLE_PLAY_MODE::EVENT, slot ? std::optional(slot->activityID()) : std::nullopt);
}
