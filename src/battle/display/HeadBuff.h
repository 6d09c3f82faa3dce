#pragma once
#include "field/TankNumbers.h"
#include "ui/core/UISprite.h"

class ScreenLayout;
class UIImage;
class UIImageText;

// The icon above another tank that carries an explosion seed: a charge that a skill has put on the tank, and
// that explodes later. It shows the charge's value, and a mask that rises as the time runs out.
class HeadBuff : public UISprite {
public:
    HeadBuff(const UISprite& plate, int32_t fromID, double value);

    const int32_t fromID;
    const double value;
    double time() const { return _time; }  // frames left
    void showTime(const TankNumbers::EffectInfo& seed);

private:
    static const ScreenLayout Layout;
    Ref<UIImage> _icon, _mask;
    Ref<UIImageText> _text;
    double _time = 0;
};
