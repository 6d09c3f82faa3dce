#pragma once
#include "app/SceneState.h"

// Starts the game and signs the player in, at most one step per frame. Returning to this state starts from
// the beginning.
class SplashState : public SceneState {
public:
    static constexpr int32_t STAY_TIME = 3000;  // minimum time on screen, in ms

    void enterStateHandler(const StateEvent& event) override;
    void resetStateHandler(const StateEvent& event) override;
    void leaveStateHandler(const StateEvent& event) override;
    void update(double dt) override;

private:
    enum Step : uint32_t {
        STATE_INIT,
        STATE_TERMS,
        STATE_CHECK_DOWNLOAD,
        STATE_DOWNLOADING,
        STATE_TERMS_ALLOWENTERGAME,
        STATE_DOWNLOADED,
        STATE_LOADING_STATIC_DATA,
        STATE_START_LOGIN,
        STATE_PRELOAD_LOADING_UI,
        STATE_ACCOUNT_LOGIN,
        STATE_LUMBRAKE_LOGIN,
        STATE_CHECK_PERMISSION,
        STATE_SDKINIT_Delay,
        STATE_USER_AGREEMENT
    };
    void startup();
    void hideSplash();
    void darken();
    void go(Step step);

    Step next();  // returns the current step while it has to wait
    Step checkDownload();
    Step downloading();
    Step downloaded();
    Step loadingStaticData();
    Step startStore();
    Step allowEnterGame();
    Step startLogin();
    Step preloadLoadingUI();

    Step _state = STATE_INIT;
    int64_t _overTimer = 0;
    uint32_t loadnum = 0;  // finished downloads already shown in the bar
    Ref<UIView> _splashui, _backdrop;
};
