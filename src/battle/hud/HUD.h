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

// The HUD of a battle. Its animations run on the battle's time, so they stop whenever the battle stops.
// HUD.cpp contains the frame update and the clock, HUDEvents.cpp the events and the scoreboard.
class HUD : public UISprite, public BattleHud {
public:
    static constexpr double DEATH_SHOW_DELAY = 0.5;

    explicit HUD(GameplayWorld& world);
    static void preloadResource();

    GameplayWorld& world() const { return *_world; }
    ScoreUI& scoreView() const { return *_scoreView; }
    bool isBreakGame() const { return _isBreakGame; }  // the player has quit
    void displayScoreDialog();
    void refresh() override;  // called once a frame; shows the state of the battle and the local tank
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
    // Called once a frame with the state of the battle.
    virtual void showStanding(const GameplayWorldStatisticObject&) {}
    virtual void updateTimeText();
    int32_t secondsLeft() const;

    // `_ui`: all but controls and scoreboard; `_top`: the part of `_ui` that the scope hides.
    Ref<UIView> _ui, _top;
    Ref<UIText> _timeText;
    Counter _exploit, _fund, _diamond, _pickedBattleScore;
    double _linesY = 56;                       // y of the announcements, in layout units
    std::optional<int64_t> _countdownSinceMs;  // set during the last eight seconds

private:
    struct Announcement {
        LTPieces text;
        bool isRed;
        int64_t dueMs;
    };
    struct ScoreImageInfo {
        int32_t _value;
        std::string _type;  // number style, such as "number.fund"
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
    UIText* announcement() const;  // the announcement being shown, or null
    void updateCentreTexts(double dt);
    bool hasWordsAt(const Box& area) const;  // whether an announcement or a banner covers `area`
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
    Ref<MiniMapUI> _miniMap;  // only in team battles
    Ref<ControlsOverlay> _controller;
    Ref<ScoreUI> _scoreView;
    Weak<BattleTipsUI> _tipsUI;
    Weak<UIView> _quitDialog;

    Ref<UIView> _signal, _imageNumber;
    Ref<UIButton2D> _outButton;
    Ref<UIImage2D> _health, _healthChange, _healthLost, _countDown;
    Ref<UIImage2D> _redPlate, _refusalPlate, _notePlate, _plate;  // `_plate`: behind the current announcement
    Ref<UIText> _endText;
    Ref<UITextContainer> _specialText;
    Ref<UITextFade> _imageNumberIcon, _imageNumberNumber;

    std::optional<int32_t> _shownSeconds, signal_strength;
    std::optional<double> _shownHealth;
    std::optional<int64_t> _endTextSinceMs;
    double _lastGameElapsedSecs = 0, _lostHealth = 0;  // `_lostHealth`: end of the health bar's lost part
    std::deque<Announcement> _announcements;           // waiting to be shown
    std::deque<ScoreImageInfo> _scoreImageInfoList;
    std::optional<double> _timerShowTemp;  // seconds left for the current pop-up
    std::function<void()> _dueDeath;       // opens the death dialog at `_dueDeathMs`
    int64_t _dueDeathMs = 0;
    // Width, height and y of the announcement that the plate was fitted to.
    std::optional<glm::dvec3> _plateShown;
    std::optional<int64_t> _damageMs;  // when the last damage number appeared
    bool _isLesson = false, _needShowBattleTips = true, _needSnedStarGame = true;
    bool _isBreakGame = false, _isPlayGameOver = false, _announcerWaits = false;
    bool _isAimVisible = true, _inScope = false;
};
