/*
 * Builds the frame of the profile page: two tab buttons, two game service buttons, and one child
 * view chosen by the mode. The mode never changes within a page, so a tab button doesn't swap the
 * child but asks the lobby to enter the page with the other mode.
 */
#include "screens/rankings/UserStatisticsUI.h"

#include "lobby/ExhibitionUI.h"
#include "platform/GameCenterIOS.h"
#include "screens/kit/Kit.h"
#include "shell/Configuration.h"

namespace {

using enum USERSTATISTICS_UI_TYPE;

void openGameService(void (*show)()) {
    if (GameCenterIOS::isLogin()) return show();
    alertByAdviser(Configuration::isIOSDevice() ? "SERVER_ERROR_NOT_LOGIN_GAME_CENTER"
                                                : "SERVER_ERROR_NOT_LOGIN_GOOGLE");
}

}  // namespace

const ScreenLayout UserStatisticsUI::Layout{
    LayoutName{"person_info_main"},
    {{"onPersonalButtonClicked", [] { lobby().enterUserStatisticsUI(USER_STATISTICS_MODE); }},
     {"onVipButtonClicked", [] { lobby().enterUserStatisticsUI(VIP_LEVEL); }},
     {"onGameCenterButtonClicked", [] { openGameService(GameCenterIOS::showLeaderboard); }},
     {"onAchievementButtonClicked", [] { openGameService(GameCenterIOS::showStandardAchievements); }}}};

UserStatisticsUI::UserStatisticsUI(USERSTATISTICS_UI_TYPE mode) : _mode(mode) {
    // The child is made only in onBuilt(), so the pictures of its layout are passed along here
    // with those of the frame.
    Layout.load(*this, (_mode == VIP_LEVEL ? UserVipUI::Layout : StatisticsUI::Layout).allPictures());
}

void UserStatisticsUI::onBuilt() {
    const auto tab = find<UIButton2D>(_mode == VIP_LEVEL ? "vip_button" : "personal_button");
    tab->select();
    // The open tab takes no touches, as a press would only enter the same page again.
    tab->setTouchable(false);
    if (!Configuration::isMobileDevice() || Configuration::isAndroidCN()) {
        find("gamecenter_button")->setVisible(false);
        find("achievement_button")->setVisible(false);
        find("personal_button")->setAlignPointX(getAdaptX(219));
        find("vip_button")->setAlignPointX(getAdaptX(467));
    }
    if (_mode == VIP_LEVEL)
        addChild(make<UserVipUI>());
    else
        addChild(make<StatisticsUI>());
}
