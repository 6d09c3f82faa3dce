/*
 * Lists a legion's places in the fight for a land, with a row for each place whether a player
 * holds it or not. onBuilt decides how many rows there are and hands rowOf either a player or null
 * for a vacant place.
 */
#include "screens/landwar/LandWarMatchMemberUI.h"

#include "game/landwar/LandTables.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"

namespace {

// The game server may send a wrong `leader_max`. No legion has more members than this.
constexpr uint32_t MaxRows = 100;

const ScreenLayout RowLayout{LayoutName{"land_war_match_member"}.row("member"), {}};

// place counts from 0, but the row's name and number count from 1: place 0 gives item_member_1 and
// the number 1. Even and odd places hide different backgrounds, so the rows alternate.
Ref<UIView> rowOf(uint32_t place, const LandWarBattleDetailInfo* player) {
    const auto row = RowLayout.make("item_member_" + std::to_string(place + 1));
    row->find(place % 2 ? "ItemBg_1" : "ItemBg_2")->setVisible(false);
    row->find<UIText>("index")->show(place + 1);
    const auto name = row->find<UIText>("player_name");
    if (!player) {
        row->find("vacant")->setVisible(true);
        name->showIn("#eae8d6", LTString("EW_HQ_PLAYER_NONE"));
        return row;
    }
    showFitted(*name, LTName(player->role_name));
    if (player->need_show_land_win_point)
        row->find<UIText>("point")->setText(
            LT(player->land_win_point, "number.win_point", {"NUMBER_ICON_LAST", "ALIGN_RIGHT"}));
    showTank(*row->find<UIImage2D>("tank_icon"), *row->find<UIText>("tank_name"), player->tank_model_id,
             player->role_id);
    return row;
}

}  // namespace

const ScreenLayout LandWarMatchMemberUI::Layout{LayoutName{"land_war_match_member"},
                                                {{"onCloseButtonClicked", &LandWarMatchMemberUI::closeUI}}};

LandWarMatchMemberUI::LandWarMatchMemberUI(const std::vector<LandWarBattleDetailInfo>& players,
                                           const LandWarBattleInfo& land)
    : _players(players), _land(land) {
    Layout.load(*this);
}

void LandWarMatchMemberUI::onBuilt() {
    find<UIText>("land")->show(LTString(LandTables::getLandNameById(_land.land_id)));
    const auto list = find<UIScrollBar2D>("content_group");
    // leader_max sets the number of rows, not the number of players. With a leader_max of 15 and
    // 12 players, the last 3 rows are vacant. Players beyond leader_max get no row.
    for (uint32_t place = 0; place < std::min(_land.leader_max, MaxRows); ++place)
        list->appendList(rowOf(place, place < _players.size() ? &_players[place] : nullptr), 1);
}
