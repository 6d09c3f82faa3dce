#pragma once
#include <functional>
#include <string>

#include "engine/scene/Group.h"
#include "engine/scene/Mesh.h"

class Geometry;

// Makes what battles show without a model file: shadows on the ground, and the bullet. All are one and the
// same square, seen from both sides.
class ResourcePovider {
public:
    // Starts a texture, by its name in the catalogue, for a mesh's "diffuseMap".
    using LoadTexture = std::function<void(const std::string& name, Mesh& mesh)>;

    explicit ResourcePovider(LoadTexture loadTexture) : _loadTexture(std::move(loadTexture)) {}

    Ref<Mesh> createItemShadow() const;
    Ref<Mesh> createTankShadow(double tankWidth = 4, double tankLength = 8) const;
    Ref<Group> createBullet() const;  // a cross of two sparks, from here one unit ahead

    static const Ref<Geometry>& QUAD_GEOMETRY();

private:
    Ref<Mesh> quad(const std::string& name, const std::string& texture, const PropertySet& look) const;
    LoadTexture _loadTexture;
};
