#pragma once
#include <map>

#include "data/Rows.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct DB_LEGION_MEDAL;
struct DB_LEGION_MEDAL_TYPE;
struct XMO_Army_Medal_Info;
struct XMO_Legion_Medal_Info;

// The two medals that a legion earns in a season of the land war. A `type` is a LEGION_MEDAL_TYPE. Functions
// return null or 0 if nothing is found.
class LegionMedalManager : public Single<LegionMedalManager>, public Tracked {
public:
    using Medals = std::vector<Ref<XMO_Legion_Medal_Info>>;

    // The medal's levels, the lowest first.
    static std::vector<Row<DB_LEGION_MEDAL>> getLegionMedal(uint32_t type);
    static Row<DB_LEGION_MEDAL> getLegionMedalLevel(uint32_t type, uint32_t level);
    static Row<DB_LEGION_MEDAL> getLegionMedalByLevelId(uint32_t id);
    static Row<DB_LEGION_MEDAL_TYPE> getLegionMedalType(uint32_t type);
    static Ref<XMO_Legion_Medal_Info> getLegionMedals(const Medals& medals, uint32_t type);
    static bool hasLegionMedalByMedalId(uint32_t id);  // the player's legion has reached this medal level

    // How often the player has received the medal's reward today.
    static uint32_t getLegionMedalDayCount(uint32_t type);
    static void setLegionMedalDayCount(uint32_t type, uint32_t count);

    // The value that a medal's progress bar showed last. Before that, the first value from the game server.
    void setMedalValue(const Medals& medals);
    uint32_t getReadMedalValue(uint32_t type) const;
    void setReadMedalValue(uint32_t type, uint32_t value);
    void reset() { readMedalValue.clear(); }

    // Updates the legion's medals and today's counts, showing the waiting indicator.
    void sendGetLegionMedal(Callback<const XMO_Army_Medal_Info&> callback);

private:
    std::map<uint32_t, uint32_t> readMedalValue;
};
