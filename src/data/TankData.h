#pragma once
#include "data/AcceleratedCountdown.h"
#include "data/LookInfo.h"
#include "data/TankCodes.h"

struct DB_TANK_MODEL;
struct DB_UPGRADE_MAP;
struct XMO_Attribute_Info_200_tanks_tank_info;
struct XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info;
struct XMO_Upgrade_Price;

// One part of a tank and its development.
class UpgradeInfo {
public:
    using Entry = XMO_Attribute_Info_200_tanks_tank_info_upgrades_upgrade_info;
    const uint32_t type;  // UPGRADE
    Ref<Entry> xmo;       // the server's entry, edited in place; null while the tank has none
    std::optional<AcceleratedCountdown> upgrade_remnant;

    explicit UpgradeInfo(uint32_t type) : type(type) {}

    bool is_started() const;
    uint32_t level() const;
    int64_t remnantMillisecond() const {
        return upgrade_remnant ? upgrade_remnant->remnant_millisecond() : 0;
    }
    int64_t maxMillisecond() const { return _max; }  // the whole development
    void setRemnant(double quotiety);  // takes the times of `xmo`, multiplying the whole one by `quotiety`

private:
    int64_t _max = 0;
};

// The progress of a tank's upgrades.
struct UpgradePercentInfo {
    uint32_t upgradeCompletedCount = 0;  // finished, waiting to be collected
    uint32_t percent = 0;                // of the running upgrade
    bool allMax = false;
};

// A tank of the catalogue, owned by the player or not. Edits the server's entry in place, since the player's
// profile shares it.
class TankData {
public:
    using Entry = XMO_Attribute_Info_200_tanks_tank_info;
    const uint32_t model_id;
    const Row<DB_TANK_MODEL> model_db;
    std::optional<AcceleratedCountdown> remnant;  // of the delivery

    explicit TankData(const Row<DB_TANK_MODEL>& row);

    const Ref<Entry>& xmo() const { return _xmo; }
    void setXmo(Ref<Entry> entry);  // rebuilds the lists below, with all looks of the tables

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

    // The look in use: null or 0 if there is none, but defaultSkinID() then returns the model's own skin.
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

    // Whether the tank shows looks of that kind.
    bool getTankShow(TANK_SHOW_TYPE type) const;
    void setTankShow(TANK_SHOW_TYPE type, bool show);

    // Puts on one look and takes off all others of its kind; 0 only takes off.
    void usePattern(uint32_t model_id);
    void useDecal(uint32_t model_id);
    void useComposedPattern(uint32_t model_id);
    void setSkinUse(uint32_t skin_id);

    // Adds or renews a look, and puts it on. Without `minutes` it lasts for its whole lifetime.
    void addNewPattern(uint32_t model_id, std::optional<int32_t> minutes = {});
    void addNewDecal(uint32_t model_id, std::optional<int32_t> minutes = {});
    void addNewComposePattern(uint32_t model_id, int32_t seconds);
    void addNewSkin(uint32_t skin_id);

    void setUpgradesByList(const XMO_Upgrade_Price& reply);
    uint32_t getUpgradesCount(uint32_t type) const;  // the highest level of a part on this tank
    UpgradePercentInfo getTankUpgradeValues() const;

    void setUpgradeRate(double rate, int64_t agoMs = 0);  // of all countdowns that elite time speeds up

    void update();  // called about once a second; takes off expired looks

private:
    Ref<Entry> _xmo;
    Ref<Rows<DB_UPGRADE_MAP>> _levels;
    std::vector<Ref<UpgradeInfo>> _upgrades;
    std::vector<Ref<PatternInfo>> _patterns;
    std::vector<Ref<DecalInfo>> _decals;
    std::vector<Ref<ComposedPatternInfo>> _composepatterns;
    std::vector<Ref<TankSkinInfo>> _tank_skins;
};
