#pragma once
#include "Dice.h"
#include "ModelFile.h"
#include "Solid.h"
#include "Texture.h"

// Leaves are too many for a painted place each: they share a small table of colours, darker to lighter from
// left to right.
class Foliage {
public:
    std::vector<ModelFile::Mesh> meshes;
    Solid shadow;

    // `sun` is the way to it.
    Foliage(std::string name, vec3 sun, int material = 0)
        : _name(std::move(name)), _sun(sun), _material(material) {}

    static Texture greens();
    enum Tone { Crown = 8, Bark, Coal, Shrub };  // of trees and bushes
    float shine(vec3 normal) const { return std::max(0.f, glm::dot(normal, _sun)); }

    // Corners with the light that each gets.
    void leaf(const std::vector<std::pair<vec3, float>>& corners, int tone);

    void tuft(vec3 at, Dice& dice);
    void flower(vec3 at, int kind, Dice& dice);  // 0 to 3

private:
    std::string _name;
    vec3 _sun;
    int _material;
};
