#pragma once
#include "engine/particle/ParticleEmitter.h"
#include "engine/resource/AtlasTextureResource.h"
#include "engine/scene/Group.h"
#include "engine/scene/Mesh.h"

using ParticleAtlases = std::vector<Ref<AtlasTextureResource>>;

// A shown effect, with a mesh for each emitter; a clone throws its own dice. It has no clock: whoever shows
// it resets it, and says in each frame how many seconds ago that was.
class ParticleInstance : public Group {
public:
    bool isValid(double time) const { return _loop || time < _duration; }
    virtual void seek(double time) = 0;
    virtual void reset() = 0;

protected:
    explicit ParticleInstance(Ref<const ParticleEffect> effect);

    // What of its texture an emitter shows: factors for the u, the v and the 1 of a corner.
    struct Window {
        vec4 u{1, 0, 0, 0}, v{0, 1, 0, 0};
    };
    // The placement is that of a frame of the emitter's.
    Window addMesh(const ParticleEmitter& emitter, int frame, const Ref<Geometry>& geometry,
                   const Ref<Effect>& effect, const ParticleAtlases& atlases);
    Mesh& mesh(size_t emitter) const { return static_cast<Mesh&>(*children()[emitter]); }

    const Ref<const ParticleEffect> _effect;
    double _delayTime, _duration = 0;  // seconds
    bool _loop = false;
};
