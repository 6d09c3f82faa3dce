/*
 * Shows one map for free-for-all battles, in one of three states: waiting for its download, locked
 * by level, or ready with fuel cost and map name. It passes 0 as the event id and keeps the base
 * class's isFor(), so it doesn't take a team.
 */
#include "screens/matching/BattleListItemFFA.h"

#include "data/rows/BattleRows.h"
#include "game/matching/PlayableMaps.h"
#include "game/player/BattleResults.h"
#include "game/player/PlayerProfile.h"
#include "screens/kit/EventPicture.h"
#include "screens/kit/Kit.h"
#include "screens/matching/CardMaps.h"

const ScreenLayout BattleListItemFFA::Layout{BattleListItem::Layout,
                                             LayoutName{"battle_list_item"}.row("FFA"),
                                             {{"unlock", &BattleListItemFFA::_newMark}}};

BattleListItemFFA::BattleListItemFFA(BattleUI& page, Row<DB_MAP_INFO> map)
    : BattleListItem(num(BATTLE_TYPE::FREE_MULTI_PLAY_TYPE), 0, page), _mapDBobj(std::move(map)) {
    _map_id = _mapDBobj->map_id;
    Layout.build(*this);
    showPicture(mapPicture(*_mapDBobj));
    // The count is used as a yes or no: the mark appears if the map is among the newly unlocked
    // battles.
    _newMark->setVisible(std::ranges::count(battleResults().new_battles, _map_id));
}

void BattleListItemFFA::layOut() {
    // The base class has already set up the download.
    if (waitsForMap()) return;
    if (me().playerLevel() < _mapDBobj->level_required) return showLock(unlockLevel());
    showFuel();
    show({"map_text"});
    text("map_text")->show(CardMaps::name(*_mapDBobj));
}

uint32_t BattleListItemFFA::unlockLevel() const {
    return PlayableMaps::unlockLevel(_map_id, _mapDBobj->level_required);
}
bool BattleListItemFFA::waitsForMap() const { return PlayableMaps::isDownloadingMap(_map_id, unlockLevel()); }
