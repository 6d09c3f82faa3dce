#pragma once
#include "lobby/Page.h"
#include "screens/kit/MainSpecialUI.h"
#include "screens/kit/QuestButton.h"

class LightClip;
class UIButton2D;

// The garage hub: the page that shows the tank in use, and leads to everything that belongs to the tank.
class BottomUI : public UISprite, public Page, public SingleView<BottomUI> {
public:
    BottomUI();
    static const ScreenLayout Layout;

    void onBackButtonClicked();  // leaves the camera mode, in which only the tank is visible
    void removeDownloadingAnimation();

    void becameCurrent() override;
    void afterPlace() override;
    // `control` is the only button that stays enabled: "upgrade_button", "technology_button" or
    // "battle_button".
    void lockExceptBy(std::string_view control) override;
    void showHand() override;
    void removeHand() override;
    void refresh() override;
    void update(double dt) override;
    void dispose() override;

private:
    enum Badge { UPGRADE_NONE = 0, UPGRADE_FUND_ENOUGH = 2, UPGRADE_COMPLETE = 3 };

    void onBuilt() override;
    static void queueReminders();
    static Badge upgradeBadge();
    static Badge techBadge();
    void showStateButtons();
    void showCountdown(UIButton2D& button, std::optional<int64_t> ms);
    void playDownloadingAnimation();
    void show3GDialog();
    void setCamera(bool on);

    void onGarageButtonClicked();
    void onUpgradeButtonClicked();
    void onTechnologyButtonClicked();
    void onCustomizeButtonClicked();
    void onBattleButtonClicked();
    void onTaskButtonClicked();
    void onFullButtonClicked() { setCamera(true); }
    void onDownloadingButtonClicked();
    void onPatternCountdownButtonClicked();
    void onDecalCountdownButtonClicked();

    WidgetSlot _entrance, _exterior;
    RankTip _tip{*this};
    Ref<LightClip> _hl;
    Ref<Tween> _downloadTween;
    Ref<UIView> _scrollbar, _logo, _downloadIcon;
    Ref<UIButton2D> _garage, _upgrade, _technology, _customize, _battle;
    Ref<UIButton2D> _task, _back, _full, _downloading, _patternCountdown, _decalCountdown;
};
