// The dialogs that show a player and a legion. Each leads to the other.
#include "game/legion/Corps.h"
#include "lobby/DialogOpeners.h"
#include "lobby/LobbyNavigator.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/PlayerMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionBoard.h"
#include "screens/kit/LegionHistoryUI.h"
#include "screens/kit/ProfileSheet.h"
#include "screens/people/PeopleDialogs.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"

// --- A player ---

const ScreenLayout PersonalInfoUI::Layout{
    LayoutName{"personal_info"},
    {{"sheet", &PersonalInfoUI::_sheet},
     {"onCloseButtonClicked", &PersonalInfoUI::closeUI},
     {"onBackButtonClicked", &PersonalInfoUI::onLegionDetailClicked},
     {"onLegionDetailClicked", &PersonalInfoUI::onLegionDetailClicked}}};

PersonalInfoUI::PersonalInfoUI(Ref<XMO_State_Data> player, PERSONAL_INFO_TYPE mode)
    : _player(std::move(player)), _since(frameClock()), _mode(mode) {
    // Uses a lower layer than other panels, but not if a panel is already open: that panel would cover this
    // dialog and receive the back key.
    if (views().dialogViews().empty()) setLayer(UIViewManager::LOAD_LAYER);
    Layout.load(*this);
}

void PersonalInfoUI::onBuilt() {
    // This mode means that the player was chosen from a legion's member list. The dialog then gets
    // its own heading and a back button, which runs the same method as the legion button.
    const bool fromLegion = _mode == PERSONAL_INFO_TYPE::HAS_BACK_NO_LEIGION;
    find<UIText>("heading")->show(
        LTString(fromLegion ? "CHECK_INFO_LEGION_POPUP" : "CHECK_INFO_PLAYER_POPUP"));
    find("back_button")->setVisible(fromLegion);
    _sheet->setNum(_player, ProfileSheet::AnyPlayer, _since);
    // Only this mode keeps the legion button, so it isn't shown together with the back button.
    if (_mode != PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION) find("legiondetail_button")->setVisible(false);
}

void PersonalInfoUI::onLegionDetailClicked() {
    // An id of 0 means that the player has no legion. For this id, the game server would return the user's
    // own legion.
    if (_player->army_id) enterLegionInfoUI(_player->army_id, LEGION_INFO_TYPE::SCORE);
    // Closes in both cases, so for a player without a legion, the button does nothing else.
    closeUI();
}

// --- A legion ---

namespace {
// The rows come from the same layout as the dialog. onBuilt builds one for each member.
const ScreenLayout MemberRow{LayoutName{"legion_info"}.row("memberslist"), {}};
}

const ScreenLayout LegionInfoUI::Layout{LayoutName{"legion_info"},
                                        {{"information_board", &LegionInfoUI::_board},
                                         {"content_group", &LegionInfoUI::_scrollbar},
                                         {"onCloseButtonClicked", &LegionInfoUI::closeUI},
                                         {"onLegionButtonClicked", &LegionInfoUI::onLegionButtonClicked},
                                         {"onLandButtonClicked", &LegionInfoUI::onLandButtonClicked},
                                         {"onLegionHistoryClicked", &LegionInfoUI::onLegionHistoryClicked},
                                         {"onJoinClicked", &LegionInfoUI::onJoinClicked},
                                         {"onMemberClicked", &LegionInfoUI::onMemberClicked}}};

LegionInfoUI::LegionInfoUI(Ref<XMO_Army_Info> legion, LEGION_INFO_TYPE mode)
    : _legion(std::move(legion)), _mode(mode) {
    Layout.load(*this);
}

void LegionInfoUI::onBuilt() {
    // The title and the tabs replace each other: one platform shows the title, and the others show
    // the tabs.
    find("title")->setVisible(Configuration::isAndroidCN());
    find("tabs")->setVisible(!Configuration::isAndroidCN());
    find<UIButton2D>("legion_button")->select();
    // This tab is the open one, so it is marked as selected and takes no clicks.
    find("legion_button")->setTouchable(false);
    // The two dialogs look like two tabs of one dialog, so opening one closes the other.
    LobbyNavigator(lobby()).close(enterLandWarArmyListDetailInfoUI.name);

    // The reference leads to the shared record, not to a copy. The sort below therefore changes
    // the order of the members for everyone who holds this record.
    XMO_Army_Info& legion = *_legion;
    showLegionBoard(*_board, legion, _mode);
    // The mode chooses the order. Members that compare as equal keep the order in which they came.
    std::ranges::stable_sort(legion.members, _mode == LEGION_INFO_TYPE::LEGION_VS_LEGION
                                                 ? Corps::sortMembersOfLegionVsLegionCup
                                                 : Corps::sortMembers);
    // Names count from 0 and places from 1, because `place` grows between the two uses: the first
    // member gets "legion_list_button_0" and place 1. The increment must therefore stay after
    // setName.
    size_t place = 0;
    for (const auto& member : legion.members) {
        const auto row = make<UIButton2D>();
        MemberRow.build(*row);
        row->setName("legion_list_button_" + std::to_string(place));
        showMember(*row, *member, ++place, _mode);
        _scrollbar->appendList(row);
    }
}

// Compared on each refresh, so the button follows a change of the user's own legion while the
// dialog is open.
void LegionInfoUI::refresh() { find("join_button")->setVisible(Corps::id() != _legion->army_id); }

void LegionInfoUI::onLandButtonClicked() {
    enterLandWarArmyListDetailInfoUI(_legion->army_id, LAND_WAR_TOPLIST_TYPE::TOTAL, _mode);
}

void LegionInfoUI::onLegionHistoryClicked() { LegionHistoryUI::open(_legion->army_id); }
void LegionInfoUI::onJoinClicked() { joinLegion(*this, _legion->army_id); }

void LegionInfoUI::onMemberClicked(UIButton2D& row) {
    // `param1` must hold the member's id as exactly uint32_t, since any_cast throws for any other
    // type. The row belongs to this dialog, so the id is read before closing. The mode gives the
    // player's dialog a button that leads back to the legion.
    enterPersonalInfoUI(std::any_cast<uint32_t>(row.param1), PERSONAL_INFO_TYPE::HAS_BACK_NO_LEIGION);
    closeUI();
}
