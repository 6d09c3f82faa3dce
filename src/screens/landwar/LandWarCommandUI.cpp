/*
 * Builds the land war tab once, in the constructor: a line with the stage, then a section for each
 * kind of land, each with a header and one row per land. The rows keep the data they were built
 * with, while StageLine reads the war's state again at each refresh. A click on a row's button
 * requests the leaders for that land and opens a dialog with the reply.
 */
#include "screens/landwar/LandWarCommandUI.h"

#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/WarStageLine.h"
#include "screens/landwar/LandWarMatchMemberUI.h"

namespace {

// Indexed by Kind, so both orders must match. A null tip means that the header has no tip line.
constexpr struct {
    const char *name, *tip, *caption;
} Sections[]{{"LANDWAR_BATTLE_TYPE_1", "EW_HQ_TIPS_TB_1", "EW_HQ_BTN_PLAYER"},
             {"LANDWAR_BATTLE_TYPE_2", "EW_HQ_TIPS_FS_1", "EW_HQ_BTN_CANDIDATE"},
             {"LANDWAR_LEGION_TERRITORY_LT", nullptr, "EW_HQ_BTN_OWNER"}};

// For land levels 1 to 3, at index level - 1.
constexpr const char* LevelColors[] = {"#0dc64a", "#4c8af1", "#9862e0"};
constexpr double TipHeight = 24, NameAboveTip = 15;

const ScreenLayout HeaderLayout{LayoutName{"battle_land_war_command"}.row("stage"), {}};

}  // namespace

class LandWarCommandUI::StageLine : public UIViewContainer2D {
public:
    StageLine() { Layout.build(*this); }
    static const ScreenLayout Layout;

private:
    void refresh() override {
        const auto line = WarStageLine::now();
        // Without stage data the line keeps what it showed before.
        if (!line) return;
        _icon->setFileName(WarStageLine::iconOf(line->stage));
        // A closed zone has no countdown, so one text replaces the name, the label and the time.
        if (line->closed)
            return _text->setText(LT(LTString(WarStageLine::closedKey()), "T22", {"#eae8d6", "ALIGN_LEFT"}));
        _text->setText(joined({LT(LTString(WarStageLine::nameOf(line->stage)) + "   ", "T22", "#eae8d6"),
                               LT(LTString(line->timeKey), "T22", "#fff1c9"),
                               LT(line->time(), "T22", {"#a2d018", "ALIGN_LEFT"})}));
    }

    Ref<UIImage2D> _icon;
    Ref<UIText> _text;
};
const ScreenLayout LandWarCommandUI::StageLine::Layout{
    LayoutName{"battle_land_war_command"}.row("time"),
    {{"stage_icon", &StageLine::_icon}, {"time_text", &StageLine::_text}}};

// One land of a section. The caption, tip and name are set in the constructor and don't change
// afterwards.
class LandWarCommandUI::LandRow : public UIViewContainer2D {
public:
    LandRow(Kind kind, const LandWarBattleInfo& land) : _land(land) {
        Layout.build(*this);
        std::string caption = LTString(Sections[kind].caption);
        // Only knockout lands show how many leader places are taken: 2 of 8 adds "(2/8)" to the
        // caption.
        if (kind == KNOCKOUT)
            caption += "(" + std::to_string(land.leader_number) + "/" + std::to_string(land.leader_max) + ")";
        _caption->setOutline(LTOption::GLOW_BLACK);
        _caption->showIn("#eae8d6", caption);
        // The tip is for a final whose team includes the player, and the name moves up to make
        // room for it.
        if (kind == FINAL && land.in_team) {
            find("tip")->setVisible(true);
            _name->setAlignPointY(NameAboveTip);
        }
        const uint32_t level = LandTables::getLandTypeByLandID(land.land_id);
        // Level 0 would give index -1 and level 4 would pass the end of LevelColors. Such a row
        // keeps its caption but gets no name.
        if (level < 1 || level > std::size(LevelColors)) return;
        _name->setText(joined(
            {LT(LTString("LANDWAR_LANDRANK_" + std::to_string(level)) + "   ", "T20", LevelColors[level - 1]),
             LT(LTString(LandTables::getLandNameById(land.land_id)), "T20", {"#717b81", "ALIGN_LEFT"})}));
    }
    static const ScreenLayout Layout;

private:
    void onStageClicked() {
        // The reply comes later, so the callback is tied to this row and uses the row's own land.
        landWar().getBattleInfoDetail(_land.land_id,
                                      {this, [this](const std::vector<LandWarBattleDetailInfo>& leaders) {
                                           openDialog<LandWarMatchMemberUI>(leaders, _land);
                                       }});
    }

    // A copy, because the list passed to setStageLand() may be a temporary that is gone before the
    // player clicks.
    const LandWarBattleInfo _land;
    Ref<UIText> _name, _caption;
};
const ScreenLayout LandWarCommandUI::LandRow::Layout{LayoutName{"battle_land_war_command"}.row("member"),
                                                     {{"land_name", &LandRow::_name},
                                                      {"member_button/text", &LandRow::_caption},
                                                      {"onStageClicked", &LandRow::onStageClicked}}};

const ScreenLayout LandWarCommandUI::Layout{LayoutName{"battle_land_war_command"},
                                            {{"content_group", &LandWarCommandUI::_list}}};

LandWarCommandUI::LandWarCommandUI() {
    Layout.build(*this);
    // Without a legion there is nothing to list, so the tab shows only a hint.
    if (!Corps::id()) {
        find("tip_text")->setVisible(true);
        return;
    }
    const LandWarManager& war = landWar();
    _list->appendList(make<StageLine>(), 0);
    setStageLand(KNOCKOUT, war.getLandWarKnockoutBattleInfo());
    setStageLand(FINAL, war.getLandWarFinalBattleInfo());
    // The first two sections appear even without lands, but the section for owned lands is left
    // out when empty.
    if (const auto own = war.getLandWarArmyBattleInfo(); !own.empty()) setStageLand(ARMY, own);
}

void LandWarCommandUI::setStageLand(Kind kind, const std::vector<LandWarBattleInfo>& lands) {
    const auto header = HeaderLayout.make();
    header->find<UIText>("name_text")->show(LTString(Sections[kind].name));
    if (const char* tip = Sections[kind].tip) {
        const auto& stages = landWar().stage();
        // The number is 0 as long as there is no stage data.
        header->find<UIText>("tip_text")
            ->show(LTString(tip), {{"num", {stages ? stages->knock_leader_max : 0, "T20", "#b7dc1d"}}});
        // The header grows by the tip's 24 units, so that the first row doesn't cover the tip.
        header->setHeight(header->height() + TipHeight);
    }
    _list->appendList(header, 0);
    for (const LandWarBattleInfo& land : lands) _list->appendList(make<LandRow>(kind, land), 0);
}
