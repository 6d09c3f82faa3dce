#pragma once
#include "ui/core/UISprite.h"

// Small views of the lessons. Each view is complete after its construction. The owner adds the view to a
// parent, and then starts the animation.

class ScreenLayout;
class UIImage2D;
class UIText;

// A strip that slides in from the top edge, and stays until playHideAnimation().
class BattleTopTipsUI : public UISprite {
public:
    BattleTopTipsUI();
    // `callback` is called after two seconds.
    void playShowText(const std::string& text, Callback<> callback = {});
    void playHideAnimation();  // slides out, and removes the view
    static const ScreenLayout Layout;

private:
    Ref<UIText> _text;
};

struct MissionInfo {
    std::string title;  // text key
    uint32_t cur_value, max_value;
};

// The card at the left edge that shows the progress of a mission.
class BattleLeftTipsUI : public UISprite {
public:
    explicit BattleLeftTipsUI(const MissionInfo& mission);
    void setDefault();  // slides in
    void setValue(uint32_t value);
    void setHide();  // slides out, and removes the view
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

// The picture of a control, which a tip of the tutorial explains.
class BattleJoystickTipsUI : public UISprite {
public:
    static constexpr int PLAY_HL_MAX_COUNT = 2;

    explicit BattleJoystickTipsUI(const std::string& picture);  // or the name of keys in the layout
    void playHighlight();                                       // a ring pulses around it
    void playPressing();                                        // moves up and down like a key, endlessly
    void playMove(glm::dvec2 pixel, Callback<> callback);       // `pixel` is the new centre
    Number number(std::string_view name) override;
    static const ScreenLayout Layout;

private:
    int _hlCount = 0;
    double _glow = 0;  // 0: the ring is small and invisible, 1: full size and visible
    Ref<UIImage2D> _hl, _control;
};
