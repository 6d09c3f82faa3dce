#pragma once
#include "runtime/system/Runtime.h"
#include "shell/Player.h"
#include "shell/Single.h"

// The player state hub: all that belongs to the one who is signed in. Each start from the splash screen makes
// a new one.
class GameManager : public Single<GameManager>, public Player, public Tracked {
public:
    static void createInstance() { create(); }
    GameManager();
    ~GameManager() override;

    // Returns to the splash screen, which signs in anew: with the hub's next update, so that it may be asked
    // for from anywhere. Never in the background.
    static void back2Root();
    static void onPlayerLogoff();
    static void OutGame() { unbuilt("GameManager.OutGame"); }  // asks first

    void login();
    void update(double dt);

    bool inBackground() const override { return _isGameDeactived; }
    int64_t activeMs() const override { return rt().clock.ms() - last_active_time; }
    bool justBack() const override { return _isGameJustBackFromDeActive; }
    void noteReceived() override { _isGameJustBackFromDeActive = false; }

private:
    static void back2RootNew();

    void onGameActive();
    void onGameDeActive();
    void onGamehallNetError(const std::string& desc);
    void onGameplayNetError(const std::string& desc);
    void onDateException(const std::string& desc);
    void onGameplayErrorOkClicked();
    bool returnsSilently() const;

    static inline int64_t last_active_time = -90'000;  // ms since the program's start, which is no return
    bool _isNeedBack2Root = false, _isGameDeactived = false, _isGameJustBackFromDeActive = false;
};
