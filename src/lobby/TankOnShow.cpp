// The lobby's 3D world, and the looks of the tank in it.
#include "data/Hub.h"
#include "data/TankCodes.h"
#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "lobby/ExhibitionCasement.h"
#include "lobby/Lobby.h"
#include "world/ExhibitionWorld.h"
#include "world/TankDisplayObject.h"

namespace {

ExhibitionUI::Looks wornBy(const TankData& tank) {
    return {tank.defaultSkinID(), tank.defaultPatternID(), tank.defaultDecalID(),
            tank.defaultComposedPatternID()};
}

// Without the kinds that the player has switched off on that tank.
ExhibitionUI::Looks shownOn(const TankData& tank, ExhibitionUI::Looks looks) {
    using enum TANK_SHOW_TYPE;
    if (!tank.getTankShow(SKIN)) looks.skin = tank.model_db->default_skin_id;
    if (!tank.getTankShow(PATTERN)) looks.pattern = 0;
    if (!tank.getTankShow(DECAL)) looks.decal = 0;
    if (!tank.getTankShow(COMPOSED_PATTERN)) looks.composedPattern = 0;
    return looks;
}

void dress(ExhibitionUI& ui, uint32_t model, const ExhibitionUI::Looks& looks) {
    ui.settank(model);
    ui.setTankSkin(*looks.skin);
    ui.setpattern(*looks.pattern);
    ui.setdecal(*looks.decal);
    ui.setComposedPattern(*looks.composedPattern);
}

}  // namespace

void Lobby::switchWorld(PageKind::World world) {
    if (world == PageKind::Remove) _ui.removeWorldFromScene();
    if (world == PageKind::Show) _ui.addWorldToScene();
    if (world == PageKind::ShowOwn) _ui.addWorldToScene(true, true);
    if (world != PageKind::Photo) return;
    if (const auto tank = Hub::current().defaultTank()) {
        const auto worn = wornBy(*tank);
        _ui.addPhotoWorldToScene(tank->model_id, *worn.skin, *worn.pattern, *worn.decal,
                                 *worn.composedPattern);
    }
}

void ExhibitionUI::addWorldToScene(bool isSet, bool useShow) {
    _exhibitionCasement->setTouchable(true);
    if (!_world) return;
    if (const auto tank = isSet ? Hub::current().defaultTank() : nullptr) {
        Looks looks = wornBy(*tank);
        for (const auto kind : {&Looks::skin, &Looks::pattern, &Looks::decal, &Looks::composedPattern}) {
            if (triedOn.*kind) looks.*kind = triedOn.*kind;
        }
        dress(*this, tank->model_id, useShow ? shownOn(*tank, looks) : looks);
    }
    _world->setToExhibtionMode();
    _world->addToScene();
    _world->startCamera();
}

void ExhibitionUI::removeWorldFromScene() {
    _exhibitionCasement->setTouchable(false);
    if (!_world) return;
    _world->removeFromScene();
    _world->tank().removeComposedPattenParticle();
    _world->tank().clearTankPattenDecalID();
}

void ExhibitionUI::addPhotoWorldToScene(uint32_t tankID, uint32_t skin_id, uint32_t patternID,
                                        uint32_t decalID, uint32_t composedPatternID) {
    _exhibitionCasement->setTouchable(false);
    if (!_world) return;
    const Looks looks{skin_id, patternID, decalID, composedPatternID};
    const auto own = Hub::current().defaultTank();
    dress(*this, tankID, own ? shownOn(*own, looks) : looks);
    _world->setToPhotoMode();
    _world->addToScene();
}

void ExhibitionUI::settank(uint32_t id) {
    if (_world) _world->setTankModel(id);
}
void ExhibitionUI::setTankSkin(uint32_t id) {
    if (_world) _world->setTankSkin(id);
}
void ExhibitionUI::setpattern(uint32_t id) {
    if (_world) _world->setPattern(id);
}
void ExhibitionUI::setdecal(uint32_t id) {
    if (_world) _world->setDecal(id);
}
void ExhibitionUI::setComposedPattern(uint32_t id) {
    if (_world) _world->setComposedPattern(id);
}
