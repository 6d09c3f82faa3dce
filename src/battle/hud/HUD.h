#pragma once
#include <deque>
#include <optional>

#include "battle/BattleHud.h"
#include "content/LT.h"
#include "ui/core/UISprite.h"

class BattleTipsUI;
class BuffBar;
class ControlsOverlay;
class MiniMapUI;
class PlayerStatisticObject;
class ScoreUI;
class ScreenLayout;
class SightUI;
class UIButton2D;
class UIImage2D;
class UIKeyBoardEvent;
class UIText;
class UITextContainer;
class UITextFade;
struct GameplayWorldStatisticObject;

// All that lies over a battle. What it holds runs on the battle's time, which stands still when its frames
// do. HUD.cpp has the frame and the clock, HUDEvents.cpp what happens and the scoreboard's uses.
class HUD : public UISprite, public BattleHud {
public:
    static constexpr double DEATH_SHOW_DELAY = 0.5;

    explicit HUD(GameplayWorld& world);
    static void preloadResource();

    GameplayWorld& world() const { return *_world; }
    ScoreUI& scoreView() const { return *_scoreView; }
    bool isBreakGame() const { return _isBreakGame; }  // the player has quit
    void displayScoreDialog();
    void refresh() override;  // once a frame: what the battle and the local tank are like
    void update(double dt) override;
    UIView* hitTest(glm::dvec2 position) override;

    Ref<UIView> view() override { return shared_from_this(); }
    bool showsBoard() const override;
    bool isOnScreen() const override { return parent(); }
    Ref<BattleOverlay> createOverlay(Joystick& joystick, bool touch) override;
    void setGameOver() override;
    void leaveWorld() override;
    void setGameStepView() override;

    void addToScoreUI(battle::Player& tank) override;
    void removePlayerScore(battle::Player& tank) override;
    void prepareDeadScoreDialog(Callback<> payToReborn, double rebornSecs, bool canPay) override;
    void dismissScoreDialog() override;

    void setAimVisible(bool visible) override { _isAimVisible = visible; }
    void setMinimapAnimation() override;
    void showDamage() override;
    void setScoreImageNumber(int32_t value, const std::string& numberStyle) override;
    void showTip(const std::string& textKey, const std::string& colour) override;
    void showEvent(const XMO_BC_Event& event) override;
    void setSkillBuff(uint32_t skill, uint32_t level, int32_t playerId) override;
    void delSkillBuff(uint32_t skill, int32_t playerId) override;

    static const ScreenLayout Layout;

protected:
    struct Counter {
        Ref<UIText> text;
        std::optional<int32_t> value;
        void show(int32_t gained);
    };
    virtual void showGains(const PlayerStatisticObject& gains);
    virtual void showStanding(const GameplayWorldStatisticObject&) {}  // of the battle, once a frame
    virtual void updateTimeText();
    int32_t secondsLeft() const;

    Ref<UIView> _ui, _top;  // all but overlay and scoreboard; what the scope hides of that
    Ref<UIText> _timeText;
    Counter _exploit, _fund, _diamond, _pickedBattleScore;
    double _linesY = 56;                       // of the announcements
    std::optional<int64_t> _countdownSinceMs;  // the last eight seconds

private:
    struct Announcement {
        LTPieces text;
        bool isRed;
        int64_t dueMs;
    };
    struct ScoreImageInfo {
        int32_t _value;
        std::string _type;  // a number style
    };

    double battleTime(double frameSecs);
    void setBattleTypeText();
    void setEncounterTypeText();
    void setStripEnd(double x);
    void setScope(bool on);
    void takeAim(const battle::Player& tank);
    void showHealth(const battle::Player& tank);
    void showLoss(double dt);
    void showBattleTipsText();
    void showBanner(const std::string& text, double staySecs = 3, Callback<> removed = {});
    void placeBanner();
    void placeLines();
    void announce();
    void tell(const LTPieces& line, const Ref<UIImage2D>& plate);
    UIText* announcement() const;  // the one that is shown
    void giveWay(double dt);
    bool hasWordsAt(const Box& area) const;  // of the announcements or a banner
    void updateSignal();
    void updateCountdown();
    void sendBattleStart();
    void onOutButtonClicked();
    void onQuitYesClicked();
    void onBack(UIKeyBoardEvent& event);

    void showTipsText(const LTInput& text, const std::string& colour, bool isRefusal = false);
    void handleSpecialEvent(battle::Player& player, uint32_t type, uint32_t subType, uint32_t additionType);
    void handlePlayerKilled(battle::Player& victim, battle::Player& killer);
    void showBeAttacked(battle::Player& attacker);
    void updateScoreImageNumber(double dt);
    void displayGameOverDialog();

    GameplayWorld* _world;
    Ref<SightUI> _sight;
    Ref<BuffBar> _buffs;
    Ref<MiniMapUI> _miniMap;  // of team battles
    Ref<ControlsOverlay> _controller;
    Ref<ScoreUI> _scoreView;
    Weak<BattleTipsUI> _tipsUI;
    Weak<UIView> _quitDialog;

    Ref<UIView> _signal, _imageNumber;
    Ref<UIButton2D> _outButton;
    Ref<UIImage2D> _health, _healthChange, _healthLost, _countDown;
    Ref<UIImage2D> _redPlate, _refusalPlate, _notePlate, _plate;  // the last: of what is announced
    Ref<UIText> _endText;
    Ref<UITextContainer> _specialText;
    Ref<UITextFade> _imageNumberIcon, _imageNumberNumber;

    std::optional<int32_t> _shownSeconds, signal_strength;
    std::optional<double> _shownHealth;
    std::optional<int64_t> _endTextSinceMs;
    double _lastGameElapsedSecs = 0, _lostHealth = 0;  // the latter: how far the bar reached before the hit
    std::deque<Announcement> _announcements;           // still to be made
    std::deque<ScoreImageInfo> _scoreImageInfoList;
    std::optional<double> _timerShowTemp;  // left to the pop-up that is shown
    std::function<void()> _dueDeath;       // opens the death dialog
    int64_t _dueDeathMs = 0;
    std::optional<glm::dvec3> _plateShown;  // the size of the announcement on it, and where it is
    std::optional<int64_t> _damageMs;       // since when a number has been rising
    bool _isLesson = false, _needShowBattleTips = true, _needSnedStarGame = true;
    bool _isBreakGame = false, _isPlayGameOver = false, _announcerWaits = false;
    bool _isAimVisible = true, _inScope = false;
};
