/*
 * Turns the start of a physics contact into a sound request: the constructor hooks the world's
 * callback, and contacts that are fast enough along the contact normal reach `_play`.
 */
#include "field/ContactListener.h"

#include <glm/geometric.hpp>

#include "field/FieldTank.h"
#include "field/TankNumbers.h"

ContactListener::ContactListener(PhysicsWorld& world, Play play) : _world(world), _play(std::move(play)) {
    world.onContactBegin = [this](const PhysicsContact& contact) { beginContact(contact); };
}

void ContactListener::beginContact(const PhysicsContact& contact) const {
    if (!contact.hasPoint) return;  // a bush has no contact point: driving into it is silent
    const FieldTank *a = FieldTank::of(*contact.a), *b = FieldTank::of(*contact.b);
    const auto along = [&](const FieldTank* tank) {
        return tank ? std::abs(glm::dot(contact.normal, tank->hull.body().velocity())) : 0;
    };
    const auto top = [](const FieldTank* tank) { return tank ? tank->numbers.defaultMaxLinearSpeed() : 0; };
    const double speed = std::abs(along(a) - along(b)), most = top(a) + top(b);
    // `most` is 0 if neither side has a top speed, which would break the division. Example: at top
    // speed 10 against a wall, only speeds above 3 sound, so the volume starts just above 0.3.
    if (most > 0 && speed > most * (a && b ? EFFECT_RATIO_PP : EFFECT_RATIO_PW))
        _play(a && b ? "tank_impact" : "wall_impact", contact.point, speed / most);
}
