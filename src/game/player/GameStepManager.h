#pragma once
#include <optional>
#include <string>

#include "data/GameStep.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class TankDisplayObject;
class UIView;

// The player's progress in the rookie tutorial and the technology tutorial. Reports it to the game server.
// Listeners of signalStepEntered show what belongs to a step.
class GameStepManager : public OnDemand<GameStepManager>, public Tracked {
public:
    ~GameStepManager() override;

    // All of these except isOutTechGameStep() return false before the sign-in. They also return false if the
    // player stopped at a step that only an older tutorial had.
    static bool isOutOfGamestep() { return reached(GAMESTEP::NEW_FINISHED); }
    static bool isWelcome() { return at(GAMESTEP::NEW_WELCOME); }
    static bool isWelcomeComplete() { return reached(GAMESTEP::NEW_NAME); }
    static bool isNameComplete() { return reached(GAMESTEP::NEW_NAME_FINISH); }
    static bool isFirstBattleOver() { return at(GAMESTEP::NEW_FIRSTBATTLE_OVER); }
    static bool isFirstBattleComplete() { return reached(GAMESTEP::NEW_FIRSTBATTLE_OVER); }
    static bool isGiveTankComplete() { return reached(GAMESTEP::NEW_TO_UPGRADE); }
    static bool isToUpgrade() { return at(GAMESTEP::NEW_TO_UPGRADE); }
    static bool isUpgradeBuy() { return at(GAMESTEP::NEW_UPGRADE_BUY); }
    static bool isUpgradeDeliver() { return at(GAMESTEP::NEW_UPGRADE_DELIVER); }
    static bool isUpgradeDeliverComplete() { return reached(GAMESTEP::NEW_UPGRADE_COMPLETE); }
    static bool isToSecondBattle() { return at(GAMESTEP::NEW_TO_SECOND_BATTLE); }
    static bool isSecondBattle() { return at(GAMESTEP::NEW_SECONDBATTLE); }
    static bool isSecondBattleComplete() { return reached(GAMESTEP::NEW_TO_THIRD_BATTLE); }
    static bool isToThirdBattle() { return at(GAMESTEP::NEW_TO_THIRD_BATTLE); }
    static bool isThirdBattle() { return at(GAMESTEP::NEW_THIRD_BATTLE); }
    static bool isThirdBattleFinish() { return at(GAMESTEP::NEW_THIRD_BATTLE_FINISH); }
    static bool isThirdBattleFinishComplete() { return reached(GAMESTEP::NEW_THIRD_BATTLE_FINISH); }
    static bool isOutTechGameStep() { return instance()->_triggerStep == GAMESTEP::TECH_FINISHED; }

    // The lesson that a battle gives if it begins now.
    static LESSON lesson() { return lessonOf(instance()->_rookieStep); }

    const std::string& currentRookieStepName() const { return _rookieStep; }

    // These only store a step, without entering it. Some steps are also sent to the game server.
    void setCurrentRookieStepName(std::string_view step);
    void setCurrentStepName(std::string_view stored);  // takes the step from the sign-in's reply
    void checkNameStep();                              // skips the naming if the player has a name

    // Without force the current step is not entered again.
    void enterRookieGameStep(std::string_view step, bool force = false);
    void enterNowRookieGameStep(bool force = true) { enterRookieGameStep(_rookieStep, force); }
    // Continues a tutorial that was interrupted by a restart or by a lost or refused battle. Does nothing if
    // there is none.
    void resume();
    void enterTriggerGameStep(std::string_view step, bool force = false);
    void enterGameStepByBuyUpgradeSucceed();  // call it after each purchase of an upgrade
    // Raised when a step of the rookie tutorial or of the technology tutorial begins.
    Signal<const std::string&> signalStepEntered{"GameStepManager.signalStepEntered"};
    // Raised when the player has bought an upgrade, before the next tutorial step begins.
    Signal<> signalUpgradeBought{"GameStepManager.signalUpgradeBought"};

    static bool needShowTechGameStep();
    static std::string getTutorialPlayerName(const std::string& nickname);
    static void sendGameStepLog(GAME_STEP_LOG_STEP step);  // never sends the same step twice in a row

    void joinFirstBattle();                          // does nothing if it was fought already
    static std::vector<std::string> getTankCache();  // the tutorial tank's files; kept when the lobby closes
    static Ref<UIView> getAvatar(const std::string& key, Callback<> dismissed = {});
    // Shows the instructor with a text.
    static void showAvatar(const std::string& key, Callback<> dismissed = {});
    static void setTipsForGameStep();  // updates the top bar's Back button and player box

    // These request the tutorial's two gifts and apply them, showing the waiting indicator. A window presents
    // the diamonds. `succeeded` gets the amount of fund.
    void requestRookieFund(Callback<uint32_t> succeeded, Callback<> failed = {});
    void requestRookieDiamond(Callback<> succeeded, Callback<> failed = {});

    // Screens call this when a control is pressed that the tutorial may have highlighted. Empty if it
    // highlights none.
    Callback<> show_hl_completed;
    // Call it with true while the player should press an entry of the battle list. If he doesn't do so within
    // 30 seconds, update() does it for him.
    void setBattleEntryWaiting(bool waiting);
    void update();  // called about once a second

    // If true, the next loading screen continues the progress bar of the present one. This is used for the
    // first battle, which directly follows the first loading screen.
    bool isRookieOnLoading = false;
    int isRookieOnLoadingFrame = 0;

private:
    static bool at(std::string_view step) { return instance()->_rookieStep == step; }
    static bool reached(std::string_view step);
    void enterGameStep(std::string step);
    void preloadTankCallback();

    std::string _rookieStep, _triggerStep{GAMESTEP::TECH_FINISHED};
    int _rookieOrdinal = -1;
    std::optional<int64_t> _battleEntrySince;
    GAME_STEP_LOG_STEP _lastLog{};
    Ref<TankDisplayObject> _tutorialTank;  // created only to load the files of the tutorial's tank
};

inline GameStepManager& gameSteps() { return *GameStepManager::instance(); }
