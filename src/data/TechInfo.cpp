#include "data/TechInfo.h"

#include "data/Tables.h"
#include "net/messages/PlayerMessages.h"

namespace {

template <class T>
Row<T> orDefault(Row<T> row) {
    return row ? row : make<T>();
}

uint32_t highestLevel(uint32_t type) {
    uint32_t highest = 0;
    for (const auto& row : table<DB_TECH_UPGRADE>()->where(&DB_TECH_UPGRADE::tech_type, type)) {
        highest = std::max(highest, row->level);
    }
    return highest;
}

// Returns the table row for the level in `record`. If that level is above the highest one, first changes the
// record to the highest level and marks it as obtained.
Row<DB_TECH_UPGRADE> levelRow(XMO_Tech_Info_techs_tech_info& record, uint32_t maxLevel) {
    if (record.level > maxLevel) {
        record.level = maxLevel;
        record.state = num(TECH_STATE::TECH_UPGRADE_OBTAINED);
    }
    return orDefault(table<DB_TECH_UPGRADE>()->find(&DB_TECH_UPGRADE::tech_type, record.type,
                                                    &DB_TECH_UPGRADE::level, record.level));
}

}  // namespace

TechInfo::TechInfo(Ref<XMO_Tech_Info_techs_tech_info> record, bool canUpgrade)
    : dynamicTechInfo(std::move(record)),
      canUpgrade(canUpgrade),
      _tech(orDefault(table<DB_TECH>()->find(&DB_TECH::id, dynamicTechInfo->type))),
      _maxLevel(highestLevel(dynamicTechInfo->type)),
      _upgrade(levelRow(*dynamicTechInfo, _maxLevel)),
      _skillInfo(skillId(), level(), _maxLevel),
      _left(int64_t{dynamicTechInfo->left_time} * 1000) {}

bool TechInfo::isMaxLevel() const {
    return level() == _maxLevel && state() == TECH_STATE::TECH_UPGRADE_OBTAINED;
}
bool TechInfo::canEquip() const { return level() > 1 || state() == TECH_STATE::TECH_UPGRADE_OBTAINED; }
bool TechInfo::hasRankLock() const {
    const auto* profile = GameQueries::current().xAttributeInfo();
    return (profile ? int64_t{profile->rank_level} : 0) >= rankLockLevel();
}

TECH_INFO_STATE TechInfo::techState() const {
    using enum TECH_INFO_STATE;
    if (!hasRankLock()) return TECH_STATE_RANK_LOCK;
    if (canUpgrade) {
        if (!isLock()) return TECH_STATE_CAN_UPGRADE;
        const bool first = level() == 1 && state() == TECH_STATE::TECH_UPGRADE_UNOBTAINED;
        return first ? TECH_STATE_NOT_HAVE : TECH_STATE_CAN_UNLOCK;
    }
    if (state() == TECH_STATE::TECH_UPGRADE_OBTAINED) return TECH_STATE_IS_UPGRADE;
    if (complete()) return TECH_STATE_CAN_OBTAIN;
    // The legion can only help with a research that takes at least an hour.
    const bool assistable = !is_assist() && fullTime() >= 3600;
    return assistable && GameQueries::current().inLegion() ? TECH_STATE_CAN_ASSIST : TECH_STATE_DEVELOPING;
}

double TechInfo::upgradePercent() const {
    if (!fullTime()) return 1;
    return 1 - static_cast<double>(leftTime()) / (fullTime() * 1000.0);
}
// Rounds the remaining time down to whole seconds, but not to 0, because then the price would be 0.
uint32_t TechInfo::diamonds() const {
    return GameQueries::current().getTechDiamonds(std::max<int64_t>(leftTime() / 1000, 1));
}

CanBuyTechPartInfo::CanBuyTechPartInfo(const XMO_CanBuyTechPart& offer)
    : techType(offer.tech_type),
      techPartNumber(offer.tech_part_number),
      payType(offer.pay_type),
      payNumber(offer.pay_number),
      canBuy(offer.can_buy),
      hasAllTechPart(offer.has_all_tech_part),
      techPartStock(offer.tech_part_stock),
      dayTechPartTotoal(offer.day_can_buy_tech_part),
      leftSec(offer.left_time) {}
