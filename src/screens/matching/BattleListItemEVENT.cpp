/*
 * Shows one time slot of an event as a card and decides from the clock, the player's level and the
 * map whether it can be played. The constructor takes its battle type, event id and map from the
 * slot, and layOut() chooses between a locked card, one that waits for its map, and one that
 * counts down to the beginning or the end. refresh() compares the present state with _wasOpen and
 * lays the card out again when the slot opens or closes. The texts depend on the battle type
 * through kindOf().
 */
#include "screens/matching/BattleListItemEVENT.h"

#include "data/BattleInfo.h"
#include "game/goods/Good.h"
#include "game/legion/Corps.h"
#include "game/matching/BattleActivityManager.h"
#include "game/matching/BattleManager.h"
#include "game/matching/PlayableMaps.h"
#include "game/matching/TeamManager.h"
#include "game/player/PlayerProfile.h"
#include "game/rankings/TankSeasonManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "screens/kit/EventPicture.h"
#include "screens/kit/Kit.h"
#include "screens/matching/BattleUI.h"

namespace {

using enum BATTLE_TYPE;

// How a battle type appears on its card. A null prize means that no prize icon is shown, and
// hasRates takes precedence over it.
struct Kind {
    const char* name;
    const char* prize = nullptr;  // the number style of the prize
    bool hasRates = false, hasToggle = false;
};

// Numbers that match no case end at the general name below, just like the types that break.
Kind kindOf(uint32_t type) {
    switch (BATTLE_TYPE(type)) {
        case FREE_MULTI_PLAY_TYPE:
            return {.name = "BATTLE_FFA", .hasRates = true};
        case TEAM_MULTI_PLAY_TYPE:
            return {.name = "BATTLE_TEAM", .hasRates = true, .hasToggle = true};
        case FREE_FAK_DIAMOND_TYPE:
            return {.name = "BATTLE_FAK", .prize = "number.diamond"};
        case FREE_FAK_FUND_TYPE:
            return {.name = "BATTLE_FAK", .prize = "number.fund"};
        case LEGION_VS_LEGION_TYPE:
            return {.name = "BATTLE_L_VS_L_GAME", .prize = "number.legion_vs_legion"};
        case TANK_SEASON:
            return {.name = "GCT2_TITLE", .hasToggle = true};
        case DOMINATION:
            return {.name = "STRONGHOLD_TITLE", .hasToggle = true};
        case ROOKIE_TYPE:  // these types are not events
        case LEGION_ENCOUNTER_TYPE:
        case LAND_WAR_3V3V3:
        case LAND_WAR_4V4:
            break;
    }
    return {.name = "BATTLE_EVENT"};
}

// The text is empty because the style alone supplies the icon.
LTPieces iconOf(const std::string& style) {
    return LT("", style, {"NUMBER_ICON_ONLY", "ALIGN_RIGHT", "NUMBER_MODE_SMALL"});
}

// The drop rate comes first: if it isn't 100, "more" and the icon are shown and the bonus rate is
// ignored. With a drop rate of 100, a bonus rate of 150 gives the icon and a factor of 1.5. If
// both are 100, the result is empty.
LTPieces ratesOf(const BattleActivityInfo::Activity& activity) {
    const LTPieces icon =
        Good(activity.bonus_type, 0, 0, Good::HOURS).icon({"ALIGN_RIGHT", "NUMBER_MODE_SMALL"});
    if (activity.fall_rate != 100) return joined({LT(LTString("MORE"), "T24", "COLOR_LIGHTKHAKI"), icon});
    if (activity.bonus_rate == 100) return {};
    return joined({icon, LT(" x" + LTNumber(activity.bonus_rate / 100.0), "T24",
                            {"COLOR_LIGHTKHAKI", "FONT_EN", "ALIGN_RIGHT"})});
}

}  // namespace

const ScreenLayout BattleListItemEVENT::Layout{
    BattleListItem::Layout,
    LayoutName{"battle_list_item"}.row("EVENT"),
    {{"type_text", &BattleListItemEVENT::_heading}, {"tip", &BattleListItemEVENT::_tip}}};

// The base class is initialized before the members, so it can still read `slot` before it is moved
// into _activityInfo.
BattleListItemEVENT::BattleListItemEVENT(BattleUI& page, Ref<BattleActivityInfo> slot)
    : BattleListItem(slot->date->battle_type, slot->activityID(), page), _activityInfo(std::move(slot)) {
    _map_id = _activityInfo->map_id();
    Layout.build(*this);
    showPicture(eventPicture(_activityInfo.get()));
    _tip->setVisible(_battleType == DOMINATION);
    // Comes after Layout.build(), since it changes the button.
    if (_battleType == LEGION_VS_LEGION_TYPE) showAsTeamCard();
}

bool BattleListItemEVENT::isOpen() const { return BattleActivityManager::isOpen(*_activityInfo); }

// After the last battles of a championship, returns the time until the next season.
std::optional<int64_t> BattleListItemEVENT::timeLeft() const {
    const TankSeasonManager& season = tankSeason();
    const bool awaitsSeason = _battleType == TANK_SEASON && season.seasonBattleEndTime() <= 0;
    return awaitsSeason ? season.seasonEndTime() : _activityInfo->time();
}

uint32_t BattleListItemEVENT::unlockLevel() const {
    return PlayableMaps::unlockLevel(_map_id, _activityInfo->date->min_join_level);
}

// The championship doesn't wait for a map, which agrees with entryCheck(): a player without a team
// may use any installed one.
bool BattleListItemEVENT::waitsForMap() const {
    return _battleType != TANK_SEASON && PlayableMaps::isDownloadingMap(_map_id, unlockLevel());
}

// A team that the server has just sent is accepted even if the slot looks closed here. While the
// list is being built, only the open slot may claim it, because several slots share the id.
bool BattleListItemEVENT::isFor(const XMO_Team_Base_Info& team, bool pushed) const {
    return static_cast<uint32_t>(team.activity_id) == _activityID && (pushed || isOpen());
}

void BattleListItemEVENT::layOut() {
    // Set first, because the rest of this method and isQueued() rely on it.
    _wasOpen = isOpen();
    setTextByEventType();
    if (_battleType != TANK_SEASON && me().playerLevel() < unlockLevel()) {
        showLock(unlockLevel());
    } else if (!waitsForMap()) {
        showFuel();
        showTiers(_activityInfo->date->tank_group, false);
        show({"reward_text"});
        // A closed slot shows the time until it begins, an open one the time until it ends. Only
        // one of the two is visible, although both are updated.
        show({"event_text"}, !_wasOpen);
        show({"countdown", "countdown_text"}, _wasOpen);
        _button->setEnabled(_wasOpen);
        // The team button also requires that the player is in a corps, that is, that the id isn't
        // 0.
        showToggle(_wasOpen && kindOf(_battleType).hasToggle && Corps::id());
    }
    // Comes last because it hides parts that were shown above and makes the button untouchable.
    if (isQueued()) setMatchingView();
}

// Only an open time slot counts, since the later slots of this event have the same id.
bool BattleListItemEVENT::isQueued() const {
    return _wasOpen && battles().onMatching && battles().onMatchingActivityID == _activityID;
}

void BattleListItemEVENT::setTextByEventType() {
    const Kind kind = kindOf(_battleType);
    _heading->setText(
        withTickets(LTString(kind.name), "T24", _activityInfo->ticket, _activityInfo->total_ticket()));
    const LTPieces reward = kind.hasRates ? ratesOf(*_activityInfo->date)
                            : kind.prize  ? iconOf(kind.prize)
                                          : LTPieces();
    // An empty reward leaves the text as it was.
    if (!reward.empty()) text("reward_text")->setText(reward);
}

void BattleListItemEVENT::refresh() {
    // If the cards were rebuilt between the player's press and the game server's reply, the new card must
    // show the queue, too.
    const bool missesQueue = isQueued() && !showsQueue() && !teams().team;
    // The card is rebuilt before the base class writes times and fuel, so they go to the parts
    // that are now visible.
    if (_wasOpen != isOpen() || missesQueue) initViews();
    BattleListItem::refresh();
}

void BattleListItemEVENT::previewClosed() {
    // initViews() has just run layOut(), which may have shown the team button again. For this type
    // it is hidden until the next layout.
    if (_battleType == TEAM_MULTI_PLAY_TYPE) showToggle(false);
}

void BattleListItemEVENT::onTipClicked() { enterDialogTipUI("DOMINATION_INTRODUCTION"); }
