/*
 * Keeps the newest serial number seen for each tracked resource. Seven resources have a field, the
 * others an entry in a map by type and model. Lookups go through last(), whose null result is what
 * makes a resource count as untracked in accept() and get(). Only the constructor adds entries, so
 * the set of tracked models is fixed from then on.
 */
#include "data/AttributeSerialNumberInfo.h"

#include "data/GameQueries.h"
#include "data/RewardCodes.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"

AttributeSerialNumberInfo::AttributeSerialNumberInfo(uint32_t first)
    : diamonSerialNumber(first),
      fundSerialNumber(first),
      energySerialNumber(first),
      scoreSerialNumber(first),
      expSerialNumber(first),
      voucherSerialNumber(first),
      collectionSerialNumber(first) {
    using enum REWARD_TYPE;
    for (const auto& row : *table<DB_TECH>()) {
        // A part that this edition doesn't sell gets no entry, so accept() lets its changes
        // through whatever their serial number.
        if (GameQueries::current().onSale(row->sale_in)) _models[{TECH_PART, row->id}] = first;
    }
    for (const auto& row : *table<DB_ITEM>()) _models[{ITEM, static_cast<uint32_t>(row->id)}] = first;
    for (const auto& row : *table<DB_TANK_PIECE_MODEL>()) _models[{TANK_PIECE, row->model_id}] = first;
    for (const auto& row : *table<DB_TANK_ELEMENT_MODEL>()) _models[{TANK_ELEMENT, row->id}] = first;
    for (const auto& row : *table<DB_TANK_SKIN_PIECE>()) {
        _models[{TANK_SKIN_PIECE, static_cast<uint32_t>(row->id)}] = first;
    }
}

uint32_t* AttributeSerialNumberInfo::last(REWARD_TYPE type, uint32_t model) {
    switch (type) {
        case REWARD_TYPE::DIAMOND:
            return &diamonSerialNumber;
        case REWARD_TYPE::FUND:
            return &fundSerialNumber;
        case REWARD_TYPE::FUEL:
            return &energySerialNumber;
        case REWARD_TYPE::SCORE:
            return &scoreSerialNumber;
        case REWARD_TYPE::EXP:
            return &expSerialNumber;
        case REWARD_TYPE::VOUCHER:
            return &voucherSerialNumber;
        case REWARD_TYPE::COLLECTION:
            return &collectionSerialNumber;
        default: {
            // Looks up with find(), because operator[] would insert a missing model and thereby
            // start tracking it.
            const auto found = _models.find({type, model});
            return found == _models.end() ? nullptr : &found->second;
        }
    }
}

bool AttributeSerialNumberInfo::accept(REWARD_TYPE type, uint32_t model, std::optional<uint32_t> serial) {
    uint32_t* const place = last(type, model);
    if (!serial || !place) return true;
    // An equal number passes, as one message can change the same resource twice: after 7, another
    // 7 is applied, but 6 is rejected.
    if (*serial < *place) return false;
    *place = *serial;
    return true;
}

uint32_t AttributeSerialNumberInfo::get(REWARD_TYPE type, uint32_t model) {
    const uint32_t* serial = last(type, model);
    return serial ? *serial : 0;
}
uint32_t AttributeSerialNumberInfo::getTechPartSerial(uint32_t id) { return get(REWARD_TYPE::TECH_PART, id); }
uint32_t AttributeSerialNumberInfo::getTankElementSerial(uint32_t id) {
    return get(REWARD_TYPE::TANK_ELEMENT, id);
}
void AttributeSerialNumberInfo::setTankPieceSerial(uint32_t id, uint32_t serial) {
    // Overwrites without comparing, so unlike accept() this can also lower the number.
    if (uint32_t* place = last(REWARD_TYPE::TANK_PIECE, id)) *place = serial;
}
