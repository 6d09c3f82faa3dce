#pragma once
#include "peers/hall/Battles.h"

// The battles that open at set times, each with a few tickets a slot.
namespace hall {

// Their ids, for whoever names one: a challenge, a season.
enum Activity : uint32_t {
    FundHunt = 1,
    RichBrawl,
    DiamondHunt,
    TeamDrill,
    Stronghold,
    TankSeason,
    LegionClash
};

bool isOpen(Hall& hall, uint32_t activity_id);  // true for 0, which is no activity
// The entry with the map, fuel and bonus of its activity's open slot; one without an activity stays as it is.
// Refuses a role who may not enter now.
Entry scheduled(Role& role, Entry entry);
void takeTicket(Role& role, uint32_t activity_id);  // and tells him

}  // namespace hall
