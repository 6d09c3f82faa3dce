#pragma once
#include <numbers>
#include <optional>
#include <span>
#include <string_view>

#include "runtime/base/Physics.h"

class FieldTank;

// What lies under a gun, where a shell ends, and what a wall hides. A view of the field: make one, ask, and
// let it go.
struct Aiming {
    static constexpr double FIRE_CORRECTION_RADIAN = std::numbers::pi / 60;

    PhysicsWorld& physics;
    std::span<FieldTank* const> tanks;
    double correction = FIRE_CORRECTION_RADIAN;  // a miss by no more than this is bent onto the enemy

    struct Target {
        FieldTank* hitPlayer;
        glm::dvec2 hitPosition;  // on the line, abreast of the tank's centre
        double hitAddition;
        double hitSide;  // above 0: the centre lies left of the line
    };
    // The nearest enemy on the line. Walls do not count; an enemy in another bush than the shooter's does
    // not.
    std::optional<Target> detectTarget(const FieldTank& shooter, glm::dvec2 start, glm::dvec2 end) const;

    struct Correction {
        FieldTank* targetPlayer;
        glm::dvec2 end;
    };
    std::optional<Correction> getFireEndWithCorrection(const FieldTank& shooter) const;

    // What the sight rests on: the target of the gun's line, else that of the corrected one.
    std::optional<Target> sight(const FieldTank& shooter) const;

    struct Shot {
        PhysicsFixture* fixture;  // null when it flies on
        glm::dvec2 point, startPoint, endPoint;
        FieldTank* targetPlayer;
    };
    Shot detectFireCollision(const FieldTank& shooter) const;

    // The nearest point between the two of a high wall or, unless `wallType` is the high one, a normal wall.
    std::optional<glm::dvec2> detectWall(glm::dvec2 start, glm::dvec2 end,
                                         std::string_view wallType = {}) const;
    bool detectTargetVisible(glm::dvec2 eye, glm::dvec2 target) const;
};
