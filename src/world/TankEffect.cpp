#include "world/TankEffect.h"

#include "engine/render/UnlitRimShader.h"
#include "engine/resource/EngineSettings.h"
#include "shell/Configuration.h"

static Ref<Shader> passInto(const Ref<RenderTarget>& target) {
    const double priority = target ? 1 : 0;  // a photo is taken before it is shown
    if (Configuration::FIX_QUESSA_CRASH()) return make<UnlitRimShader>(target, priority);
    return make<RimShader>(target, priority);
}

TankEffect::TankEffect() : _onScreen(passInto(nullptr)), _effect(make<Effect>(_onScreen)) {}

ParserMeshOptions TankEffect::meshOptions() const {
    return {.effect = _effect,
            .meshPropertics = {{"diffuseFormat", engineSettings().defaultAlphaSamplerFormat},
                               {"blending", GpuBlending::Alpha},
                               {"layer", 20},
                               {"alpha", 1}}};
}

void TankEffect::setTarget(const Ref<RenderTarget>& target) {
    if (std::exchange(_target, target) != target) _effect->setPasses({target ? passInto(target) : _onScreen});
}
