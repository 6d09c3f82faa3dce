#pragma once
#include "ui/core/UISprite.h"

class ScreenLayout;
class UIImage;
class UIImageText;

// An effect on another tank, with its value and a mask that rises as its time runs out. It stays until its
// plate removes it.
class HeadBuff : public UISprite {
public:
    HeadBuff(const UISprite& plate, uint32_t effect_type, int32_t fromID);

    const uint32_t effect_type;
    const int32_t fromID;
    double time() const { return _time; }  // seconds left
    void setEffectType(double value, double time, double maxTime);
    void update(double dt) override;

private:
    static const ScreenLayout Layout;
    Ref<UIImage> _icon, _mask;
    Ref<UIImageText> _text;
    double _time = 0, _maxTime = 0;
};
