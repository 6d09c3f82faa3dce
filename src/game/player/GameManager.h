#pragma once
#include <memory>

#include "runtime/base/Callback.h"
#include "shell/Player.h"
#include "shell/Single.h"

struct HubAnswers;
struct XMO_PingResult;

// A session, from one splash screen to the next: it has the managers made anew, gives them their time, and
// leads back when a line breaks or the application comes back from the background.
class GameManager : public Single<GameManager>, public Player, public Tracked {
public:
    GameManager();
    ~GameManager() override;

    // Returns to the splash screen, which signs in anew: with the next update, so that it may be asked
    // for from anywhere. Never in the background.
    static void back2Root();
    static void onPlayerLogoff();

    void update(double dt);

    // Milliseconds until the reward highlight that is shown closes. The highlight starts and stops it.
    std::optional<int32_t> closeCountdown;

    // A payment sheet does not count as the background: whoever opens one takes the handlers off meanwhile.
    void addGameShowHideHandler();
    void removeGameShowHideHandler();

    // The battle's server has refused: a dialog, and then back to the lobby.
    void onGameloadNetError(const std::string& desc);
    void onGamePalyJoinBattleFailed(const std::string& desc) { onGameloadNetError(desc); }

    uint32_t roleId() const override;
    std::string nickName() const override;
    std::optional<int64_t> playTimeMs() const override;
    std::string tutorialStep() const override;
    bool inBackground() const override;
    int64_t activeMs() const override;
    bool justBack() const override { return _isGameJustBackFromDeActive; }
    void noteReceived() override { _isGameJustBackFromDeActive = false; }

private:
    static void back2RootNew();
    void keepHouse(int32_t ms);
    void updateRemoveHL(int32_t ms);

    void onGameActive();
    void onGameDeActive();
    void onGamehallNetError(const std::string& desc);
    void onGameplayNetError(const std::string& desc);
    void onDateException(const std::string& desc);
    void onGameplayErrorOkClicked();
    bool returnsSilently() const;

    int32_t _retainDelta = 0;            // ms since the last housekeeping
    Ref<XMO_PingResult> _pingResult;     // of a speed test, until a role is signed in
    bool _bgmToBePlayingActive = false;  // the sound comes back once the screen is unlocked
    bool _isNeedBack2Root = false, _isGameJustBackFromDeActive = false;
    std::unique_ptr<HubAnswers> _answers;
};

// The plain dialog for an error's key; an empty one shows nothing.
void ErrorHandling(const std::string& error, Callback<> func = {});
