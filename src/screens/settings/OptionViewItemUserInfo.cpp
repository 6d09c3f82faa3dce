/*
 * Fills the account tab with the current role, up to two other roles and the controls for linking
 * an account. setDefault decides once what the platform allows: the Chinese Android edition gets a
 * single button and nothing else, while the others get the role blocks. It shows _roles before it
 * calls refresh, because refresh does nothing while that group is hidden. The pictures beside the
 * roles are chosen last, since they depend on which of the other roles turned out to be visible.
 * Later refreshes update only the current role.
 */
#include "screens/settings/OptionViewItemUserInfo.h"

#include "data/PlayerCodes.h"
#include "data/TankData.h"
#include "data/rows/PlayerRows.h"
#include "game/player/GameTables.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/rankings/HOFManager.h"
#include "net/messages/PlayerMessages.h"
#include "platform/GameCenterIOS.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TankPhoto.h"
#include "shell/Configuration.h"
#include "shell/QXUtility.h"
#include "ui/widgets/native/UIHeadImage2D.h"

namespace {

// Fills in the first placeholder only, whereas explainSignIn replaces each occurrence in its
// longer text.
std::string withPlatform(const std::string& key) {
    return replaceFirst(LTString(key), "#{platform}", QXUtility::getAccountPlatformName());
}

// Fills one role block. The current role and both others use it, so each block's layout must
// contain the child names looked up here.
void showRole(const UIView& block, const RoleInfo& role, bool isBound) {
    const std::string rank = std::to_string(role.rankLevel);
    block.find<UIHeadImage2D>("countryflag")->loadHeadIcon(role.nationality, role.roleID);
    HOFManager::setPlayerNickName(0, *block.find<UIText>("brakmoor_name"), role.roleID, role.nickName, "T24",
                                  {"COLOR_WHITE", "FONT_MIX", "ALIGN_LEFT"});
    block.find<UIText>("lvl")->show(LTString("TOP_LVL") + std::to_string(role.level));
    // Ranks count from 1. If the table had 14 rows, ranks 1 to 14 would be shown, while 0 or 15
    // would leave the icon and text as they were.
    if (role.rankLevel >= 1 && role.rankLevel <= GameTables::ROLE_RANK_MAP().size()) {
        block.find<UIImage2D>("rank_icon")->setFileName("/ui/rank/Rank_" + rank + "_Small");
        block.find<UIText>("rank_text")->show(LTString("RANK_" + rank));
    }
    // There are three cases: a linked role names its account, an unlinked one says so where the
    // game service is supported, and elsewhere the line stays empty.
    const std::string account = isBound ? withPlatform("ACCOUNT_TEXT") + LTString("COLON") + role.gcNickName
                                : GameCenterIOS::isSupport() ? LTString("NOT_LINK_ACCOUNT")
                                                             : "";
    block.find<UIText>("gamecenter_name")
        ->setText(LT(literal(account), "T22", {"COLOR_GRAY", "FONT_MIX", "ALIGN_LEFT"}));
}

void explain(const std::string& contentKey, const std::string& message) {
    views().createDialog(contentKey, DialogModes::ALERT_MODE, "", message,
                         {.soundName = "attention_not_alert"});
}
// The suffix applies to the text alone. On Android, "ACCOUNT_OTHER_LOGIN" reads its text from
// "ACCOUNT_OTHER_LOGIN_ANDROID", but the dialog still gets the key without the suffix.
void explainSignIn(const std::string& key) {
    const std::string text = LTString(Configuration::isAndroidDevice() ? key + "_ANDROID" : key);
    explain(key, replaceAll(text, "#{platform}", QXUtility::getAccountPlatformName()));
}

}  // namespace

using Tab = OptionViewItemUserInfo;
const ScreenLayout Tab::Layout{LayoutName{"option_view_item"}.row("userinfo_item"),
                               {{"gamecenter_view", &Tab::_gameCenter},
                                {"userinfo_group", &Tab::_roles},
                                {"current", &Tab::_current},
                                {"other_1", &Tab::_other1},
                                {"other_2", &Tab::_other2},
                                {"read_text", &Tab::_readText},
                                {"bottom_left_btn", &Tab::_left},
                                {"bottom_right_btn", &Tab::_right},
                                {"google_btn", &Tab::_google},
                                {"restore_button", &Tab::_restore},
                                {"link_button", &Tab::_link},
                                {"china_platform_button", &Tab::_china},
                                {"onLinkGameCenterClicked", [] { roles().bindGC(); }},
                                {"onReadGCAccountClicked", [] { roles().readGC(); }},
                                {"onLoadOriginalRoleClicked", [] { roles().showLoadOriginalRole(); }},
                                {"onAuthorizationClicked", [] { roles().showCleanGC(); }},
                                {"onGoogleLogoutClicked", [] { GameCenterIOS::logOut(); }},
                                {"onBottomLeftButtonClicked", [] { explainSignIn("ACCOUNT_OTHER_LOGIN"); }},
                                {"onBottomRightButtonClicked", [] { explainSignIn("ACCOUNT_LOGIN_OTHER"); }},
                                {"onChinaPlatformButtonClicked", &Tab::onChinaPlatformButtonClicked}}};

OptionViewItemUserInfo::OptionViewItemUserInfo() { Layout.build(*this); }

void OptionViewItemUserInfo::refresh() {
    // In the edition where setDefault returns early, _roles is never shown, so no role is drawn
    // there. This relies on the layout starting the group hidden.
    if (_roles->visible()) showCurrentRole();
}

// Shrinks the row of a role without an account, which has only one line of text.
static void shrinkRow(UIView& row) {
    constexpr double Height = 80;
    for (const char* part : {"plate", "tick"}) row.find<UIImage2D>(part)->setXmlHeight(Height);
    // Centres parts 32 units high in the lower row: (80 - 32) / 2 puts them at 24.
    for (const char* part : {"brakmoor_name", "lvl", "rank_icon", "rank_text"})
        row.find(part)->setAlignPointY(row.getAdaptY((Height - 32) / 2));
}

void OptionViewItemUserInfo::setDefault() {
    // Leaves before anything about roles is shown, so the rest of this method concerns the other
    // editions.
    if (Configuration::isAndroidCN()) return _china->setVisible(true);
    // On a desktop there is no account to link to, so everything about linking is hidden.
    const bool canLink = GameCenterIOS::isSupport();
    _gameCenter->setVisible(canLink);
    _roles->setVisible(true);
    showAccountButtons();
    // Must follow the line that shows _roles, since refresh tests that visibility.
    refresh();
    showOtherRoles();
    // The same condition under which showRole leaves the account line empty, so the row can lose
    // that line's height.
    if (!canLink && !roles().hasGameCenterAccount()) shrinkRow(*_current);
    // Read after showOtherRoles, which sets both visibilities. At most one of the three pictures
    // below appears, and none when linking is possible and another role is listed.
    const bool isAlone = !_other1->visible() && !_other2->visible();
    find("devices")->setVisible(canLink && isAlone);
    find("comrades")->setVisible(!canLink && !isAlone);
    const auto device = find("own_device");
    device->setVisible(!canLink && isAlone);
    // The default tank may be missing. In that case the device is still shown, but without
    // lighting or a photo from here.
    if (const auto tank = OwnedTanks::defaultTank(); tank && device->visible()) {
        lightBay(*device, tank->model_id);
        showTank(*device->find<UIImage2D>("tank_photo"), *tank);
    }
}

void OptionViewItemUserInfo::showAccountButtons() {
    _gameCenter->find<UIText>("gamecenter_warning_text")->show(withPlatform("GAMECENTER_WARNING_TEXT"));
    // Elsewhere the google button is left alone and the two bottom buttons keep their places from
    // the layout.
    if (!Configuration::isAndroidDevice()) return;
    _google->setVisible(true);
    // The logout button is enabled exactly when a login is not on offer.
    _google->setEnabled(!roles().canShowLogin());
    _left->setAlignPointX(getAdaptX(-240));
    _right->setAlignPointX(getAdaptX(-10));
}

void OptionViewItemUserInfo::showCurrentRole() {
    const auto& profile = *me().xAttributeInfo();
    const bool isBound = roles().hasGameCenterAccount();
    // Gathers the current role from the profile and the role manager into a temporary RoleInfo, so
    // that showRole can draw it like the others.
    showRole(*_current,
             {RoleManager::currentRoleID(), profile.nickname, profile.level, profile.rank_level,
              roles().currentGameCenterID, roles().currentGameCenterNickName, profile.nationality},
             isBound);

    UIText& tips = *_current->find<UIText>("tips_text");
    // An unlinked role gets the offer to link and returns here, so the restore button and
    // _readText below are not touched.
    if (!isBound) {
        _link->setVisible(GameCenterIOS::isSupport());
        // The warning about losing the role appears only together with the button that prevents
        // it.
        if (_link->visible()) tips.showIn("COLOR_GRAY", withPlatform("ACCOUNT_LOSE_TIPS"));
        _link->find<UIText>("text")->setText(
            LT(withPlatform("LINK_PLATFORM"), "T22", {"COLOR_BLACK", "FONT_MIX", "ALIGN_CENTER"}));
        _link->find("icon")->setVisible(Configuration::isAndroidDevice());
        return;
    }
    if (roles().canCleanGC()) {
        tips.show(LTString("CURRENT_LINK_ACCOUNT_TIPS"),
                  {{"value", {roles().check_gc_account_count, "T18", LTOptions("COLOR_GREEN")}}});
        _restore->setVisible(true);
    }
    // Uses the same two conditions as showOtherRoles, so for a linked role this text appears
    // exactly when at least one other role is listed.
    _readText->setVisible(roles().hasGCRoleInfo() || roles().hasOriginalRoleInfo());
}

void OptionViewItemUserInfo::showOtherRoles() {
    _other1->setVisible(roles().hasGCRoleInfo());
    _other2->setVisible(roles().hasOriginalRoleInfo());
    // Without a role from the game service, the original role moves up into the free place. The
    // last argument of showRole makes the first row name its account and the second count as
    // unlinked.
    if (_other1->visible())
        showRole(*_other1, roles().gCRoleInfo, true);
    else
        _other2->setY(_other1->y());
    if (_other2->visible()) showRole(*_other2, roles().originalRoleInfo, false);
}

void OptionViewItemUserInfo::onChinaPlatformButtonClicked() {
    // For this package a dialog explains the switch, and the role manager is not asked to change
    // the account.
    if (Configuration::PACKAGE_PLATFORM() == PLATFORM_SDK_TYPE::PF_SORVATH)
        return explain("ACCOUNT_LOGIN_OTHER", "ACCOUNT_SWITCH_SORVATH");
    RoleManager::changeAccountOfChinaAndroid();
}
