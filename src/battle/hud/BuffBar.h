#pragma once
#include <vector>

#include "ui/core/UIViewContainer2D.h"

class TankNumbers;
class UIImage2D;
class UIText;

// The two rows of icons at the left edge: three slots for the effects of pickups, and below them the skills
// and their effects.
class BuffBar : public UIViewContainer2D {
public:
    BuffBar();

    void showEffects(const TankNumbers& numbers);  // updates the icons to the current effects
    void setSkillBuff(uint32_t skill, uint32_t level, int32_t fromID);
    void delSkillBuff(uint32_t skill, int32_t fromID) { remove(SKILL_MODE, skill, fromID); }

    void update(double dt) override;

private:
    enum Mode { SKILL_MODE, EFFECT_MODE };
    // An icon with ALPHA fades out and disappears, one with PERCENT shows the time with a mask, and one with
    // FOREVER stays as it is.
    enum TimeMode { ALPHA, PERCENT, FOREVER };
    struct Icon {
        Ref<UIView> view;
        Ref<UIImage2D> mask;
        Ref<UIText> text;
        uint32_t type;
        double time = 0, value = 0;  // `time`: seconds left
        Mode mode = SKILL_MODE;
        TimeMode timeMode = PERCENT;
        int32_t fromID = 0;
    };
    Icon makeIcon(uint32_t type, const std::string& picture);
    Icon makeEffectIcon(uint32_t effect, double value);
    Icon* find(Mode mode, uint32_t type, int32_t fromID);
    void remove(Mode mode, uint32_t type, int32_t fromID);
    void placeRows();

    std::vector<Icon> _buffs, _skillBuffs;
};
