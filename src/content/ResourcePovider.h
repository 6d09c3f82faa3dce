#pragma once
#include <functional>
#include <string>

#include "engine/scene/Group.h"
#include "engine/scene/Mesh.h"

class Geometry;

// Creates the battle objects that have no model file: shadows on the ground, and the bullet. All are made of
// the same two-sided square.
class ResourcePovider {
public:
    // Loads a texture, by its name in ResourceController, into a mesh's "diffuseMap".
    using LoadTexture = std::function<void(const std::string& name, Mesh& mesh)>;

    explicit ResourcePovider(LoadTexture loadTexture) : _loadTexture(std::move(loadTexture)) {}

    Ref<Mesh> createItemShadow() const;
    Ref<Mesh> createTankShadow(double tankWidth = 4, double tankLength = 8) const;
    Ref<Group> createBullet() const;  // two crossed spark quads, one unit long

    static const Ref<Geometry>& QUAD_GEOMETRY();

private:
    Ref<Mesh> quad(const std::string& name, const std::string& texture, const PropertySet& look) const;
    LoadTexture _loadTexture;
};
