#pragma once
#include "Dice.h"
#include "ModelFile.h"
#include "Solid.h"
#include "Texture.h"

// Plants. They have too many leaves to paint each one, so all leaves share one picture and a small table of
// colours, which get lighter from left to right.
class Foliage {
public:
    std::vector<ModelFile::Mesh> meshes;
    Solid shadow;

    // `sun` is the direction to the sun. By default, faces are visible from both sides, as grass needs.
    Foliage(std::string name, vec3 sun, int material = 0,
            QXChunk::TriangleCulling culling = QXChunk::TRIANGLE_CULLING_NONE)
        : _name(std::move(name)), _sun(sun), _material(material), _culling(culling) {}

    static Texture greens();
    struct Part {
        vec2 middle;
        float half;  // half its width
    };
    // Returns the picture, with leaves, bark, a tuft of grass, a bough and distant plants, which are cut out
    // by the alpha.
    static Texture picture();
    inline static const std::vector<std::pair<QXChunk::HierarchyType, std::string>> textures{
        {QXChunk::HIERARCHY_DIFFUSE, "\\texture\\scene\\common\\leaves.png"}};
    // The rows of the colour table for trees and bushes. `Heart`, the core of a bush, is partly transparent.
    enum Tone { Crown = 8, Bark, Coal, Shrub, Heart, Shoot, Needles, Birch, WhiteBark };
    float shine(vec3 normal) const { return std::max(0.f, glm::dot(normal, _sun)); }

    // The corners of a face, each with the light that it gets.
    using Corners = std::vector<std::pair<vec3, float>>;
    void leaf(const Corners& corners, int tone);
    void leaves(const Corners& corners, int tone);  // a face with many leaves
    // bark(), bough() and spray() take four corners, counter-clockwise; the first two are at the lower edge
    // of the picture. These faces cast no shadow.
    void bark(const Corners& corners, int tone);
    void bough(const Corners& corners, int tone);
    void spray(const Corners& corners);  // twigs of a bush
    // The next four functions add pictures that always face the camera. `size` is half their width and
    // height; `light` is the light at the bottom and at the top.
    void puff(vec3 at, vec2 size, vec2 light, int tone);
    void thicket(vec3 foot, vec2 size, vec2 light);
    void poplar(vec3 foot, vec2 size, vec2 light);
    void fir(vec3 foot, vec2 size, vec2 light);

    void cast(const Corners& corners);  // adds only the shadow of a face
    void tuft(vec3 at, Dice& dice);
    void flower(vec3 at, int kind, Dice& dice);  // `kind` is from 0 to 3

private:
    ModelFile::Mesh& add(const Corners& corners, int tone, Part part);
    void face(vec3 at, vec2 size, vec2 light, int tone, Part part);

    std::string _name;
    vec3 _sun;
    int _material;
    QXChunk::TriangleCulling _culling;
};
