#pragma once
#include "shell/State.h"
#include "ui/core/UIView.h"

// Brings the lobby, once it is built. Until then it tells the player how far he has come.
class ExhibitionLoaderState : public State {
public:
    ExhibitionLoaderState() { _isLoader = true; }
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;
    void clear() override;

private:
    Ref<UIView> _background;
};
