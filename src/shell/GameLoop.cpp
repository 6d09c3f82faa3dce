/*
 * Paces two tasks by counting frames; a battle pauses both and keeps the count reached so far.
 */
#include "shell/GameLoop.h"

#include "shell/StateController.h"

void GameLoop::mainLoop() {
    if (StateController::instance()->currentType() == StateType::GameplayState) return;
    if (++timerServerLogProcesser >= 30 * Configuration::CLIENT_FRAME_RATE()) {
        timerServerLogProcesser = 0;
        _execNext();
    }
    _execEngineLog();
}
