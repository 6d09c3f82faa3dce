/*
 * Describes the looks of a tank: patterns, decals, composed patterns and skins. Patterns and
 * decals share one base class and differ by a static Kind, which supplies the price factor, sale
 * type, name prefix and icon folder. Their prices pass from the table through the class factor and
 * an optional renewal share to the sale discount. Composed patterns have no price logic here; they
 * work out whether they are worn, usable, buyable or locked from the tables and the player's
 * progress.
 */
#include "data/LookInfo.h"

#include "data/Discount.h"
#include "data/OfferInfo.h"
#include "data/RewardCodes.h"
#include "data/StoreCodes.h"
#include "data/Tables.h"
#include "data/TankCodes.h"
#include "data/Units.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/OfferMessages.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/base/Numbers.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

// `classId` is a pointer to a member function, which priceInfo() calls on the current GameQueries,
// so the factor is looked up anew for each price.
const PatternDecalBaseInfo::Kind PatternDecalBaseInfo::Pattern{
    .classId = &GameQueries::getPatternClassId,
    .reward = REWARD_TYPE::PATTERN,
    .sale = SALE_TYPE::PATTERN,
    .attribute = TOTAL_ATTR_TYPE_TYPE::PATTERN,
    .name = "PATTERN_",
    .icons = "assets/ui/icon/pattern/",
};
const PatternDecalBaseInfo::Kind PatternDecalBaseInfo::Decal{
    .classId = &GameQueries::getDecalClassId,
    .reward = REWARD_TYPE::DECAL,
    .sale = SALE_TYPE::DECAL,
    .attribute = TOTAL_ATTR_TYPE_TYPE::DECAL,
    .name = "DECAL_",
    .icons = "assets/ui/icon/decal/",
};

// A template because the pattern and decal rows are unrelated types with the same column names. A
// useful_life of -1 passes false to LookInfo; other values are minutes, which the renewal methods
// convert to milliseconds.
template <class T>
PatternDecalBaseInfo::PatternDecalBaseInfo(const Kind& kind, const Row<T>& row)
    : LookInfo(row->model_id, row->useful_life != -1),
      modelName(row->model_name),
      resourceConf(row->resource_conf),
      usefullLife(row->useful_life),
      saleIn(row->sale_in),
      packageFlag(row->package_flag),
      levelRequired(row->level_required),
      rankRequired(row->rank_required),
      cupRequired(row->cup_required),
      cupSubRequired(row->cup_sub_required),
      cupCount(row->cup_count),
      vip_level(row->vip_level),
      armor(row->armor),
      attack(row->attack),
      movement(row->movement),
      firespeed(row->firespeed),
      _kind(kind),
      _priceMoney(row->price_money),
      _priceFund(row->price_fund),
      _row(row) {}

PatternInfo::PatternInfo(const Row<DB_PATTERN_MODEL>& row) : PatternDecalBaseInfo(Pattern, row) {}
DecalInfo::DecalInfo(const Row<DB_DECAL_MODEL>& row)
    : PatternDecalBaseInfo(Decal, row), decalType(row->decal_type) {}

std::string PatternDecalBaseInfo::nameString() const { return _kind.name + std::to_string(modelID); }
std::string PatternDecalBaseInfo::resourcePath() const { return _kind.icons + std::string(resourceConf); }
Ref<SaleInfo> PatternDecalBaseInfo::sale() const {
    return GameQueries::current().getSalesMessage(_kind.sale, modelID);
}

PriceInfo PatternDecalBaseInfo::priceInfo() const {
    // The fund price is used only if the diamond price is 0. With a class factor of 1.5, a price
    // of 100 diamonds becomes 150.
    const double price = _priceMoney ? _priceMoney : _priceFund;
    return {toU32(price * (GameQueries::current().*_kind.classId)()),
            _priceMoney ? "number.diamond" : "number.fund"};
}
PriceInfo PatternDecalBaseInfo::priceOf(double share, const Ref<SaleInfo>& sale) const {
    PriceInfo price = priceInfo();
    // The share is applied before the sale, so the discount works on the already reduced price.
    price.number = discounted(price.number * share, sale);
    return price;
}
PriceInfo PatternDecalBaseInfo::nowPriceInfo() const { return priceOf(1, sale()); }

double PatternDecalBaseInfo::getPercent(int64_t left) const {
    const double life = usefullLife * ARY_TYPE::MINUTES_TO_MILLISEC;
    // The cap matters when more than one full life is left: renewing then costs nothing, as
    // renewalShare() becomes 0. With 360 of 1440 minutes left, the result is 0.25.
    return std::min(1.0, static_cast<double>(left) / life);
}
bool PatternDecalBaseInfo::getCanRenewals(int64_t left) const {
    const double life = usefullLife * ARY_TYPE::MINUTES_TO_MILLISEC;
    // With a life of 1440 minutes and a renewals_time of 0.3, renewal opens once less than 432
    // minutes are left.
    return static_cast<double>(left) < life * Configuration::serverSetting.renewals_time;
}
double PatternDecalBaseInfo::renewalShare(int64_t left) const {
    // The player pays for the used part of the life only. With a quarter left and a
    // renewals_discount of 0.8, the share is 0.8 * 0.75 = 0.6, so a price of 200 becomes 120.
    return Configuration::serverSetting.renewals_discount * (1 - getPercent(left));
}
PriceInfo PatternDecalBaseInfo::getRenewalsPriceInfo(int64_t left) const {
    // Hands over a null sale, unlike getRenewalsNowPriceInfo(), which looks up the current one.
    return priceOf(renewalShare(left), nullptr);
}
PriceInfo PatternDecalBaseInfo::getRenewalsNowPriceInfo(int64_t left) const {
    return priceOf(renewalShare(left), sale());
}

ComposedPatternInfo::ComposedPatternInfo(const Row<DB_COMPOSED_PATTERN_MODEL>& row)
    : LookInfo(row->model_id, row->have_data),
      model_db(row),
      data_db(table<DB_COMPOSED_PATTERN_DATA>()->where(&DB_COMPOSED_PATTERN_DATA::model_id, row->model_id)) {}

REWARD_TYPE ComposedPatternInfo::type() { return REWARD_TYPE::COMPOSED_PATTERN; }
std::string ComposedPatternInfo::nameString() const { return "COMPOSED_" + std::to_string(modelID); }
std::string ComposedPatternInfo::resourcePath() const {
    return "assets/ui/icon/composed_pattern/Composed_Pattern_" + std::to_string(modelID) + ".png";
}

COMPOSED_PATTERN_INFO_STATE ComposedPatternInfo::state() const {
    using enum COMPOSED_PATTERN_INFO_STATE;
    // The order matters: a pattern that is worn or usable is never reported as locked, even if its
    // requirement isn't met.
    if (isUsing()) return EQUIPED;
    if (is_usable()) return CAN_EQUIP;
    return lockstate() == COMPOSED_PATTERN_INFO_LOCK_STATE::NONE ? CAN_BUY : LOCK;
}

// The profile's cup counters, indexed by CUP_TYPE.
static constexpr uint32_t XMO_Attribute_Info_200::* cups[]{nullptr,
                                                           &XMO_Attribute_Info_200::person_cup,
                                                           &XMO_Attribute_Info_200::legion_cup,
                                                           &XMO_Attribute_Info_200::diamond_cup,
                                                           &XMO_Attribute_Info_200::tank_toplist_cup,
                                                           &XMO_Attribute_Info_200::land_toplist_cup};

COMPOSED_PATTERN_INFO_LOCK_STATE ComposedPatternInfo::lockstate() const {
    using enum COMPOSED_PATTERN_INFO_LOCK_STATE;
    const GameQueries& game = GameQueries::current();
    const auto& row = *model_db;
    // Only one requirement is checked: a tank comes before a tank group, and a group before cups.
    // Reaching the rate exactly is enough: if 80 is required, 80 gives NONE and 79 locks.
    if (row.tank_model_id_required) {
        return row.upgrade_rate_required > game.getTankUpgradeRate(row.tank_model_id_required)
                   ? LOCK_BY_TANK_RATE
                   : NONE;
    }
    if (row.tank_group_id_required) {
        return row.upgrade_rate_required > game.getTankTireUpgradeRate(row.tank_group_id_required)
                   ? LOCK_BY_TANK_TIRE_RATE
                   : NONE;
    }
    // Also guards the index below: entry 0 of `cups` is null, and types past its end have no
    // counter. Both count as no requirement.
    if (!row.cup_required || row.cup_required >= std::size(cups)) return NONE;
    const auto* profile = game.xAttributeInfo();
    // Until the profile exists the player counts as having 0 cups, so any positive cup_count
    // locks.
    return row.cup_count > (profile ? profile->*cups[row.cup_required] : 0) ? LOCK_BY_CUP : NONE;
}

// Returns a position counted from 1, not an index. For the data ids 11, 12 and 13, 12 gives 2; an
// unknown id gives 1, the same as the first entry.
uint32_t ComposedPatternInfo::getDbComposedPatternDataID(uint32_t data_id) const {
    for (uint32_t i = 0; i < data_db.size(); ++i) {
        if (data_db[i]->data_id == data_id) return i + 1;
    }
    return 1;
}

TankSkinInfo::TankSkinInfo(const Row<DB_TANK_SKIN>& row) : LookInfo(row->id, false), model_db(row) {}
