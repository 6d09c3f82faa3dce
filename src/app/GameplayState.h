#pragma once
#include "app/SceneState.h"

class GameplayWorld;

// The state during a battle. GameplayLoaderState has created the world. `update` is called every 1/15 s. If
// the connection to the game server or to the battle server fails, the battle freezes until the player leaves
// through a dialog.
class GameplayState : public SceneState {
public:
    void init(const StateArguments& args) override;
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;
    void update(double dt) override;
    void updateDisplay(double dt) override;

    GameplayWorld* world() const { return _world.get(); }

private:
    void onNetError(const std::string&) { _isNetError = true; }
    void measureFrameRate();

    Ref<GameplayWorld> _world;
    bool _isNetError = false;
    struct {
        int32_t numFrames = 0, sum = 0;
        bool reported = false;
    } _frameRate;
};
