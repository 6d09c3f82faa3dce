/*
 * Shows a ranking of friends and lets the player collect a fund from each of them. When a
 * signed-in player opens the panel, it requests the first page of friends. Implementor holds the
 * page that arrives, and refresh fills the list and the player's pinned row from it. After the
 * reply, the listener starts, and a later page that it hears leads to a new request for the first
 * page. The rows hold only a role id and look up their entry in the shared page.
 */
#include "screens/people/FriendUI.h"

#include "data/PlayerCodes.h"
#include "game/player/GameManager.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/LobbyNavigator.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SocialMessages.h"
#include "runtime/base/Find.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "social/Implementor.h"
#include "social/Social.h"
#include "social/SocialBonuses.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIHeadImage2D.h"

namespace {

using FriendEntry = XMO_Facebook_Friends_S2c_list_info;

constexpr uint32_t RowHeight = 68, ListWidth = 431, AroundTheList = 200;

bool isSignedIn() { return !SocialBonuses::localFacebookID().empty(); }
// Gives the filled part of a bar, from 0 to 1: 30 of 120 gives 0.25, and 150 of 120 gives 1. A
// whole of 0 gives 0, which avoids a division by zero.
double share(uint32_t part, uint32_t whole) { return whole ? std::min(1.0, double(part) / whole) : 0; }

// The functions below also run after the panel has closed, so they don't use it.

void closeOverlay() { LobbyNavigator(lobby()).close(ExclamationPanel.name); }

void logoutFacebook() {
    closeOverlay();
    Social::logout();
}

// Opens only one dialog, since the game server reports a conflict between accounts twice: by a notice, and by
// refusing pending requests.
void showConflict() {
    for (const auto& dialog : views().dialogViews()) {
        // A conflict dialog that is already open is recognised by the end of its log detail.
        if (dialog->logDetail().ends_with(FriendListPage::CONFLICT)) return;
    }
    // The callback is bound to the lobby, so the logout doesn't depend on the panel.
    views().createDialog(FriendListPage::CONFLICT, DialogModes::ALERT_MODE, "",
                         Social::replaceText(LTString(FriendListPage::CONFLICT)),
                         {.callback1 = {&lobby(), [] { logoutFacebook(); }}});
}

void obtainFriendMoneySucceed(uint32_t added, const std::string& error) {
    // An amount other than 0 counts as success, whatever the error says.
    if (added) {
        me().setFund();
        return views().createHighLight("number.fund", added, 0);
    }
    if (error == FriendListPage::CONFLICT) return showConflict();
    // No amount and no error means that there was nothing to collect.
    ErrorHandling(error.empty() ? "FRIEND_NOTHING_TO_COLLECT" : error);
    // The rows may be out of date after a failure, so the panel loads them again. It may have
    // closed since the request, hence the check for null.
    if (FriendUI* panel = FriendUI::instance()) panel->askForPage();
}

// --- A friend ---

class FaceBookFriendListUI : public Scroll2DListUI {
public:
    static constexpr uint32_t ONLINE_STATE_ONLINE = 1, ONLINE_STATE_INBATTLE = 2;
    static const ScreenLayout Layout;

    FaceBookFriendListUI(uint32_t role_id, uint32_t index) : Scroll2DListUI(role_id, index) {
        Layout.build(*this);
        // The name contains the role id, not the index, so it stays the same when the friend's
        // rank changes.
        setName("friend_" + std::to_string(data_id));
        if (isMyList()) find<UIImage2D>("plate")->setFileName("kit/Row_Own");
        // The game server sends no flags for friends, so only the player's own row has one.
        find<UIHeadImage2D>("country_flag")
            ->loadHeadIcon(isMyList() ? me().xAttributeInfo()->nationality : "", data_id);
    }

    bool isMyList() const override { return data_id == RoleManager::currentRoleID(); }

    void refresh() override {
        // Looks up the entry again on each refresh, so the row follows a page that replaced the
        // old one. If there is no page or no entry for this id, the row keeps what it showed
        // before.
        const auto& page = Implementor::friendsPage();
        const auto member = page ? findBy(page->list, &FriendEntry::role_id, data_id) : nullptr;
        if (!member) return;
        // The index starts at 0 and the ranks at 1.
        find<UIText>("rank_text")->show(index + 1);
        showPlayerName(*find<UIText>("name_text"), data_id, member->nickname);
        find<UIText>("ranking_text")->show(member->exploit);
        // At most one of the two marks is visible, and any other state hides both.
        find("online")->setVisible(member->online_tag == ONLINE_STATE_ONLINE);
        find("onbattle")->setVisible(member->online_tag == ONLINE_STATE_INBATTLE);

        // The player's own row shows no countdown, whatever the server sends for it.
        const uint32_t cd = isMyList() ? 0 : member->cd;
        // Collecting needs a friend's row, no countdown for this friend, a fund that isn't 0, and
        // no countdown for the player as a whole, which is Implementor::cd.
        _fundButton->setVisible(!isMyList() && !cd && member->fund && !Implementor::cd());
        _fundText->setVisible(!cd);
        _timeBar->setVisible(cd != 0);
        // The fund's text is hidden during a countdown, so it is written only without one.
        if (!cd) return _fundText->show(member->fund);
        _timeText->show(Labels::getShowTimeString(int64_t{cd} * 1000));
        // The bar fills while the countdown falls: with a setting of 600 and 150 left, the value
        // is 1 - 0.25 = 0.75. Taking the larger of the two as the whole makes the bar empty, not
        // full, if the setting is 0.
        _timeBarMask->setValue(1 -
                               share(cd, std::max(cd, Configuration::serverSetting.facebook_friend_fund_cd)));
    }

private:
    void onFriendButtonClicked() { jumpToStatistics(data_id); }
    void onFundButtonClicked() {
        // Tested again here, because the button keeps its visibility from the last refresh, and
        // the player's countdown may have begun since then.
        if (Implementor::cd()) return;
        // Bound to the lobby and free of `this`, because the row may be gone when the reply
        // arrives.
        Implementor::obtainFriendMoney(data_id, {&lobby(), [](uint32_t added, const std::string& error) {
                                                     obtainFriendMoneySucceed(added, error);
                                                 }});
    }

    Ref<UIView> _fundButton, _timeBar;
    Ref<UIText> _fundText, _timeText;
    Ref<UIMask2D> _timeBarMask;
};

const ScreenLayout FaceBookFriendListUI::Layout{
    LayoutName{"friend_list"}.row("friend_button"),
    {{"fund_button", &FaceBookFriendListUI::_fundButton},
     {"fund_btn_text", &FaceBookFriendListUI::_fundText},
     {"time_bar", &FaceBookFriendListUI::_timeBar},
     {"time_text", &FaceBookFriendListUI::_timeText},
     {"time_progress/mask", &FaceBookFriendListUI::_timeBarMask},
     {"onFriendButtonClicked", &FaceBookFriendListUI::onFriendButtonClicked},
     {"onFundButtonClicked", &FaceBookFriendListUI::onFundButtonClicked}}};

}  // namespace

// --- The panel ---

const ScreenLayout FriendUI::Layout{LayoutName{"friend"},
                                    {{"my_fund", &FriendUI::_my_fund},
                                     {"fund_text", &FriendUI::_fundText},
                                     {"fund_bar/mask", &FriendUI::_fundBar},
                                     {"my_cd", &FriendUI::_my_cd},
                                     {"my_information", &FriendUI::_pinned},
                                     {"my_information/fund_btn_text", &FriendUI::_myFundText},
                                     {"onMyInfoButtonClicked", &FriendUI::onMyInfoButtonClicked},
                                     {"onFackbookButtonClicked", &FriendUI::onFackbookButtonClicked},
                                     {"onFaceBookLogoutClicked", &FriendUI::onFaceBookLogoutClicked},
                                     {"onCloseButtonClicked", &FriendUI::onCloseButtonClicked}}};

// The list takes the window's height less AroundTheList: a window 800 high leaves 600.
FriendUI::FriendUI()
    : Scroll2DUI(RowHeight, 0, 1, ListWidth,
                 static_cast<uint32_t>(uiWindow().windowSize().y) - AroundTheList) {
    Layout.load(*this);
}

void FriendUI::onBuilt() {
    // The sign-in state is applied to these views only here, so the panel has to be opened again
    // to show a change.
    for (const char* name : {"tip", "bottom_line", "facebook_logout"}) find(name)->setVisible(isSignedIn());
    find("signed_out")->setVisible(!isSignedIn());
    find<UIText>("signed_out/text")->show(Social::replaceText(LTString("DIALOG_NOT_LOGIN_FACEBOOK")));
    find("facebook_invite")->setVisible(Implementor::isSupported());
    if (!isSignedIn()) find<UIText>("facebook_invite/text")->show(LTString("DIALOG_GOOGLE_TITLE"));
    find<UIText>("fund_title")->show(LTString("DIALOG_BONUS") + LTString("COLON"));
    // Starts with an empty list, which showPage fills once a page is there.
    initList(0, 0);
}

void FriendUI::afterPlace() {
    if (isSignedIn()) askForPage();
}

// Requests the first page of friends. `_listener` calls this for each page that arrives, so it must not hear
// the reply.
void FriendUI::askForPage() {
    _listener.terminate();
    Implementor::queryFriendsByPage(1, Configuration::serverSetting.friend_page_num,
                                    {this, &FriendUI::onQueryFriendComplete});
}

void FriendUI::dispose() {
    // Drops the shared page on the first call only. A repeated call could otherwise drop a page
    // that a newer panel is using.
    if (!disposed()) Implementor::dropFriendsPage();
    _listener.terminate();
    Scroll2DUI::dispose();
}

// If no page of friends has arrived, this always reports a conflict between accounts, whatever the error
// says.
void FriendUI::onQueryFriendComplete(const std::string&) {
    if (!Implementor::friendsPage()) return showConflict();
    // Starts what askForPage stopped. The error isn't looked at, so listening also resumes after a
    // failed request if a page is still stored.
    _listener.initiate({this, &FriendUI::askForPage}, &showConflict);
}

Ref<Scroll2DListUI> FriendUI::creatListItem(uint32_t index) {
    // The ids are the role ids that showPage gave to the list.
    return make<FaceBookFriendListUI>(idAt(index), index);
}

void FriendUI::showPage(const XMO_Facebook_Friends_S2c& page) {
    // Only the ids go to the list, in the order of the page. That order gives the rank shown in
    // each row.
    std::vector<uint32_t> ids;
    for (const auto& entry : page.list) ids.push_back(entry->role_id);
    // The list can contain the player's own row, so a single id still counts as having no friends.
    find("alone")->setVisible(ids.size() <= 1);
    showList(std::move(ids));

    // The pinned row uses the page's own fields, not an entry of its list, so it doesn't depend on
    // the player being among the entries.
    const uint32_t role_id = RoleManager::currentRoleID();
    _pinned->find<UIHeadImage2D>("country_flag")->loadHeadIcon(me().xAttributeInfo()->nationality, role_id);
    _pinned->find<UIText>("rank_text")->show(page.rank);
    showPlayerName(*_pinned->find<UIText>("name_text"), role_id, page.nickname);
    _pinned->find<UIText>("ranking_text")->show(LTNumber(page.exploit));
    _pinned->find<UIImage2D>("plate")->setFileName("kit/Row_Own");
    _myFundText->show(page.fund);
    // `_mylist` is inherited, so this hands the pinned row to the base class.
    _mylist = _pinned;
}

void FriendUI::update(double dt) {
    Scroll2DUI::update(dt);
    if (disposed() || !isSignedIn()) return;
    // With an interval of 30 and steps of 0.5, a message goes out on every 60th call. Time beyond
    // the interval is dropped, because the count restarts at 0.
    const double interval = Configuration::serverSetting.friend_heart_interval;
    if ((_sendMsgRecordTime += dt) >= interval && interval > 0) {  // 0: the game server wants no heartbeats
        _sendMsgRecordTime = 0;
        _listener.sendSocialHeartMessage();
    }
}

void FriendUI::refresh() {
    if (!isSignedIn()) return;
    // The player's totals below don't need a page, so they are also shown before one arrives.
    if (const auto& page = Implementor::friendsPage()) showPage(*page);
    const uint32_t cd = Implementor::cd(), collected = Implementor::obtain_fund();
    _my_cd->setVisible(cd != 0);
    _my_fund->setVisible(cd == 0);
    // The total is hidden during the countdown, so its text and bar are left as they are.
    if (cd) {
        return _my_cd->show(
            LTString("FRIEND_MAX_BONUS_FULL") + LTString("COLON") + "#{time}",
            {{"time", {Labels::getShowTimeString(int64_t{cd} * 1000), "T26", LTOptions("COLOR_LIGHTBLUE")}}});
    }
    const uint32_t cap = Implementor::max_can_obtain_fund();
    _fundText->show(LTNumber(collected) + "/" + LTNumber(cap));
    // With 300 collected and a cap of 1200, the bar is a quarter full. A cap of 0 leaves it empty.
    _fundBar->setValue(share(collected, cap));
}

void FriendUI::onMyInfoButtonClicked() {
    // This mode gives the player's dialog a legion button but no back button.
    if (RoleManager::isLogined())
        enterPersonalInfoUI(RoleManager::currentRoleID(), PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
}

void FriendUI::onFackbookButtonClicked() {
    Social::inviteFriend();
    // The social network shows its own dialog now. If that signs the player in, this panel is out of date.
    closeOverlay();
}

void FriendUI::onFaceBookLogoutClicked() {
    // The answer is handled through the lobby, because the logout closes the overlay.
    confirm("DIALOG_FACEBOOK_LOGOUT", {&lobby(), [] { logoutFacebook(); }});
}

void FriendUI::onCloseButtonClicked() { closeOverlay(); }
