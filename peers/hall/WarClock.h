#pragma once
#include "data/LegionCodes.h"
#include "peers/hall/Hall.h"

namespace hall {

// The land war's stages and the rankings' seasons, as a function of the hall's time: a client cannot be told
// of a new stage, it asks when its countdown has passed. One round of the war takes about 25 minutes.
class WarClock {
public:
    static constexpr int64_t Stages = 8, RoundsInASeason = 48;

    explicit WarClock(Hall& hall) : _hall(hall) {}

    // Puts the start of this round's auction at the present moment, or of a later stage. Every stage then
    // takes `pace` times as long as usual.
    void set(LAND_WAR_STAGE_TYPE stage, int64_t pace = 1);

    // For tests: moves on to the season's last stage, which then ends so soon.
    void endSeasonIn(uint32_t seconds);

    int64_t step() const;  // the stages that have passed in all rounds
    LAND_WAR_STAGE_TYPE stage() const { return LAND_WAR_STAGE_TYPE(step() % Stages); }
    int64_t round() const { return step() / Stages; }
    int64_t season() const { return round() / RoundsInASeason; }

    // Rounded up, and 0 for what has begun.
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
