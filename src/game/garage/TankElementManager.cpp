/*
 * Answers what the player can do with the shards held for each tank, and sends the requests that
 * turn shards into a tank or sell them. Counts live in the player's profile and are read through
 * `Shards` on every query, so nothing is cached here. `canBuyTank` compares count and price,
 * `getLockTypeByModelID` adds the other conditions, and `sortElementBySerial` orders the market by
 * that result. The two requests change local data only when a success reply arrives.
 */
#include "game/garage/TankElementManager.h"

#include "data/Tables.h"
#include "data/rows/TankRows.h"
#include "game/garage/ProfileCounts.h"
#include "game/garage/TankManager.h"
#include "game/player/GameTables.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Rewards.h"
#include "game/rankings/CupManager.h"
#include "game/requests/Request.h"
#include "net/messages/SharedMessages.h"
#include "net/messages/TankMessages.h"
#include "ui/core/UIViewManager.h"

namespace ops {
struct TankElementUse : Op<XMO_Tank_Element_Use, XMO_Tank_Element_Use_Succeed, XMO_Tank_Element_Use_Failed> {
};
struct TankElementUseSale
    : Op<XMO_Tank_Element_Sale, XMO_Tank_Element_Sale_Succeed, XMO_Tank_Element_Sale_Failed> {};
}  // namespace ops

namespace {
using Entry = XMO_Attribute_Info_200_tank_elements_tank_element;
// The profile entry's `model_id` is matched against element ids here, not against tank model ids.
constexpr ProfileCounts<Entry> Shards{REWARD_TYPE::TANK_ELEMENT, &XMO_Attribute_Info_200::tank_elements,
                                      &Entry::model_id, &Entry::count};
}  // namespace

const Rows<DB_TANK_ELEMENT_MODEL>& TankElementManager::TANK_ELEMENT_MODEL() {
    return *table<DB_TANK_ELEMENT_MODEL>();
}
Row<DB_TANK_ELEMENT_MODEL> TankElementManager::getTankElementDB(uint32_t element_id) {
    return TANK_ELEMENT_MODEL().find(&DB_TANK_ELEMENT_MODEL::id, element_id);
}
Row<DB_TANK_ELEMENT_MODEL> TankElementManager::getTankElementByTankModelID(uint32_t tank_model_id) {
    return TANK_ELEMENT_MODEL().find(&DB_TANK_ELEMENT_MODEL::tank_model, tank_model_id);
}
Row<DB_TANK_MODEL> TankElementManager::getTankModelByElementID(uint32_t element_id) {
    const auto element = getTankElementDB(element_id);
    return element ? GameTables::tankModel(element->tank_model) : nullptr;
}

uint32_t TankElementManager::getTankElementPrice(uint32_t tank_model_id) {
    const auto tank = GameTables::tankModel(tank_model_id);
    return tank ? tank->price_element : 0;
}

uint32_t TankElementManager::getTankElement(uint32_t element_id) { return Shards.get(element_id); }
void TankElementManager::setTankElement(uint32_t element_id, std::optional<uint32_t> number,
                                        std::optional<uint32_t> serialNumber) {
    Shards.set(element_id, number, serialNumber);
}

// The row check comes first because a tank that isn't built from elements has price 0, which even
// 0 shards would meet. With a price of 50, 49 shards give false and 50 give true.
bool TankElementManager::canBuyTank(uint32_t tank_model_id) {
    const auto element = getTankElementByTankModelID(tank_model_id);
    return element && getTankElement(element->id) >= getTankElementPrice(tank_model_id);
}

// The first matching condition wins, so an owned tank is HAS_TANK whatever its rank or cup, and
// shards count only once no lock is left.
MARKET_LIBRARY_LOCK_TYPE TankElementManager::getLockTypeByModelID(const DB_TANK_MODEL& tank) {
    using enum MARKET_LIBRARY_LOCK_TYPE;
    if (TankManager::hasTank(tank.model_id)) return HAS_TANK;
    if (me().rankLevel() < tank.rank_required) return RANK_LOCK;
    // Either the cup or the required tank lifts this lock; a `cup_required` of 0 means that there
    // is none.
    if (tank.cup_required && !TankManager::hasTank(tank.required_tank_model_id) &&
        !CupManager::hasCup(tank.cup_required, 0))
        return CUP;
    return canBuyTank(tank.model_id) ? CAN_BUY : NOT_ENOUGH;
}

std::vector<Row<DB_TANK_ELEMENT_MODEL>> TankElementManager::sortElementBySerial() {
    using enum MARKET_LIBRARY_LOCK_TYPE;
    auto rows = TANK_ELEMENT_MODEL().all();
    // Keys compare from left to right, and negated values sort in descending order. With 60 shards
    // each, a buildable tank gets {0, -60, 0, ...} and precedes a locked one with {0, -60, 1, 0},
    // but 70 shards of a locked tank precede both. Owned tanks start with 1 and come last. Locked
    // tanks with equal counts keep the table's order, because the sort is stable.
    std::ranges::stable_sort(rows, {}, [](const auto& row) -> std::array<int64_t, 4> {
        const auto tank = GameTables::tankModel(row->tank_model);
        const auto lock = tank ? getLockTypeByModelID(*tank) : NOT_ENOUGH;
        // Signed 64-bit values make the negation work: as uint32_t, -60 would wrap to a huge
        // number and sort after 0.
        const int64_t shards = getTankElement(row->id), serial = row->serial_number;
        if (lock == HAS_TANK) return {1, 0, 0, -serial};
        if (lock == RANK_LOCK || lock == CUP) return {0, -shards, 1, 0};
        return {0, -shards, lock == CAN_BUY ? 0 : 2, -serial};
    });
    return rows;
}

void TankElementManager::useTankElement(uint32_t element_id, Callback<> callback) {
    const auto built = [=](const XMO_Tank_Element_Use_Succeed& reply) {
        for (const auto& change : reply.resources_change_list) {
            // The new tank is put in use, unlike a tank that was a gift.
            if (change->number > 0 && change->type == REWARD_TYPE::TANK) {
                TankManager::instance()->addNewTank(change->id, change->haul_seconds, change->haul_off);
                views().createHighLight("tank", 0, change->id);
            } else {
                rewards().applyChanges({change}, reply.role_message_id);
            }
        }
        // Runs after the whole list is applied, so the caller sees the new tank and the remaining
        // shards together.
        callback();
    };
    GameDataManager::requestData<ops::TankElementUse>({.model_id = element_id}, {this, built});
}

void TankElementManager::saleTankElement(uint32_t element_id, uint32_t count, Callback<> callback) {
    const auto sold = [=](const XMO_Tank_Element_Sale_Succeed& reply) {
        rewards().applyChanges(reply);
        callback();
    };
    GameDataManager::requestData<ops::TankElementUseSale>({.model_id = element_id, .count = count},
                                                          {this, sold});
}
