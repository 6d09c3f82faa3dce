#pragma once
#include "app/SceneState.h"

// The root of all states: from a bare window to a player who signs in, one step a frame at most. Every return
// to it starts from the beginning.
class SplashState : public SceneState {
public:
    static constexpr int32_t STAY_TIME = 3000;  // ms, the least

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

    Step next();  // the same again while it waits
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
    uint32_t loadnum = 0;  // downloads that the bar has counted
    Ref<UIView> _splashui, _backdrop;
};
