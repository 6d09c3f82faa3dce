/*
 * Computes the stage of the war from the time since a saved origin, so nothing has to run when a
 * stage ends. startMs() reverses step(), and both depend on the saved pace. set() and
 * endSeasonIn() jump in time by moving the origin.
 */
#include "peers/hall/WarClock.h"

#include <numeric>

namespace hall {

namespace {

constexpr std::array<int64_t, WarClock::Stages> Seconds{20, 180, 20, 600, 20, 480, 20, 60};

constexpr int64_t secondsBefore(int64_t stage) {
    return std::accumulate(Seconds.begin(), Seconds.begin() + stage, int64_t{0});
}
constexpr int64_t RoundSeconds = secondsBefore(WarClock::Stages);

const std::string Origin = "war origin", Pace = "war pace";

const Feature warClock(2, [](Hall& hall) {
    hall.onPopulated.add([&hall] {
        hall.savedNumber(Origin) = hall.nowMs();
        hall.part<WarClock>().set(LAND_WAR_STAGE_TYPE::AUCTION);
    });
});

}  // namespace

int64_t WarClock::pace() const { return std::max<int64_t>(_hall.savedNumber(Pace), 1); }

int64_t WarClock::startMs(int64_t step) const {
    return _hall.savedNumber(Origin) +
           (step / Stages * RoundSeconds + secondsBefore(step % Stages)) * 1000 * pace();
}

void WarClock::set(LAND_WAR_STAGE_TYPE stage, int64_t pace) {
    const int64_t wanted = round() * Stages + num(stage);
    // The order matters: the wanted step is found with the old pace, but startMs() must use the
    // new one to make that step begin now.
    _hall.savedNumber(Pace) = pace;
    _hall.savedNumber(Origin) += _hall.nowMs() - startMs(wanted);
    _hall.touch();
}

void WarClock::endSeasonIn(uint32_t seconds) {
    // With 3600 seconds left and 60 wanted, the origin moves back by 3540 seconds.
    _hall.savedNumber(Origin) -= (int64_t{secondsOfSeason()} - seconds) * 1000;
    _hall.touch();
}

int64_t WarClock::step() const {
    const int64_t seconds = std::max<int64_t>(_hall.nowMs() - _hall.savedNumber(Origin), 0) / 1000 / pace();
    // Finds the last stage that has begun. At pace 1, 1600 seconds are one round of 1400 and 200
    // more, which gives stage 2 and step 10.
    int64_t stage = Stages - 1;
    while (secondsBefore(stage) > seconds % RoundSeconds) --stage;
    return seconds / RoundSeconds * Stages + stage;
}

uint32_t WarClock::secondsUntil(int64_t step) const {
    return static_cast<uint32_t>(
        std::clamp<int64_t>((startMs(step) - _hall.nowMs() + 999) / 1000, 0, INT32_MAX));
}

uint32_t WarClock::secondsOf(LAND_WAR_STAGE_TYPE stage) const {
    return static_cast<uint32_t>(Seconds[num(stage)] * pace());
}

}  // namespace hall
