#pragma once
#include <optional>
#include <vector>

#include "runtime/base/Ref.h"
#include "shell/Single.h"

class TankData;
class UpgradeInfo;
struct XMO_Attribute_Info_200;
struct XMO_Simply_Tank_Info;

// The player's tanks.
class OwnedTanks : public Single<OwnedTanks> {
public:
    // One for each tank model, owned or not. Replaced with every new profile.
    std::vector<Ref<TankData>> tanks;
    void setTanks(const XMO_Attribute_Info_200& profile);

    static Ref<TankData> defaultTank();                   // the tank in use; may be null
    static uint32_t defaultTankId();                      // its model, or 0
    static Ref<TankData> tankOfModel(uint32_t model_id);  // owned or not; null for an unknown model
    static bool hasTank(uint32_t model_id);
    bool hasEquip(uint32_t garageType, uint32_t model_id = 0) const;

    static bool hasBetterTank(uint32_t model_id);
    static bool hasBetterPattern(uint32_t model_id);
    static bool hasBetterDecal(uint32_t model_id);
    // The remaining share of a look's lifetime on a tank, from 0 to 1.
    double getPatternDurability(uint32_t tankModel, uint32_t patternModel) const;
    double getDecalDurability(uint32_t tankModel, uint32_t decalModel) const;

    // For a type of part, on the tank in use.
    Ref<UpgradeInfo> getThisUpgrades(uint32_t type) const;
    uint32_t getThisUpgradesLevel(uint32_t type) const;
    static std::optional<uint32_t> getThisUpgradesNumber(uint32_t type);  // its index in UPGRADE_TYPE
    int64_t getUpgradeRemainingTime(uint32_t tankModel, uint32_t type) const;

    // Updates the two fields below: whether the player has enough fund for an upgrade, and the index of that
    // part in UPGRADE_TYPE.
    void hasUpgrade();
    bool canShowFundsEnough = false;
    std::optional<uint32_t> fundsEnoughUpgradeID = 0;

    // Sets the rate of all countdowns that elite time accelerates. It has been in effect for `agoMs` already.
    void updateUpgradeRate(double rate, int64_t agoMs = 0);
    void updateTankInfo(const XMO_Simply_Tank_Info& xmo);

    // The value of an attribute (ATTR_TYPE), as the sum of its parts. Each part is a level or a model, -1 to
    // leave it out, or -2 for the player's current one.
    static int32_t getTotalAttribute(int32_t attribute, int32_t roleLevel, int32_t tank, int32_t track,
                                     int32_t engine, int32_t turret, int32_t gun, int32_t armor,
                                     int32_t pattern, int32_t decal, int32_t composedPattern, int32_t skin);
    // The same for the tank in use, with `id` for the part at `position` (0 is the role's level) and `fill`
    // for all others.
    static int32_t getRoughTotalAttribute(int32_t attribute, int32_t fill, int32_t id = -1,
                                          int32_t position = -1);

    void updateRemantSeconds();  // about once a second
};

inline OwnedTanks& ownedTanks() { return *OwnedTanks::instance(); }
