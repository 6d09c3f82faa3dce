#pragma once
#include "Dice.h"
#include "ModelFile.h"
#include "Solid.h"
#include "Texture.h"

// Leaves are too many for a painted place each: they share a small table of colours, darker to lighter from
// left to right, and one picture.
class Foliage {
public:
    std::vector<ModelFile::Mesh> meshes;
    Solid shadow;

    // `sun` is the way to it. Grass is seen from both sides.
    Foliage(std::string name, vec3 sun, int material = 0,
            QXChunk::TriangleCulling culling = QXChunk::TRIANGLE_CULLING_NONE)
        : _name(std::move(name)), _sun(sun), _material(material), _culling(culling) {}

    static Texture greens();
    struct Part {
        vec2 middle;
        float half;  // of its size
    };
    // Leaves, bark, a tuft of grass, a bough, and what stands far off, which its alpha cuts out.
    static Texture picture();
    inline static const std::vector<std::pair<QXChunk::HierarchyType, std::string>> textures{
        {QXChunk::HIERARCHY_DIFFUSE, "\\texture\\scene\\common\\leaves.png"}};
    // Of trees and bushes. All but the foot of a bush is less dense, and not drawn for whoever hides in it.
    enum Tone { Crown = 8, Bark, Coal, Shrub, Heart, Shoot, Needles, Birch, WhiteBark };
    float shine(vec3 normal) const { return std::max(0.f, glm::dot(normal, _sun)); }

    // Corners with the light that each gets.
    using Corners = std::vector<std::pair<vec3, float>>;
    void leaf(const Corners& corners, int tone);
    void leaves(const Corners& corners, int tone);  // a dense face of many
    // Four, which stand on the first two or hang from them, the right one first. They throw no shadow of
    // their own.
    void bark(const Corners& corners, int tone);
    void bough(const Corners& corners, int tone);
    void spray(const Corners& corners);  // of a bush
    // These face whoever looks. `size` is half of theirs, and `light` what they get below and above.
    void puff(vec3 at, vec2 size, vec2 light, int tone);
    void thicket(vec3 foot, vec2 size, vec2 light);
    void poplar(vec3 foot, vec2 size, vec2 light);
    void fir(vec3 foot, vec2 size, vec2 light);

    void cast(const Corners& corners);  // only a shadow
    void tuft(vec3 at, Dice& dice);
    void flower(vec3 at, int kind, Dice& dice);  // 0 to 3

private:
    ModelFile::Mesh& add(const Corners& corners, int tone, Part part);
    void face(vec3 at, vec2 size, vec2 light, int tone, Part part);

    std::string _name;
    vec3 _sun;
    int _material;
    QXChunk::TriangleCulling _culling;
};
