#pragma once
#include <cstdint>
#include <optional>
#include <string>

struct LandWarStageInfo;

// How the land war stands, in the words and the emblem that all its screens use: the stage that runs and the
// time until its end or, when none runs, the next one and the time until its start.
struct WarStageLine {
    explicit WarStageLine(const LandWarStageInfo& zone);
    static std::optional<WarStageLine> now();  // of the current stage; nothing without one

    // Text keys by LAND_WAR_STAGE_TYPE. The short name has one word for all three tallies.
    static const char* nameOf(uint32_t stage);
    static const char* shortNameOf(uint32_t stage);
    static std::string iconOf(uint32_t stage);  // the path of a picture of 68 x 68
    static const char* closedKey();             // what is said in place of a line while the war is closed

    std::string time() const;  // "2h 5m"

    uint32_t stage;       // LAND_WAR_STAGE_TYPE
    const char* timeKey;  // "TW_HQ_TIMELEFT" or "TW_HQ_SOON"
    int64_t left;         // milliseconds
    bool closed;          // the zone is frozen, and has no time to count
};
