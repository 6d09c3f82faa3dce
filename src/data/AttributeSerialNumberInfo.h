#pragma once
#include <cstdint>
#include <map>
#include <optional>

enum class REWARD_TYPE : uint32_t;

// Keeps late news from undoing newer ones: changes of the player's counters bear the serial number of the
// message that brought them, and messages can overtake each other. One for each profile the server sends.
class AttributeSerialNumberInfo {
public:
    uint32_t diamonSerialNumber, fundSerialNumber, energySerialNumber, scoreSerialNumber, expSerialNumber,
        voucherSerialNumber, collectionSerialNumber;

    // `first` is the profile's own serial: whatever is older is in the profile.
    explicit AttributeSerialNumberInfo(uint32_t first = 0);

    // Whether a change is to be applied; if so, older ones of that resource are refused from now on. Without
    // a serial it always is, and so is that of a resource or a model that has none. `model` counts for
    // technology parts, items, tank pieces, tank elements and skin pieces.
    bool accept(REWARD_TYPE type, uint32_t model, std::optional<uint32_t> serial);

    // Serial numbers by model id. A model that the hall has sent none for has 0, and cannot be given one.
    uint32_t getTechPartSerial(uint32_t id);
    uint32_t getTankElementSerial(uint32_t id);
    void setTankPieceSerial(uint32_t id, uint32_t serial);

private:
    uint32_t* last(REWARD_TYPE type, uint32_t model);  // null where there is none
    uint32_t get(REWARD_TYPE type, uint32_t model);

    std::map<std::pair<REWARD_TYPE, uint32_t>, uint32_t> _models;
};
