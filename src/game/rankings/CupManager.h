#pragma once
#include "data/Countdown.h"
#include "data/Rows.h"
#include "shell/Single.h"

struct DB_LAND_SEASON_TOPLIST_CUP;

// The cups that seasons award: their pictures, and how long the player holds them. A type is a CUP_TYPE.
class CupManager : public Single<CupManager> {
public:
    static constexpr uint32_t SMALL_SIZE = 1, NORMAL_SIZE = 2, BIG_SIZE = 3;

    static const Rows<DB_LAND_SEASON_TOPLIST_CUP>& LAND_WAR_CUP();
    static Row<DB_LAND_SEASON_TOPLIST_CUP> getLandCupData(uint32_t model_id);
    // Returns the name of a file in "ui2d/icon/". Only land-war cups have models; `model_id` 0 is the current
    // cup.
    static std::string getCupImageName(uint32_t type, uint32_t model_id, uint32_t size);
    static bool isCup(uint32_t type);
    static bool hasCup(uint32_t type, uint32_t model_id);  // with `model_id` 0, any cup of that type

    // Milliseconds until the player loses the cups of a type. The setters take seconds; 0 keeps the cups.
    int64_t landWarCupEndTime() const { return _landWar.end; }
    void setTopListSeasonEndTime(int64_t seconds) { renew(_topList, seconds); }
    void setTankSeasonRewardEndTime(int64_t seconds) { renew(_tankSeason, seconds); }
    void setLandWarCupEndTime(int64_t seconds) { _landWar = Holding(seconds); }

    void update();

private:
    struct Holding {
        explicit Holding(int64_t seconds = 0) : end(seconds), isKnown(seconds != 0), armed(isKnown) {}
        bool endsNow() { return armed && end <= 0 && std::exchange(armed, false); }
        Countdown end;
        bool isKnown, armed;
    };
    static void renew(Holding& held, int64_t seconds);
    Holding _topList, _tankSeason, _landWar;
};
