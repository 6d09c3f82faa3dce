/*
 * Counts down a falling pickup in updateAI() and swaps it for a Prop at zero.
 */
#include "battle/Parachute.h"

#include "battle/GameplayWorld.h"
#include "battle/Prop.h"

Parachute::Parachute(GameplayWorld& world, uint32_t id, uint32_t type, glm::dvec2 position, double seconds)
    : AbstractEntity(world, id, position), _type(type), _lifeTime(seconds) {
    _displayObject = BattleDisplay::current().parachute(*this);
}

void Parachute::updateAI(double dt) {
    _lifeTime = std::max(0.0, _lifeTime - dt);
    if (_lifeTime > 0) return;
    // This object still exists afterwards, since GameplayWorld::updateEntities() holds a reference.
    world.removeEntity(id);
    // The Prop has the same id, so removing the parachute after this would remove the Prop.
    world.addEntity(make<Prop>(world, id, _type, position));
}

void Parachute::updateDisplay(double dt) {
    // Set first, so the display can read this frame's value.
    _inFrustum = world.isInView(position, PARACHUTE_RADIUS);
    _displayObject->update(dt);
}
