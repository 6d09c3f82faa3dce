/*
 * Builds one body for each wall and bush outline and answers which of them contain a point. A
 * wall's fixture carries its type as text, while a bush's fixture and body both carry a pointer to
 * its entry in `_records`. Entries without an outline get no body.
 */
#include "field/MapPhysicalObject.h"

#include <algorithm>

#include "runtime/base/Physics.h"

namespace {

PhysicsBody* fixedBody(PhysicsWorld& world, const Outline& outline, PhysicsTag tag, bool sensor) {
    PhysicsBody* body = world.create(false);
    body->add({.outline = outline,
               .friction = 0.2,
               .restitution = 0.2,
               .density = 1,
               .sensor = sensor,
               .tag = std::move(tag)});
    return body;
}

}  // namespace

void MapPhysicalObject::createPhysicalBodies(const std::vector<SvgPhysicalObject>& walls) {
    for (const SvgPhysicalObject& wall : walls) {
        if (wall.outline.empty()) continue;
        _bodies.push_back(fixedBody(_worldPhysicalObject, wall.outline, wall.userData, false));
    }
}

void MapPhysicalObject::createBrushwoods(const std::vector<SvgBrushwoodObject>& bushes) {
    for (const SvgBrushwoodObject& bush : bushes) {
        if (bush.outline.empty()) continue;
        // A deque keeps its elements in place when it grows at the end, so the pointers in earlier
        // tags stay valid. A vector could move them.
        void* record = &_records.emplace_back(bush.userData);
        _brushwoods.push_back(fixedBody(_worldPhysicalObject, bush.outline, record, true));
        _brushwoods.back()->tag = record;
    }
}

void MapPhysicalObject::dispose() {
    for (auto* bodies : {&_bodies, &_brushwoods}) {
        for (PhysicsBody* body : *bodies) _worldPhysicalObject.destroy(body);
        bodies->clear();
    }
    // The records go last because the bush bodies' tags point to them.
    _records.clear();
}

std::string_view MapPhysicalObject::brushwoodAt(glm::dvec2 point) const {
    for (const PhysicsBody* bush : _brushwoods) {
        // The returned view refers to the record's string, so it is valid only until dispose().
        if (bush->contains(point)) return static_cast<const Brushwood*>(std::get<void*>(bush->tag))->id;
    }
    return {};
}

bool MapPhysicalObject::isInWall(glm::dvec2 point) const {
    return std::ranges::any_of(_bodies, [&](const PhysicsBody* wall) { return wall->contains(point); });
}
