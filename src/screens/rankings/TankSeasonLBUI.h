/*
 * Declares a scrolling page that is built for one of two modes, with an optional earlier status,
 * and that hands out its state through saveState(). The page is both a list view and a lobby page,
 * so it overrides hooks of both bases.
 */
#pragma once
#include "lobby/Page.h"
#include "screens/kit/Scroll2DUI.h"
#include "screens/kit/StandingsWatch.h"

class UIText;

// The tank championship, with a tab for its description, one for its ranking, and a bar with the player's own
// record.
class TankSeasonLBUI : public Scroll2DUI, public Page {
public:
    using Mode = PrevTankSeasonLBStatus::Mode;
    // Aliases of the enumerators in PrevTankSeasonLBStatus, so the page and a saved status share
    // the same mode values.
    static constexpr Mode ABOUT_MODE = Mode::ABOUT_MODE, LEADERBOARD_MODE = Mode::LEADERBOARD_MODE;

    TankSeasonLBUI(Mode mode, const std::optional<PrevTankSeasonLBStatus>& status);
    void update(double dt) override;
    void afterPlace() override;
    std::any saveState() const override;
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void setMode(Mode mode);
    void setModeData();
    void initLB();
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onAboutButtonClicked();
    void onRankingButtonClicked();
    void onGoButtonClicked();

    Mode _mode;
    StandingsWatch _standings;
    Ref<UIView> _tabs, _ranking, _noRows;
    Ref<UIViewContainer2D> _pinned;
    Ref<UIScrollBar2D> _about;
    Ref<UIText> _cups, _cupTime, _seasonTime;
};
