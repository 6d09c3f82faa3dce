#pragma once
#include <optional>
#include <string>

#include "data/GameStep.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class TankDisplayObject;
class UIView;

// Where the player stands in the rookie tutorial and in the technology tutorial. It tells the game hall; what
// entering a step shows belongs to whoever listens to signalStepEntered.
class GameStepManager : public OnDemand<GameStepManager>, public Tracked {
public:
    ~GameStepManager() override;

    // None of these holds before the sign-in, nor at a step of an older tutorial.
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

    static LESSON lesson() { return lessonOf(instance()->_rookieStep); }  // of a battle that begins now

    const std::string& currentRookieStepName() const { return _rookieStep; }

    // These store a step, and report it where the game hall keeps it. Nothing is entered.
    void setCurrentRookieStepName(std::string_view step);
    void setCurrentStepName(std::string_view stored);  // as the sign-in's reply has it
    void checkNameStep();                              // a player who has a name is not asked for one

    // Without force the current step is not entered again.
    void enterRookieGameStep(std::string_view step, bool force = false);
    void enterNowRookieGameStep(bool force = true) { enterRookieGameStep(_rookieStep, force); }
    // Takes the tutorial up again after whatever has broken it off: an end of the program, a battle that was
    // lost or refused. Without one it does nothing.
    void resume();
    void enterTriggerGameStep(std::string_view step, bool force = false);
    void enterGameStepByBuyUpgradeSucceed();  // after each upgrade that is bought
    Signal<const std::string&> signalStepEntered{"GameStepManager.signalStepEntered"};  // of either tutorial
    Signal<> signalUpgradeBought{"GameStepManager.signalUpgradeBought"};  // before the step moves on

    static bool needShowTechGameStep();
    static std::string getTutorialPlayerName(const std::string& nickname);
    static void sendGameStepLog(GAME_STEP_LOG_STEP step);  // never the same one twice in a row

    void joinFirstBattle();                          // for one who has not fought it
    static std::vector<std::string> getTankCache();  // what the tutorial's battles need of the lobby's files
    static Ref<UIView> getAvatar(const std::string& key, Callback<> dismissed = {});
    static void showAvatar(const std::string& key, Callback<> dismissed = {});  // the instructor says it
    static void setTipsForGameStep();  // the top bar's back button and player box

    // The tutorial's two gifts, behind the waiting indicator. They are credited here, and the diamonds get
    // their highlight. `succeeded` gets the amount.
    void requestRookieFund(Callback<uint32_t> succeeded, Callback<> failed = {});
    void requestRookieDiamond(Callback<> succeeded, Callback<> failed = {});

    // A screen calls this when a control is pressed that the tutorial may have singled out. Empty without
    // one.
    Callback<> show_hl_completed;
    // The battle list's entry presses itself after 30 seconds, by update.
    void setBattleEntryWaiting(bool waiting);
    void update();  // about once a second

    // The first battle follows at once on the first loading: its bar goes on where that one stands.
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
    Ref<TankDisplayObject> _tutorialTank;  // only to have its files loaded
};

inline GameStepManager& gameSteps() { return *GameStepManager::instance(); }
