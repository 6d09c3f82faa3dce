/*
 * Runs a battle card through its states: the plain card, the map download, the team panel in its
 * place, and the wait in the queue. initViews() returns to the plain card by hiding everything and
 * letting the subclass show its parts in layOut(); refresh() then keeps times, fuel and download
 * up to date. Joining goes through entryCheck(), whose callback continues to the battle or to the
 * team preview. The page has a single team panel that the cards share, so a card touches it only
 * as its host or after taking it over. _startMatching records that this card shows the queue, and
 * _legionTeamInfo that a team belongs to it.
 */
#include "screens/matching/BattleListItem.h"

#include "data/BattleKind.h"
#include "game/garage/TankGroupManager.h"
#include "game/matching/BattleEntryCheck.h"
#include "game/matching/BattleManager.h"
#include "game/matching/TeamManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/Labels.h"
#include "net/messages/LegionTeamMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TimeLeft.h"
#include "screens/matching/BattleLegionTeamUI.h"
#include "screens/matching/BattleUI.h"
#include "screens/matching/CardMaps.h"
#include "screens/matching/DownloadItem.h"

namespace {

using enum BATTLE_TYPE;

bool isPlayedInTeams(uint32_t type) { return BattleKind::of(type).teams; }

}  // namespace

// Subclasses build their own layouts on top of this one. The team button may be absent from a
// card, in which case _team_button stays null.
const ScreenLayout BattleListItem::Layout{
    LayoutName{},
    {{"battle_button", &BattleListItem::_button},
     {"legion_team_button?", &BattleListItem::_team_button},
     {"onJoinBattleButtonClicked", &BattleListItem::onJoinBattleButtonClicked},
     {"onCreateTeamClicked", &BattleListItem::onCreateTeamClicked},
     {"onInviteButtonClicked", &BattleListItem::onInviteButtonClicked},
     {"onTeamJoinBattleClicked", &BattleListItem::onTeamPrepareBattleClicked},
     {"onStopMatchingClicked", &BattleListItem::onStopMatchingClicked},
     {"onTipClicked", &BattleListItem::onTipClicked}}};

// The layout isn't built here. The subclass's constructor has to call Layout.build() before it
// uses _button or the methods that look up parts in it.
BattleListItem::BattleListItem(uint32_t battleType, uint32_t activityID, BattleUI& page)
    : _battleUIView(page), _battleType(battleType), _activityID(activityID) {}

// --- The card ---

void BattleListItem::initViews() {
    // Only the view is reset. The team itself stays until forgetTeam() is called.
    _startMatching = false;
    if (auto* panel = hostedPanel()) panel->setVisible(false);
    // The member is emptied before the item is removed, so refresh() no longer asks it about its
    // progress.
    removeChild(std::exchange(_downloadItem, nullptr), true);
    _button->setVisible(true);
    _button->setTouchable(true);
    _button->setEnabled(true);
    showToggle(false);
    show({"disabled_lock", "lock_text", "download_text", "vertical_line", "map_text", "energy_text",
          "reward_text", "event_text", "countdown", "countdown_text", "tank_level"},
         false);
    // This comes before layOut() because subclasses leave the disabled button and the download
    // text alone while the map is awaited.
    if (waitsForMap()) initDownload();
    layOut();
}

void BattleListItem::initDownload() {
    _button->setEnabled(false);
    show({"download_text"});
    _downloadItem = make<DownloadItem>(text("download_text"), _map_id);
    // The item is a child of the card and not of the button, so the button's own offset has to be
    // added.
    _downloadItem->setAlignPointY(_downloadItem->y() + getAntiAdaptY(_button->y()));
    addChild(_downloadItem);
}

void BattleListItem::refresh() {
    // While a download is shown, only its completion rebuilds the card. Otherwise the card is
    // rebuilt as soon as it turns out to be waiting for its map, which can happen after it was
    // first laid out.
    if (_downloadItem ? _downloadItem->isDownloadingComplete() : waitsForMap()) initViews();
    const uint32_t fuel = entryCheck().fuelCost();
    text("energy_text")->show(fuel);
    if (const auto ms = timeLeft()) showTime(*ms);
    auto* panel = hostedPanel();
    if (!panel) return;
    panel->showFuel(fuel);
    // The time is shown only if this card shows the queue and the player is still in it.
    if (_startMatching && battles().onMatching)
        panel->showMatchingTime(static_cast<int64_t>(battles().onMatchingTime));
}

// Both texts get the same time. Which of them the player sees, the one for the beginning or the
// one for the end, was decided in layOut().
void BattleListItem::showTime(int64_t ms) {
    showTimeLeft(*text("event_text"), LTString("BATTLE_FAK_BEGIN"), ms);
    showTimeLeft(*text("countdown_text"), LTString("BATTLE_FAK_END"), ms);
    if (auto* panel = hostedPanel()) panel->showCountdown(Labels::getShowTimeString(ms));
}

void BattleListItem::show(std::initializer_list<std::string_view> parts, bool visible) {
    for (const std::string_view part : parts) _button->find(part)->setVisible(visible);
}

Ref<UIText> BattleListItem::text(std::string_view part) const { return _button->find<UIText>(part); }

void BattleListItem::showPicture(const std::string& path) {
    _button->find<UIImage2D>("map")->setFileName(path);
}

void BattleListItem::showFuel() { show({"energy_text", "vertical_line"}); }

void BattleListItem::showLock(uint32_t level) {
    _button->setEnabled(false);
    show({"disabled_lock", "lock_text"});
    text("lock_text")->show(CardMaps::lockText(level));
}

// The text must be set before the chip is resized, since the chip's width follows from it: a text
// 100 wide gives a chip of 144.
void BattleListItem::showTiers(const std::string& groupIds, bool all) {
    show({"tank_level"});
    const auto tiers = text("tiers");
    tiers->show(getTankTierText(split(groupIds, ','), all));
    const auto chip = _button->find<UIImage2D>("chip");
    chip->setXmlWidth(tiers->textWidth() + 44);
}

// The button serves both for opening the panel and for leaving it, as `leaves` tells. Its touch is
// switched on again here because showQueue() switches it off for a team.
void BattleListItem::showToggle(bool visible, bool leaves) {
    if (!_team_button) return;
    _team_button->setVisible(visible);
    _team_button->setTouchable(true);
    _team_button->find<UIImage2D>("icon")->setFileName(leaves ? "matching/LegionTeam_Leave_Icon"
                                                              : "matching/LegionTeam_Icon");
    _team_button->find<UIText>("text")->show(LTString(leaves ? "BATTLE_CLOSE_TEAM" : "BATTLE_GO_TEAM"));
}

// The new callback name must be one that Layout binds. Both faces of the button are changed, or
// the old plate would return while it is pressed.
void BattleListItem::showAsTeamCard() {
    _button->callbackFuncName = "onCreateTeamClicked";
    _button->enableSound = true;
    for (const auto& [mode, picture] :
         {std::pair{"default", "matching/LVsL_Go"}, {"pressed", "matching/LVsL_Go_Press"}}) {
        const auto face = _button->find<UIImage2D>(mode);
        face->find<UIImage2D>("go_plate")->setFileName(picture);
        face->find<UIText>("go_text")->show(LTString("BATTLE_GO_TEAM"));
    }
}

// With 2 of 5 tickets left, the heading reads "name ( 2 / 5 )", with the 2 in green.
LTPieces BattleListItem::withTickets(const std::string& name, const char* style, uint32_t left,
                                     uint32_t total) {
    return joined({LT(name + " ", style, "#eae8d6"), LT("( ", "T22", {"#eae8d6", "FONT_EN"}),
                   LT(left, "T22", {"COLOR_GREEN", "FONT_EN"}),
                   LT(" / " + std::to_string(total) + " )", "T22", {"#eae8d6", "FONT_EN", "ALIGN_LEFT"})});
}

std::string BattleListItem::getTankTierText(const std::vector<std::string>& groupIds, bool all) {
    const auto tier = [](const std::string& id) {
        return TankGroupManager::getTierText(toU32(toNumber(id)));
    };
    // The range is made of the first and the last id as they stand, so the list has to be in
    // order. A single id gives one tier without a dash, and an empty list gives an empty text.
    if (!all && groupIds.size() > 1) return tier(groupIds.front()) + " - " + tier(groupIds.back());
    std::string tiers;
    for (const std::string& id : groupIds) tiers += (tiers.empty() ? "" : "·") + tier(id);
    return tiers;
}

// --- Joining a battle ---

// A player without a team can play these battle types on any installed map, so the card's own map isn't
// required.
BattleEntryCheck BattleListItem::entryCheck(bool withTeam) const {
    // The map is dropped only from the check. joinBattle() still sends the card's own map.
    const bool anyMap = !withTeam && (_battleType == TANK_SEASON || _battleType == DOMINATION);
    return {_battleType, anyMap ? 0 : _map_id, _activityID, _land_id, withTeam};
}

void BattleListItem::onJoinBattleButtonClicked() {
    // If this step is set, it takes the press and the battle isn't entered.
    if (const Callback<> step = gameSteps().show_hl_completed) return step();
    enterBattle();
}

void BattleListItem::enterBattle() { entryCheck().run({this, &BattleListItem::joinBattle}); }

void BattleListItem::joinBattle() {
    views().playSound(_button->soundname);
    const auto joined = [this] {
        // The queue is shown only if the reply has put the player in one.
        if (battles().onMatching) setMatchingView();
    };
    battles().joinBattle(_battleType, _map_id, _activityID, {this, joined});
}

// --- The team ---

BattleLegionTeamUI* BattleListItem::hostedPanel() const {
    // Null tells the caller that the panel is on another card or on none, and that this card must
    // leave it alone.
    return _battleUIView.teamHost() == this ? &_battleUIView.legion_team() : nullptr;
}

// The card becomes the host first, then the panel is cleared of what the former host showed.
// Callers set up the panel afterwards.
BattleLegionTeamUI& BattleListItem::takePanel() {
    _battleUIView.addLegionTeamView(*this);
    _battleUIView.legion_team().reSetLegionTeamView();
    return _battleUIView.legion_team();
}

// The panel replaces the card's button, and the team button now offers to leave. customizePanel()
// comes after the reset in takePanel(), which could otherwise undo it.
BattleLegionTeamUI& BattleListItem::showPanel() {
    BattleLegionTeamUI& panel = takePanel();
    _startMatching = false;
    _button->setVisible(false);
    showToggle(true, true);
    customizePanel(panel);
    return panel;
}

void BattleListItem::onCreateTeamClicked() {
    // A visible button means that the card is showing and the press asks for a team. A hidden one
    // means that the panel has replaced it and the press asks to leave.
    if (_button->visible()) return entryCheck(true).run({this, &BattleListItem::showPreview});
    if (battles().checkInTeamAndOnMatch({})) return;
    // previewClosed() comes last, so a subclass can change what initViews() has just laid out or
    // have the whole list rebuilt.
    initViews();
    previewClosed();
}

// Shows the team panel before there is a team. The first invitation creates the team.
void BattleListItem::showPreview() {
    BattleLegionTeamUI& panel = showPanel();
    panel.setVirtualTeamMember();
    // In this battle type a player can start without a team. The start button then leads to
    // enterBattle(), since there is no team information yet.
    const bool alone = _battleType == TEAM_MULTI_PLAY_TYPE;
    panel.showStartButton(alone ? "BATTLE_START_BATTLE" : "BATTLE_START_MATCHING", alone);
}

// An existing team is invited to directly. Without one, the entry check for teams has to pass
// before the team is created.
void BattleListItem::onInviteButtonClicked() {
    if (teams().team) return TeamManager::inviteTeam();
    entryCheck(true).run({this, [this] { teams().createTeam(_activityID, _map_id, _battleType, _land_id); }});
}

// Without a team, this is the start button of the preview and the player enters alone. With a
// team, only battle types that are played in teams are prepared here.
void BattleListItem::onTeamPrepareBattleClicked() {
    if (!_legionTeamInfo) return enterBattle();
    if (isPlayedInTeams(_legionTeamInfo->battle_type)) teams().prepareTeam();
}

// The team is stored first because setButtonState() reads it. The places are updated before they
// are drawn, and the update also yields the messages about players for the page.
void BattleListItem::setMembersView(const Ref<XMO_Team_Base_Info>& team) {
    _legionTeamInfo = team;
    BattleLegionTeamUI& panel = showPanel();
    for (const auto& [key, playerName] : _places.update(*team, panel.places()))
        _battleUIView.addMessage(key, playerName);
    // Limited by both numbers: with 3 places and 2 members, only places 0 and 1 are filled.
    for (size_t i = 0; i < std::min(panel.places(), _places.members().size()); ++i)
        panel.setTeamMember(i, *_places.members()[i]);
    setButtonState(panel);
}

void BattleListItem::forgetTeam() {
    _legionTeamInfo = nullptr;
    _places.forgetTeam();
}

// A team whose status is set is already under way, so the leader's controls aren't offered. Before
// that, the leader gets the start button and the others a note that they are waiting.
void BattleListItem::setButtonState(BattleLegionTeamUI& panel) {
    const XMO_Team_Base_Info& team = *_legionTeamInfo;
    const size_t members = team.members.size();
    if (team.team_status) {
        if (isPlayedInTeams(team.battle_type)) showQueue(panel);
    } else if (isTeamLeader()) {
        panel.showStartButton(
            isPlayedInTeams(team.battle_type) ? "BATTLE_START_MATCHING" : "BATTLE_START_BATTLE",
            members >= TeamManager::minTeamStarNumber(team));
        // The number of members is also the index of the first free place: with 2 members in 3
        // places, the invitation goes to place 2.
        if (members < panel.places()) panel.showInviteButton(members);
    } else {
        panel.showWaitingForLeader();
    }
}

bool BattleListItem::isTeamLeader() const {
    return _legionTeamInfo && TeamManager::isLedByPlayer(*_legionTeamInfo);
}

// --- The queue ---

// Shows the bar for the wait in the queue. The card stays visible behind it.
void BattleListItem::setMatchingView() {
    BattleLegionTeamUI& panel = takePanel();
    panel.hideTeam();
    _button->setVisible(true);
    // The button remains as a picture only, so a second press can't join again.
    _button->setTouchable(false);
    show({"reward_text", "energy_text", "vertical_line", "event_text", "map_text", "tank_level", "countdown",
          "countdown_text"},
         false);
    showQueue(panel);
}

void BattleListItem::showQueue(BattleLegionTeamUI& panel) {
    _startMatching = true;
    std::optional<int32_t> expected;
    if (_legionTeamInfo) {
        // In these two battle types no expected time is passed on, so the panel receives an empty
        // value.
        if (_battleType != LAND_WAR_3V3V3 && _battleType != LAND_WAR_4V4)
            expected = _legionTeamInfo->ref_match_time;
        // Used without a null check: a card that accepts a team must have a team button. Its touch
        // is off so that nobody leaves through it while the team is in the queue.
        _team_button->setTouchable(false);
    } else {
        expected = battles().ref_match_time;
    }
    panel.showMatching(expected, !_legionTeamInfo || isTeamLeader());
}

void BattleListItem::onStopMatchingClicked() {
    // The order matters. A leader calls off the preparation for the team, another member is asked
    // about quitting, and only a player without a team stops a queue of their own.
    if (isTeamLeader())
        teams().unPrepareTeam();
    else if (teams().team)
        teams().showQuitTeamDialog({});
    else if (_startMatching)
        battles().stopTeamMatch({});
}

void BattleListItem::stopMatch() {
    // Does nothing on a card that doesn't show the queue, so the team panel or the plain card
    // there is left as it is.
    if (_startMatching) initViews();
}
