#pragma once
#include <any>
#include <cstdint>
#include <optional>
#include <string>

#include "runtime/base/Ref.h"

struct XMO_Army_Icon;

// The lobby's history of earlier pages, so that going back shows them as they were left.

struct BackInfo {
    std::string uiName;    // the page: "_mainUI"
    std::any arguments{};  // the result of its Page::saveState()
};

struct PrevScrollStatus {
    std::optional<double> scroller_position;  // in layout units
    std::optional<uint32_t> start_index;      // the item before the first one built, if there was one
    bool myList = false;                      // the player's own row was pinned below the list
};

struct PrevLeaderBoardStatus {
    // The contents of the leaderboard.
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
    std::optional<uint32_t> key;  // the legion or the player whose page it is
    std::string select_button, select_sub_button;
    std::optional<PrevScrollStatus> scrollStatus;
};

// Also opens the legion screen at a page.
struct PrevLegionStatus {
    uint32_t mode;  // MY_LEGION_MAIN_UI_TYPE

    // The legion that the player is about to found.
    std::string name{};
    Ref<XMO_Army_Icon> badge{};
    std::optional<uint32_t> color{};
};

struct PrevTankSeasonLBStatus {
    enum Mode : uint32_t { ABOUT_MODE = 1, LEADERBOARD_MODE = 2 };

    Mode mode;
    std::optional<PrevScrollStatus> scrollStatus;
};
