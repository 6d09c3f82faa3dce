/*
 * Runs the lobby from the moment ExhibitionLoaderState hands over until another state is entered.
 * Entering attaches the lobby's UI, frees the loading screens, starts or resumes downloads and
 * opens the page chosen by _enterUI. update() then drives the notifications and the world. Leaving
 * closes the touch input, pauses the downloads and takes down first the lobby and then the world.
 */
#include "app/ExhibitionState.h"

#include "content/packages/PackageController.h"
#include "game/matching/BattleManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/LobbyMemory.h"
#include "game/player/NotificationManager.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "lobby/ExhibitionUI.h"
#include "platform/Platform.h"
#include "screens/kit/GamePlayLoadingUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "screens/kit/SplashLoadingUI.h"
#include "shell/Configuration.h"
#include "sound/SoundController.h"
#include "ui/core/UIWindow.h"
#include "ui/input/InputController.h"
#include "world/EntityDisplayManager.h"
#include "world/ExhibitionWorld.h"

namespace {

// Downloads start once per sign-in; later visits to the lobby only resume them.
void download(PackageController& packages, bool& started) {
    // A paused download is resumed whatever `started` says. leaveStateHandler() pauses both
    // controllers, so a return to the lobby can end here.
    if (packages.getCurrentStatus() == PackageController::STATE::PAUSED) return packages.Continue();
    // exchange() sets the flag and returns its old value, so a second call stops here while the
    // flag stays set. The flag is kept in lobbyMemory(), outside this state.
    if (std::exchange(started, true)) return;
    packages.stop();
    packages.start();
}

}  // namespace

void ExhibitionState::init(const StateArguments& args) {
    const auto entry = argument<LobbyEntry>(args);
    _world = entry.world;
    _enterUI = entry.page;
}

void ExhibitionState::enterStateHandler(const StateEvent& event) {
    InputController::instance()->touches().guard().setOpen(true);
    battles().enteringBattleId = 0;
    lobby().addToParent(UIWindow::instance());
    SplashLoadingUI::unloadResource();
    GamePlayLoadingUI::unloadResource();
    GameRookieLoadingUI::unloadResource();
    if (Configuration::isMobileDevice()) {
        // Maps wait for a minimum player level; tanks are downloaded at any level.
        if (me().playerLevel() >= Configuration::ENALBE_DOWNLOAD_LEVEL)
            download(*ControllerMaps::instance(), lobbyMemory().isMapDownloaded);
        download(*ControllerTanks::instance(), lobbyMemory().isTankDownloaded);
    }
    openPage();
    SceneState::enterStateHandler(event);

    roles().isLoadingCompleted = true;
    roles().checkAccountState();
    SoundController::playAfterEndBattleMusic("main_bgm");
    Platform::doAddictionQuery();
}

void ExhibitionState::openPage() {
    switch (_enterUI) {
        case ExhibitionUI::ENTER_BOTTOM_UI:
            lobby().pushBackListByJumpUI(ExhibitionUI::BOTTOM_UI_STR);
            lobby().enterBottomUI();
            return gameSteps().resume();  // continues the tutorial, for example after a lost battle
        case ExhibitionUI::ENTER_RESULT_UI:
            lobby().pushBackListByJumpUI(ExhibitionUI::GAMERESULTFRAME_UI_STR);
            return lobby().enterGameResultFrameUI();
        default:
            return lobby().enterMainUI();
    }
}

void ExhibitionState::update(double dt) {
    // The lowest priority passed on depends on whether the bottom page or the result page is open.
    notifications().update(NotificationManager::lowestPriority(
        lobby().has(ExhibitionUI::BOTTOM_UI_STR), lobby().has(ExhibitionUI::GAMERESULTFRAME_UI_STR)));
    if (_world) _world->update(dt);
}

void ExhibitionState::leaveStateHandler(const StateEvent& event) {
    InputController::instance()->touches().guard().setOpen(false);
    ControllerMaps::instance()->pause();
    ControllerTanks::instance()->pause();
    if (auto* lobby = ExhibitionUI::instance())
        lobby->removeFromParent(true);  // must be removed before the world, which its pages still use
    // _world is emptied before the disposal, so that update() finds null and not a world that has
    // been disposed of.
    if (const Ref<ExhibitionWorld> world = std::exchange(_world, nullptr)) {
        world->removeFromScene();
        world->dispose();
    }
    EntityDisplayManager::instance()->releaseAll();
    dropFiles(GameStepManager::isOutOfGamestep() ? Files() : GameStepManager::getTankCache());
    SceneState::leaveStateHandler(event);
}

std::string ExhibitionState::getCurrentUIName() const {
    const ExhibitionUI* lobby = ExhibitionUI::instance();
    // Gives an empty name while no lobby exists.
    return lobby ? lobby->getCurrentUIName() : std::string();
}
