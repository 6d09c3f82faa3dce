/*
 * Fills the panel beside the world map for one selected land. resetListData stores the land that
 * the other methods read, fills the land's tab and then opens a tab through onAboutButtonClicked.
 * The owner's tab needs a request: its area stays hidden until onGetArmySuccess has filled it,
 * while onGetArmyFailed shows a tip instead. Both replies first check that the owner's tab is
 * still chosen. The attack count is kept apart in refresh, because its form depends on the stage
 * of the land's zone.
 */
#include "screens/landwar/WorldMapLandInfomationUI.h"

#include "data/LegionCodes.h"
#include "data/rows/LegionRows.h"
#include "game/goods/Good.h"
#include "game/landwar/LandWarManager.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/landwar/LandWarHelpers.h"
#include "screens/landwar/WorldMapUI.h"

namespace {

using Panel = WorldMapLandInfomationUI;

// Entry 0 belongs to level 1. The length of the table is also the highest level that
// levelOrDefault accepts.
constexpr const char* LevelColors[]{"#0dc64a", "#4c8af1", "#9826e0"};

// Keeps the index into LevelColors in range: with three colours, levels 0 and 4 both become 1.
uint32_t levelOrDefault(uint32_t level) { return level >= 1 && level <= std::size(LevelColors) ? level : 1; }
std::string levelName(uint32_t level) {
    return LTString("LANDWAR_LANDRANK_" + std::to_string(levelOrDefault(level)));
}

}  // namespace

const ScreenLayout Panel::Layout{LayoutName{"world_map_infomation"},
                                 {{"name_text", &Panel::_title},
                                  {"about", &Panel::_tabs},
                                  {"no_leader_text", &Panel::_noOwner},
                                  {"tip_text", &Panel::_tip},
                                  {"match_value", &Panel::_attacks},
                                  {"button1", &Panel::_landTab},
                                  {"button2", &Panel::_ownerTab},
                                  {"about_land", &Panel::_About_Land_scrollbar},
                                  {"about_leader", &Panel::_About_Leader_scrollbar},
                                  {"onAboutButtonClicked", &Panel::onAboutButtonClicked},
                                  {"onCloseClicked", &Panel::onCloseClicked}}};

Panel::WorldMapLandInfomationUI(WorldMapUI& map) : _parent(map) { Layout.build(*this); }

void Panel::onCloseClicked() { _parent.setInfomationViewVisible(false); }

void Panel::resetListData(Ref<LandWarLandInfo> land) {
    _selectLand = std::move(land);
    _title->show(LTString("TW_MAP_LANDINFO_TITLE") + landName(*_selectLand));
    _About_Land_scrollbar->moveToHead();
    _About_Leader_scrollbar->moveToHead();
    showLand();
    const bool owned = ownerOf(*_selectLand) != 0;
    _tabs->setVisible(owned);
    _noOwner->setVisible(!owned);
    // A disabled button marks the chosen tab, here still the one from the previous land. Without
    // an owner the land's tab is opened, so no request goes out for legion 0. Calling the handler
    // even if the tab stays the same requests the new owner's record.
    onAboutButtonClicked(owned && _ownerTab->isDisabled() ? *_ownerTab : *_landTab);
}

void Panel::showLand() {
    const LandWarLandInfo& land = *_selectLand;
    const auto value = [&](const char* name) -> UIText& {
        return *_About_Land_scrollbar->find<UIText>(name);
    };
    if (land.land_xmo && !land.land_xmo->army_name.empty())
        showFitted(value("leader_value"), land.land_xmo->army_name);
    else
        value("leader_value").show(LTString("TW_MAP_DETAILEDINFO_NONE"));
    value("level_value").show(levelName(land.land_db->type_id));
    const auto zone_id = static_cast<uint32_t>(land.land_db->zone_id);
    value("battle_ground_value").show(zoneName(zone_id));
    value("tank_group_value").show(tierList(land.land_db->type_id, "·"));

    // Deals the incomes out to two lines in turn: the first and third go to lines[0], the second
    // and fourth to lines[1]. The gap is empty for the first entry of a line. A line without
    // entries is still set below, which clears the previous land's text.
    LTPieces lines[2];
    for (size_t i = 0; const auto& income : land.land_reward) {
        LTPieces& line = lines[i++ % 2];
        line = joined(
            {line, LT(line.empty() ? "" : "  ", "T20", "ALIGN_RIGHT"),
             Good(*income, Good::HOURS).text({"NUMBER_ICON_LAST", "NUMBER_MODE_SMALL", "ALIGN_RIGHT"})});
    }
    value("today_value1").setText(lines[0]);
    value("today_value2").setText(lines[1]);
}

void Panel::refresh() {
    // The panel can be refreshed before resetListData has given it a land.
    if (!_selectLand) return;
    const auto zone_id = static_cast<uint32_t>(_selectLand->land_db->zone_id);
    const LandWarStageInfo* stage = landWar().getZoneStage(zone_id);
    // A zone without a stage is treated like one outside the knockout: the plain number of attacks
    // is shown, without a limit.
    if (!stage || stage->xmo->stage != LAND_WAR_STAGE_TYPE::KNOCKOUT)
        return _attacks->show(attacksOn(*_selectLand));
    _attacks->show(std::to_string(cappedAttacksOn(*_selectLand)) + "/" +
                   std::to_string(LandTables::getLandWarFinalKnockoutMax()));
}

void Panel::onAboutButtonClicked(UIButton2D& tab) {
    const bool ofOwner = &tab == _ownerTab.get();
    // Has to mark the tab before the request below, because both replies look at the owner's
    // button to see whether they are still wanted.
    selectInGroup(tab);
    _tip->setVisible(false);
    _About_Land_scrollbar->setVisible(!ofOwner);
    _About_Leader_scrollbar->setVisible(false);  // hidden until the reply has filled it
    if (ofOwner)
        LandWarManager::getLandWarArmyDetail(ownerOf(*_selectLand), {this, &Panel::onGetArmySuccess},
                                             {this, &Panel::onGetArmyFailed});
}

// Shows the owner's battle record on lands of the same level as the selected one; zeros if there is none.
void Panel::onGetArmySuccess(const XMO_Land_War_Army_Detail& legion) {
    // The player may have gone back to the land's tab while the request was under way. Filling and
    // showing the owner's area now would put it over the land's.
    if (!_ownerTab->isDisabled()) return;
    const uint32_t level = _selectLand->land_db->type_id;
    // Stands in for a missing record, and must live as long as `record` may point to it.
    const XMO_Army_Land_War_Info nothing;
    const XMO_Army_Land_War_Info* record = &nothing;
    uint64_t lands = 0;
    for (const auto& entry : legion.army_land_war_info) {
        // Sums over every level, whereas `record` is for the selected level alone. With 2, 3 and 1
        // lands on levels 1 to 3 and a land of level 2 selected, land_num_value shows 6 and
        // cut_land_num_value shows 3.
        lands += entry->land_count;
        if (entry->type == level) record = entry.get();
    }
    const auto value = [&](const char* name) -> UIText& {
        return *_About_Leader_scrollbar->find<UIText>(name);
    };
    showFitted(value("leader_value"), _selectLand->land_xmo->army_name);
    value("land_num_value").show(lands);
    value("land_name_text").showIn(LevelColors[levelOrDefault(level) - 1], levelName(level));
    value("point_value").show(record->land_win_point);
    value("win_rate_value").show(LandTables::calculationRate(record->battle_win_num, record->battle_num));
    value("war_num_value").show(record->battle_num);
    value("cut_land_num_value").show(record->land_count);
    _About_Leader_scrollbar->setVisible(true);
}

// A failure that arrives after the player has left the owner's tab leaves the tip hidden.
void Panel::onGetArmyFailed() { _tip->setVisible(_ownerTab->isDisabled()); }
