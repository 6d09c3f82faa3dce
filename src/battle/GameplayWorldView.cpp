// What a frame shows: who hides, where the sight rests, whose name lies on top.
#include "battle/AbstractEntity.h"
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "engine/scene/Camera.h"
#include "field/MapPhysicalObject.h"
#include "shell/Configuration.h"
#include "world/EntityDisplayManager.h"
#include "world/Map.h"
#include "world/MapDisplayObject.h"
#include "world/TankDisplayObject.h"

namespace {

constexpr uint32_t FarthestPlateLayer = 50;

void fade(TankDisplayObject* model, double alpha) {
    if (model) alpha == 1 ? model->playShowTank() : model->playHideTank(alpha);
}

void hidePlayer(TankShow& show, bool visible) {
    show.setVisible(visible);
    if (TankDisplayObject* model = show.tank()) model->setVisible(visible);
    if (HeadMark* mark = show.headIcon3D()) mark->setVisible(visible);
    fade(show.tank(), visible ? 1 : 0);
}

}  // namespace

void GameplayWorld::updateDisplay(double dt) {
    updateInBrushwoods();
    for (const auto& tank : _players) {
        if (tank->isActive()) tank->updateDisplay(dt);
    }
    takeAim();
    for (const auto& [id, entity] : _entitiyTable) entity->updateDisplay(dt);
    EntityDisplayManager::instance()->update(dt);
    if (_lesson) _lesson->updateDisplay(dt);
    _skillShow->updateDisplay(dt);
    updatePlayersIcon();
}

void GameplayWorld::updateInBrushwoods() {
    const MapPhysicalObject* ground = map() ? map()->physicalObject() : nullptr;
    if (!ground || !_localPlayer) return;
    for (const auto& tank : _players) tank->bush = ground->brushwoodAt(tank->displayPosition());

    const bool isThere = _localPlayer->isActive();
    const std::string_view ownBush = isThere ? _localPlayer->bush : std::string_view();
    map()->displayObject().setInBrushwood(ownBush);
    fade(_localPlayer->displayObject().tank(),
         isThere && !_localPlayer->isInBrushwoodHideTank().empty() ? 0.5 : 1);
    for (const auto& tank : _players) {
        if (!tank->isActive() || !tank->isAlive() || tank->isSameTeam(*_localPlayer)) continue;
        const std::string_view hideout = tank->isInBrushwoodHideTank();
        hidePlayer(tank->displayObject(), hideout.empty() || hideout == ownBush);
    }
}

void GameplayWorld::takeAim(bool needUpdate) {
    if (!_localPlayer || !_localPlayer->isActive() || !_localPlayer->isAlive()) return;
    const double error = _localPlayer->numericalObject.errorDegree();
    const auto target = aiming().sight(*_localPlayer);
    if (!target) return _hud->resetFrontSight(error);
    const double height = static_cast<Player*>(target->hitPlayer)->displayObject().gunPosition.y;
    const vec3 point = getScreenPosition(vec3(target->hitPosition.x, height, target->hitPosition.y));
    _hud->setFrontSight(std::floor(point.x + 0.5), std::floor(point.y + 0.5), error, target->hitAddition,
                        target->hitSide, needUpdate);
}

void GameplayWorld::updatePlayersIcon() {
    _playersInView.clear();
    for (const auto& tank : _players) {
        TankShow& show = tank->displayObject();
        NamePlate* plate = show.playerIconDisplayObject();
        if (!plate || !tank->isActive() || (tank->isOwner && !Configuration::OWNER_DISPLAY_HEAD_ICON))
            continue;
        const bool isSeen = show.visible() && tank->inFrustum();
        plate->showPlate(isSeen);
        if (!isSeen) continue;
        show.updatePlayIcon();
        _playersInView.push_back(tank.get());
    }
    std::ranges::sort(_playersInView, std::greater(), [](const Player* tank) {
        return std::pair(tank->displayObject().screenPoint.z, tank->id);
    });
    uint32_t layer = FarthestPlateLayer;
    for (Player* tank : _playersInView)
        tank->displayObject().playerIconDisplayObject()->setPlateLayer(layer++);
}

vec3 GameplayWorld::getScreenPosition(vec3 point) const { return camera()->project(point); }

bool GameplayWorld::isInView(glm::dvec2 centre, double radius) const {
    return frustum().testCircle(vec3(centre.x, 0, centre.y), radius);
}

bool GameplayWorld::detectTargetVisible(glm::dvec2 point) const {
    const vec3 eye = camera()->position();
    return aiming().detectTargetVisible({eye.x, eye.z}, point);
}
