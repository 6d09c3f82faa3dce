/*
 * Builds the shader passes that tanks are drawn with and puts them into one shared Effect, whose
 * passes are replaced while the object itself stays the same. Each setter returns early if nothing
 * has changed; otherwise it stores the new state, remakes the cached screen pass if that state
 * affects it, and calls apply, which assembles the list.
 */
#include "world/TankEffect.h"

#include "engine/render/MirroredTankShader.h"
#include "engine/render/NearTankShader.h"
#include "engine/render/UnlitRimShader.h"
#include "engine/resource/EngineSettings.h"
#include "shell/Configuration.h"
#include "world/MapDisplayObject.h"

Ref<Shader> TankEffect::passInto(const Ref<RenderTarget>& target) const {
    const double priority = target ? 1 : 0;  // a target is drawn first, since the screen shows its picture
    if (_unlit) return make<UnlitRimShader>(target, priority);
    if (_hangarLighting) return make<NearTankShader>(target, priority);
    return make<RimShader>(target, priority);
}

// passInto reads _unlit and _hangarLighting, so both must stay declared before _onScreen in the
// class: members are initialised in the order of declaration.
TankEffect::TankEffect()
    : _unlit(Configuration::FIX_QUESSA_CRASH()),
      _onScreen(passInto(nullptr)),
      _effect(make<Effect>(_onScreen)),
      _lensEffect(make<Effect>(make<NearTankShader>())) {}

void TankEffect::setPassesChanged() {
    for (const auto& effect : {_effect, _lensEffect}) effect->setPassesChanged();
}

ParserMeshOptions TankEffect::meshOptions() const {
    return {.effect = _effect,
            .meshPropertics = {{"diffuseFormat", engineSettings().defaultAlphaSamplerFormat},
                               {"blending", GpuBlending::Alpha},
                               {"layer", 20},
                               {"alpha", 1}}};
}

void TankEffect::setTarget(const Ref<RenderTarget>& target) {
    const bool unlit = Configuration::FIX_QUESSA_CRASH();
    if (target == _target && unlit == _unlit) return;
    _target = target;
    if (std::exchange(_unlit, unlit) != unlit) _onScreen = passInto(nullptr);
    apply();
}

void TankEffect::setHangarLighting(bool on) {
    if (std::exchange(_hangarLighting, on) == on) return;
    _onScreen = passInto(nullptr);
    apply();
}

void TankEffect::apply() {
    // The normal pass must be the first: when a model is loaded, only the first pass is checked for the
    // vertex data that it needs.
    std::vector<Ref<Shader>> passes{_target ? passInto(_target) : _onScreen};
    // The haze is read only here, so a change of it alters nothing until a setter calls apply
    // again.
    if (_hangarLighting && !_target && MapDisplayObject::hasHaze()) {
        for (const bool shown : {false, true}) passes.push_back(make<MirroredTankShader>(shown));
    }
    _effect->setPasses(std::move(passes));
}
