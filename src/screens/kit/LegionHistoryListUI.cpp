/*
 * Shows a legion's battles as rows with two faces, collapsed and expanded, of which one is visible
 * at a time. show() passes showRows() the battles and a function that makes a row; the row's
 * constructor fills both faces, and refresh() later renews only the own legion's name. A tap goes
 * to open(), which switches the faces of all rows. Since rows differ in height, arrange() then
 * stacks them by the height of their visible face.
 */
#include "screens/kit/LegionHistoryListUI.h"

#include <ranges>

#include "data/BattleKind.h"
#include "game/legion/Corps.h"
#include "game/player/Labels.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/kit/ShowRows.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

constexpr size_t MaxRivals = 3, MaxPlayers = 4;  // the layout has no room for more
constexpr double RivalHeight = 41, PlayerHeight = 30, Gap = 3;

// Gives the own legion and its rivals one shape, as their messages name the fields differently. It
// holds references into a message, so it must not outlive that message.
struct Side {
    uint32_t army_id;
    const std::string& name;
    const std::vector<Ref<XMO_Army_Icon>>& badge;
    const std::vector<Ref<XMO_LegionTeamMemberMsg>>& players;
};

// Fills the block of one legion. Returns how many players are listed.
size_t showSide(UIView& block, const Side& side) {
    block.setVisible(true);
    showBadge(*block.find<UILegionIcon>("corps_icon"), side.badge, "30", side.army_id);
    showLegionName(*block.find<UIText>("corps_name"), side.army_id, side.name);
    size_t listed = 0;
    // Listing ends at the first `member_N` that the block lacks, so a block without places for
    // players returns 0.
    for (const auto& player : side.players | std::views::take(MaxPlayers)) {
        const std::string number = std::to_string(listed);
        const auto place = block.find<UIText>("member_" + number);
        if (!place) break;
        showPlayerName(*place, player->role_id, player->role_nickname);
        // Tank pictures are optional, since only the wide layout shows tanks.
        if (const auto photo = block.find<UIImage2D>("tank_icon_" + number))
            showTank(*photo, *block.find<UIText>("tank_name_" + number), player->tank_model, player->role_id);
        ++listed;
    }
    return listed;
}

// Stretches those of the named plates that the face has, then the face itself, so that background
// and row height agree.
void setFaceHeight(UIView& face, double units) {
    for (const char* name : {"default", "pressed", "middle", "left_glow", "right_glow"}) {
        if (const auto plate = face.find<UIImage2D>(name)) plate->setXmlHeight(units);
    }
    face.setHeight(units);
}

}  // namespace

const ScreenLayout LegionHistoryListUI::Layout{
    LayoutName{"legion_history_list_item"},
    {{"normal_mode", &LegionHistoryListUI::_normal},
     {"detailed_mode", &LegionHistoryListUI::_detailed},
     {"onLegionHistoryButtonClicked", &LegionHistoryListUI::onLegionHistoryButtonClicked},
     {"onDetailedClicked", &LegionHistoryListUI::onDetailedClicked}}};

// Must stay below Layout, from which it is constructed: static objects of one source file are
// initialized in the order of their definitions.
const ScreenLayout LegionHistoryListUI::WideLayout{Layout, LayoutName{"history_list"}, {}};

struct LegionHistoryListUI::Form {
    const ScreenLayout& layout;
    // In layout units: the space above the legions in a collapsed and in an expanded row, and the height of a
    // legion's name in an expanded row.
    double collapsedTop, expandedTop, nameHeight;
    const char* plainColor;  // the text colour for losses and draws
};
const LegionHistoryListUI::Form LegionHistoryListUI::Narrow{Layout, 30, 54, 36, "COLOR_GRAY"},
    LegionHistoryListUI::Wide{WideLayout, 42, 47, 48, "COLOR_LIGHTKHAKI"};

void LegionHistoryListUI::show(UIScrollBar2D& list, const History& history, const Form& form) {
    const auto row = [&](const auto& result) {
        return make<LegionHistoryListUI>(list, history, result, form);
    };
    // The list is sorted with the oldest first, so it is walked backwards to put the newest on
    // top. A row's `result` is the message it was made from, which lets a row be matched to its
    // battle.
    showRows(list, history->msg_list | std::views::reverse, std::identity{}, &LegionHistoryListUI::result,
             row, [&list](const auto& rows) { arrange(list, rows); });
}

LegionHistoryListUI::LegionHistoryListUI(UIScrollBar2D& list, const History& history,
                                         Ref<XMO_NewLegionTeamResultMsg> message, const Form& form)
    : result(std::move(message)), _list(list), _history(history), _form(form) {
    form.layout.build(*this);
    // A new row starts collapsed. arrange() relies on exactly one face being visible.
    _detailed->setVisible(false);
    showSides();
    // `result` is the member here; the parameter `message` has already been moved from.
    showOutcome(*_normal, *result);
    showOutcome(*_detailed, *result);
}

void LegionHistoryListUI::refresh() {
    // The path starts with "own/" because the blocks of the rivals contain a `corps_name` too.
    for (const auto& face : {_normal, _detailed})
        showLegionName(*face->find<UIText>("own/corps_name"), _history->army_id, _history->army_name);
}

// Fills the own legion and up to three rivals on both faces, and derives the faces' heights from
// what was listed.
void LegionHistoryListUI::showSides() {
    const Side own{_history->army_id, _history->army_name, _history->new_army_icon, result->member};
    showSide(*_normal->find("own"), own);
    // In the narrow form, four listed players give 36 + 30 * 4 = 156 units.
    const double ownHeight = _form.nameHeight + PlayerHeight * double(showSide(*_detailed->find("own"), own));
    size_t rivals = 0;
    double y = 0;
    for (const auto& army : result->armys | std::views::take(MaxRivals)) {
        const Side rival{army->army_id, army->army_name, army->new_match_army_icon, army->match_member};
        const std::string name = "army_" + std::to_string(rivals++);
        showSide(*_normal->find(name), rival);
        UIView& block = *_detailed->find(name);
        // Expanded blocks are stacked by their real heights. In the narrow form the first rival is
        // at 54; if it lists two players, the next one is at 54 + 36 + 60 = 150.
        block.setY(_form.expandedTop + y);
        y += _form.nameHeight + PlayerHeight * double(showSide(block, rival));
    }
    // Without rivals, one line's height is still kept for the own legion. Two rivals in the narrow
    // form give 30 + 41 * 2 = 112.
    setFaceHeight(*_normal, _form.collapsedTop + RivalHeight * double(std::max<size_t>(rivals, 1)));
    // The own legion and the rivals stand side by side, so the taller column decides.
    setFaceHeight(*_detailed, _form.expandedTop + std::max(y, ownHeight));
}

// Shows the scores, the date and who won on one face. The battle type decides which field counts
// as the score, and the number style is chosen by the same tests so that the two match.
void LegionHistoryListUI::showOutcome(UIView& face, const XMO_NewLegionTeamResultMsg& result) {
    const bool cups = result.battle_type == BATTLE_TYPE::LEGION_VS_LEGION_TYPE;
    const bool land = BattleKind::of(result.battle_type).goal == BattleKind::LAND;
    const auto points = [&](const auto& side) {
        return cups ? side.lvl_cup : land ? side.battle_score : side.score;
    };
    const char* style = cups   ? "number.legion_vs_legion"
                        : land ? "number.purple_battle_point"
                               : "number.score";
    // The right side shows the highest score among all rivals, including those beyond the three
    // listed. With no rivals it stays 0.
    uint32_t best = 0;
    for (const auto& army : result.armys) best = std::max(best, points(*army));
    face.find<UIText>("left_score")
        ->setText(LT(points(result), style, {"NUMBER_ICON_NORMAL", "NUMBER_MODE_SMALL", "ALIGN_RIGHT"}));
    face.find<UIText>("right_score")
        ->setText(LT(best, style, {"NUMBER_ICON_LAST", "NUMBER_MODE_SMALL", "ALIGN_LEFT"}));
    face.find<UIText>("date")->show(Labels::getTimeStringByUint(result.msg_time_stamp));

    const bool draw = result.msg_type == Corps::MSG_TYPE_ELAMT_Equal;
    // For any other message type the scores and date are already filled in, but the words and
    // banners stay as the layout has them.
    if (!draw && result.msg_type != Corps::MSG_TYPE_ELAMT_Win &&
        result.msg_type != Corps::MSG_TYPE_ELAMT_Lose)
        return;
    for (const std::string side : {"left", "right"}) {
        // For a lost battle, "right" gives false == false, so the right side won; "left" gives
        // true == false. In a draw neither side wins.
        const bool won = !draw && (side == "left") == (result.msg_type == Corps::MSG_TYPE_ELAMT_Win);
        // A face marks the winner with a banner or, lacking that, a glow. The text colour below
        // depends on which it is.
        const auto banner = face.find(side + "_banner");
        (banner ? banner : face.find(side + "_glow"))->setVisible(won);
        face.find<UIText>(side)->showIn(!won     ? _form.plainColor
                                        : banner ? "COLOR_BLACK"
                                                 : "COLOR_YELLOW_1",
                                        LTString(draw  ? "HISTORY_DRAW"
                                                 : won ? "HISTORY_WIN"
                                                       : "HISTORY_LOSE"));
    }
}

// Expands `opened` and collapses every other row; null collapses them all.
void LegionHistoryListUI::open(UIScrollBar2D& list, const UIView* opened) {
    const UIViews::List rows = rowsOf(list);
    for (const auto& child : rows) {
        // The list may contain only rows of this class, since a cast to a reference throws on
        // anything else.
        auto& row = dynamic_cast<LegionHistoryListUI&>(*child);
        row._normal->setVisible(&row != opened);
        row._detailed->setVisible(&row == opened);
    }
    // Follows the loop because heights are read from the visible faces. The list's rectangle is
    // renewed last, when the content has its new height.
    arrange(list, rows);
    list.initListRect();
}

void LegionHistoryListUI::arrange(UIScrollBar2D& list, const std::vector<Ref<UIView>>& rows) {
    double y = 0;
    for (const auto& child : rows) {
        auto& row = dynamic_cast<LegionHistoryListUI&>(*child);
        row.setHeight((row._detailed->visible() ? row._detailed : row._normal)->height());
        // Adds the gap before placing the row. If the gap adapts to 3, rows of 112 and 71 are
        // placed at 3 and 118, and the content is 189 high.
        row.setY(y += list.getAdaptY(Gap));
        y += row.height();
    }
    list.content()->setHeight(y);
}
