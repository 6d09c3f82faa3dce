/*
 * Wraps the land war's messages and table rows in records that screens can read, with end times
 * turned into countdowns and a land's rewards gathered in advance.
 */
#include "data/LandWarInfo.h"

#include "data/LegionCodes.h"
#include "data/RewardCodes.h"
#include "data/Tables.h"
#include "data/rows/LegionRows.h"
#include "net/messages/LandWarMessages.h"

// The countdowns read `xmo` because `stage` has been moved from, so `xmo` must stay the first
// member.
LandWarStageInfo::LandWarStageInfo(Ref<XMO_Land_War_Stage> stage)
    : xmo(std::move(stage)),
      endTime(xmo->stage_end_time),
      nextStartTime(xmo->next_stage_start_time),
      nextKnockTime(xmo->next_knock_time),
      finalEndTime(xmo->final_overtime) {}

LandWarStageInfo::Shown LandWarStageInfo::shown() const {
    // An AUCTION whose countdown has reached 0 shows the next stage and its start; FREEZE keeps
    // showing itself even at 0.
    const bool between = xmo->stage != LAND_WAR_STAGE_TYPE::FREEZE &&
                         (xmo->stage == LAND_WAR_STAGE_TYPE::WAIT || endTime <= 0);
    if (between) return {xmo->next_stage, "TW_HQ_SOON", nextStartTime};
    return {xmo->stage, "TW_HQ_TIMELEFT", endTime};
}

LandWarTankLockInfo::LandWarTankLockInfo(Ref<XMO_Land_War_Tank> tank)
    : xmo(std::move(tank)), endTime(xmo->end_time) {}

LandWarLandInfo::LandWarLandInfo(Row<DB_LAND_INFO> row) : land_db(std::move(row)) {
    const auto contents = table<DB_LAND_REWARD_CONTENT>();
    // A land has reward sets, and each set has contents; this flattens both levels into one list.
    for (const auto& set : table<DB_LAND_REWARD>()->where(&DB_LAND_REWARD::land_id, land_db->id)) {
        for (const auto& reward : contents->where(&DB_LAND_REWARD_CONTENT::reward_id, set->id)) {
            land_reward.push_back(reward);
        }
    }
}
uint32_t LandWarLandInfo::id() const { return land_db->id; }
uint32_t LandWarLandInfo::land_win_point() const {
    // Only the first reward of this type counts.
    for (const auto& reward : land_reward) {
        if (reward->reward_type == REWARD_TYPE::LAND_WAR_POINT) return reward->reward_num;
    }
    return 0;
}
