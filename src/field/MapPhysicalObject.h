#pragma once
#include <deque>
#include <string_view>

#include "field/MapLayout.h"

class PhysicsBody;
class PhysicsWorld;

// Owns the physics bodies of a map's walls and bushes. Must be destroyed before the physics world.
class MapPhysicalObject {
public:
    // The types of walls, stored as the tag of a wall's fixture. All stop tanks; only the first two also stop
    // shells and block the view.
    static constexpr const char *HIGH_WALL_DEF = "High Wall", *NORMAL_WALL_DEF = "Normal Wall",
                                *LOW_WALL_DEF = "Low Wall";

    explicit MapPhysicalObject(PhysicsWorld& world) : _worldPhysicalObject(world) {}
    MapPhysicalObject(const MapPhysicalObject&) = delete;
    MapPhysicalObject& operator=(const MapPhysicalObject&) = delete;
    ~MapPhysicalObject() { dispose(); }

    void createPhysicalBodies(const std::vector<SvgPhysicalObject>& walls);
    void createBrushwoods(const std::vector<SvgBrushwoodObject>& bushes);
    void dispose();

    std::string_view brushwoodAt(glm::dvec2 point) const;  // the id of the first bush there, or empty
    bool isInWall(glm::dvec2 point) const;

private:
    PhysicsWorld& _worldPhysicalObject;
    std::vector<PhysicsBody*> _bodies, _brushwoods;
    std::deque<Brushwood> _records;  // one for each bush body, which points to it
};
