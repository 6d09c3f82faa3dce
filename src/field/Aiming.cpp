/*
 * Decides what a tank aims at and what its shot hits. detectTarget() is pure geometry between a
 * line and the enemies' hulls, while detectFireCollision() casts rays through the physics world
 * and so takes walls into account. sight() and detectFireCollision() both try the gun's own line
 * first and turn to getFireEndWithCorrection() only if that finds no enemy; the corrected line is
 * then tested in the same way as the first.
 */
#include "field/Aiming.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "field/FieldTank.h"
#include "field/MapPhysicalObject.h"
#include "field/TankNumbers.h"
#include "shell/QXUtility.h"

namespace {

template <class Test>
std::optional<PhysicsHit> nearestHit(PhysicsWorld& physics, glm::dvec2 start, glm::dvec2 end, Test accepts) {
    std::optional<PhysicsHit> nearest;
    physics.rayCast(start, end, [&](const PhysicsHit& hit) {
        if (accepts(*hit.fixture)) nearest = hit;
        // A rejected fixture lets the ray go on, and the first accepted one ends it, so rayCast()
        // has to report hits from the start outwards.
        return nearest ? 0.0 : 1.0;
    });
    return nearest;
}

bool isWall(const PhysicsFixture& fixture, std::string_view type) {
    const auto* tag = std::get_if<std::string>(&fixture.tag);
    return tag && *tag == type;
}

bool stopsShells(const PhysicsFixture& fixture) {
    // Tanks that are no longer alive let shells pass, as do sensors and low walls.
    if (const FieldTank* tank = FieldTank::of(fixture)) return tank->alive;
    return !fixture.sensor && !isWall(fixture, MapPhysicalObject::LOW_WALL_DEF);
}

bool isEnemy(const FieldTank& shooter, const FieldTank& tank) {
    return tank.alive && tank.active && !shooter.isSameTeam(tank);
}

}  // namespace

std::optional<Aiming::Target> Aiming::detectTarget(const FieldTank& shooter, glm::dvec2 start,
                                                   glm::dvec2 end) const {
    std::optional<Target> target;
    double nearest = QXUtility::FAR_AWAY;
    for (FieldTank* tank : tanks) {
        // An enemy in a bush counts only if the shooter is in the same one.
        if (!isEnemy(shooter, *tank) || (!tank->bush.empty() && tank->bush != shooter.bush)) continue;
        const PlayerPhysicalObject& hull = tank->hull;
        const glm::dvec2 centre = hull.position();
        glm::dvec2 foot;
        const double fromCentre = QXUtility::b2PointToLineDistance(start, end, centre, &foot, true);
        const double turned = hull.angle() - shooter.aimAngle();
        // The hull's extent across the direction of aim: with a width of 2 and a length of 4 it is
        // 2 from behind, 4 from the side and about 4.24 at 45 degrees.
        const double across =
            hull.bodyWidth() * std::abs(std::cos(turned)) + hull.bodyLength() * std::abs(std::sin(turned));
        if (fromCentre > across / 2) continue;
        const double fromTurret =
            QXUtility::b2PointToLineDistance(start, end, tank->getFireStartPoint(), nullptr, true);
        const double addition = shooter.numbers.getHitAddition(fromTurret, hull.bodyLength() / 2);
        const double distance = glm::distance(centre, start);
        // Of several tanks on the line, the one whose centre is nearest wins. An addition of 0
        // rules a tank out.
        if (addition == 0 || distance >= nearest) continue;
        nearest = distance;
        const glm::dvec2 line = glm::normalize(end - start), toTank = (centre - start) / distance;
        // The cross product of two unit vectors is the sine of the angle between them, here
        // positive if the tank's centre lies to the left of the line.
        target = Target{tank, foot, addition, line.x * toTank.y - line.y * toTank.x};
    }
    return target;
}

std::optional<Aiming::Correction> Aiming::getFireEndWithCorrection(const FieldTank& shooter) const {
    // Compares the cosines of the angles between the gun's direction and the enemies. Cosines below 0 are
    // ignored: these enemies are behind the gun.
    const glm::dvec2 start = shooter.getFireStartPointWithOffset(), line = shooter.getTurretForwardDir();
    // A smaller angle has a larger cosine: with a correction of 0.1 radians, a corner needs at
    // least 0.995.
    const double least = std::cos(correction);
    std::optional<Correction> result;
    double best = 0;
    for (FieldTank* tank : tanks) {
        if (!isEnemy(shooter, *tank)) continue;
        double deviation = 0;
        glm::dvec2 aim{0, 0};
        for (const glm::dvec2 corner : tank->hull.corners()) {
            const double cosine = glm::dot(line, glm::normalize(corner - start));
            if (!(cosine > deviation)) continue;
            deviation = cosine;
            // Aims slightly inside the hull, since a ray through the very corner could miss it.
            aim = corner + (tank->hull.position() - corner) * 0.05;
        }
        if (deviation < least || deviation <= best || aim == start) continue;
        best = deviation;
        result = Correction{tank, start + glm::normalize(aim - start) * FieldTank::FIRE_DISTANCE};
    }
    return result;
}

std::optional<Aiming::Target> Aiming::sight(const FieldTank& shooter) const {
    if (const auto target = detectTarget(shooter, shooter.getFireStartPoint(), shooter.getFireEndPoint()))
        return target;
    const auto corrected = getFireEndWithCorrection(shooter);
    if (!corrected) return std::nullopt;
    return detectTarget(shooter, shooter.getFireStartPointWithOffset(), corrected->end);
}

Aiming::Shot Aiming::detectFireCollision(const FieldTank& shooter) const {
    const glm::dvec2 start = shooter.getFireStartPoint(), end = shooter.getFireEndPoint();
    Shot shot{nullptr, end, start, end, nullptr};
    const auto endAt = [&](const PhysicsHit& hit) {
        shot.fixture = hit.fixture;
        shot.point = hit.point;
        shot.targetPlayer = FieldTank::of(*hit.fixture);
    };
    if (const auto hit = nearestHit(physics, start, end, stopsShells)) endAt(*hit);
    if (shot.targetPlayer && !shooter.isSameTeam(*shot.targetPlayer)) return shot;
    if (const auto corrected = getFireEndWithCorrection(shooter)) {
        shot.endPoint = corrected->end;
        const auto hit = nearestHit(physics, start, corrected->end, stopsShells);
        // A wall or another tank may stop the corrected shot; then the result of the first ray
        // stays.
        if (hit && FieldTank::of(*hit->fixture) == corrected->targetPlayer) endAt(*hit);
    }
    return shot;
}

std::optional<glm::dvec2> Aiming::detectWall(glm::dvec2 start, glm::dvec2 end,
                                             std::string_view wallType) const {
    const bool onlyHigh = wallType == MapPhysicalObject::HIGH_WALL_DEF;
    const auto hit = nearestHit(physics, start, end, [&](const PhysicsFixture& fixture) {
        // Any type but the high one accepts both high and normal walls; low ones never count.
        return isWall(fixture, MapPhysicalObject::HIGH_WALL_DEF) ||
               (!onlyHigh && isWall(fixture, MapPhysicalObject::NORMAL_WALL_DEF));
    });
    return hit ? std::optional(hit->point) : std::nullopt;
}

bool Aiming::detectTargetVisible(glm::dvec2 eye, glm::dvec2 target) const {
    const auto wall = detectWall(eye, target);
    // A wall blocks the view only if it is nearer than the target.
    return !wall || glm::distance(eye, *wall) >= glm::distance(eye, target);
}
