#pragma once
#include "shell/State.h"
#include "ui/core/UIViewManager.h"

// A state with screens of its own, which end with it.
class SceneState : public State {
public:
    void clear() override { UIViewManager::instance()->clear(); }
};
