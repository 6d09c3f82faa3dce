#pragma once
#include "data/LegionCodes.h"

namespace hall {

class Hall;

// Begins the land war's round anew at that stage. The veterans' legion has played the stages before it: it
// has won two bids, and its first veteran to sign in has a tank locked to the first of those lands. With a
// pace of 1,000 a stage stands still for days.
void startLandWar(Hall& hall, LAND_WAR_STAGE_TYPE stage, int64_t pace = 1);

// What the season's rewards ask of a legion and of a player, in points.
constexpr uint32_t LegionPointsRequired = 500, PlayerPointsRequired = 50;

// The discounts that the best legions win, each for one purchase.
constexpr struct { uint32_t model, percent; } WonTankSale{10, 60}, WonPatternSale{82, 50};

// Mails each player what the rankings promise him for his places and points, and for his legion's.
void payLandWarSeason(Hall& hall);

uint32_t landsOwnedBy(Hall& hall, uint32_t army_id, uint32_t land_type);

}  // namespace hall
