#include "screens/legion/MyLegionUI.h"

#include "game/legion/ArmyInfo.h"
#include "game/legion/LegionColorManager.h"
#include "game/legion/LegionIconManager.h"
#include "game/legion/LegionRequests.h"
#include "game/player/GameManager.h"
#include "game/player/RoleManager.h"
#include "lobby/Doors.h"
#include "screens/kit/AvatarUI.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionBoard.h"
#include "screens/legion/LegionWays.h"
#include "screens/legion/MyLegionMainUI.h"
#include "shell/NotifyCenter.h"

namespace {

constexpr uint32_t RowHeight = 64;
constexpr double BelowBoard = 122;

Corps& corps() { return *Corps::instance(); }
bool mayEditAnnouncement() { return corps().ownAccess() >= num(ARMY_ACCESS::MANAGER); }

}  // namespace

const ScreenLayout LegionMemberListUI::Layout{XMLResources::LEGION_MEMBER_LIST, {}};

LegionMemberListUI::LegionMemberListUI(const Corps::Member& member, uint32_t index)
    : Scroll2DListUI(member.role_id, index) {
    Layout.build(*this);
    setName("member_" + std::to_string(member.role_id));
    showMember(*find("member_button"), member, index + 1);
    const uint32_t own = corps().ownAccess();
    UIView& edit = *find("edit_button");
    edit.setVisible(own >= num(ARMY_ACCESS::KICKADD) && own > member.access);
    // As high as its row: more would reach into the neighbours.
    constexpr double Wider = 2.6;
    const Box& face = edit.rect();
    edit.setTouchRect(Box{face.x - face.width * (Wider - 1) / 2, 0, face.width * Wider, height()});
}

bool LegionMemberListUI::isMyList() const { return data_id == RoleManager::currentRoleID(); }

const ScreenLayout MyLegionUI::Layout{XMLResources::MY_LEGION,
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

MyLegionUI::MyLegionUI(MyLegionMainUI& host)
    : Scroll2DUI(RowHeight, LegionPageWidth, 1, LegionPageWidth, legionPageHeight()), _host(host) {
    Layout.load(*this);
}

void MyLegionUI::onBuilt() {
    initList(0, 0, BelowBoard);
    find<UIButton2D>("announcement_button")->setEnabled(false);
    corps().eventInfoChanged.add(this, &MyLegionUI::onGetEventInfoChanged);
    corps().eventMemberChanged.add(this, &MyLegionUI::onGetEventMemberChanged);
    NotifyCenter::instance()->touchEvent.add(this, &MyLegionUI::handleTouchEvent);
    GameDataManager::requestData<ops::MY_ARMY_TYPE>(ops::MY_ARMY_TYPE::of(hub().is_season),
                                                    {this, &MyLegionUI::fill})
        ->behindWaiting();
}

void MyLegionUI::fill() {
    if (!corps().info) return;
    _filled = true;
    showMembers();
    showBoard();
    setLegionEditButton();
}

void MyLegionUI::showBoard() {
    // News of another badge change `icon_info` alone.
    XMO_Army_Info record = *corps().info;
    record.new_army_icon = {make<XMO_Army_Icon>(corps().info->icon_info)};
    showLegionBoard(*_board, record);
    if (hub().is_season) _board->find<UIText>("exp_title_text")->show(LTString("TOURNAMENT_SCORE_TITLE"));
    showAnnouncement(*_board, record.army_notice, mayEditAnnouncement());
}

void MyLegionUI::setLegionEditButton() {
    UIView& button = *_board->find("edit_button");
    button.setVisible(Corps::isLegionFounder());
    button.find("new_icon")
        ->setVisible(LegionIconManager::instance()->checkIconNew() || LegionIconManager::hasTips() ||
                     LegionColorManager::hasTips());
}

// The list stays where the player has scrolled it to.
void MyLegionUI::showMembers() {
    _members = corps().members;
    const auto own = std::ranges::find(_members, RoleManager::currentRoleID(), &Corps::Member::role_id);
    if (own == _members.end()) setMyListVisible(false);
    _mylist = own != _members.end() ? _pinned : nullptr;
    if (_mylist) showMember(*_pinned->find("my_button"), **own, size_t(own - _members.begin()) + 1);
    reSetScroll(RowHeight, LegionPageWidth, 1, LegionPageWidth, legionPageHeight(), getCurrentScrollStatus());
    initList(0, _members.size(), BelowBoard);
}

Ref<Scroll2DListUI> MyLegionUI::creatListItem(uint32_t index) {
    const auto row = make<LegionMemberListUI>(*_members[index], index);
    row->find<UIButton2D>("edit_button")->setEnabled(row->data_id != _target);
    return row;
}

// --- Following the legion ---

void MyLegionUI::onGetEventInfoChanged(Corps::Event event) {
    if (!_filled || (event != Corps::EVENT_TYPE_MODE_CHANGED && event != Corps::EVENT_TYPE_NAME_CHANGED))
        return;
    showBoard();
    if (event != Corps::EVENT_TYPE_NAME_CHANGED) return;
    UIText& name = *_board->find<UIText>("legion_name_text");
    const double before = name.textWidth();
    name.setOutline();
    showFitted(name, corps().info->army_name, [&](const std::string& text) {
        name.setText(LT(literal(text), "T28", {"COLOR_BROWNGREEN", "FONT_MIX", "ALIGN_LEFT"}));
    });
    UIView& league = *_board->find("league");
    league.setAlignPointX(league.alignPointX() + getAdaptX(name.textWidth() - before));
}

void MyLegionUI::onGetEventMemberChanged(Corps::Event event) {
    if (event == Corps::EVENT_TYPE_CURRENT_LEAVE_ARMY) {
        if (_leaving) _host.currentCreateLegionName.clear();
        return _host.enterCreatMode();
    }
    if (!_filled) {  // where the page's own request has failed, a later record will do
        if (event == Corps::EVENT_TYPE_GOT_ARMY_INFO && !GameDataManager::inFlight<ops::MY_ARMY_TYPE>())
            fill();
        return;
    }
    switch (event) {
        case Corps::EVENT_TYPE_GOT_ARMY_INFO:
            if (std::ranges::equal(_members, corps().members, {}, &Corps::Member::role_id,
                                   &Corps::Member::role_id)) {
                _members = corps().members;
                return;
            }
            [[fallthrough]];
        case Corps::EVENT_TYPE_JOIN_ARMY:
        case Corps::EVENT_TYPE_RESPONSED_JOIN_ARMY:
        case Corps::EVENT_TYPE_KICK_OUT_ARMY:
            showMembers();
            return showBoard();
        case Corps::EVENT_TYPE_ACCESS_CHANGED:
            showMembers();
            setLegionEditButton();
            return find<UIButton2D>("announcement_button")->setEnabled(mayEditAnnouncement());
        default:
            return;
    }
}

// --- The buttons ---

void MyLegionUI::onEditClicked() { _host.enterEditLegionMode(); }

void MyLegionUI::onEditAnnouncementClicked() {
    const std::string key = "AVATAR_EDIT_LEGION_ANNOUNCEMENT";
    adviseByKey(key, "T28", AvatarUI::CHANGE_LEGION_ANNOUNCEMENT_MODE);
}

void MyLegionUI::onOuitButtonClicked() {
    confirm("ARMY_LEAVE_CONFIRM", {this, &MyLegionUI::quitArmyConfirm});
}

// Corps hears the reply first, and its event ends this page before a callback of success could come.
void MyLegionUI::quitArmyConfirm() {
    _leaving = true;
    GameDataManager::requestData<ops::QUIT_ARMY_TYPE>(ops::QUIT_ARMY_TYPE::of(), {},
                                                      {this, [this] { _leaving = false; }})
        ->behindWaiting();
}

void MyLegionUI::onMemberClicked(UIView& button) {
    hub().PersonalInfoType = GameManager::PERSONAL_INFO_TYPE_NO_BACK_NO_LEIGION;
    enterPersonalInfoUI(std::any_cast<uint32_t>(button.param1));
}
