// The panel of MyLegionUI with which an officer promotes, demotes or removes a member of lower rank.
#include "game/legion/LegionRequests.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TouchOutside.h"
#include "screens/legion/MyLegionMainUI.h"
#include "screens/legion/MyLegionUI.h"
#include "shell/ApplicationManager.h"
#include "ui/input/UITouch.h"

namespace {

constexpr size_t Founder = 0, Advisor = 3, PlainMember = 5;

// Returns the position of a post, from 0 for the highest. Unknown posts come after the lowest.
size_t placeOf(uint32_t access) {
    return size_t(std::ranges::find(Corps::access_vector, access) - Corps::access_vector.begin());
}

}  // namespace

void MyLegionUI::showEdit(LegionMemberListUI& row) {
    hideEditButton();
    const auto member = corps().member(row.data_id);
    if (!member) return;
    const size_t own = placeOf(corps().ownAccess()), his = placeOf(member->access);
    if (own > Advisor || his > PlainMember || own >= his) return;

    const bool mayPromote = own == Founder || own + 1 < his;
    _panel = find(mayPromote ? "edit_big" : "edit_small");
    _panel->find("out_button")->setVisible(his == PlainMember);
    _panel->find("down_button")->setVisible(his != PlainMember);
    _panel->setVisible(true);
    _target = row.data_id;
    markEditedRow();
    placePanel();
}

void MyLegionUI::placePanel() {
    // If the member has left the legion, the panel stays where it is. The next touch closes it.
    if (!_panel || !corps().member(_target)) return;
    const auto row = std::ranges::find(list(), _target, &Scroll2DListUI::data_id);
    if (row == list().end()) return hideEditButton();
    const Box control = (*row)->find("edit_button")->absRect(), seen = scrollbar().absRect();
    if (intersect(control, seen).empty()) return hideEditButton();
    _panel->setAbsX(control.x + control.width);
    _panel->setAbsY(
        std::min(control.y + (control.height - _panel->height()) / 2, absY() + height() - _panel->height()));
}

void MyLegionUI::hideEditButton() {
    if (_panel) std::exchange(_panel, nullptr)->setVisible(false);
    _target = 0;
    markEditedRow();
}

void MyLegionUI::markEditedRow() {
    for (const auto& row : list()) row->find<UIButton2D>("edit_button")->setEnabled(row->data_id != _target);
}

void MyLegionUI::handleTouchEvent(UITouch& touch) {
    if (!_panel || !beginsOutside(*_panel, touch) || !views().isEffectiveLayer(layer())) return;
    ApplicationManager::saveOperating(" ParentName:" + name() + ",ButtonName:edit,Callback:handleTouchEvent");
    hideEditButton();
}

Ref<Corps::Member> MyLegionUI::takeTarget() {
    auto member = corps().member(_target);
    hideEditButton();
    return member;
}

// Returns a condition that holds while the player and the given member keep their posts in the legion.
static std::function<bool()> stillBelow(const Corps::Member& member) {
    return [id = member.role_id, access = member.access, own = corps().ownAccess()] {
        const auto now = corps().member(id);
        return now && now->access == access && corps().ownAccess() == own;
    };
}

// Looks up the member's post again, since it may have changed while the panel was open.
void MyLegionUI::onElevateButtonClicked() {
    const auto member = takeTarget();
    const size_t place = member ? placeOf(member->access) : Founder;
    if (place == Founder || place > PlainMember) return;
    const Callback<> promote{this,
                             [this, member, place] { setAccess(*member, Corps::access_vector[place - 1]); }};
    place - 1 == Founder ? confirmWhile(stillBelow(*member), "ARMY_TRANSFER_FOUNDER_CONFIRM", promote)
                         : promote();
}

void MyLegionUI::onDownButtonClicked() {
    const auto member = takeTarget();
    const size_t place = member ? placeOf(member->access) : Founder;
    if (place != Founder && place < PlainMember) setAccess(*member, Corps::access_vector[place + 1]);
}

void MyLegionUI::onOutButtonClicked() {
    const auto member = takeTarget();
    if (!member) return;
    confirmWhile(stillBelow(*member), "ARMY_KICK_OUT_CONFIRM",
                 {this, [this, member] {
                      GameDataManager::requestData<ops::KCIK_MEMBER_TYPE>(
                          {.role_id = member->role_id, .role_account = member->role_account}, reopening());
                  }});
}

void MyLegionUI::setAccess(const Corps::Member& member, uint32_t access) {
    GameDataManager::requestData<ops::SET_MEMBER_ACCESS_TYPE>(
        {.role_id = member.role_id, .role_account = member.role_account, .access_value = access},
        reopening());
}

// Returns the callback for a successful action, which opens the members' page anew. From then on, Back
// reopens the legion's screen with this page, even if the player has left it from another tab.
Callback<> MyLegionUI::reopening() {
    _host.needSaveStatus = false;
    return {&_host, &MyLegionMainUI::enterMyLegionMode};
}
