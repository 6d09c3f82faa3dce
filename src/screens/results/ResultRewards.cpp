/*
 * Shows what a battle has brought: totals at the top, numbered rows below them, and for some kinds
 * of battle a block of doubled gains or of land war profits. The constructor fills the totals,
 * then the rows, and measures the panel last, since the rows decide its height. _rows counts the
 * rows used so far; setBonusListStr() takes the next one, so the order of the calls is the order
 * on the screen. update() then lets the totals count up.
 */
#include "screens/results/ResultRewards.h"

#include "data/BattleKind.h"
#include "data/rows/BattleRows.h"
#include "game/garage/ItemManager.h"
#include "game/goods/Good.h"
#include "game/matching/BattleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/BattleResults.h"
#include "net/messages/BattleResultMessages.h"
#include "screens/kit/Kit.h"
#include "shell/QXUtility.h"

using enum BATTLE_TYPE;
using std::to_string;

namespace {

constexpr double Counting = .8;                  // seconds that the totals take to count up
constexpr double RowsTop = 168, RowHeight = 42;  // in layout units; the same as in the layout document

struct Gain {
    int64_t number;
    const char* style;
};

// Drops the amounts that are 0 and keeps the order of the rest, so that callers can fill their
// slots without gaps.
std::vector<Gain> withoutZeros(std::vector<Gain> gains) {
    std::erase_if(gains, [](const Gain& gain) { return gain.number == 0; });
    return gains;
}

bool isLandWar(uint32_t type) { return BattleKind::of(type).goal == BattleKind::LAND; }

LTPieces amount(int64_t number, const char* style, const char* align = "ALIGN_RIGHT") {
    return LT(number, style, {align, "NUMBER_MODE_SMALL"});
}
LTPieces amount(const Good& reward) { return reward.text({"ALIGN_RIGHT", "NUMBER_MODE_SMALL"}); }

std::string leagueName(uint32_t group) { return LTString("ARMY_LEAGUE_" + to_string(group)); }

// Names follow the pattern of the layout: number "2" and part "title" find "bonus_2_title". A land
// war passes "1_2" to reach the second amount of the first group.
Ref<UIText> slot(const UIView& block, const std::string& number, const char* part) {
    return block.find<UIText>("bonus_" + number + "_" + part);
}

void setTop(UIView& view, double units) { view.setAlignPointY(view.getAdaptY(units)); }

}  // namespace

const ScreenLayout ResultRewards::Layout{LayoutName{"resultFrame"}.row("spoils"),
                                         {{"battle_info", &ResultRewards::_battleInfo},
                                          {"pick_info", &ResultRewards::_pickInfo},
                                          {"landwar_info", &ResultRewards::_landWarInfo}}};

ResultRewards::ResultRewards(const XMO_GameResult_200& result) {
    Layout.build(*this);
    setBonus(result);
    // A result that has been shown before starts at its end, so update() has nothing to count.
    if (battleResults().gameResultShowed) _counted = Counting;
    showTotals(battleResults().gameResultShowed ? 1 : 0);
    setBonusList(result);
    // The panel ends below its last row.
    constexpr double Margin = 8, GroupHeight = 70;
    // Reads the block's real top, because setDoubleBounsList() may have moved it down. With the
    // top at 168, three rows and one group the height is 168 + 126 + 70 + 8 = 372.
    const double rows = getAntiAdaptY(_battleInfo->y()) + _rows * RowHeight;
    const int groups = !_landWarInfo->visible() ? 0 : _landWarInfo->find("bonus_1_line")->visible() ? 2 : 1;
    find<UIImage2D>("background")->setXmlHeight(rows + groups * GroupHeight + Margin);
}

void ResultRewards::showTotals(double part) {
    for (Total& total : _totals) {
        const int64_t number = std::llround(double(total.number) * part);
        if (std::exchange(total.shown, number) != number)
            total.text->setText(LT(number, total.style, "ALIGN_CENTER"));
    }
}

// The totals count up when the page is shown for the first time.
void ResultRewards::update(double dt) {
    if (_counted < Counting) {
        _counted += dt;
        // The count is fast at first and slow at the end: after .4 of the .8 seconds left is .5
        // and the part shown is 1 - .125 = .875. The clamp makes the last part exactly 1, however
        // long the frame was.
        const double left = 1 - std::clamp(_counted / Counting, 0., 1.);
        showTotals(1 - left * left * left);
    }
    UIViewContainer2D::update(dt);
}

void ResultRewards::setBonus(const XMO_GameResult_200& result) {
    const auto show = [this](const char* name, Gain gain) {
        const auto text = find<UIText>(name);
        if (!gain.number) text->setAlpha(.35);  // makes the won amounts stand out
        _totals.push_back({text.get(), gain.number, gain.style});
    };
    const uint32_t type = result.battle_type;
    show("rank_text", {result.exploit, "number.score"});
    show("gold_text", {result.money, "number.diamond"});
    show("money_text", {result.total_fund, "number.fund"});
    show("energy_text",
         isLandWar(type) ? Gain{result.voucher, "number.voucher"} : Gain{result.energy, "number.fuel"});
    if (result.activity_id) show("point_text", {result.challenge_quest_score, "number.battle_point"});

    const bool collects = BattleKind::of(type).isEveryday;
    bool hasThirdRow = true;
    // The third row holds one thing, and the first match wins: an everyday battle with both a
    // collection and an activity shows the collection, and point_title is not switched on.
    if (isLandWar(type))
        show("flag_text", {result.land_win_point, "number.win_point"});
    else if (type == TANK_SEASON)
        show("flag_text", {result.tank_toplist_flag, "number.tank_season"});
    else if (collects && result.picked_collection)
        show("flag_text", {result.picked_collection, "number.collection"});
    else if (result.activity_id)
        find("point_title")->setVisible(true);
    else
        hasThirdRow = false;

    if (hasThirdRow) return;
    // Without a third row the other two use its space.
    for (const auto& [name, top] :
         {std::pair("score", 62), {"money_text", 62}, {"gold_text", 112}, {"energy_text", 112}})
        setTop(*find(name), top);
}

// Rows of the battle's kind come first. The land war block has to be last, since it is placed
// below the rows counted so far.
void ResultRewards::setBonusList(const XMO_GameResult_200& result) {
    addRowsOfTheKind(result);
    if (result.main_group) addLeagueRow(result);
    // Depends on the VIP time left now, and the row appears even if vip_fund is 0.
    if (vip().leftTime() > 0) setBonusListStr("GAMERESULT_VIP_TITLE", amount(result.vip_fund, "number.fund"));
    if (result.medal_reward_number) {
        setBonusListStr("BATTLE_SETTLEMENT_TMBONUS",
                        amount({result.medal_reward_type, result.medal_reward_model,
                                result.medal_reward_number, Good::HOURS}));
    }
    if (isLandWar(result.battle_type)) setLandWarBouns(result);
}

void ResultRewards::addRowsOfTheKind(const XMO_GameResult_200& result) {
    const auto row = [this](const char* key, int64_t number, const char* style) {
        setBonusListStr(key, amount(number, style));
    };
    // A case that returns has no BATTLE_DROP row; one that breaks goes on to it, as does a type
    // that is not listed.
    switch (BATTLE_TYPE(result.battle_type)) {
        case FREE_FAK_DIAMOND_TYPE:
            return row("FAK_REWARD", result.pick_money, "number.diamond");
        case FREE_FAK_FUND_TYPE:
            return row("FAK_REWARD", result.pick_fund, "number.fund");
        case TANK_SEASON:
            return row("BATTLE_RESULT_KILL_REWARD", result.kill_fund, "number.fund");
        case DOMINATION: {
            const BATTLE_RESULT_TYPE outcome = battles().getWinner(result);
            const auto item = ItemManager::getItemDB(result.domination_item_id);
            // An outcome other than a win or a loss counts as a draw. If the item is not found,
            // its number stands without the item's icon.
            setBonusListStr(outcome == BATTLE_RESULT_TYPE::WIN    ? "DOMINATION_WIN_REWARD"
                            : outcome == BATTLE_RESULT_TYPE::LOST ? "DOMINATION_LOSE_REWARD"
                                                                  : "DOMINATION_DRAW_REWARD",
                            item ? LT(result.domination_item_num, "item",
                                      {std::string(item->normal_icon), "ALIGN_RIGHT", "NUMBER_MODE_SMALL"})
                                 : amount(result.domination_item_num, ""));
            row("DOMINATION_CONTRIBUTE_REWARD", result.domination_score, "number.score");
            return row("BATTLE_RESULT_KILL_REWARD", result.kill_fund, "number.fund");
        }
        case LAND_WAR_3V3V3:
        case LAND_WAR_4V4:
            return;  // shown by setLandWarBouns()
        case LEGION_ENCOUNTER_TYPE:
            if (result.has_new_legion_arena_reward) return setDoubleBounsList(result);
            break;
        case FREE_MULTI_PLAY_TYPE:
        case ROOKIE_TYPE:
        case TEAM_MULTI_PLAY_TYPE:
        case LEGION_VS_LEGION_TYPE:
            break;
    }
    row("BATTLE_DROP", result.fund, "number.fund");
    if (result.battle_type == LEGION_VS_LEGION_TYPE && result.lvl_group_type) {
        // Indexed by the outcome, so the order must stay that of BATTLE_RESULT_TYPE.
        constexpr const char* Outcomes[]{"SKIRMISH_LOSE", "SKIRMISH_WIN", "SKIRMISH_DRAW"};
        const std::string outcome = LTString(Outcomes[num(battles().getWinner(result))]);
        setBonusListStr("LEGION_VS_LEGION", amount(result.lvl_battle_fund, "number.fund"),
                        leagueName(result.lvl_group_type) + "-" + outcome,
                        LTString("GAMERESULT_LEAGUE_" + to_string(result.lvl_group_type)) + "-" + outcome);
    }
}

// A league has no row if the game server lists no reward for it.
void ResultRewards::addLeagueRow(const XMO_GameResult_200& result) {
    const auto league = std::ranges::find_if(result.season_groups, [&](const auto& group) {
        return group->main_group == result.main_group && group->secondary_group == result.secondary_group;
    });
    if (league == result.season_groups.end()) return;
    const auto roman = QXUtility::getNumberToRomanNumber(result.secondary_group);
    // If there is no Roman numeral for the division, the league's name stands alone.
    const std::string division = roman ? " " + *roman : "";
    // An offline result keeps its row, but with a reward of 0.
    setBonusListStr(
        "ARMY_LEAGUE",
        amount({(*league)->reward_type, 0, result.is_offline ? 0 : (*league)->reward_number, Good::HOURS}),
        leagueName(result.main_group) + division,
        LTString("GAMERESULT_LEAGUE_" + to_string(result.main_group)) + division);
}

// `shorter` replaces `detail` if that would overlap the value.
void ResultRewards::setBonusListStr(const char* key, const LTPieces& value, const std::string& detail,
                                    const std::string& shorter) {
    // Draws the line under the row before, now that another follows. The last row thus has none,
    // unless a land war block comes below it.
    if (_rows > 0) _battleInfo->find("bonus_" + to_string(_rows) + "_line")->setVisible(true);
    const std::string number = to_string(++_rows);
    const auto title = slot(*_battleInfo, number, "title");
    title->show(LTString(key));
    const auto amount = slot(*_battleInfo, number, "text");
    amount->setText(value);
    if (detail.empty()) return;
    // Shows `detail` in a text of its own, since lower-case letters would change the font of the title.
    const auto beside = slot(*_battleInfo, number, "detail");
    // Needs the title's text to be set, as the detail begins where that text ends.
    beside->setAlignPointX(title->alignPointX() + title->getAdaptX(title->textWidth()));
    beside->show(detail);
    // The value is aligned to the right, so its text begins at the right edge less its own width.
    // With x = 200, a width of 100 and a text of 40 that is 260; a detail reaching 270 gives way
    // to shorter.
    const double end = amount->x() + amount->width() - amount->getAdaptX(amount->textWidth());
    if (!shorter.empty() && beside->x() + beside->width() > end) beside->show(shorter);
}

// Shows half of each gain beside an X2, so 300 reads as 150 X2, and moves the rows of _battleInfo
// down to make room. Nothing moves if all three gains are 0.
void ResultRewards::setDoubleBounsList(const XMO_GameResult_200& result) {
    constexpr double LineHeight = 32;
    int shown = 0;
    for (const Gain& gain : withoutZeros({{result.pick_fund, "number.fund"},
                                          {result.energy, "number.fuel"},
                                          {result.pick_money, "number.diamond"}})) {
        slot(*_pickInfo, to_string(++shown), "text")
            ->setText(
                joined({LT(LTNumber(gain.number / 2) + " ", "T18", {"COLOR_LIGHTKHAKI", "ALIGN_RIGHT"}),
                        LT("X2", gain.style, {"ALIGN_RIGHT", "number.number_blue", "NUMBER_MODE_SMALL"})}));
    }
    if (!shown) return;
    // One line needs 42 units and each further one 32: three need 106, and the rows then start at
    // 168 + 106 = 274.
    const double height = RowHeight + (shown - 1) * LineHeight;
    _pickInfo->setVisible(true);
    setTop(*_pickInfo->find("bonus_1_line"), height);
    setTop(*_battleInfo, RowsTop + height);
}

void ResultRewards::setLandWarBouns(const XMO_GameResult_200& result) {
    const std::pair<const char*, std::vector<Gain>> groups[]{
        {"TW_COUNT_TEAMPERFORM", withoutZeros({{result.voucher_from_team_performance, "number.voucher"},
                                               {result.diamond_from_team_performance, "number.diamond"},
                                               {result.fund_from_team_performance, "number.fund"}})},
        {"TW_COUNT_LEGIONPROFIT", withoutZeros({{result.land_win_point, "number.win_point"},
                                                {result.army_military_glory, "number.military_glory"}})}};
    constexpr const char* Places[]{"ALIGN_CENTER", "ALIGN_LEFT", "ALIGN_RIGHT"};
    int shown = 0;
    for (const auto& [key, gains] : groups) {
        // An empty group takes no number, so the second one moves into the first slot if it stands
        // alone.
        if (gains.empty()) continue;
        const std::string group = to_string(++shown);
        slot(*_landWarInfo, group, "title")->show(LTString(key));
        // One amount stands in the centre, two stand left and right by starting at Places[1], and
        // three use centre, left, right.
        for (size_t i = 0; i < gains.size(); ++i)
            slot(*_landWarInfo, group + "_" + to_string(i + 1), "text")
                ->setText(amount(gains[i].number, gains[i].style, Places[gains.size() == 2 ? i + 1 : i]));
    }
    if (!shown) return;
    _landWarInfo->setVisible(true);
    // The constructor also reads this line to tell two groups from one.
    _landWarInfo->find("bonus_1_line")->setVisible(shown == 2);
    // The block follows the last row, so that row needs its line after all. With one row the block
    // starts at 168 + 42 = 210.
    if (_rows > 0) _battleInfo->find("bonus_" + to_string(_rows) + "_line")->setVisible(true);
    setTop(*_landWarInfo, RowsTop + _rows * RowHeight);
}
