/*
 * Simulates rigid bodies with Box2D behind the PhysicsWorld interface. A World owns the Box2D
 * world and its bodies, and each Body owns its fixtures, which may consist of several Box2D
 * polygons; user data leads from a polygon back to its fixture. Damping, lasting forces and forced
 * sleep are kept in Body, handed to Box2D by beginStep before each step and settled by endStep
 * after it. Contacts and ray hits of single polygons are merged into one report per fixture. While
 * callbacks run, a counter in Space makes the calls that change the world's structure throw.
 */
#include "runtime/base/Physics.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <map>
#include <optional>
#include <utility>

#include "runtime/base/Callback.h"
#include "runtime/base/Error.h"

namespace {

using Points = std::vector<glm::dvec2>;

// Checks after narrowing, so a finite double that is too large for a float throws as well.
b2Vec2 to(glm::dvec2 v) {
    const b2Vec2 out(static_cast<float>(v.x), static_cast<float>(v.y));
    if (!out.IsValid()) throw Error("[Physics] a value is not finite");
    return out;
}
float to(double v) {
    if (!std::isfinite(static_cast<float>(v))) throw Error("[Physics] a value is not finite");
    return static_cast<float>(v);
}
glm::dvec2 from(b2Vec2 v) { return {v.x, v.y}; }

// Positive if b points to the left of a, that is, counterclockwise from it.
double cross(glm::dvec2 a, glm::dvec2 b) { return a.x * b.y - a.y * b.x; }

// Shoelace formula. The modulo closes the outline, and the absolute value makes the direction of
// the corners irrelevant.
double area(const Points& points) {
    double twice = 0;
    for (size_t i = 0; i < points.size(); ++i) twice += cross(points[i], points[(i + 1) % points.size()]);
    return std::abs(twice) / 2;
}

// Box2D aborts if two corners are closer together than this, or if a polygon is hardly wider than this.
constexpr double NearestCorners = b2_linearSlop / 2;

// A long strip of length L and width w has the area L * w and a perimeter of about 2 * L, so it is
// thin if w is at most b2_linearSlop. An empty list also counts as thin, because 0 <= 0; add()
// relies on this.
bool isThin(const Points& points) {
    double around = 0;
    for (size_t i = 0; i < points.size(); ++i)
        around += glm::distance(points[i], points[(i + 1) % points.size()]);
    return area(points) <= NearestCorners * around;
}

// Returns the corners in Box2D's single precision, without those that are too close to another.
Points distinctCorners(const Points& outline) {
    Points points;
    for (const auto& corner : outline) {
        const glm::dvec2 p = from(to(corner));
        // The margin of 1% keeps rounding from leaving two corners just within Box2D's limit. Of
        // corners close together, the first one stays.
        const bool near = std::any_of(points.begin(), points.end(), [&](const auto& q) {
            return glm::distance(p, q) <= NearestCorners * 1.01;
        });
        if (!near) points.push_back(p);
    }
    return points;
}

// True if the corner between these two edges is straight or concave, within Box2D's low precision.
bool isStraight(glm::dvec2 a, glm::dvec2 b) { return cross(a, b) <= 1e-6 * glm::length(a) * glm::length(b); }

// Monotone chain: sorts the corners from left to right, then walks along the lower side and back
// along the upper one, which gives a counterclockwise hull. The list must not be empty, since each
// walk removes a corner at its end.
Points convexHull(Points points) {
    std::sort(points.begin(), points.end(),
              [](const auto& a, const auto& b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
    Points hull;
    const auto walk = [&](auto begin, auto end) {
        const size_t start = hull.size();
        for (auto p = begin; p != end; ++p) {
            // Drops corners that don't turn left. Counting from start keeps the second walk from
            // removing corners of the first.
            while (hull.size() >= start + 2 &&
                   isStraight(hull.back() - hull[hull.size() - 2], *p - hull.back())) {
                hull.pop_back();
            }
            hull.push_back(*p);
        }
        // The last corner of one walk is the first of the other, so it would appear twice.
        hull.pop_back();
    };
    walk(points.begin(), points.end());
    walk(points.rbegin(), points.rend());
    return hull;
}

// Box2D's world, which also counts the contact and ray callbacks that are running.
struct Space : b2World {
    Space() : b2World(b2Vec2(0, 0)) {}
    // IsLocked() covers callbacks during a step. The counter is needed for ray callbacks and for
    // contacts that end because a body is destroyed, when Box2D isn't locked.
    void expectUnlocked() const {
        if (IsLocked() || runningCallbacks)
            throw Error(
                "[Physics] bodies must not be created, destroyed or moved in a contact or ray callback");
    }
    int runningCallbacks = 0;
};
// Counts up and down by scope, so the count is right again even if a ray callback throws, and
// nested callbacks work.
struct CallbackScope {
    explicit CallbackScope(Space& space) : space(space) { ++space.runningCallbacks; }
    ~CallbackScope() { --space.runningCallbacks; }
    Space& space;
};

class Fixture : public PhysicsFixture {
public:
    // Moves the tag out of the caller's shape, so the shape has lost it afterwards.
    Fixture(PhysicsBody& body, PhysicsShape& shape)
        : PhysicsFixture(body, shape.sensor, std::move(shape.tag)) {}
    // Box2D's polygons have at most eight corners. A larger outline is split into several polygons, which act
    // as one fixture.
    std::vector<b2Fixture*> pieces;

    bool contains(b2Vec2 point) const {
        return std::any_of(pieces.begin(), pieces.end(),
                           [&](const b2Fixture* piece) { return piece->TestPoint(point); });
    }
};

class Body : public PhysicsBody {
public:
    Body(Space& space, const b2BodyDef& definition) : _space(space), _body(space.CreateBody(&definition)) {
        _body->GetUserData().pointer = reinterpret_cast<uintptr_t>(this);
    }
    // Box2D may report the end of contacts from this call. The fixtures that those reports refer
    // to still exist, because members are destroyed after this body has run.
    ~Body() override { _space.DestroyBody(_body); }

    PhysicsFixture* add(PhysicsShape shape) override {
        _space.expectUnlocked();
        const Points corners = distinctCorners(shape.outline);
        // Fewer than three distinct corners give an empty hull, which the next check rejects.
        const Points hull = corners.size() < 3 ? Points() : convexHull(corners);
        if (isThin(hull)) {
            logLine("[Physics] ignored an outline without an area");
            return nullptr;
        }
        // The hull of a convex outline has nearly the same area. The tolerance absorbs rounding
        // and the nearly straight corners that convexHull drops.
        if (area(hull) > area(corners) * 1.001 + 1e-3)
            logLine("[Physics] replaced a concave outline by its convex hull");

        b2FixtureDef definition;
        definition.friction = to(shape.friction);
        definition.restitution = to(shape.restitution);
        definition.density = to(shape.density);
        definition.isSensor = shape.sensor;
        auto fixture = std::make_unique<Fixture>(*this, shape);
        // This address stays valid when the unique_ptr moves into _fixtures below.
        definition.userData.pointer = reinterpret_cast<uintptr_t>(fixture.get());
        // Cuts the hull into a fan around corner 0. With 12 corners and at most 8 per piece, the
        // pieces are 0 to 7 and 0, 7 to 11: advancing by 6 repeats corner 7, so no gap is left
        // between them.
        for (size_t first = 1; first + 1 < hull.size(); first += b2_maxPolygonVertices - 2) {
            Points piece{hull[0]};
            for (size_t i = first; i < hull.size() && piece.size() < b2_maxPolygonVertices; ++i)
                piece.push_back(hull[i]);
            // A slice of a valid hull can still be too narrow for Box2D.
            if (isThin(piece)) continue;
            std::vector<b2Vec2> points;
            for (const auto& p : piece) points.push_back(to(p));
            b2PolygonShape polygon;
            polygon.Set(points.data(), static_cast<int32>(points.size()));
            definition.shape = &polygon;
            // Box2D copies the polygon, so the local one may go out of scope.
            fixture->pieces.push_back(_body->CreateFixture(&definition));
        }
        _fixtures.push_back(std::move(fixture));
        return _fixtures.back().get();
    }

    void setMass(PhysicsMass mass) override {
        _space.expectUnlocked();
        applyMass(mass);
    }
    // Reverses applyMass: Box2D's inertia is about the origin, so the share of the offset centre
    // is subtracted. With mass 2, centre (3, 0) and a Box2D inertia of 20, the result is 20 - 2 *
    // 9 = 2.
    PhysicsMass mass() const override {
        const glm::dvec2 centre = from(_body->GetLocalCenter());
        return {_body->GetMass(), centre, _body->GetInertia() - _body->GetMass() * glm::dot(centre, centre)};
    }

    glm::dvec2 position() const override { return from(_body->GetPosition()); }
    double angle() const override { return _body->GetAngle(); }
    void setPose(glm::dvec2 position, double angle) override {
        _space.expectUnlocked();
        _body->SetTransform(to(position), to(angle));
    }
    glm::dvec2 velocity() const override { return from(_body->GetLinearVelocity()); }
    void setVelocity(glm::dvec2 velocity) override {
        // wake() also ends a sleep forced by setAwake(false). A zero velocity leaves a sleeping
        // body asleep.
        if (velocity != glm::dvec2(0)) wake();
        _body->SetLinearVelocity(to(velocity));
    }
    double spin() const override { return _body->GetAngularVelocity(); }
    void setSpin(double spin) override {
        if (spin != 0) wake();
        _body->SetAngularVelocity(to(spin));
    }
    double damping() const override { return _damping; }
    // Only stored here, since the conversion for Box2D depends on dt and happens in beginStep.
    void setDamping(double damping) override { _damping = to(damping); }
    double spinDamping() const override { return _spinDamping; }
    void setSpinDamping(double damping) override { _spinDamping = to(damping); }

    void addForce(glm::dvec2 force, glm::dvec2 point) override {
        wake();
        _force += from(to(force));
        // The lever arm runs from the centre of mass to the point: a force of (0, 2) applied 3
        // units to its right adds a torque of 6.
        _torque += cross(from(to(point) - _body->GetWorldCenter()), force);
    }
    glm::dvec2 force() const override { return _force; }
    double torque() const override { return _torque; }
    void clearForces() {
        _force = {0, 0};
        _torque = 0;
    }

    bool awake() const override { return _body->IsAwake(); }
    void setAwake(bool awake) override {
        if (awake) {
            wake();
            return;
        }
        // Box2D also sets the velocities to zero here.
        _body->SetAwake(false);
        clearForces();
        _staysAsleep = true;
    }
    void setActive(bool active) override {
        _space.expectUnlocked();
        // Disabling a body removes its contacts, so onContactEnd may run during this call.
        _body->SetEnabled(active);
    }

    bool contains(glm::dvec2 point) const override {
        const b2Vec2 p = to(point);
        return std::any_of(_fixtures.begin(), _fixtures.end(),
                           [&](const auto& fixture) { return fixture->contains(p); });
    }

    // In Box2D, an awake body wakes and moves a sleeping one that it touches. A body that was put to sleep
    // with setAwake(false) must stay in its place, so it gets a huge mass during the step.
    void beginStep(double dt) {
        if (_body->GetType() != b2_dynamicBody) return;
        if (_staysAsleep) {
            // Must be read before the mass is replaced. The inertia of 0 below makes Box2D treat
            // the body as unable to rotate.
            _savedState = {mass(), _body->GetPosition(), _body->GetAngle()};
            return applyMass({1e30, {0, 0}, 0});
        }
        _body->SetLinearDamping(box2dDamping(_damping, dt));
        _body->SetAngularDamping(box2dDamping(_spinDamping, dt));
        // Box2D forgets its forces after a step, so the stored ones are applied anew each time.
        // False means that this doesn't wake the body.
        _body->ApplyForceToCenter(to(_force), false);
        _body->ApplyTorque(to(_torque), false);
    }
    void endStep() {
        // Comes first, since SetTransform below places the centre of mass by the restored local
        // centre. It also happens if a callback woke the body during the step; the body then keeps
        // its new pose.
        if (_savedState) applyMass(_savedState->mass);
        if (_staysAsleep) {
            // There is no saved state if a callback put the body to sleep during this very step.
            // It then stays where it is now.
            if (_savedState &&
                (_body->GetPosition() != _savedState->position || _body->GetAngle() != _savedState->angle))
                _body->SetTransform(_savedState->position, _savedState->angle);
            _body->SetAwake(false);
        } else if (!_body->IsAwake()) {
            // Box2D let the body fall asleep by itself, which ends its forces too.
            clearForces();
        }
        _savedState.reset();
    }

private:
    void applyMass(const PhysicsMass& mass) {
        // Box2D takes the inertia about the body's origin, not its centre of mass.
        const double inertia = mass.inertia + mass.mass * glm::dot(mass.centre, mass.centre);
        const b2MassData data{to(mass.mass), to(mass.centre), to(inertia)};
        // Box2D ignores this for bodies that aren't dynamic, and turns a mass of 0 or less into 1.
        _body->SetMassData(&data);
    }
    // Returns the damping c for Box2D, which divides the velocity by 1 + dt * c, while this class multiplies
    // it by 1 - dt * damping.
    static float box2dDamping(double damping, double dt) {
        // With damping 2 and dt 0.1, left is 0.8 and c is 2.5; dividing by 1 + 0.1 * 2.5 = 1.25 is
        // the same as multiplying by 0.8. If nothing is left, the huge c practically stops the
        // body.
        const double left = 1 - dt * damping;
        return left > 0 ? to(damping / left) : 1e30f;
    }
    void wake() {
        // Without this, endStep would put the body back to sleep.
        _staysAsleep = false;
        _body->SetAwake(true);
    }

    Space& _space;
    b2Body* _body;
    // Held by pointer, because Box2D's user data and the callers of add() keep the addresses while
    // the vector grows.
    std::vector<std::unique_ptr<Fixture>> _fixtures;
    double _damping = 0, _spinDamping = 0;
    glm::dvec2 _force{0, 0};
    double _torque = 0;
    bool _staysAsleep = false;  // put to sleep with setAwake(false), so a collision must not wake it
    struct SavedState {
        PhysicsMass mass;
        b2Vec2 position;
        float angle;
    };
    std::optional<SavedState> _savedState;  // the state before the step, restored if the body stays asleep
};

// Relies on add() having stored the Fixture in each piece; all pieces of an outline lead to the
// same one.
Fixture* fixtureOf(b2Fixture* piece) { return reinterpret_cast<Fixture*>(piece->GetUserData().pointer); }

class World : public PhysicsWorld, b2ContactListener {
public:
    World() { _space.SetContactListener(this); }
    // The bodies are destroyed after this, and their ending contacts must not reach the listeners
    // any more.
    ~World() override { _space.SetContactListener(nullptr); }

    PhysicsBody* create(bool dynamic, glm::dvec2 position, double angle) override {
        _space.expectUnlocked();
        b2BodyDef definition;
        definition.type = dynamic ? b2_dynamicBody : b2_staticBody;
        definition.position = to(position);
        definition.angle = to(angle);
        _bodies.push_back(std::make_unique<Body>(_space, definition));
        return _bodies.back().get();
    }

    void destroy(PhysicsBody* body) override {
        _space.expectUnlocked();
        // A pointer that isn't in the list has no effect. Otherwise the destructor of Body removes
        // it from Box2D, which can call onContactEnd.
        std::erase_if(_bodies, [&](const auto& b) { return b.get() == body; });
    }

    void step(double dt, int velocityIterations, int positionIterations) override {
        _space.expectUnlocked();
        // Converted before the loop, so a dt that isn't finite throws while the sleeping bodies
        // still have their own mass.
        const float seconds = to(dt);
        for (const auto& body : _bodies) body->beginStep(dt);
        _space.Step(seconds, velocityIterations, positionIterations);
        for (const auto& body : _bodies) body->endStep();
    }

    void clearForces() override {
        for (const auto& body : _bodies) body->clearForces();
    }

    void rayCast(glm::dvec2 start, glm::dvec2 end,
                 const std::function<double(const PhysicsHit&)>& hit) override {
        // Box2D reports pieces in no particular order, so the hits are gathered over the whole
        // length (returning 1 doesn't shorten the ray) and sorted afterwards. For each fixture,
        // the nearest piece counts.
        struct Gather : b2RayCastCallback {
            b2Vec2 start;
            std::vector<PhysicsHit> hits;
            float ReportFixture(b2Fixture* piece, const b2Vec2& point, const b2Vec2& normal,
                                float fraction) override {
                Fixture* fixture = fixtureOf(piece);
                // Skips a split outline in which the ray starts, since the ray would hit the edges between
                // its pieces.
                if (fixture->pieces.size() > 1 && fixture->contains(start)) return 1;
                const PhysicsHit found{fixture, from(point), from(normal), fraction};
                const auto known = std::find_if(hits.begin(), hits.end(),
                                                [&](const auto& h) { return h.fixture == fixture; });
                if (known == hits.end()) {
                    hits.push_back(found);
                } else if (fraction < known->fraction) {
                    *known = found;
                }
                return 1;
            }
        } gather;
        gather.start = to(start);
        const b2Vec2 last = to(end);
        // Box2D asserts that a ray has a length.
        if ((last - gather.start).LengthSquared() <= 0) return;
        _space.RayCast(&gather, gather.start, last);
        std::sort(gather.hits.begin(), gather.hits.end(),
                  [](const auto& a, const auto& b) { return a.fraction < b.fraction; });
        const CallbackScope scope(_space);
        double limit = 1;
        for (const PhysicsHit& found : gather.hits) {
            // If the callback returns 0.4 for a hit at 0.4, another hit at 0.4 is still reported,
            // but one at 0.7 isn't.
            if (found.fraction > limit || limit <= 0) break;
            limit = hit(found);
        }
    }

private:
    using Pair = std::pair<const PhysicsFixture*, const PhysicsFixture*>;
    // Sorting the two makes the key independent of Box2D's order. minmax returns references to the
    // parameters; the conversion to Pair copies the pointers in time.
    static Pair pairOf(const PhysicsFixture* a, const PhysicsFixture* b) { return std::minmax(a, b); }

    void tell(const std::function<void(const PhysicsContact&)>& listener, b2Contact* contact) {
        if (!listener) return;
        b2WorldManifold manifold;
        contact->GetWorldManifold(&manifold);
        Fixture *a = fixtureOf(contact->GetFixtureA()), *b = fixtureOf(contact->GetFixtureB());
        // Without points, as with sensors, Box2D leaves the world manifold unset, so it must not
        // be read.
        const bool hasPoint = contact->GetManifold()->pointCount > 0;
        const CallbackScope scope(_space);
        guarded([&] {  // an exception passing through Box2D would leave its world locked for good
            listener({a, b, hasPoint, hasPoint ? from(manifold.points[0]) : glm::dvec2(0),
                      hasPoint ? from(manifold.normal) : glm::dvec2(0)});
        });
    }
    void BeginContact(b2Contact* contact) override {
        const Pair pair = pairOf(fixtureOf(contact->GetFixtureA()), fixtureOf(contact->GetFixtureB()));
        // If two pieces of one outline touch the same fixture, the count goes from 0 to 2 and only
        // the first is reported. EndContact reports when the last one parts.
        if (_touching[pair]++ == 0) tell(onContactBegin, contact);
    }
    void EndContact(b2Contact* contact) override {
        const auto pair =
            _touching.find(pairOf(fixtureOf(contact->GetFixtureA()), fixtureOf(contact->GetFixtureB())));
        if (pair == _touching.end() || --pair->second > 0) return;
        // Removed before the listener runs, so no entry with pointers to a fixture about to be
        // destroyed remains.
        _touching.erase(pair);
        tell(onContactEnd, contact);
    }

    // Declared before the bodies and thus destroyed after them, since the destructor of Body still
    // uses it.
    Space _space;
    std::map<Pair, int> _touching;  // the number of touching pieces, by pair of fixtures
    std::vector<std::unique_ptr<Body>> _bodies;
};

}  // namespace

std::unique_ptr<PhysicsWorld> PhysicsWorld::make() { return std::make_unique<World>(); }
