#pragma once
#include "game/garage/TankManager.h"
#include "game/requests/GameDataManager.h"

// What the garage's managers share when they ask the hall. Not for other rooms.

constexpr std::string_view NotEnoughMoney = "SERVER_ERROR_NOT_ENOUGH_OF_MONEY";

// For a request outside the dispatcher, whose refusal would show nothing by itself.
inline Refused shownThen(Tracked* manager, Refused then = {}) {
    return {manager, [then](const std::string& key) {
                ops::showRefusal(key);
                then(key);
            }};
}
