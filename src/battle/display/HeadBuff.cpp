#include "battle/display/HeadBuff.h"

#include "data/SkillCodes.h"
#include "engine/scene/Sprite2D.h"
#include "ui/core/ScreenLayout.h"
#include "ui/widgets/quads/UIImage.h"
#include "ui/widgets/text/UIImageText.h"

const ScreenLayout HeadBuff::Layout{
    XMLResources::HEAD_BUFF,
    {{"icon", &HeadBuff::_icon}, {"mask", &HeadBuff::_mask}, {"text", &HeadBuff::_text}}};

HeadBuff::HeadBuff(const UISprite& plate, uint32_t effect_type, int32_t fromID)
    : effect_type(effect_type), fromID(fromID) {
    atlasTextureResourceVector = plate.atlasTextureResourceVector;
    Layout.build(*this);
    _icon->setFrame("Head_Effect_" + std::to_string(effect_type) + ".png");
}

void HeadBuff::setEffectType(double value, double time, double maxTime) {
    _time = time;
    _maxTime = maxTime;
    if (effect_type != EFFECT_TYPE::EXPLOSION_SEED) return;
    _mask->setVisible(true);
    _text->setText(LT(value, "T16", {"#FFFFFF", "ALIGN_CENTER"}));
}

void HeadBuff::update(double dt) {
    UISprite::update(dt);
    _time = std::max(_time - dt, 0.);
    _mask->sprite2D()->setVerticalPercent(_maxTime > _time ? 1 - _time / _maxTime : 0);
}
