#pragma once
#include "game/player/BattleResults.h"
#include "game/player/ChatLimits.h"
#include "game/player/Fuel.h"
#include "game/player/GameTables.h"
#include "game/player/InputChecks.h"
#include "game/player/Labels.h"
#include "game/player/LobbyMemory.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "game/player/Purchases.h"
#include "game/player/Rewards.h"
#include "game/player/SaleRules.h"
#include "game/player/ServerClock.h"
#include "game/player/ServerNews.h"
#include "game/player/SignCalendar.h"
#include "game/player/SignIn.h"
#include "game/player/SocialBonuses.h"
#include "runtime/system/Runtime.h"
#include "shell/Player.h"
#include "shell/Single.h"

struct HubAnswers;
struct XMO_PingResult;

// The player state hub: all that belongs to the one who is signed in. Each start from the splash screen makes
// a new one.
class GameManager : public Single<GameManager>,
                    public Player,
                    public Tracked,
                    public ChatLimits,
                    public Fuel,
                    public GameTables,
                    public InputChecks,
                    public Labels,
                    public LobbyMemory,
                    public OwnedTanks,
                    public PlayerProfile,
                    public SaleRules,
                    public ServerClock,
                    public SignIn,
                    public BattleResults,
                    public Purchases,
                    public Rewards,
                    public ServerNews,
                    public SignCalendar,
                    public SocialBonuses {
public:
    static void createInstance() { create(); }
    GameManager();
    ~GameManager() override;

    // Returns to the splash screen, which signs in anew: with the hub's next update, so that it may be asked
    // for from anywhere. Never in the background.
    static void back2Root();
    static void onPlayerLogoff();

    void update(double dt);

    // Milliseconds until the reward highlight that is shown closes. The highlight starts and stops it.
    std::optional<int32_t> closeCountdown;

    bool onIAPing = false;  // a purchase of vouchers runs on the platform
    // A payment sheet does not count as the background: whoever opens one takes the handlers off meanwhile.
    void addGameShowHideHandler();
    void removeGameShowHideHandler();

    // The battle's server has refused: a dialog, and then back to the lobby.
    void onGameloadNetError(const std::string& desc);
    void onGamePalyJoinBattleFailed(const std::string& desc) { onGameloadNetError(desc); }

    uint32_t roleId() const override;
    std::string nickName() const override { return currentNickName(); }
    std::optional<int64_t> playTimeMs() const override;
    std::string tutorialStep() const override;
    bool inBackground() const override { return _isGameDeactived; }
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
    bool _isNeedBack2Root = false, _isGameDeactived = false, _isGameJustBackFromDeActive = false;
    std::unique_ptr<HubAnswers> _answers;
};

inline GameManager& hub() { return *GameManager::instance(); }

// The plain dialog for an error's key; an empty one shows nothing.
void ErrorHandling(const std::string& error, Callback<> func = {});
