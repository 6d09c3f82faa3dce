#pragma once
#include "engine/resource/ParserOptions.h"
#include "shell/Single.h"

struct RenderTarget;

// The one effect of every tank and of all that tanks carry, so that they share their programs. Only whoever
// is seen in the scope's lens has another.
class TankEffect : public OnDemand<TankEffect> {
public:
    TankEffect();

    const Ref<Effect>& effect() const { return _effect; }
    const Ref<Effect>& lensEffect() const { return _lensEffect; }
    // In battle a mesh keeps its program until it is told.
    void setPassesChanged();
    ParserMeshOptions meshOptions() const;
    // All tanks are drawn there; null for the screen. Every tank calls it once it is complete, since the hall
    // may have told meanwhile that this device must draw them unlit.
    void setTarget(const Ref<RenderTarget>& target);
    void setStaged(bool staged);  // they stand in the lamps of the hangar, on the screen and on photos

private:
    Ref<Shader> passInto(const Ref<RenderTarget>& target) const;
    void apply();

    bool _unlit, _staged = false;
    Ref<Shader> _onScreen;
    const Ref<Effect> _effect, _lensEffect;
    Ref<RenderTarget> _target;
};
