#pragma once
#include "ui/core/UISprite.h"

// The small views of the lessons. Each is whole once it is made; its owner adds it to a parent and then plays
// it.

class ScreenLayout;
class UIImage2D;
class UIText;

// A strip that comes down from the top edge and stays until it is told to go.
class BattleTopTipsUI : public UISprite {
public:
    BattleTopTipsUI();
    void playShowText(const std::string& text,
                      Callback<> callback = {});  // when it has stood for two seconds
    void playHideAnimation();                     // and removes itself
    static const ScreenLayout Layout;

private:
    Ref<UIText> _text;
};

struct MissionInfo {
    std::string title;  // text key
    uint32_t cur_value, max_value;
};

// The card of a mission, at the left edge.
class BattleLeftTipsUI : public UISprite {
public:
    explicit BattleLeftTipsUI(const MissionInfo& mission);
    void setDefault();  // slides in
    void setValue(uint32_t value);
    void setHide();  // slides out, and removes itself
    static const ScreenLayout Layout;

private:
    MissionInfo _missionInfo;
    Ref<UIText> _title, _value;
};

// Shows how to drive and how to fire, until its button is pressed or 15 seconds are over.
class BattleHintTipsUI : public UISprite {
public:
    BattleHintTipsUI(bool touch, Callback<> hideCallback);
    static const ScreenLayout Layout;

private:
    void onbackButtonClicked();
    const Callback<> _hideCallback;
    Ref<UIView> _touch, _keys;
};

// The picture of a control.
class BattleJoystickTipsUI : public UISprite {
public:
    static constexpr int PLAY_HL_MAX_COUNT = 2;

    explicit BattleJoystickTipsUI(const std::string& picture);
    void playHighlight();                                  // a ring pulses round it
    void playPressing();                                   // it bobs like a key, without end
    void playMove(glm::dvec2 pixel, Callback<> callback);  // its centre
    Number number(std::string_view name) override;
    static const ScreenLayout Layout;

private:
    int _hlCount = 0;
    double _glow = 0;  // of the ring: 0 small and unseen, 1 full
    Ref<UIImage2D> _hl, _control;
};
