/*
 * Declares the main page, which is at once a view, a lobby page with entry and tutorial hooks, and
 * a single view. It owns its widget slots and the references to its layout's controls, which are
 * filled when the layout is built.
 */
#pragma once
#include <array>

#include "lobby/Page.h"
#include "screens/kit/MainSpecialUI.h"

class LightClip;
class UIButton2D;
class UIImage2D;
struct XMO_Thumbnail_List;

// The lobby's first page: five tiles, the small buttons, and the widgets for current offers and events.
class MainUI : public UISprite, public Page, public SingleView<MainUI> {
public:
    MainUI();
    static const ScreenLayout Layout;

    void becameCurrent() override;
    void afterPlace() override;
    void lockExceptBy(std::string_view control) override;  // `control` is always "next_button"
    void showHand() override;
    void removeHand() override;
    void refresh() override;
    void update(double dt) override;
    void dispose() override;

private:
    void onBuilt() override;
    void coverWindow();
    void showSocialButtons();
    void showNotices();
    void createMainSeason();
    void showGoogleButtons();

    void onLeaderboardButtonClicked();
    void onTankShowRoomButtonClicked();
    void onNextButtonClicked();
    void onGooglePlayIconLoginButtonClicked();

    std::array<WidgetSlot, 4> _widgets;
    // Holding the list keeps it alive, so update() can compare it with the lobby's current one.
    Ref<XMO_Thumbnail_List> _season;  // the rankings that `_mainSeason` shows
    // Weak, because the strip adds itself to the page as a child; it may be empty if there are no
    // rankings.
    Weak<UIView> _mainSeason;
    // Created in onBuilt() on the next button and switched on and off by refresh().
    Ref<LightClip> _hl;
    Ref<UIView> _scrollbar;
    Ref<UIImage2D> _background;
    Ref<UIButton2D> _week, _option, _next, _signInButton;
    Ref<UIButton2D> _fackbookLoginButton, _fackbookLikeButton, _fackbookInviteButton;
    Ref<UIButton2D> _googleLoginButton, _googleleaderboardButton, _googleAchievementButton, _googleIconButton;
};
