#pragma once
#include "app/SceneState.h"

class GameplayWorld;

// A battle is fought. Its loader has built the world. `update` is a tick of 1/15 s; a failure of either
// connection freezes the battle until a dialog leads out of it.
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
