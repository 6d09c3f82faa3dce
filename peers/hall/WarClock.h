#pragma once
#include "data/LegionCodes.h"
#include "peers/hall/Hall.h"

namespace hall {

// Derives the land war's stage and the rankings' season from the hall's time. There is no message for a new
// stage: a client asks when its countdown has ended. One round of the war takes about 25 minutes.
class WarClock {
public:
    static constexpr int64_t Stages = 8, RoundsInASeason = 48;

    explicit WarClock(Hall& hall) : _hall(hall) {}

    // Starts this stage of the current round now. Every stage then takes `pace` times as long as usual.
    void set(LAND_WAR_STAGE_TYPE stage, int64_t pace = 1);

    // For tests: skips time, so that the season ends in `seconds`.
    void endSeasonIn(uint32_t seconds);

    int64_t step() const;  // number of stages that have passed in all rounds
    LAND_WAR_STAGE_TYPE stage() const { return LAND_WAR_STAGE_TYPE(step() % Stages); }
    int64_t round() const { return step() / Stages; }
    int64_t season() const { return round() / RoundsInASeason; }

    // Returns the time until a stage begins, rounded up, or 0 if it has begun.
    uint32_t secondsUntil(int64_t step) const;
    uint32_t secondsUntil(LAND_WAR_STAGE_TYPE stage) const {
        return secondsUntil(round() * Stages + num(stage));
    }
    uint32_t secondsOfSeason() const { return secondsUntil((season() + 1) * RoundsInASeason * Stages); }
    // The tank championship's battles end one round of the war before the season does.
    uint32_t secondsOfChampionship() const {
        return secondsUntil(((season() + 1) * RoundsInASeason - 1) * Stages);
    }
    uint32_t secondsOf(LAND_WAR_STAGE_TYPE stage) const;

private:
    int64_t pace() const;
    int64_t startMs(int64_t step) const;  // since 1970

    Hall& _hall;
};

}  // namespace hall
