#pragma once
#include "shell/State.h"
#include "ui/core/UIViewManager.h"

// A state with screens, which are closed when it ends.
class SceneState : public State {
public:
    void clear() override { views().clear(); }

protected:
    // Must be called once per frame. Returns true while a dialog or the waiting indicator is open, and for
    // one more frame, since the player's answer may leave this state.
    bool mustPause();

    using Files = std::vector<std::string>;
    // Empties the caches, except for `kept` and for the files that the next loading screen and the lobby need
    // immediately.
    static void dropFiles(Files kept);

private:
    bool _hadDialog = false;
};
