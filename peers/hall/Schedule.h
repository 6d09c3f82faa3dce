#pragma once
#include "peers/hall/Battles.h"

// Activities: battles that are open at set times, with a few tickets for each time slot.
namespace hall {

// Ids of the activities, which the challenges and the tank season also use.
enum Activity : uint32_t {
    FundHunt = 1,
    RichBrawl,
    DiamondHunt,
    TeamDrill,
    Stronghold,
    TankSeason,
    LegionClash
};

bool isOpen(Hall& hall, uint32_t activity_id);  // also true for 0, which means no activity
// Returns the entry with the map, fuel and bonus of its activity's open slot. An entry without an activity is
// returned unchanged. Refuses a role that may not enter now.
Entry scheduled(Role& role, Entry entry);
// Takes one of the role's tickets, and sends the number of tickets left.
void takeTicket(Role& role, uint32_t activity_id);

}  // namespace hall
