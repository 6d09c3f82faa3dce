/*
 * Works out whether the player may buy a tank, pattern or decal, how he can get it and whether it
 * counts as unlocked. Two separate paths compare the player's level, rank, cups and VIP level with
 * an item's demands: unmetRequirement takes a selected item and names the obstacle, while isUnlock
 * reads the item's table row and answers only yes or no. The functions store nothing, so their
 * answers follow the current state of the profile, the sales and the packages.
 */
#include "game/garage/GarageManager.h"

#include "content/LT.h"
#include "data/LookInfo.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankElementManager.h"
#include "game/offers/PackageManager.h"
#include "game/offers/VipManager.h"
#include "game/player/GameTables.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/SaleRules.h"
#include "game/player/SignCalendar.h"
#include "game/rankings/CupManager.h"
#include "net/messages/QuestMessages.h"
#include "runtime/base/Strings.h"

namespace {

using Lock = GarageManager::Lock;
using Acquisition = GarageManager::Acquisition;

// Returns true if the sign-in calendar contains this tank, pattern or decal as a reward.
bool isSignInPrize(REWARD_TYPE type, uint32_t model_id) {
    // A match on any day of the list is enough; the date and whether the reward was already
    // collected play no part.
    return std::ranges::any_of(signCalendar().monthSigns, [&](const auto& day) {
        return day->reward_type == type && day->model_id == model_id;
    });
}

// The order of the checks decides which lock is reported if several conditions fail: with both
// level and rank too low, the answer is LEVEL. The two branches for cups return at once, so the
// checks below them apply only to items without a cup.
Lock requirementOf(const SelectedInfos& selected) {
    if (selected.sale_time > 0) return Lock::SALE_TIME;
    const bool hasRank = me().rankLevel() >= selected.rank_required;
    // This is a lambda so that the cups are searched only if rank or tank ownership hasn't already
    // settled the answer.
    const auto hasCup = [&] { return CupManager::hasCup(selected.cup_required, selected.cup_sub_required); };
    if (selected.rank_required && selected.cup_required)
        return hasRank && hasCup() ? Lock::NONE : Lock::CUP_AND_RANK;
    if (me().playerLevel() < selected.level_required) return Lock::LEVEL;
    if (!hasRank) return Lock::RANK;
    if (selected.cup_required)
        return OwnedTanks::hasTank(selected.required_tank_model_id) || hasCup() ? Lock::NONE : Lock::CUP;
    if (vip().vip_level() < selected.vip_level) return Lock::VIP_LEVEL;
    // Running out of package time matters only if there is no other way left to get the item,
    // hence the test for NONE. A package without a time limit never expires here.
    const bool expired = selected.acquisition == Acquisition::NONE &&
                         packages().hasTimeLimitPackage(selected.package_flag) &&
                         packages().getTimeLimitByPackage(selected.package_flag) <= 0;
    return expired ? Lock::PACKAGE_TIME_LIMIT : Lock::NONE;
}

// Serves three tables with one set of checks. An id that isn't in the table counts as locked.
template <class Model>
bool isOpen(const Rows<Model>& models, uint32_t model_id) {
    const auto row = models.find(&Model::model_id, model_id);
    if (!row || me().playerLevel() < row->level_required || me().rankLevel() < row->rank_required)
        return false;
    // Not every row type has a vip_level column, so the branch is chosen at compile time.
    if constexpr (requires { row->vip_level; }) {
        // The 64-bit type keeps the comparison signed, so a negative table value can't turn into a
        // huge unsigned one.
        if (int64_t{vip().vip_level()} < row->vip_level) return false;
    } else {
        // The required tank replaces the cup, but not level and rank, which have been checked by
        // now.
        if (OwnedTanks::hasTank(row->required_tank_model_id)) return true;
    }
    return !CupManager::isCup(row->cup_required) || CupManager::hasCup(row->cup_required, 0);
}

}  // namespace

Lock GarageManager::unmetRequirement(const SelectedInfos& selected) {
    const Lock lock = requirementOf(selected);
    // canBuyTank is asked only about tanks that are built from elements, and its answer counts
    // only if nothing else stands in the way.
    const bool lacksShards = selected.tank_element && !TankElementManager::canBuyTank(selected.model_id);
    return lock == Lock::NONE && lacksShards ? Lock::TANK_ELEMENT : lock;
}

// A package contains more than the tank, so it takes precedence over the tank's own price.
Acquisition GarageManager::acquisitionOf(const DB_TANK_MODEL& tank) {
    if (packages().inPackage(tank.package_flag)) return Acquisition::PACKAGE;
    if (SaleRules::onSale(tank.sale_in)) return Acquisition::BUY;
    return isSignInPrize(REWARD_TYPE::TANK, tank.model_id) ? Acquisition::SIGN_IN : Acquisition::NONE;
}

// Patterns and decals are cheap, so buying a single one takes precedence over a package.
Acquisition GarageManager::acquisitionOf(const PatternDecalBaseInfo& look) {
    if (SaleRules::onSale(look.saleIn)) return Acquisition::BUY;
    if (packages().inPackage(look.packageFlag)) return Acquisition::PACKAGE;
    return isSignInPrize(look.type(), look.modelID) ? Acquisition::SIGN_IN : Acquisition::NONE;
}

bool GarageManager::isUnlock(GARAGE_TYPE type, uint32_t model_id) {
    switch (type) {
        case GARAGE_TYPE::TANK:
            return isOpen(GameTables::TANK_MODEL(), model_id);
        case GARAGE_TYPE::PATTERN:
            return isOpen(GameTables::PATTERN_MODEL(), model_id);
        case GARAGE_TYPE::DECAL:
            return isOpen(GameTables::DECAL_MODEL(), model_id);
        default:
            return false;
    }
}

// The translated text decides how the discount is written. For a discount of 85, "#{discount_cn}"
// becomes 85 / 10.0 = 8.5, and "#{discount_en}" becomes 100 - 85 = 15, followed by a percent sign.
std::string GarageManager::getDiscountString(uint32_t discount, const std::string& salesStr) {
    const std::string text = LTString(salesStr);
    if (text.find("#{discount_cn}") != std::string::npos)
        return replaceFirst(text, "#{discount_cn}", numberText(discount / 10.0));
    // The subtraction is done in 64-bit signed numbers, so a value of 120 would give -20 instead
    // of wrapping around.
    return replaceFirst(text, "#{discount_en}", std::to_string(100 - int64_t{discount}) + "%");
}
