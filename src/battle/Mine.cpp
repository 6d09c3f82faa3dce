/*
 * Shows a mine that sinks into the ground in updateDisplay() and blows up in action().
 */
#include "battle/Mine.h"

#include "battle/GameplayWorld.h"
#include "sound/SoundController.h"
#include "world/EntityDisplayManager.h"

Mine::Mine(GameplayWorld& world, uint32_t id, glm::dvec2 position) : AbstractEntity(world, id, position) {
    // A mine created before the battle's state has arrived starts at its final depth instead of
    // sinking.
    const bool wasThereBefore = !world.isDynimicInfoRecved();
    _model.transform->setTo(position.x, wasThereBefore ? MINE_HIDDEN_HEIGHT : 0, position.y);
    _model.apply("mine", MINE_RADIUS);
}

void Mine::action() {
    _model.release();
    SoundController::playAtPosition("explosion", position);
    EntityDisplayManager::instance()->apply("exploding", 10, _model.transform);
}

void Mine::updateDisplay(double dt) {
    Transform3D& model = *_model.transform;
    // Sinks by about 0.2 per second, and max() stops it at the final depth.
    if (model.y() > MINE_HIDDEN_HEIGHT)
        model.setY(std::max(MINE_HIDDEN_HEIGHT, model.y() + MINE_HIDDEN_HEIGHT / MINE_HIDDEN_SECS * dt));
}
