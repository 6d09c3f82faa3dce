#pragma once
#include "data/AcceleratedCountdown.h"
#include "data/LookInfo.h"
#include "data/TankCodes.h"

struct DB_TANK_MODEL;
struct DB_UPGRADE_MAP;
struct XMO_Attribute_Info_200_tanks_tank_info;
struct XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info;
struct XMO_Upgrade_Price;

// One part of a tank and its upgrade.
class UpgradeInfo {
public:
    using Entry = XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info;
    const uint32_t type;  // UPGRADE
    Ref<Entry> xmo;       // the server's entry, which this class changes; null if there is none
    std::optional<AcceleratedCountdown> upgrade_remnant;

    explicit UpgradeInfo(uint32_t type) : type(type) {}

    bool is_started() const;
    uint32_t level() const;
    int64_t remnantMillisecond() const {
        return upgrade_remnant ? upgrade_remnant->remnant_millisecond() : 0;
    }
    int64_t maxMillisecond() const { return _max; }  // duration of the whole upgrade
    void setRemnant(double quotiety);  // reads the times from `xmo`; `quotiety` is a factor for the duration

private:
    int64_t _max = 0;
};

// The progress of a tank's upgrades.
struct UpgradePercentInfo {
    uint32_t upgradeCompletedCount = 0;  // finished, but not collected yet
    uint32_t percent = 0;                // of the running upgrade
    bool allMax = false;
};

// A tank that exists in the game, whether the player owns it or not. Functions that change the tank write to
// the server's entry, which is also part of the player's profile, so the profile stays up to date.
class TankData {
public:
    using Entry = XMO_Attribute_Info_200_tanks_tank_info;
    const uint32_t model_id;
    const Row<DB_TANK_MODEL> model_db;
    std::optional<AcceleratedCountdown> remnant;  // time until the tank is delivered

    explicit TankData(const Row<DB_TANK_MODEL>& row);

    const Ref<Entry>& xmo() const { return _xmo; }
    void setXmo(Ref<Entry> entry);  // also rebuilds the lists returned below

    const std::vector<Ref<UpgradeInfo>>& upgrades() const { return _upgrades; }
    const std::vector<Ref<PatternInfo>>& patterns() const { return _patterns; }
    const std::vector<Ref<DecalInfo>>& decals() const { return _decals; }
    const std::vector<Ref<ComposedPatternInfo>>& composepatterns() const { return _composepatterns; }
    const std::vector<Ref<TankSkinInfo>>& tank_skins() const { return _tank_skins; }

    bool is_usable() const { return _xmo != nullptr; }  // owned
    bool is_default() const;                            // the tank in use
    bool haul_off() const;                              // delivered
    int64_t haul_millisecond() const { return remnant ? remnant->remnant_millisecond() : 0; }
    std::string tankName() const;  // text key

    // What the tank wears; null or 0 means nothing. Without an equipped skin, defaultSkinID() returns the
    // standard skin of the tank model.
    Ref<PatternInfo> defaultPattern() const;
    Ref<DecalInfo> defaultDecal() const;
    Ref<ComposedPatternInfo> defaultComposedPattern() const;
    Ref<TankSkinInfo> defaultSkin() const;
    uint32_t defaultPatternID() const;
    uint32_t defaultDecalID() const;
    uint32_t defaultComposedPatternID() const;
    uint32_t defaultSkinID() const;
    bool hasPattern(uint32_t model_id) const;
    bool hasDecal(uint32_t model_id) const;
    bool hasComposePattern(uint32_t model_id) const;

    // Whether the tank shows its pattern, decal or skin.
    bool getTankShow(TANK_SHOW_TYPE type) const;
    void setTankShow(TANK_SHOW_TYPE type, bool show);

    // Makes the tank wear this pattern, decal or skin instead of the current one. 0 only removes the current
    // one.
    void usePattern(uint32_t model_id);
    void useDecal(uint32_t model_id);
    void useComposedPattern(uint32_t model_id);
    void setSkinUse(uint32_t skin_id);

    // Adds or renews a pattern, decal or skin, and makes the tank wear it. Without `minutes`, it lasts as
    // long as its table row says.
    void addNewPattern(uint32_t model_id, std::optional<int32_t> minutes = {});
    void addNewDecal(uint32_t model_id, std::optional<int32_t> minutes = {});
    void addNewComposePattern(uint32_t model_id, int32_t seconds);
    void addNewSkin(uint32_t skin_id);

    void setUpgradesByList(const XMO_Upgrade_Price& reply);
    uint32_t getUpgradesCount(uint32_t type) const;  // the highest level that the part can reach
    UpgradePercentInfo getTankUpgradeValues() const;

    void setUpgradeRate(double rate, int64_t agoMs = 0);  // speed of the delivery and of all upgrades

    void update();  // called about once a second; removes expired patterns and decals

private:
    Ref<Entry> _xmo;
    Ref<Rows<DB_UPGRADE_MAP>> _levels;
    std::vector<Ref<UpgradeInfo>> _upgrades;
    std::vector<Ref<PatternInfo>> _patterns;
    std::vector<Ref<DecalInfo>> _decals;
    std::vector<Ref<ComposedPatternInfo>> _composepatterns;
    std::vector<Ref<TankSkinInfo>> _tank_skins;
};
