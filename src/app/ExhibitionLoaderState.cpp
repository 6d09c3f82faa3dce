/*
 * Loads the lobby as a row of steps that return true once their work is done. Shared views and
 * atlases come first; after the login buildLobby() creates the world and ExhibitionUI, and
 * preparePage() loads the page named by _entry.page. awaitResult() may hold up the loading for a
 * battle's result and may change that page. enterLobby() hands _entry to ExhibitionState; until
 * then this state owns the world and the lobby, and disposes of them if it is left early.
 */
#include "app/ExhibitionLoaderState.h"

#include "content/ResourceController.h"
#include "data/TankData.h"
#include "engine/resource/EngineSettings.h"
#include "engine/scene/MainScene.h"
#include "game/player/BattleResults.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/RoleManager.h"
#include "game/player/SignIn.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "screens/home/TopUIBase.h"
#include "screens/kit/AvatarSmallUI.h"
#include "screens/kit/DialogUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "screens/kit/LoadingAgeUI.h"
#include "screens/offers/SaleUI.h"
#include "screens/results/GameResultRankUI.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/native/UIImageNumber2DResources.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "world/EntityDisplayManager.h"
#include "world/ExhibitionWorld.h"

namespace {

// For example, addAtlas("tech", 80) registers tech.json and tech.png with format 0, while a
// background takes an .atf file and the engine's default format, which is set at startup.
void addAtlas(const std::string& name, uint32_t layer, bool background = false) {
    const std::string path = ResourceController::RES_PATH + ("ui/ExhibitionUI/" + name);
    uiWindow().addAtlasTextureRes(path + ".json", path + (background ? ".atf" : ".png"),
                                  background ? engineSettings().defaultSamplerFormat : 0, layer);
}

bool preloadCommonViews() {
    DialogUI::preloadResource();
    UIHeadImage2D::preloadResource();
    UILegionIcon::preloadResource();
    AvatarSmallUI::Layout.preload();
    GameResultRankUI::preloadResource();
    SaleUI::Layout.preload();
    uiWindow().clearPublicAtlasTextureResource();
    TopUIBase::Layout.preload();
    addAtlas("ui", 70);
    return true;
}

bool preloadPages() {
    addAtlas("bottom_background", 69);
    addAtlas("mobile_ui", 70);
    if (Configuration::isAndroidDevice()) addAtlas("google", 70);
    return true;
}

bool preloadBackgrounds() {
    addAtlas("store_background", 50, true);
    addAtlas("tech_background", 50, true);
    return true;
}

}  // namespace

ExhibitionLoaderState::ExhibitionLoaderState() : LoaderState(3) {
    // The && in two of the steps makes the work wait: buildLobby() isn't called before the login,
    // nor preparePage() before the player's data is there. preparePage() uses the world that
    // buildLobby() has made, so their order matters.
    _steps = {
        {10, [this] { return tidyUp(); }, false},
        {30, [] { return preloadCommonViews(); }},
        {40, [] { return preloadPages(); }},
        {50, [] { return preloadBackgrounds(); }},
        {60, [this] { return RoleManager::isLogined() && buildLobby(); }},
        {70, [this] { return hasPlayerData() && preparePage(); }},
        {70, [this] { return awaitResult(); }, true, NoTimeout},
        {97, [] { return ops::online(); }},
        {97, [this] { return enterLobby(); }, false, NoTimeout},
    };
}

void ExhibitionLoaderState::init(const StateArguments& args) { _entry = argument<LobbyEntry>(args); }

void ExhibitionLoaderState::enterStateHandler(const StateEvent& event) {
    SceneState::enterStateHandler(event);
    // 0 means no lesson and selects the ordinary loading screen. Arriving from the splash screen
    // gives 0 whatever the tutorial's progress is.
    const uint32_t lesson = _entry.fromSplash                      ? 0
                            : GameStepManager::isFirstBattleOver() ? GameRookieLoadingUI::JOYSTICK_MODE
                            : GameStepManager::isToThirdBattle() || GameStepManager::isThirdBattleFinish()
                                ? GameRookieLoadingUI::SCOPE_MODE
                                : 0;
    views().createLoading(
        lesson ? LoadingBackground::GameRookieLoadingUI : LoadingBackground::GamePlayLoadingUI,
        LoadingBar::LOAD_MODE, lesson);
}

void ExhibitionLoaderState::leaveStateHandler(const StateEvent& event) {
    // After a handover the next state owns the lobby and the world, so only the reference is
    // dropped. Otherwise they are disposed of here, the lobby first, because it was created with
    // the world. Either may not exist yet if the loading stopped early.
    if (!handedOver()) {
        if (auto* lobby = ExhibitionUI::instance()) lobby->dispose();
        if (_entry.world) _entry.world->dispose();
    }
    _entry.world = nullptr;
    SceneState::leaveStateHandler(event);
}

// Returns to the splash screen; otherwise a refused or unanswered request would stop the loading bar forever.
void ExhibitionLoaderState::timeOut() {
    alertOnTop("NETWORK_ERROR_CONNECTION_TIMEOUT", &GameManager::back2Root);
}

bool ExhibitionLoaderState::buildLobby() {
    addAtlas("icon", 80);
    addAtlas("tech", 80);
    World::loadEffectAtlases();
    UIImageNumber2DResources::createInstance();
    _entry.world = make<ExhibitionWorld>(MainScene::instance()->scene);
    ExhibitionUI::createInstance(_entry.world);
    EntityDisplayManager::instance()->preloadUIEntity();
    return true;
}

bool ExhibitionLoaderState::hasPlayerData() const {
    // Only the main page waits for the sign-in data; the result and bottom pages pass at once.
    return _entry.page != ExhibitionUI::ENTER_MAIN_UI || signIn().isAllInfomationFinish();
}

bool ExhibitionLoaderState::preparePage() {
    EntityDisplayManager::instance()->loadUIEntity(*_entry.world);
    lobby().dressTank();
    _entry.page == ExhibitionUI::ENTER_RESULT_UI   ? lobby().loadGameResultFrameUI()
    : _entry.page == ExhibitionUI::ENTER_BOTTOM_UI ? lobby().loadBottomUI()
                                                   : lobby().loadMainUI();
    return true;
}

bool ExhibitionLoaderState::awaitResult() {
    if (_entry.page != ExhibitionUI::ENTER_RESULT_UI) return true;
    if (battleResults().gameResultInfo) {
        lobby().loadGameResultFrameUI();
        return true;
    }
    // The wait comes from the server's settings and is limited to between 0 and 3600 seconds; 10
    // gives a deadline 10000 later on the frame clock. With 0, the same call goes straight on to
    // the bottom page.
    const double waitSeconds = std::clamp(Configuration::serverSetting.wait_gameresultinfo, 0.0, 3600.0);
    // Set on the first call only, since a deadline renewed on each call would never be reached.
    if (!_waitGameResuit) _waitGameResuit = frameClock() + static_cast<int64_t>(waitSeconds * 1000);
    if (frameClock() < *_waitGameResuit) return false;
    // The page is changed in _entry as well, since ExhibitionState reads it there to decide what
    // to open.
    _entry.page = ExhibitionUI::ENTER_BOTTOM_UI;
    lobby().loadBottomUI();
    battleResults().needHandlerGameResult = true;
    return true;
}

bool ExhibitionLoaderState::enterLobby() {
    // While LoadingAgeUI exists this step returns false, so the lobby isn't entered behind it.
    if (!LoadingAgeUI::instance()) handOver(StateType::ExhibitionState, _entry);
    return handedOver();
}
