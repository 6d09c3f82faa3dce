#pragma once
#include <cstdint>
#include <optional>
#include <string>

struct LandWarStageInfo;

// Describes the state of the land war, with the texts and the icon that all its screens use. During a stage,
// this is the stage and the time until it ends. Between two stages, it is the next stage and the time until
// it starts.
struct WarStageLine {
    explicit WarStageLine(const LandWarStageInfo& zone);
    static std::optional<WarStageLine> now();  // empty if the game server has sent no stages

    // These return the text key for a LAND_WAR_STAGE_TYPE. The three stages in which results are counted have
    // the same short name.
    static const char* nameOf(uint32_t stage);
    static const char* shortNameOf(uint32_t stage);
    static std::string iconOf(uint32_t stage);  // the path of a picture of 68 x 68
    static const char* closedKey();             // text key that replaces nameOf() if `closed`

    std::string time() const;  // "2h 5m"

    uint32_t stage;       // LAND_WAR_STAGE_TYPE
    const char* timeKey;  // "TW_HQ_TIMELEFT" or "TW_HQ_SOON"
    int64_t left;         // milliseconds
    bool closed;          // the zone is frozen, so there is no countdown
};
