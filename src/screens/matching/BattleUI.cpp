/*
 * Keeps the battle page in step with the game by comparing a snapshot of the data with the one
 * last drawn. A tab press only stores the chosen mode in the lobby memory; refresh() then finds
 * that Content::current() differs, and setdefault() adopts the mode and rebuilds the cards. The
 * single team panel moves from card to card, so it is detached before the cards are cleared. Team
 * changes are followed separately by followTeam(), without a rebuild. Once a newer page is the
 * instance, refresh() does nothing.
 */
#include "screens/matching/BattleUI.h"

#include "data/LegionCodes.h"
#include "data/rows/BattleRows.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/PlayableMaps.h"
#include "game/matching/TeamManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/LobbyMemory.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/SaleRules.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/CardRow.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TutorialLock.h"
#include "screens/matching/BattleLandWarTipUI.h"
#include "screens/matching/BattleLegionTeamUI.h"
#include "screens/matching/BattleListEquipItem.h"
#include "screens/matching/BattleListItemEVENT.h"
#include "screens/matching/BattleListItemFFA.h"
#include "screens/matching/BattleListItemLandWar.h"
#include "screens/matching/BattleListItemTEAM.h"
#include "screens/matching/CardMaps.h"
#include "screens/matching/LandWarFinalUI.h"
#include "ui/core/UIWindow.h"

namespace {

using enum BATTLE_PLAY_MODE;

// The name of the mode's tab button, the key of its help text and its word for the log. `tab` is
// null for a mode that has no tab on this page.
struct Mode {
    const char *tab, *help, *word;
};
// Indexed by the number of the BATTLE_PLAY_MODE, so the rows must stay in the order of that enum.
constexpr Mode Modes[] = {{"tab_button_01", "HELP_FFA", "FFA"},
                          {"tab_button_02", "TEAM_TIPS", "Team"},
                          {"tab_button_03", "HELP_EVENT", "Active"},
                          {nullptr, "LANDWAR_BATTLE_TIP", ""}};

constexpr double ListTop = 160, HeadingHeight = 31, LandWarDrop = 131;
constexpr double MessageSeconds = 5, MessageStep = 24;
constexpr size_t MaxMessages = 3;

// The lobby memory holds a plain number. One beyond the table, such as 4, gives FFA, so that Modes
// is never indexed past its end.
BATTLE_PLAY_MODE storedMode() {
    const uint32_t mode = lobbyMemory().last_select_battle_play_mode;
    return mode < std::size(Modes) ? BATTLE_PLAY_MODE(mode) : FFA;
}

// If this returns true, the caller must stop. Button handlers pass themselves as `again`, so that
// the whole press is repeated once the player has left the team or the queue.
bool askToLeaveMatching(Callback<> again) { return battles().checkInTeamAndOnMatch(std::move(again)); }

const ScreenLayout FloatingMessage{LayoutName{"battle_message"}, {}};

}  // namespace

const ScreenLayout BattleUI::Layout{LayoutName{"battle"},
                                    {{"scrollbar", &BattleUI::_scrollbar},
                                     {"help_text", &BattleUI::_help},
                                     {"task_button", &BattleUI::_taskButton},
                                     {"land_war", &BattleUI::_landWarButtons},
                                     {"tab_button_03/update", &BattleUI::_eventBadge},
                                     {"onTabButtonClicked", &BattleUI::onTabButtonClicked},
                                     {"onTaskButtonClicked", &BattleUI::onTaskButtonClicked},
                                     {"onLockButtonClicked", [] { enterLandWarMedalLock(0); }},
                                     {"onLogButtonClicked", &BattleUI::onLogButtonClicked},
                                     {"onGoLandButtonClicked", &BattleUI::onGoLandButtonClicked}}};

BattleUI::BattleUI(std::optional<BATTLE_PLAY_MODE> mode, std::optional<uint32_t> activity)
    : _activity(activity) {
    // Written before storedMode() reads it back, so a mode given by the caller passes the same
    // range check and is also remembered for the next page.
    if (mode) lobbyMemory().last_select_battle_play_mode = num(*mode);
    _mode = storedMode();
    Layout.load(*this);
}

void BattleUI::onBuilt() {
    const UIWindow& window = uiWindow();
    _scrollbar->init(window.windowSize().x, window.windowSize().y - ListTop);
    showBesideNotch(*_scrollbar);
    if (window.isIPHONEX()) _help->setAlignPointY(UIWindow::IPHONEX_SAFE_AREA - 40);
    // Must exist before the first list is built, since setListView() and teamHost() use the panel
    // without a null check.
    _legion_team = make<BattleLegionTeamUI>();
    if (OwnedTanks::defaultTankId()) addChild(_equip_info = make<BattleListEquipItem>(*this));
    listen();
}

void BattleUI::afterPlace() {
    showHand();
    // The card with the team panel takes precedence over the event that the page was opened for.
    if (const auto* host = teamHost()) return bringIntoSight(*host);
    const auto card = std::ranges::find(_entries, _activity, &BattleListItem::activityID);
    if (card != _entries.end()) bringIntoSight(**card);
}

void BattleUI::listen() {
    _scrollbar->scroller().addEventListener(UIEvent::HORIZONTAL_SCROLL, this, [this](UIEvent& event) {
        // An event with a distance of 0 leaves the hand in place, so only a real movement of the
        // list removes it.
        if (std::any_cast<double>(event.data) != 0) removeHand();
    });
    corps().signalKickedOut.add(this, &BattleUI::clearLegionTeamView);
    battles().signalStopMatch.add(this, &BattleUI::stopMatch);
}

void BattleUI::dispose() {
    if (!is_back()) removeHand();  // if a new page has replaced this one, it uses the pointing hand
    // The panel is still null if onBuilt() has not run.
    if (_legion_team) _legion_team->removeFromParent(true);
    // `_battle_readyView` is disposed before this page, since its dispose() calls is_back().
    removeChild(std::exchange(_battle_readyView, nullptr), true);
    UISprite::dispose();
}

void BattleUI::update(double dt) {
    _rankTip.update(dt);
    UISprite::update(dt);
    // The base update can end with this page disposed, and then the messages must not be touched.
    if (disposed()) return;
    PlayableMaps::updateDownload();
    updateMessage(dt);
}

void BattleUI::refresh() {
    if (is_back()) return;  // the new page shows the changes
    // An empty optional differs from any value, so the first refresh always builds the list.
    if (Content::current() != _content) setdefault();
    // After a rebuild, showTeam(false) has already stored the current team, so this finds no
    // difference and does nothing.
    followTeam();
    _eventBadge->setVisible(_mode != EVENT && hasJoinableEvent());
    QuestButton::updateBadge(*_taskButton);
}

std::string BattleUI::modeForLog() const { return std::string(" Battle_Mode:") + Modes[num(_mode)].word; }

// --- The list ---

BattleUI::Content BattleUI::Content::current() {
    // Fills in only what the cards of this mode depend on, so that other changes cause no rebuild.
    // For example, a new player level in TEAM mode leaves `level` at 0, and the snapshots stay
    // equal.
    Content content{.mode = storedMode(), .army_id = Corps::id()};
    if (content.mode == FFA || content.mode == EVENT) content.level = me().playerLevel();
    if (content.mode == EVENT) content.slots = BattleActivityManager::instance()->battleActivitys();
    if (content.mode != LAND_WAR) return content;
    content.war = landWar().stage();
    content.hasWarMaps = LandWarManager::allMapDownLoadFinish();
    return content;
}

void BattleUI::setdefault() {
    _content = Content::current();
    // `_mode` still holds the previous mode here, so this must come before the assignment. Without
    // the reset, setListView() would carry the old scroll position over to another mode's cards.
    if (_content->mode != _mode) _scrollbar->resetScrollerPosition();
    _mode = _content->mode;
    const Mode& shown = Modes[num(_mode)];
    for (const Mode& each : Modes) {
        // Compares addresses within Modes, so just the open mode's tab is disabled. In land war no
        // tab matches, and all three can be pressed.
        if (each.tab) find<UIButton2D>(each.tab)->setEnabled(&each != &shown);
    }
    // In a window 640 units high, this gives (640 - 480) / 2 - 18 = 62 for FFA, and 62 - 31 = 31
    // for the other modes.
    _battleScrollButtonY = (uiWindow().windowSize().y - 480) / 2 - 18 - (_mode == FFA ? 0 : HeadingHeight);
    setListView();
    _help->show(LTString(shown.help));
    _landWarButtons->setVisible(_mode == LAND_WAR);
    // The hand may belong to a card that has just been replaced. Until the page has a parent it
    // isn't shown again here, since afterPlace() does that.
    removeHand();
    if (parent()) showHand();
}

// Rebuilds the cards. Keeps the scroll position if the mode hasn't changed.
void BattleUI::setListView() {
    Scroller& scroller = _scrollbar->scroller();
    const double place = scroller.horizontalScrollPosition();
    // Detached without the `true` that dispose() passes, because the same panel is later added to
    // a card of the new list.
    _legion_team->removeFromParent();
    _entries.clear();
    _scrollbar->clearList();
    removeChild(std::exchange(_battle_landtipView, nullptr), true);
    removeChild(std::exchange(_battle_readyView, nullptr), true);
    switch (_mode) {
        case FFA:
            for (const auto& map : GameTables::MAP_INFO().all()) {
                if (SaleRules::onSale(map->sale_in) && map->allow_ffa)
                    addEntry(make<BattleListItemFFA>(*this, map));
            }
            break;
        case TEAM:
            for (const auto mode : {BattleListItemTEAM::SINGLE_TYPE, BattleListItemTEAM::TEAM_TYPE})
                addEntry(make<BattleListItemTEAM>(*this, mode));
            break;
        case EVENT:
            for (const auto& slot : BattleActivityManager::instance()->battleActivitys()) {
                // An event gets no card if its map has no row or isn't on sale.
                const auto map = CardMaps::row(slot->map_id());
                if (map && SaleRules::onSale(map->sale_in)) addEntry(make<BattleListItemEVENT>(*this, slot));
            }
            break;
        case LAND_WAR:
            listLandWar();
            break;
    }
    // The new list can be shorter. With an old position of 900 and a new maximum of 500, the list
    // ends up at 500.
    scroller.setHorizontalScrollPosition(std::min(place, scroller.maxHorizontalScrollPosition()));
    // Finds a card for the current team among the new ones. This must follow the loop above, since
    // it searches `_entries`.
    showTeam(false);
}

void BattleUI::addEntry(const Ref<BattleListItem>& entry) {
    entry->setAlignPointY(_battleScrollButtonY);
    _entries.push_back(entry);
    appendCard(*_scrollbar, entry);
    entry->initViews();
}

void BattleUI::appendCard(UIScrollBar2D& list, const Ref<UIView>& card) {
    ::appendCard(list, card, Margin, Gap);
}

// Ends in one of three views: the ready view in the final, cards of lands to attack in the
// knockout, or the tip if neither has anything to show. Without a current stage, the list stays
// empty and no tip appears.
void BattleUI::listLandWar() {
    if (!LandWarManager::allMapDownLoadFinish()) return showLandTip();
    const LandWarManager& war = landWar();
    const LandWarStageInfo* now = war.getNowStage();
    if (!now) return;
    if (war.battleInfo().empty() || !Corps::id()) return showLandTip();
    if (now->xmo->stage == LAND_WAR_STAGE_TYPE::FINAL) {
        const auto& team = teams().team;
        // A team that is already bound to a land opens the view of that land. The 0 in the next
        // call lets LandWarFinalUI choose the first land whose final can be played.
        if (team && team->land_id) return enterReadyView(team->land_id);
        if (war.hasFianl()) return enterReadyView(0);
    } else if (now->xmo->stage == LAND_WAR_STAGE_TYPE::KNOCKOUT) {
        for (const auto& battle : war.battleInfo()) {
            // Counts the cards added so far, not the battles, so skipped lands don't disturb the
            // alternation: sizes 0, 1 and 2 give false, true and false.
            const bool odd = _entries.size() % 2;  // neighbouring cards show different halves of the picture
            if (!LandWarManager::isMyLgeionLand(battle->land_id))
                addEntry(
                    make<BattleListItemLandWar>(*this, BATTLE_TYPE::LAND_WAR_3V3V3, battle->land_id, odd));
        }
    }
    if (_entries.empty()) showLandTip();
}

void BattleUI::showLandTip() {
    _battle_landtipView = make<BattleLandWarTipUI>();
    _battle_landtipView->setAlignPointY(_battleScrollButtonY + LandWarDrop);
    addChild(_battle_landtipView);
}

void BattleUI::enterReadyView(uint32_t land_id) {
    addChild(_battle_readyView = make<LandWarFinalUI>(*this, land_id));
}

// --- The team panel ---

BattleListItem* BattleUI::teamHost() const { return dynamic_cast<BattleListItem*>(_legion_team->parent()); }

// Moves the panel to `entry`. The previous card is cleared first, so that its initViews() restores
// its own layout. A repeated call for the same card returns at once and doesn't scroll the list
// again.
void BattleUI::addLegionTeamView(BattleListItem& entry) {
    if (teamHost() == &entry) return;
    clearLegionTeamView();
    entry.addChild(_legion_team);
    bringIntoSight(entry);
}

// Scrolls until the whole card is visible, since the window's edge could hide some of the team's buttons.
void BattleUI::bringIntoSight(const BattleListItem& entry) {
    Scroller& scroller = _scrollbar->scroller();
    const double margin = getAdaptX(Margin), end = entry.x() + entry.width() + margin - _scrollbar->width();
    // The bounds are the positions at which the card's right and left edges just fit. With an
    // adapted margin of 20, a list 1000 wide and a card 400 wide at x = 1200, they are 620 and
    // 1180: position 0 moves to 620, 700 stays, and 1300 moves to 1180. If the card and its
    // margins are wider than the list, std::max raises the upper bound to `end`, since std::clamp
    // requires ordered bounds.
    scroller.throwTo(std::clamp(scroller.horizontalScrollPosition(), end, std::max(end, entry.x() - margin)));
}

void BattleUI::clearLegionTeamView() {
    // Must be read before the panel is detached, because the panel's parent is the only record of
    // the card that holds it.
    BattleListItem* host = teamHost();
    if (!host) return;
    _legion_team->removeFromParent();
    host->initViews();
}

void BattleUI::showTeam(bool pushed) {
    // Stored even if no card accepts the team, so that followTeam() doesn't repeat the search at
    // each refresh.
    _team = teams().team;
    if (!_team) return;
    const auto host =
        std::ranges::find_if(_entries, [&](const auto& entry) { return entry->isFor(*_team, pushed); });
    if (host != _entries.end()) (*host)->setMembersView(_team);
}

void BattleUI::followTeam() {
    const auto& team = teams().team;
    // A team without the player is ignored. The displayed team then stays until one with the
    // player arrives or the manager has no team at all.
    if (team == _team || (team && !team->has_self)) return;
    if (team) return showTeam(true);
    _team = nullptr;
    // The panel can also stand on a card that has no team, and in that case it stays open.
    if (teamHost() && teamHost()->hasTeam()) clearLegionTeamView();
    for (const auto& entry : _entries) entry->forgetTeam();
}

void BattleUI::stopMatch() {
    for (const auto& entry : _entries) entry->stopMatch();
}

// --- Messages and badges ---

void BattleUI::addMessage(const std::string& key, const std::string& playerName) {
    // Makes room for the new message, which is added at the layout's own position.
    for (const Message& older : _messages) older.view->setY(older.view->y() - getAdaptY(MessageStep));
    const auto message = FloatingMessage.make();
    message->find<UIText>("message_text")
        ->show(literal(replaceFirst(LTString(key), "#{playername}", LTName(playerName))));
    addChild(message);
    _messages.push_back({MessageSeconds, message});
    if (_messages.size() <= MaxMessages) return;
    // Each call adds one message, so dropping the oldest one is enough to return to the limit of
    // three.
    _messages.front().view->removeFromParent(true);
    _messages.pop_front();
}

void BattleUI::updateMessage(double dt) {
    // All messages start with the same 5 seconds, so the front one expires first. At most one is
    // removed per update, and the return leaves the other timers unchanged for that update.
    if (!_messages.empty() && _messages.front().time <= 0) {
        _messages.front().view->removeFromParent(true);
        return _messages.pop_front();
    }
    for (Message& message : _messages) {
        message.time -= dt;
        // The message is opaque while at least 2 seconds are left, and then fades: 1 second left
        // gives an alpha of 0.5.
        message.view->setAlpha(std::clamp(0.5 * message.time, 0.0, 1.0));
    }
}

bool BattleUI::hasJoinableEvent() {
    const auto isJoinable = [](const Ref<BattleActivityInfo>& slot) {
        if (!BattleActivityManager::isOpen(*slot)) return false;
        const uint32_t level = slot->date->min_join_level, map = slot->map_id();
        // While the map's package is unchecked or missing, PlayableMaps decides the required level
        // from the map and the event's level. Otherwise the event's own level applies.
        return me().playerLevel() >= (CardMaps::isUnchecked(map) || CardMaps::isMissing(map)
                                          ? PlayableMaps::unlockLevel(map, level)
                                          : level);
    };
    return std::ranges::any_of(BattleActivityManager::instance()->battleActivitys(), isJoinable);
}

// --- Buttons ---

void BattleUI::onTabButtonClicked(UIButton2D& tab) {
    // The tab's serialNO is the number of its mode. While the player still has to leave a team or
    // the queue, nothing is stored, so the old mode stays on the page.
    if (!askToLeaveMatching({this, [this, &tab] { onTabButtonClicked(tab); }}))
        lobbyMemory().last_select_battle_play_mode = tab.serialNO;
}

void BattleUI::onTaskButtonClicked() {
    if (const TopBar* bar = lobby().topBar(); bar && bar->isCamera) return;
    if (askToLeaveMatching({this, &BattleUI::onTaskButtonClicked})) return;
    // A pending step of the game takes over the press, and the quests aren't opened.
    if (const Callback<> step = gameSteps().show_hl_completed) return step();
    QuestButton::press(_rankTip);
}

void BattleUI::onLogButtonClicked() {
    if (!askToLeaveMatching({this, &BattleUI::onLogButtonClicked})) enterLandWarLogUI(1);
}

void BattleUI::onGoLandButtonClicked() {
    if (!askToLeaveMatching({this, &BattleUI::onGoLandButtonClicked})) lobby().enterLandWarUI();
}

// --- Tutorial ---

void BattleUI::lockExceptBy(std::string_view /*control*/) {
    constexpr double Rise = 60;  // from the top of the card's picture to its button
    // Without cards there is no button to leave open, so nothing is locked.
    if (!_entries.empty()) {
        TutorialLock::lockExceptBy(_entries.front()->button(), {2, 2 - Rise, -5, Rise - 5},
                                   TutorialLock::EAST_SOUTH_MODE);
    }
}

void BattleUI::showHand() {
    if (_mode == FFA && !_entries.empty()) TutorialLock::showIdleHand(*_entries.front());
}

void BattleUI::removeHand() { TutorialLock::removeIdleHand(); }
