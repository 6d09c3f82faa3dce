#pragma once
#include "engine/resource/ParserOptions.h"
#include "shell/Single.h"

struct RenderTarget;

// The one effect of every tank and of all that tanks carry, so that they share their programs.
class TankEffect : public OnDemand<TankEffect> {
public:
    TankEffect();

    const Ref<Effect>& effect() const { return _effect; }
    ParserMeshOptions meshOptions() const;
    void setTarget(const Ref<RenderTarget>& target);  // all tanks are drawn there; null for the screen

private:
    const Ref<Shader> _onScreen;
    const Ref<Effect> _effect;
    Ref<RenderTarget> _target;
};
