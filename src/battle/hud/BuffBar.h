#pragma once
#include <vector>

#include "ui/core/UIViewContainer2D.h"

class UIImage2D;
class UIText;

// The two rows of icons at the left edge: three slots for what pickups give, and below them the skills and
// their effects. Times are seconds of the battle.
class BuffBar : public UIViewContainer2D {
public:
    BuffBar();

    void addbuff(uint32_t effect, double left, double total,
                 double value);  // of an effect without an icon, nothing
    void removebuff(uint32_t effect);

    enum Mode { SKILL_MODE, EFFECT_MODE };
    void setSkillBuff(uint32_t skill, uint32_t level, int32_t fromID);
    void setSkillEffectBuff(uint32_t effect, double value, double left, double total, int32_t fromID);
    void remove(Mode mode, uint32_t type, int32_t fromID);

    void update(double dt) override;

private:
    enum TimeMode { ALPHA, PERCENT, FOREVER };  // it fades and goes; a mask rises; it just stays
    struct Icon {
        Ref<UIView> view;
        Ref<UIImage2D> mask;
        Ref<UIText> text;
        uint32_t type;
        double time = 0, maxTime = 0;
        Mode mode = SKILL_MODE;
        TimeMode timeMode = PERCENT;
        int32_t fromID = 0;
    };
    Icon makeIcon(uint32_t type, const std::string& picture);
    void placeRows();

    std::vector<Icon> _buffs, _skillBuffs;
};
