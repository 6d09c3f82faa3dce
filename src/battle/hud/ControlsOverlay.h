#pragma once
#include <array>
#include <optional>

#include "battle/BattleHud.h"
#include "battle/Joystick.h"
#include "ui/core/UISprite.h"

class HUD;
class PlayerNumericalObject;
class ScreenLayout;
class UIImage2D;
class UIMask2D;
class UIText;

// Base class of the controls on phones and desktops. The buttons call Joystick::press(). They show what the
// tank carries, and how long its boost and its skills' cool-downs last. The tutorial hides buttons that it
// hasn't explained yet.
class ControlsOverlay : public UISprite, public BattleOverlay {
public:
    static Ref<ControlsOverlay> create(HUD& hud, Joystick& joystick, bool touch);
    static void preloadResource(bool touch);

    void removeOverlay() override;
    void refresh() override;  // called once a frame
    void update(double dt) override;

    static const ScreenLayout Layout;

protected:
    ControlsOverlay(HUD& hud, Joystick& joystick, bool touch)
        : _hud(hud), _joystick(joystick), _touch(touch) {}
    void init();  // called after the layout is built
    void show(std::string_view child, bool visible) const;
    const battle::Player& tank() const { return _joystick.player; }
    bool mayUse(int key) const { return !_joystick.isKeyWithheld(key); }
    virtual void onMinesChanged(int32_t /*before*/, int32_t /*count*/) {}
    virtual void showN2OLabel(bool) {}

    HUD& _hud;
    Joystick& _joystick;
    Ref<UIView> _n2o, _mine, _scope;

private:
    struct SkillButton {
        Ref<UIView> button, sweep;
        Ref<UIImage2D> icon;
        Ref<UIMask2D> mask;
        Ref<UIText> text;
        uint32_t skill = 0;  // the skill being shown
        int64_t shownSecs = 0;
    };
    void showMines(int32_t count);
    void showBoosts(const PlayerNumericalObject& numbers);
    void showSkill(SkillButton& slot, const Joystick::Skill& skill);
    void onFireButtonClicked();
    void onN2OButtonClicked();
    void onBonusButtonClicked();
    void onScopeButtonClicked();
    void onScoreButtonClicked();
    template <int Number>
    void onSkillButtonClicked();

    const bool _touch;
    std::array<SkillButton, 3> _skills;
    Ref<UIView> _boostSweep;
    Ref<UIMask2D> _boostMask;
    int32_t _mines = 0, _boosts = 0;
    bool _isBoosting = false;
    std::optional<bool> _hasBoost;
};
