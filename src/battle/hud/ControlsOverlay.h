#pragma once
#include <array>

#include "battle/BattleHud.h"
#include "ui/core/UISprite.h"

class HUD;
class ScreenLayout;
class UIJoystick;
class UIMask2D;
class UIText;

// What the overlays of phone and desktop have in common: buttons that press the joystick's, and that show
// what the tank carries and how long its boost and its skills' cool-downs still last.
class ControlsOverlay : public UISprite, public BattleOverlay {
public:
    static Ref<ControlsOverlay> create(HUD& hud, Joystick& joystick, bool touch);
    static void preloadResource(bool touch);

    void showSkill(int number, uint32_t skill);
    uint32_t skillAt(uint32_t number) const;  // 0 where there is none
    std::array<double, 3> skills_cd{};        // ms for which each button is locked next time

    void removeOverlay() override;
    bool isSkillReady(int number) const override;
    void setSkill(int number, bool ready) override;
    void setMineKeyEnable(bool enable) override;
    void setMineCnt(int32_t count) override;
    void setN2OKeyEnable(bool enable) override;
    void setN2OCnt(int32_t count) override;
    void setN2OLastSec(double seconds) override;
    void update(double dt) override;

    static const ScreenLayout Layout;

protected:
    ControlsOverlay(HUD& hud, Joystick& joystick, bool touch)
        : _hud(hud), _joystick(joystick), _touch(touch) {}
    void init();  // once its layout is built
    void show(std::string_view child, bool visible) const;
    virtual void showN2OLabel(bool) {}

    HUD& _hud;
    Ref<UIView> _n2o, _mine, _scope;

private:
    struct Skill {
        uint32_t id = 0;
        Ref<UIView> button, sweep;
        Ref<UIMask2D> mask;
        Ref<UIText> text;
        int64_t untilMs = 0, lengthMs = 0;  // cooling while it has a length
        int64_t shownSecs = 0;
    };
    void refreshN2O();
    void onFireButtonClicked();
    void onN2OButtonClicked();
    void onBonusButtonClicked();
    void onScopeButtonClicked();
    void onScoreButtonClicked();
    template <int Number>
    void onSkillButtonClicked();

    Joystick& _joystick;
    const bool _touch;
    std::array<Skill, 3> _skills;
    Ref<UIView> _boostSweep;
    Ref<UIMask2D> _boostMask;
    int32_t _n2oCount = 0;
    bool _n2oEnabled = false;
    double _boostTotal = 0, _boostLeft = 0;
};
