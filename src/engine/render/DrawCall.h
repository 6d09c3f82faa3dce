#pragma once
#include "engine/render/Shader.h"

class GpuContext;
class Mesh;

// A mesh drawn by one pass, with the values of the program's parameters.
class DrawCall {
public:
    DrawCall(Mesh& mesh, Ref<Effect> effect) : mesh(mesh), effect(std::move(effect)) {}
    DrawCall(const DrawCall&) = delete;

    Mesh& mesh;
    const Ref<Effect> effect;  // keeps the pass alive
    uint64_t drawOrder = 0;    // within a pass, smaller values are drawn first

    void configure(const PassInstance& pass);
    const PassInstance& pass() const { return *_pass; }
    // Computes missing normals and tangents that the program reads. Throws an Error if the geometry lacks any
    // other component.
    void updateGeometry();
    // Sets a parameter of the shader program. Only for names that aren't properties of the mesh, since a
    // property would overwrite the value.
    void setParameter(Name name, const Value& value);

    float depth(const mat4& worldToScreen) const;  // depth of the mesh's centre, 0 to 1
    // Whether the mesh's properties have changed since the last apply().
    bool hasChanges() const;
    int apply(GpuContext& gpu, const BindingSet& scene);  // returns the number of triangles drawn

private:
    void refresh();

    const PassInstance* _pass = nullptr;
    std::vector<float> _constants;
    std::vector<TextureResource*> _textures;  // from the mesh's properties
    uint64_t _seen = 0;                       // last applied revision of the mesh's properties
    uint32_t _matrixRevision = 0;  // value of mesh.matrixRevision() when the matrices were last written
};
