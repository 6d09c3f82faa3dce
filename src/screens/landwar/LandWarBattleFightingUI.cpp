/*
 * Shows a land's knockout ranking in a popup. onBuilt() hides the content and sends the request,
 * and the reply arrives in showRanking(), which reveals the content and adds a row for each
 * legion. Rows are built from a part of the same layout file as the popup.
 */
#include "screens/landwar/LandWarBattleFightingUI.h"

#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/rankings/HOFManager.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/BoardRow.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"

namespace {

const ScreenLayout RowLayout{LayoutName{"land_war_battle_fitghting"}.row("rank_list"), {}};

}  // namespace

const ScreenLayout LandWarBattleFightingUI::Layout{LayoutName{"land_war_battle_fitghting"},
                                                   {{"onCloseClicked", &LandWarBattleFightingUI::closeUI}}};

LandWarBattleFightingUI::LandWarBattleFightingUI(uint32_t land_id) : _land_id(land_id) { Layout.load(*this); }

void LandWarBattleFightingUI::onBuilt() {
    // Hidden before the request goes out, so that the player doesn't see an empty panel while
    // waiting.
    showPanel(false);
    LandWarManager::requestLandWarKnockoutNearList(_land_id, {this, &LandWarBattleFightingUI::showRanking});
}

void LandWarBattleFightingUI::showPanel(bool visible) {
    // Hides the two parts and not the popup itself, which stays open to receive the reply.
    for (const char* part : {"shade", "group"}) find(part)->setVisible(visible);
}

void LandWarBattleFightingUI::showRanking(const XMO_Land_War_Knockout_Near_List& ranking) {
    showPanel(true);
    find<UIText>("land")->show(LTString("TW_BS_TITLE"),
                               {{"landname", {LTString(LandTables::getLandNameById(_land_id))}}});
    // The column heads and the hint for an empty list exclude each other.
    find("heads")->setVisible(!ranking.near_list.empty());
    find("noneTip")->setVisible(ranking.near_list.empty());
    const auto list = find<UIScrollBar2D>("list");
    for (size_t count = 0; const auto& legion : ranking.near_list) {
        // Rows are named by their position in the list, starting with "rank_item_1". The rank
        // displayed is the server's and may differ from that position.
        const auto row = RowLayout.make("rank_item_" + std::to_string(++count));
        // The player's own legion gets a different plate, and showPodium() is told about it too.
        const bool own = legion->army_id == Corps::id();
        if (own) row->find<UIImage2D>("plate")->setFileName("kit/Row_Own");
        showPodium(*row, std::to_string(legion->rank), own);
        row->find<UIText>("army_rank")->show(legion->rank);
        showLegionName(*row->find<UIText>("army_name"), legion->army_id, legion->army_name,
                       HOFManager::ARMY_NAME_TYPE_PURPLE_1);
        row->find<UIText>("point")->setText(
            LT(legion->land_win_point, "number.win_point", {"NUMBER_ICON_LAST", "ALIGN_RIGHT"}));
        list->appendList(row);
    }
}
