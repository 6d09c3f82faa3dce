#pragma once
#include "data/GameStep.h"
#include "runtime/base/Error.h"

struct GameStepManager {
    // The first battle follows at once on the first loading: its bar goes on where that one stands.
    static inline bool isRookieOnLoading = false;
    static inline int isRookieOnLoadingFrame = 0;

    static void sendGameStepLog(GAME_STEP_LOG_STEP) { unbuilt("GameStepManager.sendGameStepLog"); }
};
