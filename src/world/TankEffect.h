#pragma once
#include "engine/resource/ParserOptions.h"
#include "shell/Single.h"

struct RenderTarget;

// The effect shared by all tanks and their parts, so that they share their shader programs. Only tanks seen
// in the scope's lens have another one.
class TankEffect : public OnDemand<TankEffect> {
public:
    TankEffect();

    const Ref<Effect>& effect() const { return _effect; }
    const Ref<Effect>& lensEffect() const { return _lensEffect; }
    // In battle, meshes keep their shader program until this is called.
    void setPassesChanged();
    ParserMeshOptions meshOptions() const;
    // Draws all tanks into `target`, or on the screen if it is null. Every tank calls this when it is loaded,
    // since the game hall's settings may require unlit tanks on this device by then.
    void setTarget(const Ref<RenderTarget>& target);
    void setHangarLighting(bool on);  // uses the lighting of the hangar, on the screen and on photos

private:
    Ref<Shader> passInto(const Ref<RenderTarget>& target) const;
    void apply();

    bool _unlit, _hangarLighting = false;
    Ref<Shader> _onScreen;
    const Ref<Effect> _effect, _lensEffect;
    Ref<RenderTarget> _target;
};
