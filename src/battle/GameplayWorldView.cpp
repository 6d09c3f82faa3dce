// Updates the display, and finds the tanks that are hidden in bushes.
#include "battle/AbstractEntity.h"
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "engine/scene/Camera.h"
#include "field/MapPhysicalObject.h"
#include "world/EntityDisplayManager.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"

void GameplayWorld::updateDisplay(double dt) {
    updateInBrushwoods();
    for (const auto& tank : _players) {
        if (tank->isActive()) tank->updateDisplay(dt);
    }
    for (const auto& [id, entity] : _entitiyTable) entity->updateDisplay(dt);
    EntityDisplayManager::instance()->update(dt);
    if (_lesson) _lesson->updateDisplay(dt);
    _skillShow->updateDisplay(dt);
    // Without a living local tank there is no aim, and aimedPlayer() returns null.
    _aim = _localPlayer && _localPlayer->isAlive() ? aiming().sight(*_localPlayer) : std::nullopt;
    BattleDisplay::current().updatePlayersIcon(*this, dt);
}

void GameplayWorld::updateInBrushwoods() {
    const MapPhysicalObject* ground = map() ? map()->physicalObject() : nullptr;
    // Without a map or a local tank, the values from the last update stay in place.
    if (!ground || !_localPlayer) return;
    // This needs its own pass: the second loop compares each enemy with the local tank's bush,
    // which must already be up to date wherever that tank is in the list.
    for (const auto& tank : _players) tank->bush = ground->brushwoodAt(tank->displayPosition());

    const bool isThere = _localPlayer->isActive();
    // An inactive local tank counts as being in no bush, so it can't see into one.
    const std::string_view ownBush = isThere ? _localPlayer->bush : std::string_view();
    map()->displayObject().setInBrushwood(ownBush);
    for (const auto& tank : _players) {
        if (!tank->isActive() || !tank->isAlive() || tank->isSameTeam(*_localPlayer)) continue;
        const std::string_view hideout = tank->isInBrushwoodHideTank();
        // An enemy in the same bush as the local tank stays visible, while one in another bush is
        // hidden. Tanks skipped above keep their old value.
        tank->isHidden = !hideout.empty() && hideout != ownBush;
    }
}

vec3 GameplayWorld::getScreenPosition(vec3 point) const { return camera()->project(point); }

bool GameplayWorld::isInView(glm::dvec2 centre, double radius) const {
    // The field is flat: its second coordinate becomes z, and the height is 0.
    return frustum().testCircle(vec3(centre.x, 0, centre.y), radius);
}

bool GameplayWorld::detectTargetVisible(glm::dvec2 point) const {
    // The test runs on the field's plane, so the eye's height is dropped.
    const vec3 eye = camera()->position();
    return aiming().detectTargetVisible({eye.x, eye.z}, point);
}
