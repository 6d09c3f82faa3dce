#pragma once
#include "app/SceneState.h"

class ExhibitionWorld;

// The state in which the lobby is shown. ExhibitionLoaderState passes it the hangar and the page to open.
class ExhibitionState : public SceneState {
public:
    void init(const StateArguments& args) override;
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;
    void update(double dt) override;
    std::string getCurrentUIName() const override;

private:
    void openPage();

    Ref<ExhibitionWorld> _world;
    uint32_t _enterUI = 0;
};
