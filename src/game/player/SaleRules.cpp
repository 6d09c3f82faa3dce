/*
 * Decides which goods this edition may sell and computes the multipliers and diamond prices for
 * them. The sale checks first settle whether the game counts as iOS or Android, then test one bit
 * of a row's sale mask. Each price factor is linear: a multiplier from the server's settings times
 * a group number or rank, plus an offset. The prices for finishing at once combine such a factor
 * with a table of rates, and the renewal checks reuse the sale checks.
 */
#include "game/player/SaleRules.h"

#include <cmath>

#include "data/TankData.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TankGroupManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

namespace {

const ServerSetting& setting = Configuration::serverSetting;

// The real device takes precedence; the configured platform counts only where the device is
// neither iOS nor Android. Callers test this before sellsAsAndroid(), so iOS wins if both would
// hold.
bool sellsAsIOS() {
    return Configuration::isIOSDevice() || (!Configuration::isAndroidDevice() && Configuration::isIOSSetting);
}
bool sellsAsAndroid() { return Configuration::isAndroidDevice() || Configuration::isAndroidSetting(); }

using Factor = TankGroupManager::Factor;

double groupInUse(Factor factor) { return TankGroupManager::byModelId(factor, OwnedTanks::defaultTankId()); }

// Returns a price in diamonds. The thresholds divide the time into parts; each part has its own rate, and its
// price is rounded up separately.
int32_t finishPrice(int64_t seconds, const std::vector<double>& thresholds,
                    const std::vector<double>& minutesPerDiamond) {
    // Technology prices use this factor too, since both public functions end here.
    const double factor = SaleRules::getUpgrdeCollectClassId();
    double minutes = std::ceil(static_cast<double>(seconds) / 60), price = 0;
    // Goes from the highest threshold down, so the thresholds must ascend. With thresholds {0,
    // 60}, rates {2, 5} and factor 1, 5400 seconds are 90 minutes: 30 / 5 = 6, then 60 / 2 = 30,
    // together 36 diamonds.
    for (size_t i = std::min(thresholds.size(), minutesPerDiamond.size()); i-- > 0;) {
        // A rate of zero or less would break the division. Skipping it leaves `minutes` as it is,
        // so that time is charged at the next lower rate.
        if (minutes <= thresholds[i] || minutesPerDiamond[i] <= 0) continue;
        price += std::ceil((minutes - thresholds[i]) / minutesPerDiamond[i] * factor);
        minutes = thresholds[i];
    }
    return static_cast<int32_t>(std::clamp<double>(price, 0, INT32_MAX));
}

// A look with a usefullLife of -1 or a package flag can't be renewed, nor can one that is not on
// sale here or not unlocked. A null look gives false.
bool canRenew(const PatternDecalBaseInfo* look, GARAGE_TYPE type) {
    if (!look || look->usefullLife == -1 || look->packageFlag || !SaleRules::onSale(look->saleIn))
        return false;
    return GarageManager::isUnlock(type, look->modelID) && look->getCanRenewals(look->remnantMillisecond());
}

}  // namespace

bool SaleRules::onIosSale(uint32_t sale_in) { return sale_in & 1; }
// A mask of 5 (1 + 4) is on sale on iOS and on Android CN, but not on other Android editions,
// which test 2.
bool SaleRules::onAndroidSale(uint32_t sale_in) { return sale_in & (Configuration::isAndroidCN() ? 4 : 2); }

bool SaleRules::onSale(uint32_t sale_in) {
    return sellsAsIOS() ? onIosSale(sale_in) : sellsAsAndroid() && onAndroidSale(sale_in);
}

bool SaleRules::islockedTank(uint32_t sale_in) {
    // The shift binds tighter than the `&`, so this tests bit 30 alone. These high bits are
    // separate from the low sale bits, so a row can be locked without being on sale.
    if (sellsAsIOS()) return sale_in & 1u << 30;
    if (Configuration::isAndroidDevice() && Configuration::isAndroidCN()) return sale_in & 1u << 28;
    return sellsAsAndroid() && sale_in & 1u << 29;
}

double SaleRules::getPatternClassId() {
    return setting.pattern_price_mul * groupInUse(Factor::PATTERN) + setting.pattern_price_add;
}
double SaleRules::getDecalClassId() {
    return setting.decal_price_mul * groupInUse(Factor::DECAL) + setting.decal_price_add;
}
double SaleRules::getEnergyClassId() {
    return setting.energy_price_mul * groupInUse(Factor::ENERGY_FILL) + setting.energy_price_add;
}
double SaleRules::getUpgrdeStartClassId() {
    return setting.upgrade_start_price_mul * groupInUse(Factor::UPGRADE) + setting.upgrade_start_rice_add;
}
double SaleRules::getUpgrdeCollectClassId() {
    return setting.upgrade_collect_price_mul * groupInUse(Factor::UPGRADE) + setting.upgrade_collect_rice_add;
}
double SaleRules::getEnergyRankLevel() {
    return setting.energy_rank_price_mul * me().rankLevel() + setting.energy_rank_price_add;
}

int32_t SaleRules::getUpgradeDiamonds(int64_t seconds) {
    return finishPrice(seconds, setting.k_upgrade_interval, setting.k_upgrade_cost);
}
int32_t SaleRules::getTechDiamonds(int64_t seconds) {
    return finishPrice(seconds, setting.k_tech_upgrade_interval, setting.k_tech_upgrade_cost);
}

bool SaleRules::canRenewCurrentPattern() {
    const Ref<TankData> tank = OwnedTanks::defaultTank();
    return tank && canRenew(tank->defaultPattern().get(), GARAGE_TYPE::PATTERN);
}
bool SaleRules::canRenewCurrentDecal() {
    const Ref<TankData> tank = OwnedTanks::defaultTank();
    return tank && canRenew(tank->defaultDecal().get(), GARAGE_TYPE::DECAL);
}
