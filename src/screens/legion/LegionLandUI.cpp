/*
 * Fills the legion's land tab: win points by type of land, season funds, the list of lands, medal
 * scores and the automatic auction switch. With a legion, onBuilt() first requests the record, and
 * fill() runs after success and failure alike; without one, fill() runs at once and shows only the
 * placeholder. The show methods each fill their own part of the layout from the legion's record or
 * from Corps, and need the list that fill() has initialised only where rows are appended. The
 * switch is the one control that changes the legion itself.
 */
#include "screens/legion/LegionLandUI.h"

#include "data/rows/LegionRows.h"
#include "game/goods/Good.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionRequests.h"
#include "game/player/LobbyMemory.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LandWarMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/MedalBar.h"
#include "screens/legion/LegionPageHelpers.h"
#include "screens/legion/LegionPopUps.h"

namespace {

using enum LEGION_MEDAL_TYPE;

LTPieces strong(const LTInput& text, const char* style = "T24") {
    return LT(text, style, {"#eae8d6", "ALIGN_LEFT"});
}

// The last piece of a text determines its alignment, so an empty piece with `align` follows the icon.
LTPieces withWinPoint(LTPieces text, const char* align) {
    return joined({std::move(text), winPointIcon(), LT("", "T20", align)});
}

// The row is a part of the tab's own layout, and rowOf() makes a fresh copy of it for each land.
const ScreenLayout LandRow{LayoutName{"legion_land"}.row("landList"), {}};

Ref<UIView> rowOf(const LandWarLandInfo& land, uint32_t days, bool isLast) {
    const auto row = LandRow.make();
    const DB_LAND_INFO& info = *land.land_db;
    row->find<UIText>("text_land")->show(LTString("LAND_NAME_" + info.land_name));
    row->find<UIText>("text_type")->show(LTString("LANDWAR_LANDRANK_" + std::to_string(info.type_id)));
    // If the zone is unknown, the text keeps what the layout gives it.
    if (const auto zone = LandTables::getZoneDBByZoneID(static_cast<uint32_t>(info.zone_id)))
        row->find<UIText>("text_battle")->show(LTString("ZONE_NAME_" + zone->zone_name));
    row->find<UIText>("text_days")->show(days);
    // The line separates a row from the next one, so the last row has none.
    row->find("line")->setVisible(!isLast);

    LTPieces lines[2];
    for (size_t i = 0; i < land.land_reward.size(); ++i) {
        const auto& income = land.land_reward[i];
        // Deals the incomes out to two lines in turn: of four, the first and third go to the first
        // line, the second and fourth to the second. Each is appended to what its line already
        // holds, after a gap.
        lines[i % 2] =
            joined({lines[i % 2], LT("  ", "T18"), Good(*income, Good::HOURS).text("ALIGN_RIGHT")});
    }
    row->find<UIText>("text_everyday_1")->setText(lines[0]);
    row->find<UIText>("text_everyday_2")->setText(lines[1]);
    return row;
}

}  // namespace

const ScreenLayout LegionLandUI::Layout{
    LayoutName{"legion_land"},
    {{"content_group", &LegionLandUI::_scrollbar},
     {"onGotoLandWarClicked", [] { lobby().enterLandWarUI(); }},
     {"onAutoAuctionClicked", &LegionLandUI::onAutoAuctionClicked},
     {"onAuctionClicked", [] { openDialog<LegionAuctionUI>(); }},
     {"onVictoryClicked", [] { openDialog<LegionVictoryAndTerritory>(num(VICTORY)); }},
     {"onTerritoryClicked", [] { openDialog<LegionVictoryAndTerritory>(num(TERRITORY)); }}}};

LegionLandUI::LegionLandUI() { Layout.load(*this); }

// If the request fails, the tab shows the last known record.
void LegionLandUI::onBuilt() {
    // Without a legion there is no record to ask for.
    if (Corps::id() == 0) return fill();
    GameDataManager::requestData<ops::MY_ARMY_TYPE>(
        {.army_id = Corps::id(), .is_season = lobbyMemory().is_season}, {this, &LegionLandUI::fill},
        {this, &LegionLandUI::fill});
}

void LegionLandUI::fill() {
    const auto legion = corps().info;
    find("Null_Bg")->setVisible(Corps::id() == 0);
    // Gives the placeholder its picture only when it is actually visible.
    if (Corps::id() == 0) find<UIImage2D>("poster")->setFileName("matching/Domination");
    // A legion may exist while its record is still lacking, for example after a failed request.
    // The page then shows neither the placeholder nor the list.
    if (!legion) return;
    // The list must be initialised before showLands() appends rows to it.
    _scrollbar->init(LegionPageWidth, legionPageHeight());
    _scrollbar->setVisible(true);
    showSummary(*legion);
    showFunds(*legion);
    showLands(*legion);
    showMedals();
    showAutoAuction();
}

void LegionLandUI::showSummary(const ArmyInfo& legion) {
    uint64_t total = 0;
    for (const auto& level : legion.land_war_infos) {
        // Added before the block is looked up, so a type of land without a block in the layout
        // still counts. Types with 100 and 250 points give 350 even if only the first has a block.
        total += level->land_win_point;
        const auto block = find("landwininfo/land" + std::to_string(level->type));
        if (!block) continue;
        block->find<UIText>("score_text")
            ->setText(withWinPoint(strong(LTNumber(level->land_win_point), "T28"), "ALIGN_LEFT"));
        block->find<UIText>("win_rate")
            ->show(LandTables::calculationRate(level->battle_win_num, level->battle_num));
        block->find<UIText>("war_num")->show(level->battle_num);
        block->find<UIText>("land_num")->show(level->land_count);
    }
    find<UIText>("sum_text")
        ->setText(withWinPoint(strong(LTString("EW_LEGION_TOTAL") + LTNumber(total)), "ALIGN_RIGHT"));
}

void LegionLandUI::showFunds(const ArmyInfo& legion) {
    const UIView& funds = *find("land_legion_funds");
    funds.find<UIText>("title")->setText(
        joined({strong(LTString("LANDWAR_LEGION_TERRITORY_VAULT")),
                LT(LTString("LANDWAR_LEGION_TERRITORY_TIPS"), "T20", {"#a4a3a0", "ALIGN_LEFT"})}));
    // The translated text contains the marker "#{num}", whose first occurrence gives way to the
    // season's name.
    const std::string season = replaceFirst(LTString("TW_LEGION_SEASON"), "#{num}", landWar().seasonName());
    funds.find<UIText>("season_desc")
        ->setText(joined({LT(literal(season), "T22", {"#b7dc1d", "ALIGN_LEFT"}),
                          LT(LTString("LANDWAR_LEGION_TERRITORY_LF"), "T22", {"#a4a39c", "ALIGN_LEFT"})}));
    const LTOptions iconLast{"NUMBER_ICON_LAST", "ALIGN_RIGHT"};
    funds.find<UIText>("season_num")->setText(LT(legion.military_glory, "number.military_glory", iconLast));
    funds.find<UIText>("lf_num")->setText(
        LT(legion.activity_military_glory, "number.active_military_glory", iconLast));
}

void LegionLandUI::showLands(const ArmyInfo& legion) {
    // Leaves out lands that exist only in other editions, since they have no record here.
    const LandWarManager& war = landWar();
    // A copy, because the filter below must not remove anything from the legion's own record.
    auto lands = legion.army_lands;
    std::erase_if(lands, [&](const auto& land) { return !war.getLandInfoByID(land->land_id); });
    // Judged after filtering, so a legion whose lands were all left out gets the description
    // instead of a heading above an empty list.
    find("lt_desc")->setVisible(lands.empty());
    find("titlelayer")->setVisible(!lands.empty());
    for (size_t i = 0; i < lands.size(); ++i) {
        // The filter guarantees that this lookup finds a record, so the result can be
        // dereferenced. The last row is determined by the filtered count as well.
        const auto row =
            rowOf(*war.getLandInfoByID(lands[i]->land_id), lands[i]->occupy_day, i + 1 == lands.size());
        // Row names count from 1, so the first land is "item1".
        row->setName("item" + std::to_string(i + 1));
        _scrollbar->appendList(row, 0);
    }
}

void LegionLandUI::showMedals() {
    static constexpr struct {
        LEGION_MEDAL_TYPE type;
        // `block` is the view for the present score and `lastSeason` the path of the view for the
        // previous one. The other two are keys of translated texts.
        const char *block, *title, *lastSeason, *lastSeasonsWord;
    } Medals[]{{VICTORY, "victory_dot", "EW_LEGION_VP_MAXSCORE", "season/victory", "EW_LEGION_VP"},
               {TERRITORY, "territory_score", "EW_LEGION_T_MAXSCORE", "season/territory", "EW_LEGION_TP"}};
    for (const auto& medal : Medals) {
        UIView& block = *find(medal.block);
        block.find<UIText>("title")->setText(
            joined({strong(LTString(medal.title)),
                    LT(LTNumber(medalPoints(medal.type)), "T24", {"#1be7e5", "ALIGN_LEFT"})}));
        showMedalBar(block, medal.type);

        // Null if there is no medal of this type from last season. The score is then shown as 0,
        // and the medal's picture is left as the layout has it.
        const auto last = Corps::getLastLegionMedals(num(medal.type));
        UIView& past = *find(medal.lastSeason);
        const LTPieces words = strong(LTString(medal.lastSeasonsWord) + LTString("COLON") +
                                      LTNumber(last ? last->medal_target : 0));
        // Only victory is counted in win points, so territory goes without their icon.
        past.find<UIText>("value")->setText(medal.type == VICTORY ? withWinPoint(words, "ALIGN_LEFT")
                                                                  : words);
        if (last) showMedal(past, last->medal_level);
    }
}

// Reads the record anew instead of taking a value, so it serves both for the first display and as
// the callback after a change.
void LegionLandUI::showAutoAuction() {
    const auto& legion = corps().info;
    find("btn_autoAuction/icon")->setVisible(legion && legion->auto_auction);
}

void LegionLandUI::onAutoAuctionClicked() {
    // Only the founder and auctioneers may switch it; others get the message and no request is
    // sent.
    if (!Corps::isLegionFounder() && !Corps::isLegionAuctioneer())
        return alert("SERVER_ERROR_ARMY_LOW_ACCESS");
    // Asks for the opposite of the recorded setting. The icon isn't touched at the tap but redrawn
    // by the callback, so it follows the record and not the wish.
    Corps::setAutoAuction(!corps().info->auto_auction, {this, &LegionLandUI::showAutoAuction});
}
