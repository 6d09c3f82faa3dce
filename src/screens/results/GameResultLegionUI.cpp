/*
 * Builds one half of the result of a legion battle: emblem, name and points at the top, and below
 * them a row for each member. The constructor does all the work: it builds the layout, fills the
 * head, sorts a copy of the members, and stacks rows made by rowOf(). The side decides the names
 * of the views, their positions and the row backgrounds.
 */
#include "screens/results/GameResultLegionUI.h"

#include "game/player/RoleManager.h"
#include "game/rankings/HOFManager.h"
#include "net/messages/BattleResultMessages.h"
#include "screens/kit/Kit.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/native/UILegionIcon.h"

namespace {

using Fighter = XMO_Land_Final_Battle_Element_Role_Info;

constexpr double RowsTop = 205, RowPitch = 57;

// Orders by score, then by kills, both descending, and then by ascending role id. The first two
// fields are taken from the other operand, which reverses their order. With 30 points each, 2
// kills come before 1; if the kills are equal too, id 7 comes before id 9.
bool sortMember(const Ref<Fighter>& a, const Ref<Fighter>& b) {
    return std::tuple(b->pick_battle_scroe, b->kill, a->element_role_id) <
           std::tuple(a->pick_battle_scroe, a->kill, b->element_role_id);
}

const ScreenLayout FighterRow{LayoutName{"game_result_legion"}.row("item_list"), {}};

Ref<UIView> rowOf(const Fighter& member, bool isLeft, const std::string& name) {
    const auto row = FighterRow.make(name);
    const bool isPlayer = member.element_role_id == RoleManager::currentRoleID();
    // Only the left half has a picture for the player's own row, so the test for the side comes
    // first.
    row->find<UIImage2D>("background")
        ->setFileName(!isLeft    ? "result/Result_Right_Item_Bg"
                      : isPlayer ? "result/Result_MySelf_Item_Bg"
                                 : "result/Result_Left_Item_Bg");
    row->find<UIHeadImage2D>("flag")->loadHeadIcon(member.nationality, member.element_role_id);
    // A robot has no role id, and its nickname is the key of a text.
    const std::string nickname = member.element_role_id ? LTName(member.nickname) : LTString(member.nickname);
    row->find<UIText>("name_text")->showIn(isPlayer ? "#a5cf15" : "#cac4b7", literal(nickname));
    row->find<UIText>("stone_text")->showIn("#cac4b7", member.pick_battle_scroe);
    row->find<UIText>("kill_text")->showIn("#cac4b7", member.kill);
    return row;
}

}  // namespace

const ScreenLayout GameResultLegionUI::Layout{LayoutName{"game_result_legion"},
                                              {{"legion_flag", &GameResultLegionUI::_emblem},
                                               {"legion_name", &GameResultLegionUI::_legionName},
                                               {"score_num", &GameResultLegionUI::_points}}};

GameResultLegionUI::GameResultLegionUI(const XMO_Land_Final_Battle_Element& legion, bool isLeft) {
    Layout.build(*this);
    const std::string side = isLeft ? "left" : "right";
    setName(side + "_legion");
    if (!isLeft) {
        setAlignPointX(480);
        find("head")->setAlignPointX(132);  // leaves room for the outcome between the two halves
    }
    // The icon list may be empty, so its first element is read only after a check, and a null
    // pointer stands for no icon.
    _emblem->loadLegionIcon(legion.new_army_icon.empty() ? nullptr : legion.new_army_icon[0].get(), "50",
                            legion.army_id);
    HOFManager::setArmyName(HOFManager::ARMY_NAME_TYPE_PURPLE, *_legionName, legion.army_id, legion.army_name,
                            "T20", {"COLOR_LIGHTKHAKI", "ALIGN_LEFT", "FONT_MIX"});
    _points->setText(joined({LT(LTNumber(legion.win_point) + " ", "T35", {"#ffb700", "ALIGN_CENTER"}),
                             LT("", "number.purple_battle_point", {"NUMBER_ICON_ONLY", "ALIGN_CENTER"})}));

    // A copy, because the legion is const and belongs to the caller's package, whose order stays
    // as it was.
    auto members = legion.members;
    // Robots share the id 0, so two of them with equal scores and kills compare as equal. The
    // stable sort keeps them in the order of the package.
    std::ranges::stable_sort(members, sortMember);
    for (size_t i = 0; i < members.size(); ++i) {
        const auto row = rowOf(*members[i], isLeft, side + "_item_" + std::to_string(i + 1));
        // For example, the third row has i = 2, so it sits at 205 + 57 * 2 = 319, and its name
        // ends in "_item_3".
        row->setAlignPointY(RowsTop + RowPitch * double(i));
        row->addToParent(this);
    }
}
