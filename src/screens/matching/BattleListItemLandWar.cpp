/*
 * Shows one side of a land war battle as a card for a given land. The land id drives nearly
 * everything: the heading, the tickets, the allowed tiers and the question of which team belongs
 * here. Entering alone takes a path of its own through the tank selection, while the team preview
 * and invitations use the base class with the same id.
 */
#include "screens/matching/BattleListItemLandWar.h"

#include "data/BattleKind.h"
#include "game/landwar/LandWarJoining.h"
#include "game/landwar/LandWarManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/LegionTeamMessages.h"
#include "screens/kit/Kit.h"
#include "screens/matching/BattleLegionTeamUI.h"
#include "screens/matching/BattleUI.h"

const ScreenLayout BattleListItemLandWar::Layout{BattleListItem::Layout,
                                                 LayoutName{"battle_list_item"}.row("LANDWAR_KNOCKOUT"),
                                                 {{"teammode", &BattleListItemLandWar::_heading}}};

BattleListItemLandWar::BattleListItemLandWar(BattleUI& page, BATTLE_TYPE battleType, uint32_t land_id,
                                             bool right)
    : BattleListItem(num(battleType), 0, page) {
    _land_id = land_id;
    Layout.build(*this);
    _button->enableSound = true;
    showPicture("matching/Suburbs");
    lookAt(right);
}

// The picture is a street with a tank on either side. Each card shows one of them.
void BattleListItemLandWar::lookAt(bool right) {
    constexpr double Nearer = 1.45, Shown = 538;
    const auto street = button().find<UIImage2D>("map");
    // The original height is kept because the offset below is computed from it. A street of 400 by
    // 200 becomes 580 by 290. The right card moves it by 538 - 580 = -42 so that its right end
    // shows, and both move it up by 72, so 72 of the 90 added units lie above and 18 below.
    const double width = street->xmlWidth() * Nearer, height = street->xmlHeight();
    street->setXmlWidth(width);
    street->setXmlHeight(height * Nearer);
    street->setAlignPointPosition({right ? Shown - width : 0, height * (1 - Nearer) * .8});
}

// The land alone decides, whether the team was sent by the server or not.
bool BattleListItemLandWar::isFor(const XMO_Team_Base_Info& team, bool) const {
    return static_cast<uint32_t>(team.land_id) == _land_id;
}

void BattleListItemLandWar::layOut() {
    const LandWarManager& war = landWar();
    const uint32_t type = LandWarManager::getLandTypeByLandID(_land_id);
    std::string name = LTString(LandWarManager::getLandNameById(_land_id));
    // Only types 1 to 3 have a name for their mode; type 2 adds the text
    // "TW_MODE_3X3_BATTLETYPE_2". Other types show just the land.
    if (type >= 1 && type <= 3) name += LTString("TW_MODE_3X3_BATTLETYPE_" + std::to_string(type));
    _heading->setText(
        withTickets(name, "T22", war.getLeftKnockoutTicketByLandID(war.getZoneIDByLandID(_land_id), _land_id),
                    LandWarManager::getLandWarKnockoutDefaultTicket()));
    showTiers(LandWarManager::getTankGroupLimitByLandType(type), true);
    showFuel();
    show({"countdown", "countdown_text"});
}

std::optional<int64_t> BattleListItemLandWar::timeLeft() const {
    const LandWarStageInfo* stage = landWar().getNowStage();
    // Without a current stage this is 0 and not an empty value, so refresh() still writes the
    // countdown.
    return stage ? int64_t{stage->endTime} : 0;
}

// Replaces the entry check and joinBattle() of the base class.
void BattleListItemLandWar::enterBattle() { LandWarJoining::joinTeamSelectTank(_battleType, _land_id, 0); }

void BattleListItemLandWar::customizePanel(BattleLegionTeamUI& panel) {
    // The panel was reset just before this call, so the mode has to be set each time.
    if (is3TeamBattleType(_battleType)) panel.setMode(BattleLegionTeamUI::THREE_PLAYER_MODE);
    panel.showLandName(_land_id);
}

// Has the page set up its list again. onCreateTeamClicked() calls this as its last step and
// doesn't use the card afterwards.
void BattleListItemLandWar::previewClosed() { _battleUIView.setListView(); }

void BattleListItemLandWar::onTipClicked() { enterLandWarFighting(_land_id); }
