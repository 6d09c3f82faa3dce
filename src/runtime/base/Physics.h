#pragma once
#include <functional>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include <glm/vec2.hpp>

// Rigid bodies in 2D, seen from above and without gravity. Lengths are in map units, angles in radians.
// Contact and ray callbacks may change velocities, wake bodies and put them to sleep, but must not create,
// destroy or move bodies.
class PhysicsWorld;
class PhysicsBody;

using PhysicsTag = std::variant<std::monostate, std::string, void*>;

class PhysicsFixture {
public:
    PhysicsBody& body;
    PhysicsTag tag;
    const bool sensor;

protected:
    PhysicsFixture(PhysicsBody& body, bool sensor, PhysicsTag tag)
        : body(body), tag(std::move(tag)), sensor(sensor) {}
    ~PhysicsFixture() = default;
};

struct PhysicsHit {
    PhysicsFixture* fixture;
    glm::dvec2 point, normal;
    double fraction;
};

struct PhysicsContact {
    PhysicsFixture *a, *b;
    bool hasPoint;             // false if one of the two is a sensor
    glm::dvec2 point, normal;  // the normal points from a to b
};

struct PhysicsMass {
    double mass = 0;
    glm::dvec2 centre{0, 0};
    double inertia = 0;  // about the centre of mass
};

struct PhysicsShape {
    std::vector<glm::dvec2> outline;  // convex, with any number of corners
    double friction = 0.2, restitution = 0, density = 0;
    bool sensor = false;
    PhysicsTag tag{};
};

class PhysicsBody {
public:
    PhysicsTag tag;

    virtual ~PhysicsBody() = default;
    virtual PhysicsFixture* add(PhysicsShape shape) = 0;  // returns null for an outline without an area
    virtual void setMass(PhysicsMass mass) = 0;           // call it last, since add() recomputes the mass
    virtual PhysicsMass mass() const = 0;

    virtual glm::dvec2 position() const = 0;
    virtual double angle() const = 0;
    virtual void setPose(glm::dvec2 position, double angle) = 0;
    virtual glm::dvec2 velocity() const = 0;
    virtual void setVelocity(glm::dvec2 velocity) = 0;
    virtual double spin() const = 0;
    virtual void setSpin(double spin) = 0;
    virtual double damping() const = 0;  // velocity is multiplied by 1 - dt * damping each step
    virtual void setDamping(double damping) = 0;
    virtual double spinDamping() const = 0;
    virtual void setSpinDamping(double damping) = 0;

    // Forces act until they are cleared or the body falls asleep. Adding a force wakes the body.
    virtual void addForce(glm::dvec2 force, glm::dvec2 point) = 0;
    virtual glm::dvec2 force() const = 0;
    virtual double torque() const = 0;

    virtual bool awake() const = 0;
    // False puts the body to sleep. It then stays in its place until it is woken, even if other bodies hit
    // it.
    virtual void setAwake(bool awake) = 0;
    virtual void setActive(bool active) = 0;

    virtual bool contains(glm::dvec2 point) const = 0;  // in world coordinates
};

class PhysicsWorld {
public:
    static std::unique_ptr<PhysicsWorld> make();

    std::function<void(const PhysicsContact&)> onContactBegin, onContactEnd;

    virtual ~PhysicsWorld() = default;
    virtual PhysicsBody* create(bool dynamic, glm::dvec2 position = {0, 0}, double angle = 0) = 0;
    virtual void destroy(PhysicsBody* body) = 0;
    virtual void step(double dt, int velocityIterations = 10, int positionIterations = 10) = 0;
    virtual void clearForces() = 0;
    // Reports each fixture once, the nearest first. The callback returns where the ray now ends, as a
    // fraction of its length: 0 stops it at once, 1 lets it go on, and the hit's own fraction ends it there.
    virtual void rayCast(glm::dvec2 from, glm::dvec2 to,
                         const std::function<double(const PhysicsHit&)>& hit) = 0;
};
