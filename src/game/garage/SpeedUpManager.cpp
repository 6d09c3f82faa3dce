/*
 * Calculates how long a part's development still takes, what finishing it now costs and how many
 * speed-up items are of use, and sends the request that uses them. The calculations refer to the
 * tank in use, whereas useSpeedUp takes the tank as an argument. Its success handler updates the
 * resources and the development times, which later calculations then read.
 */
#include "game/garage/SpeedUpManager.h"

#include <cmath>

#include "data/SkillCodes.h"
#include "data/Tables.h"
#include "data/TankData.h"
#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/ItemManager.h"
#include "game/offers/VipManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/Rewards.h"
#include "game/player/SaleRules.h"
#include "game/requests/Request.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/TankMessages.h"

namespace ops {
struct SpeedUpUse : Op<XMO_Upgrade_Item_Use, XMO_Upgrade_Item_Use_Succeed, XMO_Upgrade_Item_Use_Failed> {};
}  // namespace ops

const Rows<DB_ITEM_TANK_UPGRADE>& SpeedUpManager::TANK_UPGRADE() { return *table<DB_ITEM_TANK_UPGRADE>(); }
Row<DB_ITEM_TANK_UPGRADE> SpeedUpManager::getTankUpgradeDB(uint32_t kind_id) {
    return TANK_UPGRADE().find(&DB_ITEM_TANK_UPGRADE::id, kind_id);
}

// Sorts only the list of matching rows; the table keeps its order.
std::vector<Row<DB_ITEM>> SpeedUpManager::sortUpgradeDB() {
    auto items = ItemManager::ITEM_INFO().where(&DB_ITEM::type, num(ITEM_TYPE::UPGRADE_ITEM));
    std::ranges::stable_sort(items, {}, &DB_ITEM::id);
    return items;
}

int64_t SpeedUpManager::getPartFinishTime(uint32_t type_id) {
    return ownedTanks().getUpgradeRemainingTime(OwnedTanks::defaultTankId(), type_id);
}

// Returns 0 if the part has no development data. Otherwise the time is scaled by the tank model's
// factor: 600 seconds with a factor of 0.5 give 300.
uint32_t SpeedUpManager::getPartFinishFullTime(uint32_t type_id) {
    const auto part = ownedTanks().getThisUpgrades(type_id);
    if (!part || !part->xmo) return 0;
    return toU32(part->xmo->full_time * OwnedTanks::defaultTank()->model_db->upgrade_time_quotiety);
}

// Prices are for whole seconds. The minimum is the price of one second, so that the last second isn't free.
uint32_t SpeedUpManager::finishPrice(int64_t ms) {
    // The division drops fractions: 2999 ms count as 2 seconds, while 400 ms or a negative time
    // count as 1.
    return static_cast<uint32_t>(SaleRules::getUpgradeDiamonds(std::max<int64_t>(ms / 1000, 1)));
}

double SpeedUpManager::getUpgradeRate() {
    const VipManager& elite = vip();
    // With elite time left, a show rate of 25 gives 1 + 25 / 100.0 = 1.25.
    return elite.leftTime() > 0 ? 1 + elite.vipUpgradeShowRate() / 100.0 : 1;
}

// `kind_id` is an id in the upgrade table. The item that the player holds is the one whose link_id
// has this value.
Amount SpeedUpManager::usableCount(uint32_t kind_id, uint32_t type_id) {
    const auto kind = getTankUpgradeDB(kind_id);
    const auto item = ItemManager::getItemDBByLinkId(kind_id);
    // Without this test, a row with 0 minutes would lead to a division by zero below.
    if (!kind || !item || kind->minute <= 0) return 0;
    const double minutes = static_cast<double>(getPartFinishTime(type_id)) / 1000 / 60;
    // Rounds up, because a remainder takes one more item. With 150 minutes left, an item of 60
    // minutes and a rate of 1, 2.5 becomes 3; at a rate of 1.25 the quotient is exactly 2. If the
    // player has only 1 item, the result is 1.
    return std::min(Amount::fromDouble(std::ceil(minutes / kind->minute / getUpgradeRate())),
                    ItemManager::instance()->getItemNumber(item->id));
}

void SpeedUpManager::useSpeedUp(uint32_t tank_model_id, uint32_t type_id, uint32_t item_id, uint32_t number,
                                Callback<> callback) {
    const auto used = [=, this](const XMO_Upgrade_Item_Use_Succeed& reply) {
        for (const auto& change : reply.resource_changes) {
            // Only losses and zero changes are applied here; positive changes are skipped.
            if (change->number <= 0) rewards().setbonus(*change, reply.role_message_id, false);
        }
        for (const auto& times : reply.simple_tank_info) ownedTanks().updateTankInfo(*times);
        // Runs after the updates, so the callback can read the new counts and times.
        callback();
    };
    GameDataManager::requestData<ops::SpeedUpUse>(
        {.tank_id = tank_model_id, .type_id = type_id, .item_id = item_id, .number = number}, {this, used});
}
