#pragma once
#include <array>

#include "game/landwar/LandWarManager.h"
#include "game/rankings/TankSeasonManager.h"
#include "game/rankings/TopListManager.h"
#include "screens/kit/LegionWatch.h"

// Detects that the rankings in a view are outdated: they are valid only for one season, and most of them only
// while the player stays in the same legion. In update():
//
//     if (_standings.haveChanged(StandingsWatch::LAND_WAR)) askAnew();
class StandingsWatch {
public:
    enum Seasons : uint32_t { NONE = 0, LEAGUES = 1, CLASH = 2, CHAMPIONSHIP = 4, LAND_WAR = 8, ALL = 15 };

    bool haveChanged(Seasons seasons, bool withLegion = true) {
        bool changed = _legion.hasChanged() && withLegion;
        const bool legionsFight = TopListManager::isLegionSeasonOpen();
        changed |= std::exchange(_legionsFight, legionsFight) != legionsFight && (seasons & CLASH);
        const std::array left{topLists().seasonEndTime(), topLists().legionVsLegionEndTime(),
                              tankSeason().seasonEndTime(), landWar().seasonEndTime()};
        for (size_t season = 0; season < left.size(); ++season) {
            if (left[season] <= 0)
                _over[season] = true;  // stays true until the game server announces the next season
            else
                changed |= std::exchange(_over[season], false) && (seasons & 1u << season);
        }
        return changed;
    }

private:
    LegionWatch _legion;
    // False between two seasons, when legions can't fight each other.
    bool _legionsFight = TopListManager::isLegionSeasonOpen();
    std::array<bool, 4> _over{};  // whether each season is over, in the order of Seasons
};
