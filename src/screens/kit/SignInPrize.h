#pragma once
#include <algorithm>

#include "game/player/GameManager.h"
#include "net/messages/QuestMessages.h"

// Whether a day of the sign-in calendar gives this thing, so that it can be had without being on sale.
inline bool isSignInPrize(REWARD_TYPE type, uint32_t model_id) {
    return std::ranges::any_of(hub().monthSigns, [&](const auto& day) {
        return day->reward_type == type && day->model_id == model_id;
    });
}
