#pragma once
#include <any>
#include <cstdint>
#include <optional>
#include <string>

#include "runtime/base/Ref.h"

struct XMO_Army_Icon;

// The lobby's history: earlier pages with their state, so that going back shows each as the player left it.

struct BackInfo {
    std::string uiName;    // name of the page, for example "_mainUI"
    std::any arguments{};  // the result of the page's saveState()
};

struct PrevScrollStatus {
    std::optional<double> scroller_position;  // in layout units
    std::optional<uint32_t> start_index;      // index of the row before the first of Scroll2DUI::list()
    bool myList = false;                      // the player's own row was shown below the list
};

struct PrevLeaderBoardStatus {
    // What the leaderboard shows.
    enum : uint32_t {
        GLOBAL_LEGION_MODE = 10,
        GLOBAL_PERSON_MODE = 11,
        SEASON_LEGION_MODE = 12,
        SEASON_PERSON_MODE = 13,
        SEASON_LEGION_VS_LEGION_MODE = 14,
        SEASON_MY_PERSON_MODE = 15,
        HOF_LEGION_MODE = 16,  // the hall of fame
        HOF_PERSON_MODE = 17,
        HOF_LEGION_INFO_MODE = 18,
        HOF_PERSON_INFO_MODE = 19,
    };

    uint32_t mode;
    std::optional<uint32_t> key;  // id of the legion or player, if `mode` shows only one
    std::string select_button, select_sub_button;
    std::optional<PrevScrollStatus> scrollStatus;
};

// The state of the legion screen. Also used to open the screen at a certain page.
struct PrevLegionStatus {
    uint32_t mode;  // MY_LEGION_MAIN_UI_TYPE

    // What the player has chosen for a new legion.
    std::string name{};
    Ref<XMO_Army_Icon> badge{};
    std::optional<uint32_t> color{};
};

struct PrevTankSeasonLBStatus {
    enum Mode : uint32_t { ABOUT_MODE = 1, LEADERBOARD_MODE = 2 };

    Mode mode;
    std::optional<PrevScrollStatus> scrollStatus;
};
