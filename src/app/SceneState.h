#pragma once
#include "shell/State.h"
#include "ui/core/UIViewManager.h"

// A state with screens of its own, which end with it.
class SceneState : public State {
public:
    void clear() override { views().clear(); }

protected:
    // Asked once a frame: whether the steps rest. A dialog or the waiting sign is up, or was so in the frame
    // before, since its answer may lead away from here.
    bool isHeld();

    using Files = std::vector<std::string>;
    // Empties the caches, but for these and for what the next loading screen and the lobby need at once.
    static void dropFiles(Files kept);

private:
    bool _isHeld = false;
};
