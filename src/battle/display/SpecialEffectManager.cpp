/*
 * Shows bomber strikes and radar jamming on the ground. Preparing a strike adds a warning with a
 * mark and a voice to a list; the strike itself plays the blast, shakes the camera, ends a warning
 * and, close to the local player, starts a flash. The flash lives in the scene's boom time, and
 * updateDisplay switches the shaders back once that time has run out.
 */
#include "battle/display/SpecialEffectManager.h"

#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "engine/scene/Scene.h"
#include "sound/SoundController.h"
#include "world/EntityDisplayManager.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"
#include "world/TankEffect.h"

using enum SKILL_SPECIAL_EFFECT_TYPE;

namespace {

constexpr double Radius = 30;

void showOnce(std::string_view pool, glm::dvec2 position, double height) {
    const auto place = make<Transform3D>();
    place->setTo(position.x, height, position.y);
    EntityDisplayManager::instance()->apply(pool, Radius, place);
}

}  // namespace

// The scene is only referenced here and keeps its state, so a flash still running has to be
// cleared. The boom time and the shader property are set as a pair, as in strike().
SpecialEffectManager::~SpecialEffectManager() {
    _world.scene().setBoomTime(0);
    _world.scene().properties.setProperty("boomTime", 0);
}

void SpecialEffectManager::applyEffect(SKILL_SPECIAL_EFFECT_TYPE type, glm::dvec2 position) {
    if (type == BOMBER_PREPARE) {
        // The running number gives each warning its own voice name, so that ending one doesn't
        // stop the sound of another.
        PoolSlot& mark =
            _bomberPreparePool.emplace_back(position, "bomber_prepare." + std::to_string(++_warnings)).mark;
        mark.transform->setTo(position.x, 0.1, position.y);
        mark.apply("skill_boom_prepare", Radius);
    } else if (type == BOMBER) {
        strike(position);
    } else if (type == RADAR_JAMMING) {
        showOnce("radar_jamming", position, 1);
        SoundController::playAtPosition("radar_jamming", position);
    }
}

void SpecialEffectManager::unapplyEffect(SKILL_SPECIAL_EFFECT_TYPE type, glm::dvec2 position) {
    if (type == BOMBER_PREPARE) endWarning(position);
}

void SpecialEffectManager::strike(glm::dvec2 position) {
    showOnce("skill_boom", position, 0.1);
    _world.cameraController().setCameraShake(BattleCamera::Shake::Bomber, vec3(position.x, 0, position.y));
    SoundController::playAtPosition("bomber", position);
    endWarning(position);

    const battle::Player* local = _world.localPlayer();
    // Falls evenly from 1 at the impact to 0 at 0.7 * 150 = 105 units; at 42 units it is 0.6.
    // Without a local player it is 0, so there is no flash.
    const double nearness =
        local ? 1 - glm::distance(local->position(), position) / (0.7 * BOMBER_DISTANCE) : 0;
    if (nearness <= 0) return;
    _world.scene().setBoomTime(1);
    _world.scene().properties.setProperties({{"boomTime", 1}, {"distance", nearness}});
    setFlashing(true);
}

// Ends the warning at `position`. If there is none, ends the oldest warning.
void SpecialEffectManager::endWarning(glm::dvec2 position) {
    if (_bomberPreparePool.empty()) return;
    // Compares the coordinates exactly, so the caller has to pass the same position as for the
    // preparation.
    auto warning = std::ranges::find(_bomberPreparePool, position, &Warning::position);
    if (warning == _bomberPreparePool.end()) warning = _bomberPreparePool.begin();
    SoundController::stop(warning->voice);
    _bomberPreparePool.erase(warning);
}

// Makes the meshes select their shader program again, since the flash needs another one.
void SpecialEffectManager::setFlashing(bool flashing) {
    // Only a real change reaches the effects, so updateDisplay can call this every time.
    if (std::exchange(_isFlashing, flashing) == flashing) return;
    if (const Map* map = _world.map()) map->displayObject().effect->setPassesChanged();
    TankEffect::instance()->setPassesChanged();
}

void SpecialEffectManager::updateDisplay(double) {
    for (const Warning& warning : _bomberPreparePool) {
        // After the end of the game the first condition skips the playing, and with it the
        // stopping.
        if (!_world.gameOver() && !SoundController::playAtPosition(warning.voice, warning.position))
            SoundController::stop(warning.voice);
    }
    if (_world.scene().boomTime() <= 0) setFlashing(false);
}
