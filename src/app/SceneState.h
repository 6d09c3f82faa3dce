#pragma once
#include "shell/State.h"
#include "ui/core/UIViewManager.h"

// A state with screens, which are closed when it ends.
class SceneState : public State {
public:
    void clear() override { views().clear(); }

protected:
    // Returns whether the state must pause: a dialog or the waiting indicator is open or was open in the
    // previous frame, since the answer may leave this state. Call it once per frame.
    bool mustPause();

    using Files = std::vector<std::string>;
    // Empties the caches, except for `kept` and for the files that the next loading screen and the lobby need
    // immediately.
    static void dropFiles(Files kept);

private:
    bool _hadDialog = false;
};
