#pragma once
#include "engine/render/Shader.h"

class GpuContext;
class Mesh;

// A mesh drawn by one pass: the values that the pass's program reads, and where they come from.
class DrawCall {
public:
    DrawCall(Mesh& mesh, Ref<Effect> effect) : mesh(mesh), effect(std::move(effect)) {}
    DrawCall(const DrawCall&) = delete;

    Mesh& mesh;
    const Ref<Effect> effect;  // keeps the pass
    uint64_t bound = 0;        // of two in one pass, the smaller is drawn first

    void configure(const PassInstance& pass);
    const PassInstance& pass() const { return *_pass; }
    // Has the geometry make the normals and tangents that the program reads; an Error where it lacks anything
    // else.
    void updateGeometry();
    // Writes a value that the mesh itself has not; it stays until it has.
    void setParameter(Name name, const Value& value);

    float depth(const mat4& worldToScreen) const;         // of the mesh's middle, 0 to 1
    bool hasChanges() const;                              // in the mesh's properties, since the last apply
    int apply(GpuContext& gpu, const BindingSet& scene);  // the triangles drawn

private:
    void refresh();

    const PassInstance* _pass = nullptr;
    std::vector<float> _constants;
    std::vector<TextureResource*> _textures;  // of the mesh
    uint64_t _seen = 0;                       // of the mesh's properties
    uint32_t _placed = 0;                     // where the mesh was when its matrices were written
};
