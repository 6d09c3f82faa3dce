/*
 * Keeps one TankData for each tank model and answers what the player owns, what can be upgraded
 * and how strong a tank would be. setTanks() rebuilds the list from a profile. The queries then go
 * through defaultTank() or tankOfModel(), which give null without a match, and turn that into a
 * neutral answer such as false, 0 or 1. hasUpgrade() leaves its result in two fields, so it has to
 * run again after the fund changes. getTotalAttribute() computes from the data tables and needs
 * the list for the player's present levels and models.
 */
#include "game/player/OwnedTanks.h"

#include <cmath>

#include "data/Tables.h"
#include "data/TankData.h"
#include "data/TechInfo.h"
#include "data/rows/LookRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankManager.h"
#include "game/garage/TechManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/TankMessages.h"
#include "runtime/base/Find.h"
#include "shell/ServerSetting.h"

namespace {

// A missing OwnedTanks object gives null just like a missing tank, so the static queries built on
// this can be called before the object exists.
template <class Test>
Ref<TankData> firstTank(Test test) {
    const auto* owned = OwnedTanks::instance();
    if (!owned) return nullptr;
    const auto found =
        std::ranges::find_if(owned->tanks, [&](const Ref<TankData>& tank) { return test(*tank); });
    return found == owned->tanks.end() ? nullptr : *found;
}

Ref<UpgradeInfo> partOf(const Ref<TankData>& tank, uint32_t type) {
    return tank ? findBy(tank->upgrades(), &UpgradeInfo::type, type) : nullptr;
}

const Rows<DB_UPGRADE_MAP>& levelsOf(bool superUpgrade) {
    return superUpgrade ? GameTables::SUPER_UPGRADE_MAP() : GameTables::UPGRADE_MAP();
}

// Compares bonuses one by one, and counts only those that the offered model has too. If the model
// offers 5 in the first attribute and 0 in the others, a usable look with 6 in the first is
// better. A look with 5 in the first and 9 in the second is not.
template <class Model, class Look>
bool ownsBetter(const Rows<Model>& models, uint32_t model_id, const std::vector<Ref<Look>>& looks) {
    const Row<Model> model = models.find(&Model::model_id, model_id);
    if (!model) return false;
    const Labels::Bonuses offered = Labels::bonuses(*model);
    return std::ranges::any_of(looks, [&](const Ref<Look>& look) {
        const Labels::Bonuses own = Labels::bonuses(*look);
        for (size_t i = 0; i < own.size(); ++i) {
            if (look->isUsable() && offered[i] > 0 && own[i] > offered[i]) return true;
        }
        return false;
    });
}

// A look that is missing or no longer usable gives 1, the same as an unworn one. Callers that must
// tell these apart have to check ownership themselves.
template <class Look>
double durability(const std::vector<Ref<Look>>& looks, uint32_t model_id) {
    const Ref<Look> look = findBy(looks, &Look::modelID, model_id);
    if (!look || !look->isUsable()) return 1;
    return Labels::getDurability(look->remnantMillisecond(), look->usefullLife);
}

}  // namespace

void OwnedTanks::setTanks(const XMO_Attribute_Info_200& profile) {
    std::vector<Ref<TankData>> all;
    for (const Row<DB_TANK_MODEL>& model : GameTables::TANK_MODEL()) {
        const auto& tank = all.emplace_back(make<TankData>(model));
        // Models that the profile doesn't list stay in the vector without an entry. This is why
        // tankOfModel() also finds tanks that the player doesn't own, and why hasTank() checks
        // is_usable() as well.
        if (const auto owned = findBy(profile.tanks, &TankData::Entry::model_id, model->model_id))
            tank->setXmo(owned);
    }
    // The new list has to be in place before the two calls below, because both find the tank in
    // use through `tanks`.
    tanks = std::move(all);
    // Repeats two calculations for the tank in use, since their data may have arrived before the profile.
    hasUpgrade();
    techs().loadEquippedDataByTank(OwnedTanks::defaultTankId());
}

// --- Owned tanks and looks ---

Ref<TankData> OwnedTanks::defaultTank() {
    return firstTank([](const TankData& tank) { return tank.is_default(); });
}

uint32_t OwnedTanks::defaultTankId() {
    const Ref<TankData> tank = defaultTank();
    return tank ? tank->model_id : 0;
}

Ref<TankData> OwnedTanks::tankOfModel(uint32_t model_id) {
    return firstTank([&](const TankData& tank) { return tank.model_id == model_id; });
}

bool OwnedTanks::hasTank(uint32_t model_id) {
    const Ref<TankData> tank = tankOfModel(model_id);
    return tank && tank->is_usable();
}

// Tanks are looked up among all models, but patterns, decals and composed patterns only on the
// tank in use. Another garage type gives false.
bool OwnedTanks::hasEquip(uint32_t garageType, uint32_t model_id) const {
    if (garageType == GARAGE_TYPE::TANK) return hasTank(model_id);
    const Ref<TankData> tank = defaultTank();
    if (!tank) return false;
    if (garageType == GARAGE_TYPE::PATTERN) return tank->hasPattern(model_id);
    if (garageType == GARAGE_TYPE::DECAL) return tank->hasDecal(model_id);
    return garageType == GARAGE_TYPE::COMPOSE_PATTERN && tank->hasComposePattern(model_id);
}

// "Better" means a higher serial_number in the table, whatever the attributes are. An unknown
// model gives false.
bool OwnedTanks::hasBetterTank(uint32_t model_id) {
    const Row<DB_TANK_MODEL> model = GameTables::tankModel(model_id);
    return model && firstTank([&](const TankData& tank) {
               return tank.is_usable() && tank.model_db->serial_number > model->serial_number;
           });
}

bool OwnedTanks::hasBetterPattern(uint32_t model_id) {
    const Ref<TankData> tank = defaultTank();
    return tank && ownsBetter(GameTables::PATTERN_MODEL(), model_id, tank->patterns());
}

bool OwnedTanks::hasBetterDecal(uint32_t model_id) {
    const Ref<TankData> tank = defaultTank();
    return tank && ownsBetter(GameTables::DECAL_MODEL(), model_id, tank->decals());
}

double OwnedTanks::getPatternDurability(uint32_t tankModel, uint32_t patternModel) const {
    const Ref<TankData> tank = tankOfModel(tankModel);
    return tank ? durability(tank->patterns(), patternModel) : 1;
}

double OwnedTanks::getDecalDurability(uint32_t tankModel, uint32_t decalModel) const {
    const Ref<TankData> tank = tankOfModel(tankModel);
    return tank ? durability(tank->decals(), decalModel) : 1;
}

// --- Upgrades ---

Ref<UpgradeInfo> OwnedTanks::getThisUpgrades(uint32_t type) const { return partOf(defaultTank(), type); }

// A part without data counts as level 1, so hasUpgrade() and getTotalAttribute() work with levels
// that start at 1.
uint32_t OwnedTanks::getThisUpgradesLevel(uint32_t type) const {
    const Ref<UpgradeInfo> part = getThisUpgrades(type);
    return part ? part->level() : 1;
}

// The result is optional because 0 is a valid index: it is the first row of UPGRADE_TYPE.
std::optional<uint32_t> OwnedTanks::getThisUpgradesNumber(uint32_t type) {
    const auto& types = GameTables::UPGRADE_TYPE();
    for (uint32_t place = 0; place < types.size(); ++place) {
        if (types[place]->type_id == type) return place;
    }
    return {};
}

int64_t OwnedTanks::getUpgradeRemainingTime(uint32_t tankModel, uint32_t type) const {
    const Ref<UpgradeInfo> part = partOf(tankOfModel(tankModel), type);
    return part ? part->remnantMillisecond() : 0;
}

void OwnedTanks::hasUpgrade() {
    // The early returns below leave this false but keep the old `fundsEnoughUpgradeID`. So the
    // index has a meaning only while the flag is true.
    canShowFundsEnough = false;
    const Ref<TankData> tank = defaultTank();
    if (!tank || !GameStepManager::isOutOfGamestep()) return;
    // One running upgrade on the tank is enough to suppress the hint for its other parts.
    if (std::ranges::any_of(tank->upgrades(), &UpgradeInfo::is_started)) return;

    fundsEnoughUpgradeID.reset();
    const auto& levels = levelsOf(tank->model_db->use_super_upgrade);
    for (const Ref<UpgradeInfo>& part : tank->upgrades()) {
        if (part->level() >= tank->getUpgradesCount(part->type)) continue;
        // The price is in the row of the level to be reached: a part at level 4 is compared with
        // the price of level 5. A part without such a row is skipped.
        const Row<DB_UPGRADE_MAP> next = levels.find(&DB_UPGRADE_MAP::upgrade_type, part->type,
                                                     &DB_UPGRADE_MAP::upgrade_level, part->level() + 1);
        if (!next || me().fund() < TankManager::getUpgradeFund(next->price_fund)) continue;
        canShowFundsEnough = true;
        // The loop goes on after a match, so the last affordable part wins. If the first and the
        // third part are affordable, the index is that of the third.
        fundsEnoughUpgradeID = getThisUpgradesNumber(part->type);
    }
}

// --- Countdowns ---

void OwnedTanks::updateUpgradeRate(double rate, int64_t agoMs) {
    for (const Ref<TankData>& tank : tanks) tank->setUpgradeRate(rate, agoMs);
    for (const Ref<TechInfo>& tech : techs().techInfos()) tech->setTechUpgradeRate(rate, agoMs);
}

void OwnedTanks::updateTankInfo(const XMO_Simply_Tank_Info& xmo) {
    for (const auto& entry : xmo.tanks) {
        const Ref<TankData> tank = tankOfModel(entry->tank_id);
        // The message may name models that are unknown here or that the player can't use. Their
        // entries are skipped.
        if (!tank || !tank->is_usable()) continue;
        tank->xmo()->haul_seconds = entry->haul_seconds;
        // Seconds become milliseconds, so 90 gives 90000. The value is widened first, so that the
        // product is computed in 64 bits. The countdown is restarted only if the tank already has
        // one.
        if (tank->remnant) tank->remnant.emplace(int64_t{entry->haul_seconds} * 1000);
        for (const auto& upgrade : entry->upgrades) {
            const Ref<UpgradeInfo> part = partOf(tank, upgrade->upgrade_type_id);
            // An entry for another level than the stored one is ignored, since its times would
            // otherwise be applied to the wrong upgrade.
            if (!part || !part->xmo || part->level() != upgrade->upgrade_level) continue;
            part->xmo->is_assisted = upgrade->is_assisted;
            part->xmo->is_started = upgrade->is_started;
            part->xmo->finish_time = upgrade->finish_time;
            // `finish_time` is used as the number of seconds left, not as a point in time.
            part->upgrade_remnant.emplace(int64_t{upgrade->finish_time} * 1000);
        }
    }
}

void OwnedTanks::updateRemantSeconds() {
    // The index and the separate Ref keep the loop valid even if `tanks` is replaced during
    // update(). Iterators into the vector would dangle then.
    for (size_t i = 0; i < tanks.size(); ++i) Ref<TankData>(tanks[i])->update();
}

// --- Attributes ---

int32_t OwnedTanks::getTotalAttribute(int32_t attribute, int32_t roleLevel, int32_t tank, int32_t track,
                                      int32_t engine, int32_t turret, int32_t gun, int32_t armor,
                                      int32_t pattern, int32_t decal, int32_t composedPattern, int32_t skin) {
    constexpr int32_t LeftOut = -1, Present = -2;
    // The attributes are 0 armor, 1 attack, 2 movement and 3 fire speed, in the order of the
    // arrays below. This check also guards the indexing by `attribute`.
    if (attribute < 0 || attribute > 3) return 0;
    const Ref<TankData> inUse = defaultTank();
    const auto chosen = [](int32_t asked, uint32_t present) {
        return asked == Present ? present : static_cast<uint32_t>(asked);
    };
    const auto column = [&](const auto& row) { return row ? Labels::bonuses(*row)[attribute] : 0; };

    double total = 0;
    if (roleLevel != LeftOut) {
        total += column(GameTables::ROLE_LEVEL_MAP().find(&DB_ROLE_LEVEL_MAP::level_value,
                                                          chosen(roleLevel, me().playerLevel())));
    }
    // Without a tank model, the sum ends with the share of the player's level, since everything
    // that follows depends on the model.
    const Row<DB_TANK_MODEL> model =
        tank == LeftOut ? nullptr : GameTables::tankModel(chosen(tank, inUse ? inUse->model_id : 0));
    if (!model) return static_cast<int32_t>(total);
    const double base = column(model);
    total += base;

    const double quotiety = std::array{model->armor_quotiety, model->attack_quotiety,
                                       model->movement_quotiety, model->firespeed_quotiety}[attribute];
    uint32_t type = 0;
    for (const int32_t level : {track, engine, turret, gun, armor}) {
        // The part types are numbered 1 to 5 in the order of this list. The count must advance
        // before the skip, or the later parts would get the wrong type.
        ++type;
        if (level == LeftOut) continue;
        // The table depends on the model asked for, but -2 takes the level from the tank in use,
        // even if `tank` names another model.
        const Row<DB_UPGRADE_MAP> row =
            levelsOf(model->use_super_upgrade)
                .find(&DB_UPGRADE_MAP::upgrade_type, type, &DB_UPGRADE_MAP::upgrade_level,
                      chosen(level, ownedTanks().getThisUpgradesLevel(type)));
        if (!row) continue;
        // Each part is cut to a whole number before it is added: a factor of 1.5 and an increase
        // of 7 give 10.5, which counts as 10.
        total += std::trunc(quotiety * std::array{row->total_increase_armor, row->total_increase_attack,
                                                  row->total_increase_movement,
                                                  row->total_increase_firespeed}[attribute]);
    }

    // Patterns, decals and skins add a percentage of the tank model's own value (`base`).
    const auto addShare = [&](const auto& row) { total += std::floor(column(row) * base / 100 + 0.5); };
    // The shares refer to `base` and not to the running total, so they don't build on each other.
    // addShare() rounds halves up: 5 percent of 250 is 12.5 and adds 13.
    const auto addLook = [&]<class Model>(const Rows<Model>& models, int32_t asked,
                                          uint32_t (TankData::*worn)() const) {
        if (asked != LeftOut)
            addShare(models.find(&Model::model_id, chosen(asked, inUse ? (*inUse.*worn)() : 0)));
    };
    addLook(GameTables::PATTERN_MODEL(), pattern, &TankData::defaultPatternID);
    addLook(GameTables::DECAL_MODEL(), decal, &TankData::defaultDecalID);
    addLook(*table<DB_COMPOSED_PATTERN_MODEL>(), composedPattern, &TankData::defaultComposedPatternID);
    // Skins add up: every usable skin of the tank in use counts, and so does the one named by
    // `skin`, even if it isn't usable. With -2, only the usable ones remain.
    if (skin != LeftOut && inUse) {
        for (const Ref<TankSkinInfo>& info : inUse->tank_skins()) {
            if (info->is_usable() || int64_t{info->modelID} == skin) addShare(info->model_db);
        }
    }
    return static_cast<int32_t>(total);
}

// Answers what one item contributes. With `fill` -1, `id` 5 and `position` 3, the result is the
// tank in use with an engine of level 5 and nothing else.
int32_t OwnedTanks::getRoughTotalAttribute(int32_t attribute, int32_t fill, int32_t id, int32_t position) {
    Contributions parts;
    parts.fill(fill);
    parts[1] = -2;
    // This comes after the tank was set to -2, so position 1 replaces the tank itself. A position
    // outside the array changes nothing.
    if (position >= 0 && position < std::ssize(parts)) parts[position] = id;
    return std::apply([&](auto... part) { return getTotalAttribute(attribute, part...); }, parts);
}
