#pragma once
#include "engine/particle/ParticleEmitter.h"
#include "engine/resource/AtlasTextureResource.h"
#include "engine/scene/Group.h"
#include "engine/scene/Mesh.h"

using ParticleAtlases = std::vector<Ref<AtlasTextureResource>>;

// An effect in the scene, with one mesh per emitter. Each clone gets its own random values. It has no clock
// of its own: its owner calls reset() and then, in each frame, seek() with the seconds since then.
class ParticleInstance : public Group {
public:
    bool isValid(double time) const { return _loop || time < _duration; }
    virtual void seek(double time) = 0;
    virtual void reset() = 0;

protected:
    explicit ParticleInstance(Ref<const ParticleEffect> effect);

    // The part of the texture that an emitter uses. The corner (x, y) of a quad gets the texture coordinates
    // (u.x * x + u.y * y + u.z, v.x * x + v.y * y + v.z).
    struct Window {
        vec4 u{1, 0, 0, 0}, v{0, 1, 0, 0};
    };
    // The mesh gets the position and rotation that the emitter has at `frame`.
    Window addMesh(const ParticleEmitter& emitter, int frame, const Ref<Geometry>& geometry,
                   const Ref<Effect>& effect, const ParticleAtlases& atlases);
    Mesh& mesh(size_t emitter) const { return static_cast<Mesh&>(*children()[emitter]); }

    const Ref<const ParticleEffect> _effect;
    double _delayTime, _duration = 0;  // seconds
    bool _loop = false;
};
