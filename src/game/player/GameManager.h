#pragma once
#include <memory>

#include "runtime/base/Callback.h"
#include "shell/Player.h"
#include "shell/Single.h"

struct GameQueryHandler;
struct XMO_PingResult;

// A session, from one splash screen to the next. Creates and ticks the managers, and returns to the splash
// screen when a connection is lost.
class GameManager : public Single<GameManager>, public Player, public Tracked {
public:
    GameManager();
    ~GameManager() override;

    // Returns to the splash screen, which signs in again. This happens in the next update in the
    // foreground, so back2Root() can be called from anywhere.
    static void back2Root();
    static void onPlayerLogoff();

    void update(double dt);

    // Milliseconds until the current reward highlight closes. The highlight sets and resets it.
    std::optional<int32_t> closeCountdown;

    // The handlers notice when the app goes to the background. The payment window of the phone must not count
    // as that, so callers remove the handlers while it is open.
    void addGameShowHideHandler();
    void removeGameShowHideHandler();

    // Called when a battle can't start or loses its connection: shows a dialog, then leaves the battle.
    void onGameloadNetError(const std::string& desc);
    void onGamePalyJoinBattleFailed(const std::string& desc) { onGameloadNetError(desc); }

    uint32_t roleId() const override;
    std::string nickName() const override;
    std::optional<int64_t> playTimeMs() const override;
    std::string tutorialStep() const override;
    bool inBackground() const override;
    int64_t activeMs() const override;
    bool justBack() const override { return _isGameJustBackFromDeActive; }
    void onMessageReceived() override { _isGameJustBackFromDeActive = false; }

private:
    static void back2RootNew();
    void updateOncePerSecond(int32_t ms);
    void updateRemoveHL(int32_t ms);

    void onGameActive();
    void onGameDeActive();
    void onGamehallNetError(const std::string& desc);
    void onGameplayNetError(const std::string& desc);
    void onDateException(const std::string& desc);
    void onGameplayErrorOkClicked();
    bool returnsSilently() const;

    int32_t _retainDelta = 0;            // ms since the last call of updateOncePerSecond()
    Ref<XMO_PingResult> _pingResult;     // result of a speed test, sent after the sign-in
    bool _bgmToBePlayingActive = false;  // unmute the sound once the screen is unlocked
    bool _isNeedBack2Root = false, _isGameJustBackFromDeActive = false;
    std::unique_ptr<GameQueryHandler> _queryHandler;
};

// Shows a plain dialog for an error's key; does nothing if it is empty.
void ErrorHandling(const std::string& error, Callback<> func = {});
