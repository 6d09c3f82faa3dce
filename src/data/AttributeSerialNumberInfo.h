#pragma once
#include <map>
#include <optional>

#include "data/RewardCodes.h"

// Keeps late news from undoing newer ones: changes of the player's counters bear the serial number of the
// message that brought them, and messages can overtake each other. One for each profile the server sends.
class AttributeSerialNumberInfo {
public:
    AttributeSerialNumberInfo();

    // Whether a change is to be applied; if so, older ones of that resource are refused from now on. Without
    // a serial it always is, and so is that of a resource or a model that has none. `model` counts for
    // technology parts, tank pieces, tank elements and skin pieces.
    bool accept(REWARD_TYPE type, uint32_t model, std::optional<uint32_t> serial);

private:
    std::map<std::pair<REWARD_TYPE, uint32_t>, uint32_t> _serials;
};
