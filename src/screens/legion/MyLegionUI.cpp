/*
 * Builds the page of the player's own legion from the shared state in `corps()`: a board, a pinned
 * row for the player, and a scrolling list of members. Creating the page notes the record already
 * held and then requests another; `refresh` compares the two before it fills any of these parts.
 * Rows hold a role id and a position, and look the member up each time they refresh. Leaving the
 * legion takes a confirmation before the request goes out.
 */
#include "screens/legion/MyLegionUI.h"

#include "data/PlayerCodes.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/legion/LegionRequests.h"
#include "game/player/LobbyMemory.h"
#include "game/player/RoleManager.h"
#include "lobby/DialogOpeners.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionBoard.h"
#include "screens/legion/LegionPageHelpers.h"
#include "screens/legion/MyLegionMainUI.h"
#include "shell/NotifyCenter.h"

namespace {

constexpr uint32_t RowHeight = 64;
constexpr double BelowBoard = 122;

bool mayEditAnnouncement() { return corps().ownAccess() >= num(ARMY_ACCESS::MANAGER); }

}  // namespace

const ScreenLayout LegionMemberListUI::Layout{LayoutName{"legion_member_list"}, {}};

LegionMemberListUI::LegionMemberListUI(uint32_t role_id, uint32_t index) : Scroll2DListUI(role_id, index) {
    Layout.build(*this);
    setName("member_" + std::to_string(role_id));
    // Widens the touch area, but not beyond the height of the row, which would overlap the neighbours.
    constexpr double Wider = 2.6;
    // With a face at x = 100 that is 50 wide, the touch area starts at 100 - 50 * 1.6 / 2 = 60 and
    // is 130 wide, so it reaches 40 beyond the face on either side.
    UIView& edit = *find("edit_button");
    const Box& face = edit.rect();
    edit.setTouchRect(Box{face.x - face.width * (Wider - 1) / 2, 0, face.width * Wider, height()});
}

void LegionMemberListUI::refresh() {
    const auto member = corps().member(data_id);
    // The member may have left since the row was made. The row then keeps what it last showed.
    if (!member) return;
    showMember(*find("member_button"), *member, index + 1);
    const uint32_t own = corps().ownAccess();
    // The comparison is strict: officers can't act on members of equal access, nor on themselves,
    // since their own access never exceeds itself.
    find("edit_button")->setVisible(own >= num(ARMY_ACCESS::KICKADD) && own > member->access);
}

bool LegionMemberListUI::isMyList() const { return data_id == RoleManager::currentRoleID(); }

const ScreenLayout MyLegionUI::Layout{LayoutName{"my_legion"},
                                      {{"information_board", &MyLegionUI::_board},
                                       {"mylist", &MyLegionUI::_pinned},
                                       {"onEditClicked", &MyLegionUI::onEditClicked},
                                       {"onEditAnnouncementClicked", &MyLegionUI::onEditAnnouncementClicked},
                                       {"onOuitButtonClicked", &MyLegionUI::onOuitButtonClicked},
                                       {"onMyButtonClicked", &MyLegionUI::onMemberClicked},
                                       {"onMemberClicked", &MyLegionUI::onMemberClicked},
                                       {"showEdit", &MyLegionUI::showEdit},
                                       {"onElevateButtonClicked", &MyLegionUI::onElevateButtonClicked},
                                       {"onDownButtonClicked", &MyLegionUI::onDownButtonClicked},
                                       {"onOutButtonClicked", &MyLegionUI::onOutButtonClicked}}};

// `_oldInfo` is taken here, before `onBuilt` sends its request. Taken any later, it might already
// be the reply, and `refresh` would go on waiting.
MyLegionUI::MyLegionUI(MyLegionMainUI& host)
    : Scroll2DUI(RowHeight, LegionPageWidth, 1, LegionPageWidth, legionPageHeight()),
      _host(host),
      _oldInfo(corps().info) {
    Layout.load(*this);
}

void MyLegionUI::onBuilt() {
    initList(0, 0, BelowBoard);
    find<UIButton2D>("announcement_button")->setEnabled(false);
    NotifyCenter::instance()->touchEvent.add(this, &MyLegionUI::handleTouchEvent);
    GameDataManager::requestData<ops::MY_ARMY_TYPE>(
        {.army_id = Corps::id(), .is_season = lobbyMemory().is_season});
}

// Shows nothing until a new record has arrived.
void MyLegionUI::refresh() {
    // If no record was held when the page was created, `_oldInfo` is null and the first record to
    // arrive passes.
    if (!corps().info || corps().info == _oldInfo) return;
    std::vector<uint32_t> ids;
    for (const auto& member : corps().members) ids.push_back(member->role_id);
    showList(std::move(ids));
    showPinned();
    showBoard();
    setLegionEditButton();
}

void MyLegionUI::update(double dt) {
    Scroll2DUI::update(dt);
    // Comes after the base class's update, so that the panel is placed by the rows as they stand
    // in this frame.
    placePanel();
}

void MyLegionUI::showBoard() {
    // Takes the badge from `icon_info`, since only that field is updated when the badge changes.
    XMO_Army_Info record = *corps().info;
    record.new_army_icon = {make<XMO_Army_Icon>(corps().info->icon_info)};
    showLegionBoard(*_board, record, LEGION_INFO_TYPE::SCORE, mayEditAnnouncement());
    if (lobbyMemory().is_season)
        _board->find<UIText>("exp_title_text")->show(LTString("TOURNAMENT_SCORE_TITLE"));
}

void MyLegionUI::setLegionEditButton() {
    UIView& button = *_board->find("edit_button");
    button.setVisible(Corps::isLegionFounder());
    button.find("new_icon")
        ->setVisible(LegionIconManager::instance()->checkIconNew() || LegionIconManager::hasTips() ||
                     LegionColorManager::hasTips());
}

void MyLegionUI::showPinned() {
    const auto own =
        std::ranges::find(corps().members, RoleManager::currentRoleID(), &Corps::Member::role_id);
    if (own == corps().members.end()) setMyListVisible(false);
    // `_mylist` is set only while the player is found among the members; otherwise it is null and
    // the pinned row stays unfilled. A player at index 2 of `members` is shown with position 3,
    // counted as in the list rows.
    _mylist = own != corps().members.end() ? _pinned : nullptr;
    if (_mylist) showMember(*_pinned->find("my_button"), **own, size_t(own - corps().members.begin()) + 1);
}

Ref<Scroll2DListUI> MyLegionUI::creatListItem(uint32_t index) {
    const auto row = make<LegionMemberListUI>(idAt(index), index);
    // Rows can be created while the panel is open. The one for `_target` must start with its edit
    // button disabled, or it would differ from the row it replaces.
    row->find<UIButton2D>("edit_button")->setEnabled(row->data_id != _target);
    return row;
}

// --- Buttons ---

void MyLegionUI::onEditClicked() { _host.enterEditLegionMode(); }

void MyLegionUI::onEditAnnouncementClicked() {
    const std::string key = "AVATAR_EDIT_LEGION_ANNOUNCEMENT";
    adviseByKey(key, "T28", AvatarUI::CHANGE_LEGION_ANNOUNCEMENT_MODE);
}

void MyLegionUI::onOuitButtonClicked() {
    // The id is captured by value when the dialog opens. The condition fails once the player has
    // left or changed legion, so a confirmation meant for one legion can't be applied to another.
    confirmWhile([id = Corps::id()] { return Corps::id() == id; }, "ARMY_LEAVE_CONFIRM",
                 {this, &MyLegionUI::quitArmyConfirm});
}

void MyLegionUI::quitArmyConfirm() {
    // The callback is tied to the host and captures only the host, because this page may have been
    // replaced by the time the reply arrives. Capturing `this` would then leave a dangling
    // pointer.
    GameDataManager::requestData<ops::QUIT_ARMY_TYPE>(
        {.army_id = Corps::id()}, {&_host, [&host = _host] { host.currentCreateLegionName.clear(); }});
}

void MyLegionUI::onMemberClicked(UIView& button) {
    enterPersonalInfoUI(std::any_cast<uint32_t>(button.param1), PERSONAL_INFO_TYPE::NO_BACK_NO_LEIGION);
}
