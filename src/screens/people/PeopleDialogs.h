#pragma once
#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "screens/kit/PopUI.h"

class ProfileSheet;
class UIButton2D;
class UIScrollBar2D;
struct XMO_Army_Info;
struct XMO_State_Data;

// A player's public record, with a button for the player's legion.
class PersonalInfoUI : public PopUI {
public:
    PersonalInfoUI(Ref<XMO_State_Data> player, PERSONAL_INFO_TYPE mode);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onLegionDetailClicked();

    const Ref<XMO_State_Data> _player;
    const int64_t _since;  // frame clock time at which the record arrived
    const PERSONAL_INFO_TYPE _mode;
    Ref<ProfileSheet> _sheet;
};

// A legion with its members.
class LegionInfoUI : public PopUI {
public:
    LegionInfoUI(Ref<XMO_Army_Info> legion, LEGION_INFO_TYPE mode);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void onLegionButtonClicked() {}  // this tab is already open
    void onLandButtonClicked();
    void onLegionHistoryClicked();
    void onJoinClicked();
    void onMemberClicked(UIButton2D& row);

    const Ref<XMO_Army_Info> _legion;
    const LEGION_INFO_TYPE _mode;
    Ref<UIView> _board;
    Ref<UIScrollBar2D> _scrollbar;
};

// Explains the players' leagues.
class PersonalIntroduceUI : public PopUI {
public:
    PersonalIntroduceUI();
    static const ScreenLayout Layout;
};

// Explains this season's leagues of the legions.
class LegionVsLegionIntroduceUI : public PopUI {
public:
    static constexpr uint32_t GROUP_INFO_WIDTH = 650;
    LegionVsLegionIntroduceUI();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
};

// All military ranks, scrolled to the player's.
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
