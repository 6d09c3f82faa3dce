#pragma once
#include "app/SceneState.h"

// Brings the lobby, once it is built. Until then it tells the player how far he has come.
class ExhibitionLoaderState : public SceneState {
public:
    ExhibitionLoaderState() { _isLoader = true; }
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;

private:
    Ref<UIView> _background;
};
