#pragma once
#include <string>

#include "data/Rows.h"

struct DB_LAND_INFO;
struct DB_LAND_TYPE;
struct DB_LAND_ZONE;

// The tables and the server's settings of the land war; a base class of LandWarManager. Functions return
// null, 0 or an empty text if nothing is found.
struct LandTables {
    static const Rows<DB_LAND_INFO>& LAND_INFO();
    static const Rows<DB_LAND_ZONE>& LAND_ZONE();  // in the order in which they are shown
    static const Rows<DB_LAND_TYPE>& landTypes();

    static Row<DB_LAND_INFO> getLandDBById(uint32_t land_id);
    static std::string getLandNameById(uint32_t land_id);  // a text key
    static Row<DB_LAND_ZONE> getZoneDBByZoneID(uint32_t zone_id);
    static Row<DB_LAND_TYPE> getLandType(uint32_t level);
    static uint32_t getLandTypeByLandID(uint32_t land_id);
    static std::string getTankGroupLimitByLandType(uint32_t level);  // "2,3,4"
    static std::vector<uint32_t> tankGroupsOfLandType(uint32_t level);

    static bool canShowMainEntrance();
    static uint32_t getLandWarKnockoutDefaultTicket();
    static uint32_t getLandWarFinalDefaultTicket();
    static uint32_t getLandWarFinalKnockoutMax();  // how many legions may attack one land
    static uint32_t getLandWarAuctionMax();        // limit for a legion's lands plus its bids in one zone

    static bool allMapDownLoadFinish();  // every land-war map is installed and open at the player's level
    static std::string calculationRate(uint32_t battle_win_num, uint32_t battle_num);  // "33.33%"
};
