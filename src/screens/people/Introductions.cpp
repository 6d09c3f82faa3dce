// The dialogs that explain the leagues and the ranks.
#include "data/rows/PlayerRows.h"
#include "game/player/GameTables.h"
#include "game/rankings/TopListManager.h"
#include "net/messages/LegionTeamMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/people/PeopleDialogs.h"

const ScreenLayout PersonalIntroduceUI::Layout{LayoutName{"personal_introduce"},
                                               {{"onCloseButtonClicked", &PersonalIntroduceUI::closeUI}}};

// The layout supplies the whole content, so this dialog has no onBuilt.
PersonalIntroduceUI::PersonalIntroduceUI() { Layout.load(*this); }

// --- The legions' leagues ---

const ScreenLayout LegionVsLegionIntroduceUI::Layout{
    LayoutName{"legion_vs_legion_introduce"},
    {{"onCloseButtonClicked", &LegionVsLegionIntroduceUI::closeUI}}};

LegionVsLegionIntroduceUI::LegionVsLegionIntroduceUI() { Layout.load(*this); }

void LegionVsLegionIntroduceUI::onBuilt() {
    std::vector<uint32_t> groups;
    // Without a season, the list of groups stays empty: the text says 0, and no column is shown.
    if (const auto& season = topLists().legionVsLegionToplist) {
        for (const auto& entry : season->group_list) groups.push_back(entry->group);
    }
    // Puts the columns in the order of their group numbers, whatever order the entries came in.
    std::ranges::sort(groups);
    find<UIText>("tips")->show(LTString("MENU_LEADERBOARD_L_VS_L_TIPS"), {{"number", {groups.size()}}});
    for (size_t i = 0; i < groups.size(); ++i) {
        const auto column = find("group_info_item_" + std::to_string(groups[i]));
        // A group without a column in the layout is skipped, but it still counts in the width, so
        // its place stays free.
        if (!column) continue;
        column->setVisible(true);
        // The division is between integers and comes first: 650 / 3 gives 216, so three groups are
        // placed at 0, 216 and 432 before getAdaptX is applied.
        column->setAlignPointX(getAdaptX(double(GROUP_INFO_WIDTH / groups.size() * i)));
    }
}

// --- The ranks ---

namespace {
const ScreenLayout RankRow{LayoutName{"rank_introduce"}.row("rank_button"), {}};
}

const ScreenLayout RankIntroduceUI::Layout{
    LayoutName{"rank_introduce"},
    {{"content_group", &RankIntroduceUI::_scrollbar},
     {"onCloseButtonClicked", &RankIntroduceUI::closeUI},
     {"onSelectButtonClicked", &RankIntroduceUI::onSelectButtonClicked}}};

RankIntroduceUI::RankIntroduceUI(uint32_t rank_level) : _rank_level(rank_level) { Layout.load(*this); }

void RankIntroduceUI::onBuilt() {
    constexpr double Gap = 3;
    const auto& table = GameTables::ROLE_RANK_MAP();
    const size_t ranks = table.size();
    double widest = 0;
    // Ranks count from 1, but the row names and the table from 0: rank 1 uses "rank_button_0" and
    // table[0].
    for (uint32_t rank = 1; rank <= ranks; ++rank) {
        const auto row = make<UIButton2D>();
        RankRow.build(*row);
        row->setName("rank_button_" + std::to_string(rank - 1));
        if (rank == _rank_level) row->find<UIImage2D>("plate")->setFileName("kit/Row_Own");
        showRank(*row->find<UIImage2D>("rank_flag"), rank);
        UIText& name = *row->find<UIText>("rank_introduction_text");
        name.show(LTString("RANK_FULL_" + std::to_string(rank)));
        // Measured after show, since the width depends on the text.
        widest = std::max(widest, name.textWidth());
        row->find<UIText>("score_needed")
            ->setText(
                LT(table[rank - 1]->require_exploit, "number.score", {"ALIGN_RIGHT", "NUMBER_MODE_SMALL"}));
        _scrollbar->appendList(row, Gap);
    }
    // Moves the flags left of the middle by 20 plus half the widest name. Without scaling, a list
    // 600 wide and a name 101 wide give 300 - (20 + 50) = 230, and the names go to 280.
    const double column = _scrollbar->width() / 2 - getAdaptX(20 + std::trunc(widest / 2));
    // Needs a second pass, because the widest name is known only once all rows are built.
    for (const auto& row : _scrollbar->content()->children()) {
        row->find("rank_flag")->setAlignPointX(column);
        row->find("rank_introduction_text")->setAlignPointX(column + getAdaptX(50));
    }
    scrollToOwnRank(ranks);
}

// Leaves about three ranks visible above the player's.
void RankIntroduceUI::scrollToOwnRank(size_t ranks) {
    const double step = getAdaptY(66), offset = step * (double(_rank_level) - 4);
    // Ranks 1 to 3 give a negative offset, so the list stays at the top.
    if (offset < 0) return;
    // The farthest scroll position, or 0 if all rows fit.
    const double end = std::max(0.0, _scrollbar->content()->height() - _scrollbar->height());
    // With a step of 66, 20 ranks and a height of 500, the limit is 66 * 19 - 500 = 754. Rank 15
    // has the offset 726 and scrolls there, but rank 16 has 792 and goes to the end.
    const double to =
        offset < step * (double(ranks) - 1) - _scrollbar->height() ? std::min(offset, end) : end;
    // The scroller and the content must agree on the position, so both are set. The content moves
    // by the negative amount.
    _scrollbar->scroller().resetPosition(0, to);
    _scrollbar->content()->setY(-to);
}
