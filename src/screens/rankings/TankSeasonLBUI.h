#pragma once
#include "lobby/Page.h"
#include "screens/kit/Scroll2DUI.h"

class UIText;

// The tank championship: what it is about, and its ranking, below a bar with the player's own record.
class TankSeasonLBUI : public Scroll2DUI, public Page {
public:
    static constexpr uint32_t ABOUT_MODE = 1, LEADERBOARD_MODE = 2;

    TankSeasonLBUI(uint32_t mode, const std::optional<PrevTankSeasonLBStatus>& status);
    void afterPlace() override;
    std::any asLeft() const override;
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void setMode(uint32_t mode);
    void setModeData();
    void initLB();
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onAboutButtonClicked();
    void onRankingButtonClicked();
    void onGoButtonClicked();

    uint32_t _mode;
    Ref<UIView> _tabs, _ranking, _noRows;
    Ref<UIViewContainer2D> _pinned;
    Ref<UIScrollBar2D> _about;
    Ref<UIText> _cups, _cupTime, _seasonTime;
};
