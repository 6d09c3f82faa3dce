#include "data/TechInfo.h"

#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "net/messages/TechMessages.h"

namespace {

template <class T>
Row<T> orNeutral(Row<T> row) {
    return row ? row : make<T>();
}

uint32_t highestLevel(uint32_t type) {
    uint32_t highest = 0;
    for (const auto& row : table<DB_TECH_UPGRADE>("tech_upgrade")->where(&DB_TECH_UPGRADE::tech_type, type)) {
        highest = std::max(highest, row->level);
    }
    return highest;
}

// There is no step after the last level: the record then stands for that level, obtained.
Row<DB_TECH_UPGRADE> levelRow(XMO_Tech_Info_techs_tech_info& record, uint32_t maxLevel) {
    if (record.level > maxLevel) {
        record.level = maxLevel;
        record.state = num(TECH_STATE::TECH_UPGRADE_OBTAINED);
    }
    return orNeutral(
        table<DB_TECH_UPGRADE>("tech_upgrade")
            ->find(&DB_TECH_UPGRADE::tech_type, record.type, &DB_TECH_UPGRADE::level, record.level));
}

}  // namespace

TechInfo::TechInfo(Ref<XMO_Tech_Info_techs_tech_info> record, bool canUpgrade)
    : dynamicTechInfo(std::move(record)),
      canUpgrade(canUpgrade),
      tech(orNeutral(table<DB_TECH>("tech")->find(&DB_TECH::id, dynamicTechInfo->type))),
      maxLevel(highestLevel(dynamicTechInfo->type)),
      upgrade(levelRow(*dynamicTechInfo, maxLevel)),
      skillInfo(tech->skill_id, dynamicTechInfo->level, maxLevel),
      _left(int64_t{dynamicTechInfo->left_time} * 1000) {}

uint32_t TechInfo::type() const { return tech->id; }
uint32_t TechInfo::level() const { return dynamicTechInfo->level; }
uint32_t TechInfo::state() const { return dynamicTechInfo->state; }
bool TechInfo::isMaxLevel() const {
    return level() == maxLevel && state() == TECH_STATE::TECH_UPGRADE_OBTAINED;
}
bool TechInfo::canEquip() const { return level() > 1 || state() == TECH_STATE::TECH_UPGRADE_OBTAINED; }
bool TechInfo::hasRankLock() const { return Hub::current().rankLevel() >= int64_t{tech->unlock_rank_level}; }

TECH_INFO_STATE TechInfo::techState() const {
    using enum TECH_INFO_STATE;
    if (!hasRankLock()) return TECH_STATE_RANK_LOCK;
    if (canUpgrade) {
        if (!upgrade->is_lock) return TECH_STATE_CAN_UPGRADE;
        const bool first = level() == 1 && state() == TECH_STATE::TECH_UPGRADE_UNOBTAINED;
        return first ? TECH_STATE_NOT_HAVE : TECH_STATE_CAN_UNLOCK;
    }
    if (state() == TECH_STATE::TECH_UPGRADE_OBTAINED) return TECH_STATE_IS_UPGRADE;
    if (complete()) return TECH_STATE_CAN_OBTAIN;
    // Short developments are not worth the legion's help.
    const bool assistable = !dynamicTechInfo->is_assist && upgrade->building_time_seconds >= 3600;
    return assistable && Hub::current().inLegion() ? TECH_STATE_CAN_ASSIST : TECH_STATE_DEVELOPING;
}

double TechInfo::upgradePercent() const {
    if (!upgrade->building_time_seconds) return 1;
    return 1 - static_cast<double>(leftTime()) / (upgrade->building_time_seconds * 1000.0);
}
uint32_t TechInfo::diamonds() const { return Hub::current().getTechDiamonds(leftTime() / 1000); }

CanBuyTechPartInfo::CanBuyTechPartInfo(Ref<XMO_CanBuyTechPart> offer)
    : Timed{offer, Countdown(offer->left_time)} {}
