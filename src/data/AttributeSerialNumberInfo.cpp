#include "data/AttributeSerialNumberInfo.h"

#include "data/Hub.h"
#include "data/Tables.h"
#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"

AttributeSerialNumberInfo::AttributeSerialNumberInfo() {
    using enum REWARD_TYPE;
    for (const REWARD_TYPE type : {DIAMOND, FUND, FUEL, SCORE, EXP, VOUCHER, COLLECTION})
        _serials[{type, 0}] = 0;
    for (const auto& row : *table<DB_TECH>("tech")) {
        if (Hub::current().onSale(row->sale_in)) _serials[{TECH_PART, row->id}] = 0;
    }
    for (const auto& row : *table<DB_TANK_PIECE_MODEL>("tank_piece_model"))
        _serials[{TANK_PIECE, row->model_id}] = 0;
    for (const auto& row : *table<DB_TANK_ELEMENT_MODEL>("tank_element_model"))
        _serials[{TANK_ELEMENT, row->id}] = 0;
    for (const auto& row : *table<DB_TANK_SKIN_PIECE>("tank_skin_piece")) {
        _serials[{TANK_SKIN_PIECE, static_cast<uint32_t>(row->id)}] = 0;
    }
}

bool AttributeSerialNumberInfo::accept(REWARD_TYPE type, uint32_t model, std::optional<uint32_t> serial) {
    using enum REWARD_TYPE;
    const bool byModel =
        type == TECH_PART || type == TANK_PIECE || type == TANK_ELEMENT || type == TANK_SKIN_PIECE;
    const auto last = _serials.find({type, byModel ? model : 0});
    if (!serial || last == _serials.end()) return true;
    if (*serial < last->second) return false;
    last->second = *serial;
    return true;
}
