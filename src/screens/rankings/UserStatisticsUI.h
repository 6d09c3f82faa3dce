#pragma once
#include "data/PlayerCodes.h"
#include "lobby/Page.h"
#include "screens/kit/StandingsWatch.h"
#include "ui/core/UISprite.h"

class ProfileSheet;
class UIButton2D;
class UIScrollBar2D;
struct XMO_State_Data;

// The player's own profile, with two tabs. The page is created anew for the other tab.
class UserStatisticsUI : public UISprite, public Page {
public:
    explicit UserStatisticsUI(USERSTATISTICS_UI_TYPE mode);
    static const ScreenLayout Layout;

    std::any saveState() const override { return _mode; }

private:
    void onBuilt() override;

    const USERSTATISTICS_UI_TYPE _mode;
};

// The personal tab: the player's public record, and buttons to change it.
class StatisticsUI : public UISprite {
public:
    StatisticsUI();
    static const ScreenLayout Layout;

    void update(double dt) override;
    void dispose() override;

private:
    void onBuilt() override;
    void refresh() override;
    void askForRecord();
    void setNum(const Ref<XMO_State_Data>& record);
    void unlock();
    void onNameEditClicked();
    void onEditSignatureClicked();
    void onRankDetailClicked();
    void onLegionDetailClicked();

    uint32_t _rank_level = 0;
    bool _hasSetNum = false, _locked = false;
    StandingsWatch _standings;
    Ref<UIScrollBar2D> _list;
    Ref<ProfileSheet> _sheet;
    Ref<UIView> _edit;
};

// The elite tab: the benefits of two neighbouring levels, side by side.
class UserVipUI : public UISprite {
public:
    UserVipUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void setVipList(uint32_t level);
    void onVipLeftButtonClicked() { setVipList(_level - 1); }
    void onVipRightButtonClicked() { setVipList(_level + 1); }

    uint32_t _level = 0;  // the higher of the two levels
    Ref<UIButton2D> _left, _right;
    Ref<UIScrollBar2D> _list;
};
