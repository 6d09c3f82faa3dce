#pragma once
#include <numbers>
#include <optional>
#include <span>
#include <string_view>

#include "runtime/base/Physics.h"

class FieldTank;

// Finds what a gun points at, where a shell ends, and what a wall hides. Create one for each query.
struct Aiming {
    static constexpr double FIRE_CORRECTION_RADIAN = std::numbers::pi / 60;

    PhysicsWorld& physics;
    std::span<FieldTank* const> tanks;
    // A shot that misses an enemy by at most this angle (radians) is corrected to hit.
    double correction = FIRE_CORRECTION_RADIAN;

    struct Target {
        FieldTank* hitPlayer;
        glm::dvec2 hitPosition;  // the point of the line closest to the tank's centre
        double hitAddition;
        double hitSide;  // positive if the centre lies left of the line
    };
    // Returns the nearest enemy on the line. Ignores walls, and enemies in a bush that the shooter isn't in.
    std::optional<Target> detectTarget(const FieldTank& shooter, glm::dvec2 start, glm::dvec2 end) const;

    struct Correction {
        FieldTank* targetPlayer;
        glm::dvec2 end;
    };
    std::optional<Correction> getFireEndWithCorrection(const FieldTank& shooter) const;

    // Returns the target of the sight: on the gun's line or, if there is none, on the corrected line.
    std::optional<Target> sight(const FieldTank& shooter) const;

    struct Shot {
        PhysicsFixture* fixture;  // null if the shell hits nothing
        glm::dvec2 point, startPoint, endPoint;
        FieldTank* targetPlayer;
    };
    Shot detectFireCollision(const FieldTank& shooter) const;

    // Returns the first point between `start` and `end` that is in a high or normal wall. If `wallType` is
    // HIGH_WALL_DEF, ignores normal walls.
    std::optional<glm::dvec2> detectWall(glm::dvec2 start, glm::dvec2 end,
                                         std::string_view wallType = {}) const;
    bool detectTargetVisible(glm::dvec2 eye, glm::dvec2 target) const;
};
