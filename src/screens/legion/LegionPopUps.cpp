/*
 * Fills two pop-ups, one with the levels of a legion medal and one that shows only its layout. For
 * the medal levels, the constructor stores the medal type, and `onBuilt` uses it to choose
 * headings, picture and description. It then fetches the levels and turns each into a row of the
 * list.
 */
#include "screens/legion/LegionPopUps.h"

#include "data/rows/LegionRows.h"
#include "game/goods/Good.h"
#include "game/landwar/LandTables.h"
#include "game/legion/LegionMedalManager.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/MedalBar.h"

namespace {

const char* medalPicture(uint32_t type) {
    return type == LEGION_MEDAL_TYPE::VICTORY ? "legion/land/Medal_Victory" : "legion/land/Medal_Land";
}

// The row is a piece of the pop-up's own layout file, so a change there affects both.
const ScreenLayout LevelRow{LayoutName{"legion_victory_and_territory"}.row("pieceItem"), {}};

// Names count from 1, so index 0 becomes "barGroup1", and rows with an odd index show the extra
// view "legion_medal_t2". An empty `level` gives a bare row, which serves as filler.
Ref<UIView> rowOf(size_t index, const Row<DB_LEGION_MEDAL>& level) {
    const auto row = LevelRow.make("barGroup" + std::to_string(index + 1));
    row->find("legion_medal_t2")->setVisible(index % 2 != 0);
    if (!level) return row;

    const auto plain = [](const LTInput& text) { return LT(text, "T22", {"#c5c6b8", "ALIGN_CENTER"}); };
    const std::string number = std::to_string(level->medal_level_reward_number);
    LTPieces target = plain(LTNumber(level->medal_level_target)), bonus = plain(number + " ");
    // Victory medals mark the target with the win point icon and pay in goods: a reward number of
    // 20 reads "+20% " with the show-rate flag and "+20 " without it, followed by the icon of the
    // good. Other medals show just the number.
    if (level->medal_type == LEGION_MEDAL_TYPE::VICTORY) {
        target = joined({target, winPointIcon()});
        bonus = joined({plain("+" + number + (level->medal_level_reward_show_rate ? "% " : " ")),
                        Good(level->medal_level_reward_type, level->medal_level_reward_model,
                             level->medal_level_reward_number, Good::HOURS)
                            .icon({"ALIGN_CENTER", "NUMBER_MODE_SMALL"})});
    }
    row->find<UIImage2D>("medal")->setFileName(medalPicture(level->medal_type));
    row->find<UIText>("leve_text")->setText(plain(level->medal_level));
    row->find<UIText>("integral_text")->setText(target);
    row->find<UIText>("append_text")->setText(bonus);
    return row;
}

}  // namespace

const ScreenLayout LegionVictoryAndTerritory::Layout{
    LayoutName{"legion_victory_and_territory"}, {{"onClickBtnClose", &LegionVictoryAndTerritory::closeUI}}};

// `type` must be set before the layout is loaded, since `onBuilt` reads it.
LegionVictoryAndTerritory::LegionVictoryAndTerritory(uint32_t type) : type(type) { Layout.load(*this); }

void LegionVictoryAndTerritory::onBuilt() {
    static constexpr struct {
        const char *label, *territory, *victory;
    } Heads[]{{"title_text", "EW_LEGION_LANDMEDAL_TITLE", "EW_LEGION_VPMEDAL_TITLE"},
              {"leve_text", "EW_LEGION_LANDMEDAL_LEVEL", "EW_LEGION_VPMEDAL_LEVEL"},
              {"integral_text", "EW_LEGION_LANDMEDAL_SCORE", "EW_LEGION_VPMEDAL_QUEST"},
              {"append_text", "EW_LEGION_LANDMEDAL_ICON", "EW_LEGION_VPMEDAL_BONUS"}};
    for (const auto& head : Heads)
        find<UIText>(head.label)
            ->show(LTString(type == LEGION_MEDAL_TYPE::VICTORY ? head.victory : head.territory));
    find<UIImage2D>("medal")->setFileName(medalPicture(type));
    find<UIText>("describe_text")->show(description());

    constexpr size_t LeastRows = 5;
    auto levels = LegionMedalManager::getLegionMedal(type);
    // Pads the local copy with empty entries: 3 levels give 5 rows, while 7 levels stay 7.
    levels.resize(std::max(levels.size(), LeastRows));
    const auto list = find<UIScrollBar2D>("bg_sprite");
    for (size_t i = 0; i < levels.size(); ++i) list->appendList(rowOf(i, levels[i]), 0);
}

std::string LegionVictoryAndTerritory::description() const {
    if (type == LEGION_MEDAL_TYPE::VICTORY) {
        // A missing medal entry shows a limit of 0 instead of failing.
        const auto medal = LegionMedalManager::getLegionMedalType(type);
        return replaceFirst(LTString("EW_LEGION_VPMEDAL_TIPS"), "#{number}",
                            std::to_string(medal ? medal->reward_day_limit : 0));
    }
    std::string text = LTString("EW_LEGION_LANDMEDAL_TIPS");
    // The text holds one placeholder per land level, "#{num1}" to "#{num3}", each replaced by the
    // medal score of that land type, or by 0 if the table lacks it.
    for (const uint32_t level : {1, 2, 3}) {
        const auto land = LandTables::getLandType(level);
        text = replaceFirst(text, "#{num" + std::to_string(level) + "}",
                            std::to_string(land ? land->medal_score : 0));
    }
    return text;
}

const ScreenLayout LegionAuctionUI::Layout{LayoutName{"legion_auction"},
                                           {{"onClickBtnClose", &LegionAuctionUI::closeUI}}};

LegionAuctionUI::LegionAuctionUI() { Layout.load(*this); }
