#pragma once
#include <map>
#include <optional>

#include "data/RewardCodes.h"

// Keeps late news from undoing newer ones: changes of the player's counters bear the serial number of the
// message that brought them, and messages can overtake each other. One for each profile the server sends.
class AttributeSerialNumberInfo {
public:
    uint32_t diamonSerialNumber = 0, fundSerialNumber = 0, energySerialNumber = 0, scoreSerialNumber = 0,
             expSerialNumber = 0, voucherSerialNumber = 0, collectionSerialNumber = 0;

    AttributeSerialNumberInfo();

    // Whether a change is to be applied; if so, older ones of that resource are refused from now on. Without
    // a serial it always is, and so is that of a resource or a model that has none. `model` counts for
    // technology parts, tank pieces, tank elements and skin pieces.
    bool accept(REWARD_TYPE type, uint32_t model, std::optional<uint32_t> serial);

    // Serial numbers by model id. A model that the hall has sent none for has 0, and cannot be given one.
    uint32_t getTechPartSerial(uint32_t id) { return get(REWARD_TYPE::TECH_PART, id); }
    uint32_t getTankElementSerial(uint32_t id) { return get(REWARD_TYPE::TANK_ELEMENT, id); }
    void setTankPieceSerial(uint32_t id, uint32_t serial) { set(REWARD_TYPE::TANK_PIECE, id, serial); }

private:
    uint32_t* last(REWARD_TYPE type, uint32_t model);  // null where there is none
    uint32_t get(REWARD_TYPE type, uint32_t model) {
        const uint32_t* serial = last(type, model);
        return serial ? *serial : 0;
    }
    void set(REWARD_TYPE type, uint32_t model, uint32_t serial) {
        if (uint32_t* place = last(type, model)) *place = serial;
    }

    std::map<std::pair<REWARD_TYPE, uint32_t>, uint32_t> _models;
};
