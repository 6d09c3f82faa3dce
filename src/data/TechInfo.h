#pragma once
#include "data/Countdown.h"
#include "data/Rows.h"
#include "data/SkillInfo.h"

struct DB_TECH;
struct DB_TECH_UPGRADE;
struct XMO_CanBuyTechPart;
struct XMO_Tech_Info_techs_tech_info;

// One technology of the player at the level that can be worked on: a development under way or done or, when
// made with `canUpgrade`, the next step the player may start.
class TechInfo {
public:
    const Ref<XMO_Tech_Info_techs_tech_info> dynamicTechInfo;  // the server's record
    const bool canUpgrade;
    const Row<DB_TECH> tech;
    const uint32_t maxLevel;
    const Row<DB_TECH_UPGRADE> upgrade;  // of the record's level
    SkillInfo skillInfo;
    bool equipped = false;  // fitted to the tank in use

    TechInfo(Ref<XMO_Tech_Info_techs_tech_info> record, bool canUpgrade);

    uint32_t type() const;
    uint32_t level() const;
    uint32_t state() const;  // TECH_STATE
    bool isMaxLevel() const;
    bool canEquip() const;
    bool hasRankLock() const;  // the player's rank is high enough
    TECH_INFO_STATE techState() const;

    int64_t leftTime() const { return _left.left(); }
    void setLeftTime(int64_t seconds) { _left = SpedCountdown(seconds * 1000); }
    void setUpgradeRate(double rate) { _left.setRate(rate, 1000); }
    bool complete() const { return leftTime() <= 0; }
    double upgradePercent() const;  // 0 to 1
    uint32_t diamonds() const;      // to finish the development now

private:
    SpedCountdown _left;
};

// The store's present offer of technology parts.
struct CanBuyTechPartInfo : Timed<XMO_CanBuyTechPart> {
    explicit CanBuyTechPartInfo(Ref<XMO_CanBuyTechPart> offer);
};
