#pragma once
#include <optional>

#include "app/SceneState.h"

class ExhibitionWorld;

// Builds the lobby behind the loading screen, and waits for the sign-in or for a battle's result. Its
// arguments: whether it comes from the splash screen, and the page to open.
class ExhibitionLoaderState : public SceneState {
public:
    static constexpr int64_t SIGN_IN_PATIENCE = 30'000;  // ms

    ExhibitionLoaderState() { _isLoader = true; }
    void init(const StateArguments& args) override;
    void enterStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;
    void update(double dt) override;

private:
    enum Step {
        STATE_INIT,
        STATE_PRELOAD,
        STATE_LOADING_1,
        STATE_LOADING_2,
        STATE_LOADING_3,
        STATE_LOADING_4,
        STATE_WAIT_GAMERESULTINFO,
        STATE_WAITING_RESOURCE,
        STATE_EXHIBITION_STARTED,
    };
    Step next(double dt);
    void playLoadingBar(uint32_t percent);
    Step waitForHall(double dt);
    Step buildLobby();
    Step preparePage();
    Step waitForResult();

    Step _state = STATE_INIT;
    bool _fromSplash = false, _handedOver = false;
    uint32_t _enterUI = 0, _loadingPercent = 3;
    int _waitFrame = 0;
    double _waitedForHall = 0;               // ms, while no dialog was up
    std::optional<int64_t> _waitGameResuit;  // the end of the wait, on the frame clock
    Ref<ExhibitionWorld> _world;
};
