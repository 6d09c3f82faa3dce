/*
 * Draws a team over its parent card, in either of two sets of places, and draws the queue bar as
 * well. Callers start with `reSetLegionTeamView`, choose the mode, and then add members, buttons
 * and texts; most functions only show things, and the reset is what hides them again. `_mode` is
 * the shared state that decides which places an index refers to. Button presses are not handled
 * here but passed to the parent by handler name.
 */
#include "screens/matching/BattleLegionTeamUI.h"

#include "game/landwar/LandTables.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/rankings/HOFManager.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TankPhoto.h"

using Panel = BattleLegionTeamUI;
const ScreenLayout Panel::Layout{LayoutName{"battle_legion_team"},
                                 {{"team", &Panel::_team},
                                  {"matching", &Panel::_matching},
                                  {"countdown", &Panel::_countdown},
                                  {"countdown_text", &Panel::_countdownText},
                                  {"land_name", &Panel::_landName},
                                  {"legion_arena_ready", &Panel::_ready},
                                  {"invite_button", &Panel::_invite},
                                  {"invite_3v3v3_button", &Panel::_invite3},
                                  {"team_hint", &Panel::_hint},
                                  {"team_join_battle", &Panel::_start},
                                  {"team_join_battle/text", &Panel::_startText},
                                  {"team_join_battle/fuel", &Panel::_fuel},
                                  {"top_text", &Panel::_expected},
                                  {"matching_time", &Panel::_time},
                                  {"matching_stop_button/text", &Panel::_stopText},
                                  {"onInviteButtonClicked", &Panel::forwardToCard},
                                  {"onTeamJoinBattleClicked", &Panel::forwardToCard},
                                  {"onStopMatchingClicked", &Panel::forwardToCard}}};

BattleLegionTeamUI::BattleLegionTeamUI() { Layout.build(*this); }

// Relies on the parent having a handler under the name that the button carries, and on the panel
// having been added to a parent before a press.
void BattleLegionTeamUI::forwardToCard(UIButton2D& pressed) {
    parent()->callHandler(pressed.callbackFuncName);
}

// Names count from 1 and depend on `_mode`: index 0 is `team_member_1` with four places and
// `team_member_3v3v3_1` with three. The index must be below `places()`.
Ref<UIView> BattleLegionTeamUI::place(size_t index) const {
    return _team->children()[(_mode == THREE_PLAYER_MODE ? "team_member_3v3v3_" : "team_member_") +
                             std::to_string(index + 1)];
}

void BattleLegionTeamUI::reSetLegionTeamView() {
    setVisible(true);
    _team->setVisible(true);
    // Only visibility is reset. Texts keep their old contents until the function that shows them
    // sets them again.
    for (UIView* part :
         std::initializer_list<UIView*>{_matching.get(), _countdown.get(), _landName.get(), _ready.get(),
                                        _invite.get(), _invite3.get(), _hint.get(), _start.get()})
        part->setVisible(false);
    // Always returns to four places, so a team of three needs `setMode` after the reset, not
    // before it.
    setMode(FOUR_PLAYER_MODE);
}

void BattleLegionTeamUI::setMode(uint32_t mode) {
    // Takes on the opposite mode for a moment, because `place` and `places` read `_mode`. For a
    // change to `THREE_PLAYER_MODE`, the first loop hides the four ordinary places, and the second
    // shows the three others. Without this, the places of both modes could be visible together.
    _mode = mode == THREE_PLAYER_MODE ? FOUR_PLAYER_MODE : THREE_PLAYER_MODE;
    for (size_t i = 0; i < places(); ++i) place(i)->setVisible(false);
    _mode = mode;
    for (size_t i = 0; i < places(); ++i) {
        place(i)->setVisible(true);
        // Every place is emptied, so `setMode` must come before `setTeamMember`; called
        // afterwards, it would hide the members already shown.
        place(i)->children()["member"]->setVisible(false);
        if (const auto wait = place(i)->children()["wait"]) wait->setVisible(true);
    }
}

void BattleLegionTeamUI::hideTeam() { _team->setVisible(false); }

void BattleLegionTeamUI::showLandName(uint32_t land_id) {
    _landName->show(LTString(LandTables::getLandNameById(land_id)));
    _landName->setVisible(true);
}

void BattleLegionTeamUI::showCountdown(const std::string& time) {
    _countdownText->show(time);
    _countdown->setVisible(true);
}

void BattleLegionTeamUI::setTeamMember(size_t index, const XMO_Team_Base_Member& member) {
    const auto slot = place(index);
    if (const auto wait = slot->children()["wait"]) wait->setVisible(false);
    slot->children()["member"]->setVisible(true);
    const bool own = member.role_id == RoleManager::currentRoleID();
    slot->find<UIImage2D>("plate")->setFileName(own ? "kit/Row_Own" : "kit/Row");
    slot->find<UIImage2D>("rank")->setFileName("/ui/rank/Rank_" + std::to_string(member.rank_level));
    HOFManager::setPlayerNickName(0, *slot->find<UIText>("name"), member.role_id, member.role_nickname, "T20",
                                  {"FONT_MIX", "COLOR_LIGHTKHAKI", "ALIGN_LEFT"});
    slot->find("leader")->setVisible(member.is_team_leader);

    const std::string tank = Labels::getTankNameByModelId(member.tank_model_id);
    const auto photo = slot->find<UIImage2D>("photo");
    slot->find<UIText>("tank")->show(LTString(tank));
    // Set before the early return, since the place may still hold the photo of an earlier member.
    photo->setVisible(!tank.empty());
    if (tank.empty()) return;
    showTankOf(*photo, member.tank_model_id, member.role_id);
}

// Needs the player's attributes to be loaded, as it reads them without a check. The player takes
// place 0 as leader with the default tank, and the invite button goes to place 1, which exists in
// both modes.
void BattleLegionTeamUI::setVirtualTeamMember() {
    const auto& player = *me().xAttributeInfo();
    XMO_Team_Base_Member member;
    member.is_team_leader = 1;
    member.role_id = player.role_id;
    member.role_nickname = player.nickname;
    member.role_nationality = player.nationality;
    member.rank_level = player.rank_level;
    member.tank_model_id = OwnedTanks::defaultTankId();
    setTeamMember(0, member);
    showInviteButton(1);
}

void BattleLegionTeamUI::showInviteButton(size_t index) {
    // Each mode has one invite button, which is moved to the requested place. A second call moves
    // it rather than adding another, and the first place doesn't get its `wait` part back until
    // `setMode` runs.
    UIView& button = _mode == THREE_PLAYER_MODE ? *_invite3 : *_invite;
    if (const auto wait = place(index)->children()["wait"]) wait->setVisible(false);
    button.setPosition(place(index)->position());
    button.setVisible(true);
}

void BattleLegionTeamUI::showStartButton(const std::string& key, bool enabled) {
    _start->setVisible(true);
    _start->setEnabled(enabled);
    _startText->show(LTString(key));
    // The hint is tied to the disabled button: it shows exactly when the team can't start.
    _hint->setVisible(!enabled);
}

void BattleLegionTeamUI::showFuel(uint32_t cost) { _fuel->show(cost); }

void BattleLegionTeamUI::showWaitingForLeader() { _ready->setVisible(true); }

void BattleLegionTeamUI::showMatching(std::optional<int32_t> expectedSeconds, bool mayStop) {
    _matching->setVisible(true);
    _expected->setVisible(expectedSeconds.has_value());
    // Without an estimate the line is hidden. With one, the seconds are widened to 64 bits before
    // they become milliseconds, because 32 bits would overflow beyond 2,147,483 seconds; an
    // estimate of 90 is passed on as 90,000.
    if (expectedSeconds)
        _expected->show(LTString("LEGION_ARENA_SEARCH_TIME") + LTString("COLON") +
                        Labels::getShowTimeString(int64_t{*expectedSeconds} * 1000));
    // Only the text differs. Either way the press reaches the parent through the same handler, so
    // the parent has to tell stopping the search from leaving the team.
    _stopText->show(LTString(mayStop ? "LEGION_ARENA_STOP" : "BATTLE_LEAVE_THE_TEAM"));
}

// Changes the text alone; the bar around it becomes visible through `showMatching`.
void BattleLegionTeamUI::showMatchingTime(int64_t seconds) {
    _time->show(Labels::getShowTimeString(seconds * 1000));
}
