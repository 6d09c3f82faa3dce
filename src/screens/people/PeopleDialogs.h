#pragma once
#include "data/LegionCodes.h"
#include "screens/kit/PopUI.h"

class ProfileSheet;
class UIButton2D;
class UIScrollBar2D;

// The player whose record the lobby has just fetched. lobbyMemory().PersonalInfoType chooses the ways on from
// here.
class PersonalInfoUI : public PopUI {
public:
    PersonalInfoUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onLegionDetailClicked();

    const uint32_t _mode;
    Ref<ProfileSheet> _sheet;
};

// The legion whose record the lobby has just fetched, with its members.
class LegionInfoUI : public PopUI {
public:
    explicit LegionInfoUI(uint32_t mode);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void showLegion();
    void onLegionButtonClicked() {}  // the tab that is shown
    void onLandButtonClicked();
    void onLegionHistoryClicked();
    void onJoinClicked();
    void onMemberClicked(UIButton2D& row);

    const LEGION_INFO_TYPE _mode;
    Ref<UIView> _board;
    Ref<UIScrollBar2D> _scrollbar;
};

// The ladder of the players' leagues.
class PersonalIntroduceUI : public PopUI {
public:
    PersonalIntroduceUI();
    static const ScreenLayout Layout;
};

// The leagues in which the legions clash this season.
class LegionVsLegionIntroduceUI : public PopUI {
public:
    static constexpr uint32_t GROUP_INFO_WIDTH = 650;
    LegionVsLegionIntroduceUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
};

// All military ranks, with the player's in sight.
class RankIntroduceUI : public PopUI {
public:
    explicit RankIntroduceUI(uint32_t rank_level);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void scrollToOwnRank(size_t ranks);
    void onSelectButtonClicked() {}

    const uint32_t _rank_level;
    Ref<UIScrollBar2D> _scrollbar;
};
