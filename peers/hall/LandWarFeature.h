#pragma once
#include "data/LegionCodes.h"

namespace hall {

class Hall;

// Restarts the land war's round at this stage, with stages that last `pace` times as long (1,000 makes them
// last for days). The earlier stages count as played: the veterans' legion has won the bids for two
// lands, and the first veteran to sign in has a tank locked to one of them.
void startLandWar(Hall& hall, LAND_WAR_STAGE_TYPE stage, int64_t pace = 1);

// Points that a legion and a player need for the season's rewards.
constexpr uint32_t LegionPointsRequired = 500, PlayerPointsRequired = 50;

// The discounts that the best legions win, each for one purchase.
constexpr struct {
    uint32_t model, percent;
} WonTankSale{10, 60}, WonPatternSale{82, 50};

// Mails the season's rewards to all players, for their own places and points and for their legion's.
void payLandWarSeason(Hall& hall);

uint32_t landsOwnedBy(Hall& hall, uint32_t army_id, uint32_t land_type);

}  // namespace hall
