/*
 * Joins a geometry with a material and offers the properties of both in one binding set, from
 * which the renderer picks shader programs. A new geometry is passed to the existing draw calls at
 * once. A new material only swaps the bindings here; RenderingController later compares effects
 * and replaces draw calls that no longer match. Picking tests the bounding box, not the triangles.
 */
#include "engine/scene/Mesh.h"

#include "engine/render/BasicShader.h"
#include "engine/render/Geometry.h"

Mesh::Mesh(Ref<Geometry> geometry, Ref<Material> material, std::string name)
    : VisibleNode("Mesh"), _geometry(std::move(geometry)), _material(std::move(material)) {
    if (!_material) _material = DEFAULT_MATERIAL();
    if (!name.empty()) this->name = std::move(name);
    _bindings.add(properties);
    _bindings.add(*_material);
}

// One shared instance: changing its properties affects all meshes that still use it.
const Ref<Material>& Mesh::DEFAULT_MATERIAL() {
    static const auto material = make<Material>(make<Effect>(make<BasicShader>()));
    return material;
}

void Mesh::setGeometry(Ref<Geometry> geometry) {
    if (geometry == _geometry) return;
    const auto old = std::exchange(_geometry, std::move(geometry));
    for (const auto& call : _drawCalls) call->updateGeometry();
    geometryChanged.execute(*this, old, _geometry);
}

void Mesh::setMaterial(Ref<Material> material) {
    if (!material) material = make<Material>();  // an empty material has no Effect, so nothing is drawn
    if (material == _material) return;
    // `old` keeps the previous material alive while it is unbound and reported.
    const auto old = std::exchange(_material, std::move(material));
    _bindings.remove(*old);
    _bindings.add(*_material);
    materialChanged.execute(*this, old, _material);
}

void Mesh::setFrame(uint32_t frame) {
    // `_frame` already holds the new value when the handlers run.
    if (frame != _frame) frameChanged.execute(*this, std::exchange(_frame, frame), frame);
}

Ref<AbstractSceneNode> Mesh::cloneNode() {
    const auto copy = make<Mesh>(_geometry, _material->clone(), name);
    copy->properties = properties;
    copy->transform = transform;
    cloned.execute(*this, *copy);
    return copy;
}

double Mesh::cast(vec3 origin, vec3 direction, double maxDistance) const {
    if (!_geometry) return -1;
    const vec3 from = worldToLocal(origin), way = worldToLocal(direction, true);
    const auto& [minimum, maximum] = _geometry->boundingBox();
    // The part of the ray inside the box, narrowed axis by axis. For a box from -1 to 1, a ray
    // from z = -5 along +z gets 4 to 6, so the result is 4. With a `maxDistance` of 3, `near`
    // exceeds `far`, which is a miss. Starting at 0 ignores what lies behind the origin.
    double near = 0, far = maxDistance;
    for (int axis = 0; axis < 3; ++axis) {
        if (way[axis] == 0) {  // the ray is parallel to two sides: always between them, or never
            if (from[axis] < minimum[axis] || from[axis] > maximum[axis]) return -1;
            continue;
        }
        const double one = (minimum[axis] - from[axis]) / way[axis],
                     other = (maximum[axis] - from[axis]) / way[axis];
        near = std::max(near, std::min(one, other));
        far = std::min(far, std::max(one, other));
    }
    return near <= far ? near : -1;
}

Animated::Setter Mesh::animatedProperty(std::string_view path) {
    constexpr std::string_view Own = "properties.";
    if (path.starts_with(Own)) {
        // The setter holds a plain `this`, so it must not be called after the mesh is gone.
        return [this, name = Name(path.substr(Own.size()))](double value) {
            properties.setProperty(name, value);
        };
    }
    return VisibleNode::animatedProperty(path);
}
