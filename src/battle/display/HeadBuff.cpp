/*
 * Builds the seed's icon from a layout and lets its mask follow the remaining frames.
 */
#include "battle/display/HeadBuff.h"

#include "engine/scene/Sprite2D.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/quads/UIImage.h"
#include "ui/widgets/text/UIImageText.h"

const ScreenLayout HeadBuff::Layout{
    LayoutName{"head_buff"},
    {{"icon", &HeadBuff::_icon}, {"mask", &HeadBuff::_mask}, {"text", &HeadBuff::_text}}};

HeadBuff::HeadBuff(const UISprite& plate, int32_t fromID, double value) : fromID(fromID), value(value) {
    // Must come before the layout and setFrame(), which use the plate's atlases.
    atlasTextureResourceVector = plate.atlasTextureResourceVector;
    Layout.build(*this);
    _icon->setFrame("Head_Effect_12.png");
    _mask->setVisible(true);
    _text->setText(LT(value, "T16", {"#FFFFFF", "ALIGN_CENTER"}));
}

void HeadBuff::showTime(const TankNumbers::EffectInfo& seed) {
    _time = seed.left_frames;
    // With 50 of 200 frames left, the mask is at 0.75. The comparison also excludes a total of 0
    // from the division.
    _mask->sprite2D()->setVerticalPercent(seed.total_frames > _time ? 1 - _time / seed.total_frames : 0);
}
