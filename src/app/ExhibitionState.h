#pragma once
#include "app/SceneState.h"

class ExhibitionWorld;

// The lobby. Its loader hands over the hangar and names the page to open.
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
