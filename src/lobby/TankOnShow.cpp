// The lobby's 3D world and the looks of the tank in it.
#include "data/GameQueries.h"
#include "data/TankCodes.h"
#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "lobby/ExhibitionCasement.h"
#include "lobby/LobbyNavigator.h"
#include "ui/core/UIWindow.h"
#include "world/ExhibitionWorld.h"
#include "world/TankDisplayObject.h"

// Other values, such as `Keep`, leave the scene as it is.
void LobbyNavigator::switchWorld(PageKind::World world) {
    if (world == PageKind::Remove) _ui.removeWorldFromScene();
    if (world == PageKind::Show) _ui.addWorldToScene();
    if (world == PageKind::Photo) _ui.addPhotoWorldToScene();
}

// There is no signal when patterns, decals or skins are gained, chosen, hidden or have expired, so every
// refresh updates the tank. This costs nothing if nothing has changed.
void ExhibitionUI::refresh() {
    // A world that is off the scene can be skipped, because both functions that add it call
    // `dressTank` first.
    if (_world && _world->isOnScene()) dressTank();
}

void ExhibitionUI::dressTank() {
    const Page* page = currentPage();
    const auto kind = page ? LobbyNavigator::kind(_currentUIName).world : PageKind::Show;
    const auto inUse = GameQueries::current().defaultTank();
    // The tank chosen by the page goes before the default tank. `inUse` stays in scope to the end
    // of the function because `tank` may point into it.
    const TankData* tank = page ? page->tankOnShow() : nullptr;
    if (!tank) tank = inUse.get();
    if (!_world || !tank || kind == PageKind::Keep) return;

    const bool all = kind == PageKind::Dress;
    // If the look is visible, a previewed one goes before the one worn; if it is hidden, `plain`
    // is used. With nothing previewed and 7 worn, a visible pattern gives 7 and a hidden one 0.
    // `Dress` ignores hiding and gives 7 in both cases.
    const auto shown = [&](TANK_SHOW_TYPE type, const Id& tried, uint32_t worn, uint32_t plain) {
        return all || tank->getTankShow(type) ? tried.value_or(worn) : plain;
    };
    using enum TANK_SHOW_TYPE;
    if (page) {
        const auto& panels = LobbyNavigator::kind(_currentUIName).panels;
        // Turns the panels' margins into coordinates from -1 to 1 across the window. In a window
        // 1000 wide, a left margin of 100 gives 100 / 500 - 1 = -0.8, and a right margin of 200
        // gives 1 - 200 / 500 = 0.6.
        const glm::dvec2 half = uiWindow().windowSize() / 2.;
        _world->freeArea = {.low = glm::dvec2(panels.left, panels.bottom) / half - 1.,
                            .high = 1. - glm::dvec2(panels.right, panels.top) / half};
    }
    _world->setTankModel(tank->model_id);
    // The plain state of a skin is the model's default skin, while the other looks use 0.
    _world->setTankSkin(
        shown(SKIN, previewedLooks.skin, tank->defaultSkinID(), tank->model_db->default_skin_id));
    _world->setPattern(shown(PATTERN, previewedLooks.pattern, tank->defaultPatternID(), 0));
    _world->setDecal(shown(DECAL, previewedLooks.decal, tank->defaultDecalID(), 0));
    _world->setComposedPattern(
        shown(COMPOSED_PATTERN, previewedLooks.composedPattern, tank->defaultComposedPatternID(), 0));
}

void ExhibitionUI::addWorldToScene() {
    _exhibitionCasement->setTouchable(true);
    if (!_world) return;
    // The tank is dressed before the world is added, so that it doesn't appear with its former
    // looks.
    dressTank();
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

void ExhibitionUI::addPhotoWorldToScene() {
    // Unlike in the exhibition, touch is turned off here and the camera isn't started.
    _exhibitionCasement->setTouchable(false);
    if (!_world) return;
    dressTank();
    _world->setToPhotoMode();
    _world->addToScene();
}
