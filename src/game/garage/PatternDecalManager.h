#pragma once
#include <optional>

#include "game/garage/TankManager.h"

// Patterns and decals work in the same way. Purchases and changes apply to the tank in use, and the success
// callbacks get the model's id. Without `remnant_minutes`, a new pattern or decal has its full lifetime.

class PatternManager : public Single<PatternManager>, public Tracked {
public:
    void buyPattern(uint32_t model_id, Callback<uint32_t> callbackSucceed = {}, Refused callbackFailed = {});
    void usePattern(uint32_t model_id, Callback<uint32_t> callbackSucceed = {}, Refused callbackFailed = {});
    void addNewPattern(uint32_t tank_model_id, uint32_t model_id,
                       std::optional<int32_t> remnant_minutes = {});
};

class DecalManager : public Single<DecalManager>, public Tracked {
public:
    void buyDecal(uint32_t model_id, Callback<uint32_t> callbackSucceed = {}, Refused callbackFailed = {});
    void useDecal(uint32_t model_id, Callback<uint32_t> callbackSucceed = {}, Refused callbackFailed = {});
    void addNewDecal(uint32_t tank_model_id, uint32_t model_id, std::optional<int32_t> remnant_minutes = {});
};
