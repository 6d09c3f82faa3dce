#pragma once
#include <cstdint>
#include <map>
#include <optional>

enum class REWARD_TYPE : uint32_t;

// Prevents outdated changes of the player's resources from overwriting newer ones. Messages can arrive in the
// wrong order, so each change carries the serial number of its message. Recreated with each new profile.
class AttributeSerialNumberInfo {
public:
    uint32_t diamonSerialNumber, fundSerialNumber, energySerialNumber, scoreSerialNumber, expSerialNumber,
        voucherSerialNumber, collectionSerialNumber;

    // `first` is the profile's own serial number: the profile includes all older changes.
    explicit AttributeSerialNumberInfo(uint32_t first = 0);

    // Returns whether to apply a change. If so, older changes of that resource are rejected from now on.
    // Always true without a serial number, or if the resource or model isn't tracked. `model` is only used
    // for technology parts, items, tank pieces, tank elements and skin pieces.
    bool accept(REWARD_TYPE type, uint32_t model, std::optional<uint32_t> serial);

    // The serial number of the last change, by model id. Always 0 for a model that the tables don't contain.
    uint32_t getTechPartSerial(uint32_t id);
    uint32_t getTankElementSerial(uint32_t id);
    void setTankPieceSerial(uint32_t id, uint32_t serial);

private:
    uint32_t* last(REWARD_TYPE type, uint32_t model);  // null if not tracked
    uint32_t get(REWARD_TYPE type, uint32_t model);

    std::map<std::pair<REWARD_TYPE, uint32_t>, uint32_t> _models;
};
