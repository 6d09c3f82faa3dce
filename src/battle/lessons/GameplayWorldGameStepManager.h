#pragma once
#include <map>
#include <optional>
#include <string>

#include "battle/BattleLesson.h"
#include "runtime/base/Callback.h"

class AbstractSceneNode;
class BattleJoystickTipsUI;
class BattleLeftTipsUI;
class BattleTipsUI;
class BattleTopTipsUI;
class Joystick;
class UIText;
class UIView;

// Base class of the scripts for the tutorial's two battles. It has steps that only go forward, tips, animated
// hands, the guide arrow, and the controls, which become available one by one. Tips show buttons on phones,
// and keys on desktops.
class GameplayWorldGameStepManager : public BattleLesson, public Tracked {
public:
    ~GameplayWorldGameStepManager() override;
    static void preloadResource();

    void setController() override;  // hides all controls until the script shows them one by one
    void updateDisplay(double dt) override;
    void showArrow(glm::dvec2 target) override { _arrowTarget = target; }
    void clear() override;

protected:
    enum class Control { Stick, Fire, Scope, Boost, Score };
    enum class Hand { Move, Turn, Fire, Scope, N2o, RedPoint };

    explicit GameplayWorldGameStepManager(GameplayWorld& world);

    void request(int step);  // does nothing unless `step` comes after the current one
    Callback<> thenRequest(int step) {
        return {this, [this, step] { request(step); }};
    }
    void finish();
    void sendRequestLightBow();

    // On desktops, shows the text whose key has "_KEYS" appended, if there is one.
    void creatTip(const std::string& key, Callback<> callback = {}, const std::string& icon = {});
    void removeTip(bool withCallback);
    // Shows a big tip with the control's picture, which then moves to the control's place. Also hides
    // the sight, which `nextStep` has to show again.
    void creatJoystiskTip(Control control, const std::string& key, int nextStep, Callback<> onGlide = {});
    void removeJoystickTip();
    void creatTopTip(const std::string& key, Callback<> callback = {});
    void creatLeftTip(const std::string& key, uint32_t max_value);
    Callback<> thenCreatLeftTip(const std::string& key, uint32_t max_value);
    void setMission(uint32_t value, bool isDone = false);  // updates the card of creatLeftTip(), if any
    void playAnimation(Hand hand);
    void removeAnimation(Hand hand);
    void hideArrow();

    void setControlVisible(Control control, bool visible);
    void setStandInVisible(Control control, bool visible);  // pale picture of a button that is still hidden
    void setOverlayChildVisible(std::string_view name, bool visible);
    void setControlsTouchable(bool touchable);
    void restJoyStick();  // releases the stick, and disables all controls until setControlsTouchable(true)
    Joystick& joystick() const;
    UIView& layer();  // contains all views of the lesson

    GameplayWorld& _world;
    const bool _touch;
    int _step = 0;
    Weak<BattleTopTipsUI> _tipsTopUI;
    Weak<BattleLeftTipsUI> _leftTipsUI;

private:
    std::string text(const std::string& key) const;
    Ref<UIView> overlayChild(std::string_view name) const;  // null if there is none
    glm::dvec2 placeOf(Control control);                    // in pixels

    Ref<UIView> _layer, _distance;
    Ref<UIText> _distanceText;
    Weak<BattleTipsUI> _tipsUI;
    Weak<BattleJoystickTipsUI> _joystickTips;
    std::map<Hand, Weak<UIView>> _movie;
    Ref<AbstractSceneNode> _arrow;
    std::optional<glm::dvec2> _arrowTarget;
    uint32_t _lastDistance = 0;
};
