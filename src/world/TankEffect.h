#pragma once
#include "engine/resource/ParserOptions.h"
#include "shell/Single.h"

struct RenderTarget;

// The effect shared by all tanks and their parts, so that they use the same shader programs. Only near tanks
// in the scope view have another effect.
class TankEffect : public OnDemand<TankEffect> {
public:
    TankEffect();

    const Ref<Effect>& effect() const { return _effect; }
    const Ref<Effect>& lensEffect() const { return _lensEffect; }
    // In battle, meshes keep their shader program until this is called.
    void setPassesChanged();
    ParserMeshOptions meshOptions() const;
    // Draws all tanks into `target`, or on the screen if it is null. Also checks whether the server's
    // settings have switched off the lighting for this device, so each tank calls this when it is loaded.
    void setTarget(const Ref<RenderTarget>& target);
    void setHangarLighting(bool on);  // uses the hangar's lighting, on the screen and in render targets

private:
    Ref<Shader> passInto(const Ref<RenderTarget>& target) const;
    void apply();

    bool _unlit, _hangarLighting = false;
    Ref<Shader> _onScreen;
    const Ref<Effect> _effect, _lensEffect;
    Ref<RenderTarget> _target;
};
