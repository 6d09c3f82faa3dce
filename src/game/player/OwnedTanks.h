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
    // One entry for each tank model, even if the player doesn't own it. Replaced with every new profile.
    std::vector<Ref<TankData>> tanks;
    void setTanks(const XMO_Attribute_Info_200& profile);

    static Ref<TankData> defaultTank();                   // the tank in use; may be null
    static uint32_t defaultTankId();                      // the model of the tank in use, or 0
    static Ref<TankData> tankOfModel(uint32_t model_id);  // also if not owned; null for an unknown model
    static bool hasTank(uint32_t model_id);
    bool hasEquip(uint32_t garageType, uint32_t model_id = 0) const;

    static bool hasBetterTank(uint32_t model_id);
    static bool hasBetterPattern(uint32_t model_id);
    static bool hasBetterDecal(uint32_t model_id);
    // The remaining share of the lifetime of a tank's pattern or decal, from 0 to 1.
    double getPatternDurability(uint32_t tankModel, uint32_t patternModel) const;
    double getDecalDurability(uint32_t tankModel, uint32_t decalModel) const;

    // These functions are about one part of the tank in use, such as its engine. `type` is the type of the
    // part.
    Ref<UpgradeInfo> getThisUpgrades(uint32_t type) const;
    uint32_t getThisUpgradesLevel(uint32_t type) const;
    static std::optional<uint32_t> getThisUpgradesNumber(uint32_t type);  // the part's index in UPGRADE_TYPE
    int64_t getUpgradeRemainingTime(uint32_t tankModel, uint32_t type) const;

    // Updates the two fields below: whether the player has enough fund to upgrade a part of the tank in use,
    // and the index of that part in UPGRADE_TYPE.
    void hasUpgrade();
    bool canShowFundsEnough = false;
    std::optional<uint32_t> fundsEnoughUpgradeID = 0;

    // Sets the rate of all countdowns that elite time accelerates. `agoMs` is how long the rate has already
    // been in effect.
    void updateUpgradeRate(double rate, int64_t agoMs = 0);
    void updateTankInfo(const XMO_Simply_Tank_Info& xmo);

    // Returns the value of an attribute (ATTR_TYPE) for a tank with these levels and models. An argument of
    // -1 adds nothing to the value. -2 stands for the player's current level or model.
    static int32_t getTotalAttribute(int32_t attribute, int32_t roleLevel, int32_t tank, int32_t track,
                                     int32_t engine, int32_t turret, int32_t gun, int32_t armor,
                                     int32_t pattern, int32_t decal, int32_t composedPattern, int32_t skin);
    // Calls getTotalAttribute() for the tank in use. Passes `id` at `position` (0 is `roleLevel`), and `fill`
    // for all other levels and models.
    static int32_t getRoughTotalAttribute(int32_t attribute, int32_t fill, int32_t id = -1,
                                          int32_t position = -1);

    void updateRemantSeconds();  // called about once a second
};

inline OwnedTanks& ownedTanks() { return *OwnedTanks::instance(); }
