/*
 * Turns the common card into an entry to a legion encounter, in a solo and a team variant chosen
 * at construction. The constructor fills in what stays the same, while layOut() sets what depends
 * on the current state. Entering goes through the entry check, and joining happens in its
 * callback.
 */
#include "screens/matching/BattleListItemTEAM.h"

#include "game/matching/BattleEntryCheck.h"
#include "game/matching/BattleManager.h"
#include "game/matching/TeamManager.h"
#include "net/messages/LegionTeamMessages.h"
#include "screens/kit/Kit.h"
#include "screens/matching/BattleUI.h"

const ScreenLayout BattleListItemTEAM::Layout{BattleListItem::Layout,
                                              LayoutName{"battle_list_item"}.row("TEAM"),
                                              {{"teammode", &BattleListItemTEAM::_heading}}};

BattleListItemTEAM::BattleListItemTEAM(BattleUI& page, Mode mode)
    : BattleListItem(num(BATTLE_TYPE::LEGION_ENCOUNTER_TYPE), 0, page), _mode(mode) {
    Layout.build(*this);
    showPicture(mode == TEAM_TYPE ? "matching/BattleTeamSingle" : "matching/BattleTeam");
    _heading->show(LTString(mode == TEAM_TYPE ? "TEAM_LEGION_TEAM" : "TEAM_ONE_USER"));
    text("map_text")->show(LTString("MAP_RANDOM"));
    if (mode == TEAM_TYPE) showAsTeamCard();
}

bool BattleListItemTEAM::isFor(const XMO_Team_Base_Info& team, bool pushed) const {
    // A pushed team must also have this card's battle type. When the list is rebuilt, `pushed` is
    // false and the team card takes the team whatever its type.
    return _mode == TEAM_TYPE && (!pushed || static_cast<uint32_t>(team.battle_type) == _battleType);
}

void BattleListItemTEAM::layOut() {
    showToggle(_mode == TEAM_TYPE);
    showFuel();
    show({"map_text"});
    // A player who waits alone may still be in the queue when the list is rebuilt.
    if (_mode != TEAM_TYPE && battles().onMatching && !teams().team) setMatchingView();
}

void BattleListItemTEAM::enterBattle() {
    entryCheck().run({this, [this] {
                          _battleUIView.clearLegionTeamView();
                          joinBattle();
                      }});
}
