/*
 * Shows the final for one land, with the players of both legions, and lets the player join his own
 * side or start the battle. requestLand() asks for the data, setDefault() takes the full reply,
 * and reSetDefault() applies later changes to the same land. Until `_answered` or `_refused` is
 * set, update() keeps asking, and refresh() draws nothing before an answer. Both kinds of data
 * pass through setArmies(), which assigns players to slots before it draws them.
 */
#include "screens/matching/LandWarFinalUI.h"

#include "game/landwar/LandWarJoining.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/matching/BattleEntryCheck.h"
#include "game/matching/BattleManager.h"
#include "game/matching/TeamManager.h"
#include "game/player/Labels.h"
#include "game/rankings/HOFManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/kit/TankPhoto.h"
#include "screens/kit/TimeLeft.h"
#include "screens/matching/BattleUI.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

using enum BATTLE_LAND_WAR_FINAL_TYPE;

constexpr uint32_t Final = num(BATTLE_TYPE::LAND_WAR_4V4);

class LandButton : public UIButton2D {
public:
    // `number` only forms the button's name. The land itself travels in serialNO, which the click
    // handler and markLand() read.
    LandButton(size_t number, uint32_t land_id) {
        Layout.build(*this);
        setName("left_button_" + std::to_string(number));
        serialNO = land_id;
        find<UIText>("text")->show(LTString(LandTables::getLandNameById(land_id)));
    }
    static const ScreenLayout Layout;
};
const ScreenLayout LandButton::Layout{LayoutName{"battle_land_final"}.row("left_button"), {}};

}  // namespace

using Panel = LandWarFinalUI;
const ScreenLayout Panel::Layout{LayoutName{"battle_land_final"},
                                 {{"land_list", &Panel::_landList},
                                  {"ticket_num", &Panel::_tickets},
                                  {"time_text", &Panel::_time},
                                  {"role", &Panel::_role},
                                  {"ready_button", &Panel::_ready},
                                  {"ready_button/fuel", &Panel::_fuel},
                                  {"onLeftButtonClicked", &Panel::onLeftButtonClicked},
                                  {"onLeftMemberButtonClicked", &Panel::onLeftMemberButtonClicked},
                                  {"onRightMemberButtonClicked", [] {}},
                                  {"onReadyButtonClick", [] { teams().prepareTeam(); }}}};

LandWarFinalUI::LandWarFinalUI(BattleUI& page, uint32_t land_id) : _page(page), _land_id(land_id) {
    Layout.build(*this);
    for (size_t number = 0; const auto& battle : landWar().battleInfo()) {
        // Counted before the filter, so names follow the places in the whole battle list. If the
        // first battle can't be played, the first button is left_button_2.
        ++number;
        if (!LandWarManager::canPlayFinal(*battle)) continue;
        // A land_id of 0 means that the caller has no preference, so the first playable land is
        // taken. If there is none, it stays 0.
        if (_land_id == 0) _land_id = battle->land_id;
        _landList->appendList(_landButtons.emplace_back(make<LandButton>(number, battle->land_id)));
    }
    landWar().signalFinalChanged.add(this, &Panel::reSetDefault);
}

void LandWarFinalUI::dispose() {
    // The departure is reported once, even if dispose() runs again, and not at all when a newer
    // page has taken over.
    if (!disposed() && !_page.is_back()) LandWarManager::setLeaveLandWarVsInfo(_land_id);
    UIViewContainer2D::dispose();
}

// Repeats the request until there is a reply or a refusal, since the manager drops requests while another one
// is pending. When the countdown has ended, requests the land again.
void LandWarFinalUI::update(double dt) {
    UIViewContainer2D::update(dt);
    // A refusal also stops the requests that follow an ended countdown, until the reply to a later
    // request clears `_refused`.
    if (!disposed() && !_refused && (!_answered || (_end && *_end <= 0))) requestLand(_land_id);
}

// --- Messages from the game server ---

void LandWarFinalUI::requestLand(uint32_t land_id) {
    const auto refused = [this, land_id] {
        // onLeftButtonClicked() has already marked the requested land, so the mark returns to the
        // land that is still shown.
        markLand(_land_id);
        if (land_id == _land_id)
            _refused = true;
        else
            // Requests this land again, since the game server was told that the player has left it.
            _answered = false;
    };
    landWar().getLandWarVsInfo(land_id, {this, &Panel::setDefault}, {this, refused});
}

void LandWarFinalUI::setDefault(const Ref<XMO_Land_War_Vs_Info>& info, uint32_t land_id) {
    // The land changes only here, when its reply has arrived, so after a refusal the view still
    // belongs to the previous one.
    _land_id = land_id;
    _answered = true;
    _refused = false;
    // An end_time of 0 means that there is no countdown. The time is then hidden, and the ready
    // button stays disabled.
    _end = info->end_time ? std::optional(Countdown(info->end_time)) : std::nullopt;
    // A full reply replaces both sides, so a legion that it doesn't list disappears.
    // reSetDefault() leaves out this step, and a side that a change doesn't mention keeps its
    // army.
    _own.army = _rival.army = nullptr;
    setArmies(info->army_infos);
    markLand(land_id);
    setVisible(true);
}

void LandWarFinalUI::reSetDefault(const Ref<XMO_Land_War_Vs_Info_Change>& change) {
    // Without an answer there is no base to apply a change to, and changes to other lands don't
    // concern this view.
    if (!_answered || change->land_id != _land_id) return;
    setArmies(change->army_infos);
}

void LandWarFinalUI::setArmies(const std::vector<Ref<Army>>& armies) {
    for (const Ref<Army>& army : armies) {
        // Without a legion of his own, the player has no side to compare with, and no army is
        // assigned. Otherwise each army that isn't his own counts as the rival.
        if (Corps::id()) (army->army_id == Corps::id() ? _own : _rival).army = army;
    }
    for (Side* side : {&_own, &_rival}) {
        assignSlots(*side);
        showSide(*side);
    }
}

// Keeps players at their places when the army's list changes. The first pass holds the slots whose
// players are still listed, and the second fills the gaps with the rest in order. With slots A, B,
// C and a new list C, D, A, the first pass leaves A, empty, C, and D then takes the middle slot.
// Players beyond the number of slots aren't shown.
void LandWarFinalUI::assignSlots(Side& side) {
    // A copy, because players are erased from it as they are matched, and the army's own list must
    // stay whole.
    auto waiting = side.army ? side.army->army_players : decltype(Army::army_players)();
    for (auto& slot : side.slots) {
        if (!slot) continue;
        const auto still = std::ranges::find(waiting, slot->role_id, &XMO_Land_War_Player_Info::role_id);
        // Takes the new record even for a player who stays, so that a changed tank or nickname is
        // shown.
        slot = still == waiting.end() ? nullptr : *still;
        if (slot) waiting.erase(still);
    }
    auto next = waiting.begin();
    for (auto& slot : side.slots) {
        if (!slot && next != waiting.end()) slot = *next++;
    }
}

// --- Drawing ---

void LandWarFinalUI::markLand(uint32_t land_id) {
    for (const auto& button : _landButtons) button->setEnabled(button->serialNO != land_id);
}

void LandWarFinalUI::refresh() {
    if (!_answered) return;
    _time->setVisible(_end.has_value());
    find("time_bg")->setVisible(_end.has_value());
    if (_end) showTimeLeft(*_time, LTString("BENTER_COUNTDOWN") + "\n", *_end);
    const bool defends = LandWarManager::isMyLgeionLand(_land_id);
    _role->show(LTString(defends ? "BENTER_DEFENCE_TIPS" : "BENTER_ATTACK_TIPS"));
    updateFinalTicket();
    showReadyButton();
}

void LandWarFinalUI::updateFinalTicket() {
    const int64_t all = LandWarManager::getLandWarFinalDefaultTicket();
    // With a total of 10 and a final_ticket of 3, the text ends in 7/10.
    const std::string left = std::to_string(all - landWar().stage()->final_ticket);
    _tickets->setText(joined({LT(LTString("BENTER_TICKET") + left + "/", "T20", "#cfc9cd"),
                              LT(all, "T20", {"#9e9c97", "ALIGN_CENTER"})}));
}

void LandWarFinalUI::showSide(const Side& side) {
    // An empty army takes the place of a missing one, so the code below also resets the emblem,
    // name and slots of a side that has become empty.
    const Army nobody, &army = side.army ? *side.army : nobody;
    const auto emblem = find<UILegionIcon>(side.name + "_icon");
    emblem->setVisible(side.army != nullptr);
    showBadge(*emblem, army.army_icon, "30", army.army_id);
    showLegionName(*find<UIText>(side.name + "_name"), army.army_id, army.army_name,
                   HOFManager::ARMY_NAME_TYPE_PURPLE_1);

    const auto group = find(side.name);
    // Any other state gives null, which hides the state's text and background.
    const char* state = army.army_state == FINAL_WAIT_RESULT ? "BETNER_FINAL_WAIT"
                        : army.army_state == FINAL_ABSENT    ? "BETNER_FINAL_ABSENT"
                                                             : nullptr;
    for (const char* part : {"ready_bg", "ready_text"}) group->find(part)->setVisible(state != nullptr);
    if (state) group->find<UIText>("ready_text")->show(LTString(state));

    for (size_t number = 0; const auto& player : side.slots) {
        const auto slot = group->find<UIButton2D>("members_" + std::to_string(++number));
        const auto name = slot->find<UIText>("name_text");
        const auto photo = slot->find<UIImage2D>("tank_icon");
        slot->setTouchable(army.army_state == FINAL_NORMAL);
        // An occupied slot is disabled, so only a free one can be pressed.
        slot->setEnabled(!player);
        name->setVisible(player != nullptr);
        // A tank model without a known name gets no photo, and the `visible()` test below then
        // skips loading it.
        photo->setVisible(player && !Labels::getTankNameByModelId(player->tank_model_id).empty());
        if (!player) continue;
        showPlayerName(*name, player->role_id, player->nickname);
        if (photo->visible()) showTankOf(*photo, player->tank_model_id, player->role_id);
    }
}

void LandWarFinalUI::showReadyButton() {
    const auto& team = teams().team;
    const bool leads =
        team && static_cast<uint32_t>(team->land_id) == _land_id && TeamManager::isLedByPlayer(*team);
    _ready->setVisible(leads);
    // Besides leading the team for this land, the player needs enough members, a team_status of 0
    // and a running countdown. Since this runs at each refresh, the button is disabled as soon as
    // the time is up.
    _ready->setEnabled(leads && team->members.size() >= TeamManager::minTeamStarNumber(*team) &&
                       team->team_status == 0 && _end && *_end > 0);
    _fuel->show(BattleEntryCheck{.battle_type = Final}.fuelCost());
}

// --- Buttons ---

void LandWarFinalUI::onLeftButtonClicked(UIButton2D& button) {
    // Marks the new land before any reply, so that the press shows at once. The old land is left
    // before the new one is requested, which is why a refusal has to request the old one again.
    markLand(button.serialNO);
    LandWarManager::setLeaveLandWarVsInfo(_land_id);
    requestLand(button.serialNO);
}

void LandWarFinalUI::onLeftMemberButtonClicked() {
    // Stays 0 while the player's own side has no army, and is passed on to joinTeamSelectTank()
    // like that.
    const uint32_t team_id = _own.army ? _own.army->team_id : 0;
    const auto& team = teams().team;
    if (team && static_cast<uint32_t>(team->team_id) == team_id) return;
    // If the player leaves another team first, this function runs again and reads `team_id` again, since a
    // member may have created the team meanwhile.
    if (battles().checkInTeamAndOnMatch({this, &Panel::onLeftMemberButtonClicked})) return;
    LandWarJoining::joinTeamSelectTank(Final, _land_id, team_id, false);
}
