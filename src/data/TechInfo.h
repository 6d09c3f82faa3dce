#pragma once
#include "data/AcceleratedCountdown.h"
#include "data/Countdown.h"
#include "data/SkillInfo.h"
#include "data/rows/BattleRows.h"
#include "net/messages/TechMessages.h"

// A technology at one level. If `canUpgrade` is true, this is the next level, which the player can start.
// Otherwise it is the level that the player has or is researching.
class TechInfo {
public:
    const Ref<XMO_Tech_Info_techs_tech_info> dynamicTechInfo;  // the server's record
    const bool canUpgrade;
    bool equipped = false;  // fitted to the tank in use

    TechInfo(Ref<XMO_Tech_Info_techs_tech_info> record, bool canUpgrade);

    // Data of the technology, the same at every level.
    uint32_t type() const { return _tech->id; }
    const std::string& name() const { return _tech->name_en; }  // for analytics
    uint32_t serial() const { return _tech->show_serial; }      // position in lists
    uint32_t weight() const { return _tech->weight; }
    int32_t rankLockLevel() const { return _tech->unlock_rank_level; }
    bool hasRankLock() const;  // despite the name, true if the player's rank is high enough
    bool isFree() const { return _tech->is_free; }
    uint32_t skillId() const { return _tech->skill_id; }
    uint32_t triggerMode() const { return _skillInfo.triggerMode(); }
    SkillInfo& skillInfo() { return _skillInfo; }

    // Data of this level.
    uint32_t level() const { return dynamicTechInfo->level; }
    uint32_t maxLevel() const { return _maxLevel; }
    bool isMaxLevel() const;
    bool isLock() const { return _upgrade->is_lock; }          // needs payment, but no research time
    uint32_t costType() const { return _upgrade->cost_type; }  // REWARD_TYPE
    uint32_t costNumber() const { return _upgrade->cost_value; }
    uint32_t state() const { return dynamicTechInfo->state; }           // TECH_STATE
    uint32_t& is_assist() const { return dynamicTechInfo->is_assist; }  // the legion was asked for help
    uint32_t fullTime() const { return _upgrade->building_time_seconds; }
    bool canEquip() const;
    TECH_INFO_STATE techState() const;

    // The progress of the research.
    int64_t leftTime() const { return _left.remnant_millisecond(); }
    void setTechUpgradeRate(double rate, int64_t agoMs = 0) { _left.setUpgradeRate(rate, agoMs); }
    bool complete() const { return leftTime() <= 0; }
    double upgradePercent() const;  // 0 to 1
    uint32_t diamonds() const;      // price for finishing the research now

private:
    const Row<DB_TECH> _tech;
    const uint32_t _maxLevel;
    const Row<DB_TECH_UPGRADE> _upgrade;
    SkillInfo _skillInfo;
    AcceleratedCountdown _left;
};

// The store's current offer of technology parts.
struct CanBuyTechPartInfo {
    uint32_t techType, techPartNumber;  // the parts on offer
    uint32_t payType, payNumber;        // the price; `payType` is a REWARD_TYPE
    bool canBuy, hasAllTechPart;
    uint32_t techPartStock, dayTechPartTotoal;  // purchases left today, and allowed per day
    Countdown leftSec;                          // ms until the next offer, despite the name

    explicit CanBuyTechPartInfo(const XMO_CanBuyTechPart& offer);
};
