/*
 * Shows the rewards for each range of places in the land war rankings, for players or for legions.
 * LandWarRankDetailUI holds the land level, the tabs and the list; a change of either goes through
 * showList, which clears the list and calls the subclass's showRewards to fill it again. rangesOf
 * turns the flat reward entries of a level into groups, and appendPrize turns a group's amounts
 * into a row. Players also have a view of point targets, and legions have a grid of cells for the
 * total ranking.
 */
#include "screens/landwar/LandWarRankDetailUI.h"

#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "data/rows/LookRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/player/Labels.h"
#include "game/player/RoleManager.h"
#include "game/rankings/CupManager.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionMessages.h"
#include "screens/kit/BoardRow.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/kit/Reward.h"
#include "screens/kit/SelectTab.h"
#include "screens/landwar/LandLevelSwitch.h"

namespace {

using std::to_string;
using Content = XMO_Land_War_Legion_Toplist_Total_Reward_Content_Ceil;

constexpr uint32_t Total = num(LAND_WAR_TOPLIST_TYPE::TOTAL);

const ScreenLayout RangeRow{LayoutName{"land_war_rank_detail"}.row("range"), {}};
const ScreenLayout PrizeRow{LayoutName{"land_war_rank_detail"}.row("prize"), {}};
const ScreenLayout Cell{LayoutName{"land_war_rank_detail"}.row("reward"), {}};

// Serves both as the key for grouping and as the label that the player sees: 4 and 10 give "4-10".
template <class Range>
std::string keyOf(const Range& range) {
    return to_string(range.start) + "-" + to_string(range.end);
}

// Returns the entries of one land level, grouped by their range of places, the best places first.
template <class Entry>
std::vector<std::vector<Ref<Entry>>> rangesOf(std::vector<Ref<Entry>> entries, uint32_t type) {
    std::ranges::stable_sort(entries, {}, &Entry::start);
    std::vector<std::vector<Ref<Entry>>> ranges;
    for (const auto& entry : entries) {
        if (entry->land_type != type) continue;
        // A group is recognised by its first entry, which exists because a new group gets its
        // entry at once. Entries 4-10, 1-1 and 1-1 give two groups, first 1-1 with two entries,
        // then 4-10. Ranges that differ just in their end stay apart.
        const auto range =
            std::ranges::find(ranges, keyOf(*entry), [](const auto& all) { return keyOf(*all[0]); });
        (range == ranges.end() ? ranges.emplace_back() : *range).push_back(entry);
    }
    return ranges;
}

Ref<UIViewContainer2D> rangeRow(const ScreenLayout& layout, const std::string& places) {
    const auto row = layout.make();
    row->find<UIText>("rank_stage")->show(places);
    return row;
}

// Adds a row with the prizes for `places`. The last amount is shown in "reward1", at the row's right end.
void appendPrize(UIScrollBar2D& list, const std::string& places, const std::vector<LTPieces>& amounts) {
    const auto row = rangeRow(PrizeRow, places);
    // The new row is not in the list yet, so the first one gets step 1. This counts on showList
    // having cleared the list before.
    const std::string step = to_string(list.content()->children().size() + 1);
    showPodium(*row, step);
    if (const auto cup = row->find("cup_" + step)) cup->setVisible(true);
    for (size_t i = 0; i < amounts.size(); ++i) {
        // Fills the slots towards the right end: with two amounts, the first goes to reward2 and
        // the second to reward1. The layout needs a slot for each amount, because the result of
        // find is not checked.
        const std::string name = "reward" + to_string(amounts.size() - i);
        row->find(name)->setVisible(true);
        row->find<UIText>(name + "_text")->setText(amounts[i]);
    }
    list.appendList(row);
}

void showDiscount(UIView& cell, const Content& content, const char* key) {
    cell.find("sale")->setVisible(true);
    cell.find<UIText>("sale_text")->show(GarageManager::getDiscountString(content.reward_num, key));
}

void showPattern(UIView& cell, const Content& content, const char* discountKey) {
    // Two lookups lead to the pattern: reward_model selects the option, and the option names the
    // model. The option also holds the useful life, and the model the bonuses. If either is
    // missing, the cell is left as it came from the layout, without a discount.
    const auto option = ComposedPatternManager::getDB_COMPOSED_PATTERN_DATA(content.reward_model);
    const auto pattern =
        option ? ComposedPatternManager::getDB_COMPOSED_PATTERN_MODEL(option->model_id) : nullptr;
    if (!pattern) return;
    cell.find<UIImage2D>("pattern")->setFileName("/ui/icon/composed_pattern/Composed_Pattern_" +
                                                 to_string(pattern->model_id));
    cell.find<UIText>("name_text")
        ->setText(joined({LT(Labels::allBonuses(Labels::bonuses(*pattern)), "T18", "COLOR_LIGHTKHAKI"),
                          LT("  (" + Labels::getComposedPatternUsefulLife(option->useful_life) + ")", "T18",
                             {"COLOR_LIGHTBLUE", "FONT_EN", "ALIGN_CENTER"})}));
    showDiscount(cell, content, discountKey);
}

Ref<UIView> cellOf(const Content& content) {
    const auto cell = Cell.make();
    UIText& name = *cell->find<UIText>("name_text");
    switch (REWARD_TYPE(content.reward_type)) {
        case REWARD_TYPE::LAND_WAR_CUP:
            name.show(LTString("LEGION_RANKING_TOTAL_CUP"));
            // Loads the picture only if the name has the expected beginning. Otherwise the cell
            // shows the title alone.
            if (const std::string cup = CupManager::getCupImageName(
                    num(CUP_TYPE::LAND_WAR), content.reward_model, CupManager::NORMAL_SIZE);
                cup.starts_with("LandWarCup"))
                cell->find<UIImage2D>("cup")->loadImage("LandWarCup", "assets/ui2d/icon/" + cup);
            break;
        case REWARD_TYPE::COMPOSE_PATTERN_ALL_SALE:
            showPattern(*cell, content, "SALES_SALE");
            break;
        case REWARD_TYPE::COMPOSE_PATTERN_DIAMOND_SALE:
            showPattern(*cell, content, "OPERATION_AFTERGLOW_DISCOUNT1");
            break;
        case REWARD_TYPE::COMPOSE_PATTERN_PICEC_SALE:
            showPattern(*cell, content, "OPERATION_AFTERGLOW_DISCOUNT2");
            break;
        case REWARD_TYPE::TANK_SALE:
            if (showTank(*cell->find<UIImage2D>("tank"), name, content.reward_model))
                showDiscount(*cell, content, "SALES_SALE");
            break;
        // A type without a case still returns a cell, which takes up its place in the grid.
        default:
            break;
    }
    return cell;
}

// The sum over the three land levels, whatever level is on show. The first operand is widened,
// which makes the whole sum 64-bit. A player who is not found among the members has 0.
int64_t ownWinPoints() {
    const auto member = corps().member(RoleManager::currentRoleID());
    return member ? int64_t{member->primary_land_win_point} + member->middle_land_win_point +
                        member->high_land_win_point
                  : 0;
}

}  // namespace

const ScreenLayout LandWarRankDetailUI::Layout{
    LayoutName{"land_war_rank_detail"},
    {{"persion", &LandWarRankDetailUI::_tabs},
     {"switch", &LandWarRankDetailUI::_switch},
     {"list", &LandWarRankDetailUI::_list},
     {"tip_text", &LandWarRankDetailUI::_tip},
     {"closeUI", &LandWarRankDetailUI::closeUI},
     {"onSwitchButtonClicked", &LandWarRankDetailUI::onSwitchButtonClicked},
     {"onPersionButtonClicked", &LandWarRankDetailUI::onPersionButtonClicked}}};

LandWarRankDetailUI::LandWarRankDetailUI(uint32_t type, bool ofLegions)
    : _topListType(type), _ofLegions(ofLegions) {
    Layout.load(*this);
}

void LandWarRankDetailUI::onBuilt() {
    _tabs->setVisible(!_ofLegions);
    showList();
}

void LandWarRankDetailUI::showList() {
    selectTab(*_tabs, _showsTargets ? "legionButotn" : "persionButotn");
    setLandName(*_switch, _topListType, _ofLegions);
    // Must come before showRewards, which appends rows and numbers them by the rows already there.
    _list->clearList();
    showRewards();
}

void LandWarRankDetailUI::onSwitchButtonClicked(UIButton2D& arrow) {
    _topListType = adjacentType(_topListType, arrow);
    showList();
}

void LandWarRankDetailUI::onPersionButtonClicked(UIButton2D& tab) {
    // The spelling must agree with the names in showList. Any tab other than this one shows the
    // targets.
    _showsTargets = tab.name() != "persionButotn";
    showList();
}

// --- For players ---

LandWarRankDetailPersonUI::LandWarRankDetailPersonUI(
    uint32_t type, std::vector<Ref<XMO_Land_War_Toplist_Season_Reward>> rewards,
    std::vector<Ref<XMO_Land_War_Person_Reward>> targets)
    : LandWarRankDetailUI(type, false), _rewards(std::move(rewards)), _targets(std::move(targets)) {
    // Sorted once here. initRankingView filters by level without changing the order, so its steps
    // rise.
    std::ranges::stable_sort(_targets, {}, &XMO_Land_War_Person_Reward::target);
}

void LandWarRankDetailPersonUI::showRewards() {
    constexpr size_t Slots = 3;
    _tip->show(LTString("TW_RANKING_PLAYER_POP_TIPS"));
    find("upLevel")->setVisible(_showsTargets);
    _list->setVisible(!_showsTargets);
    if (_showsTargets) return initRankingView();
    for (auto& range : rangesOf(_rewards, _topListType)) {
        // Sorting must precede the cut to three, so that the entries with the lowest serials are
        // the ones kept. appendPrize then shows them from left to right in this order.
        std::ranges::stable_sort(range, {}, &XMO_Land_War_Toplist_Season_Reward::client_show_serial);
        range.resize(std::min(range.size(), Slots));
        std::vector<LTPieces> amounts;
        for (const auto& entry : range) {
            const Good reward(*entry, Good::MINUTES);
            amounts.push_back(reward.numberStyle().empty()
                                  ? LT(reward.name(), "T20", {"COLOR_LIGHTKHAKI", "ALIGN_RIGHT"})
                                  : reward.text({"NUMBER_ICON_LAST", "ALIGN_RIGHT"}));
        }
        appendPrize(*_list, keyOf(*range.front()), amounts);
    }
}

void LandWarRankDetailPersonUI::initRankingView() {
    constexpr size_t Steps = 8;
    std::vector<uint32_t> targets;
    for (const auto& reward : _targets) {
        if (reward->land_type == _topListType) targets.push_back(reward->target);
    }
    // A level without targets shows all eight steps with 0. With five targets, steps 1 to 5 are
    // shown and 6 to 8 hidden. Targets after the eighth are left out.
    if (targets.empty()) targets.resize(Steps);
    for (size_t i = 0; i < Steps; ++i) {
        const auto step = find("step" + to_string(i + 1));
        step->setVisible(i < targets.size());
        if (i < targets.size()) step->find<UIText>("text")->show(LTNumber(targets[i]));
    }
}

// --- For legions ---

LandWarRankDetailLegionUI::LandWarRankDetailLegionUI(
    uint32_t type, std::vector<Ref<XMO_Land_War_Toplist_Legion_Reward>> rewards,
    const std::vector<Ref<XMO_Land_War_Legion_Toplist_Total_Reward>>& total)
    : LandWarRankDetailUI(type, true),
      _rewards(std::move(rewards)),
      _total(total.empty() ? nullptr : total.front()) {}

void LandWarRankDetailLegionUI::showRewards() {
    find("list_title")->setVisible(_topListType != Total);
    find("total_title")->setVisible(_topListType == Total);
    if (_topListType == Total) return showTotal();
    _tip->show(LTString("TW_RANKING_LEGION_POP_TIPS"));
    for (const auto& range : rangesOf(_rewards, _topListType)) {
        // The rate is divided by 100, so 150 gives 1.5. Entries in a group after the first are not
        // used.
        const std::string rate = "X" + numberText(range.front()->reward_rate / 100.0);
        appendPrize(*_list, keyOf(*range.front()),
                    {LT(rate, "number.voucher", {"NUMBER_ICON_LAST", "ALIGN_RIGHT"})});
    }
}

void LandWarRankDetailLegionUI::showTotal() {
    constexpr size_t Columns = 3;
    // The stage may be null, and then both requirements read 0.
    const auto& stage = landWar().stage();
    _tip->show(LTString("EW_RANKING_TOTAL_TIPS"),
               {{"num", {stage ? stage->total_land_army_win_point_request : 0, "T20"}}});
    find<UIText>("total_title/tip")
        ->show(LTString("EW_RANKING_TOTAL_VP_TIPS"),
               {{"num", {stage ? stage->total_land_role_win_point_request : 0}}});
    find<UIText>("total_title/point")
        ->setText(joined({LT(LTString("EW_RANKING_TOTAL_YOURVP"), "T20", "COLOR_LIGHTKHAKI"),
                          LT(ownWinPoints(), "number.win_point", {"NUMBER_ICON_LAST", "ALIGN_LEFT"})}));
    // The constructor leaves _total null if it received no rewards. The texts above are shown all
    // the same.
    if (!_total) return;

    // Sorts the contents inside the shared reward object. Each range below then picks its own by
    // reward_id, in this order.
    std::ranges::stable_sort(_total->total_season_reward_contents, {}, &Content::client_show_serial);
    for (const auto& range : _total->total_season_reward_serials) {
        const auto row = rangeRow(
            RangeRow, keyOf(*range) + (range->ext_desc.empty() ? "" : "  " + LTString(range->ext_desc)));
        size_t count = 0;
        for (const auto& content : _total->total_season_reward_contents) {
            if (content->reward_id != range->reward_id) continue;
            const auto cell = cellOf(*content);
            // Three columns, 280 apart, with rows 178 apart. The fifth cell has count 4, so column
            // 1 and row 1, at 36 + 280 = 316 and 52 + 178 = 230. count starts again for each range
            // and skips the contents of others.
            cell->setAlignPointPosition({36 + count % Columns * 280, 52 + count / Columns * 178});
            row->addChild(cell);
            ++count;
        }
        _list->appendList(row, 15);
    }
}
