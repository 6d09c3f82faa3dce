#include "app/ExhibitionLoaderState.h"

#include "content/ResourceController.h"
#include "data/TankData.h"
#include "engine/resource/EngineSettings.h"
#include "engine/scene/MainScene.h"
#include "game/player/GameManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/RoleManager.h"
#include "game/requests/Request.h"
#include "lobby/ExhibitionUI.h"
#include "screens/home/TopUIBase.h"
#include "screens/kit/AvatarSmallUI.h"
#include "screens/kit/DialogUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "screens/kit/LoadingAgeUI.h"
#include "screens/offers/SaleUI.h"
#include "screens/results/GameResultRankUI.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIWindow.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/native/UIImageNumber2DResources.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "world/EntityDisplayManager.h"
#include "world/ExhibitionWorld.h"

namespace {

UIViewManager& views() { return *UIViewManager::instance(); }

void addAtlas(const std::string& name, uint32_t layer, bool background = false) {
    const std::string path = ResourceController::RES_PATH + ("ui/ExhibitionUI/" + name);
    UIWindow::instance()->addAtlasTextureRes(path + ".json", path + (background ? ".atf" : ".png"),
                                             background ? engineSettings().defaultSamplerFormat : 0, layer);
}

void preloadCommonViews() {
    DialogUI::preloadResource();
    UIHeadImage2D::preloadResource();
    UILegionIcon::preloadResource();
    for (const UIViewResource& picture : AvatarSmallUI::Layout.allPictures())
        ResourceController::instance()->loadByteArray(picture.url);
    GameResultRankUI::preloadResource();
    SaleUI::preloadResource();
    UIWindow::instance()->clearPublicAtlasTextureResource();
    TopUIBase::preloadResource();
    addAtlas("ui", 70);
}

}  // namespace

void ExhibitionLoaderState::init(const StateArguments& args) {
    _fromSplash = argument<bool>(args, 0);
    _enterUI = argument<uint32_t>(args, 1);
}

void ExhibitionLoaderState::enterStateHandler(const StateEvent& event) {
    SceneState::enterStateHandler(event);
    const uint32_t lesson = _fromSplash                            ? 0
                            : GameStepManager::isFirstBattleOver() ? GameRookieLoadingUI::JOYSTICK_MODE
                            : GameStepManager::isToThirdBattle() || GameStepManager::isThirdBattleFinish()
                                ? GameRookieLoadingUI::SCOPE_MODE
                                : 0;
    views().createLoading(
        lesson ? LoadingBackground::GameRookieLoadingUI : LoadingBackground::GamePlayLoadingUI,
        LoadingBar::LOAD_MODE, lesson);
}

void ExhibitionLoaderState::leaveStateHandler(const StateEvent& event) {
    if (!_handedOver) {
        if (auto* lobby = ExhibitionUI::instance()) lobby->dispose();
        if (_world) _world->dispose();
    }
    _world = nullptr;
    if (views().haveLoadingView()) views().destoryLoading();
    SceneState::leaveStateHandler(event);
}

void ExhibitionLoaderState::update(double dt) {
    if (_waitFrame > 0) return void(--_waitFrame);
    if (!views().haveDialog()) _state = next(dt);
}

void ExhibitionLoaderState::playLoadingBar(uint32_t percent) {
    if (_loadingPercent < percent) views().playLoadingBar(percent - std::exchange(_loadingPercent, percent));
}

ExhibitionLoaderState::Step ExhibitionLoaderState::next(double dt) {
    static constexpr uint32_t Percent[] = {10, 30, 40, 50, 60, 70, 70, 97, 97};  // by Step
    playLoadingBar(Percent[_state]);
    const bool needsFiles = _state != STATE_INIT && _state != STATE_EXHIBITION_STARTED;
    if (needsFiles && !ResourceLibrary::instance()->isCompleted()) return _state;

    switch (_state) {
        case STATE_INIT:
            QXUtility::gc();
            _waitFrame = Configuration::LOADER_WAIT_FRAMES;
            return STATE_PRELOAD;
        case STATE_PRELOAD:
            preloadCommonViews();
            return STATE_LOADING_1;
        case STATE_LOADING_1:
            addAtlas("bottom_background", 69);
            addAtlas("mobile_ui", 70);
            if (Configuration::isAndroidDevice()) addAtlas("google", 70);
            return STATE_LOADING_2;
        case STATE_LOADING_2:
            addAtlas("store_background", 50, true);
            addAtlas("tech_background", 50, true);
            return STATE_LOADING_3;
        case STATE_LOADING_3:
            return RoleManager::isLogined() ? buildLobby() : waitForHall(dt);
        case STATE_LOADING_4:
            return _enterUI != ExhibitionUI::ENTER_MAIN_UI || hub().isAllInfomationFinish() ? preparePage()
                                                                                            : waitForHall(dt);
        case STATE_WAIT_GAMERESULTINFO:
            return waitForResult();
        case STATE_WAITING_RESOURCE:
            return ops::online() ? STATE_EXHIBITION_STARTED : waitForHall(dt);
        case STATE_EXHIBITION_STARTED:
            if (LoadingAgeUI::instance()) break;
            _handedOver = true;
            StateController::instance()->replaceState(StateType::ExhibitionState, {_world, _enterUI});
    }
    return _state;
}

// A request that is refused or never answered would hold the bar for ever.
ExhibitionLoaderState::Step ExhibitionLoaderState::waitForHall(double dt) {
    if ((_waitedForHall += dt * 1000) >= SIGN_IN_PATIENCE) {
        const char* key = "NETWORK_ERROR_CONNECTION_TIMEOUT";
        views().createTopDialog(key, DialogUI::ALERT_MODE, "", key,
                                {.style = DialogUI::STYLE_NONE, .callback1 = &GameManager::back2Root});
    }
    return _state;
}

ExhibitionLoaderState::Step ExhibitionLoaderState::buildLobby() {
    addAtlas("rank", 90);
    addAtlas("icon", 80);
    addAtlas("tech", 80);
    World::loadEffectAtlases();
    UIImageNumber2DResources::createInstance();
    _world = make<ExhibitionWorld>(MainScene::instance()->scene);
    ExhibitionUI::createInstance(_world);
    EntityDisplayManager::instance()->preloadUIEntity();
    return STATE_LOADING_4;
}

ExhibitionLoaderState::Step ExhibitionLoaderState::preparePage() {
    EntityDisplayManager::instance()->loadUIEntity(*_world);
    const Ref<TankData> tank = GameManager::defaultTank();
    _world->setTankModel(tank ? tank->model_id : 0);
    _world->setPattern(tank ? tank->defaultPatternID() : 0);
    _world->setDecal(tank ? tank->defaultDecalID() : 0);
    _world->setComposedPattern(tank ? tank->defaultComposedPatternID() : 0);

    ExhibitionUI& lobby = *ExhibitionUI::instance();
    if (_enterUI == ExhibitionUI::ENTER_RESULT_UI) {
        lobby.loadGameResultFrameUI();
        return STATE_WAIT_GAMERESULTINFO;
    }
    _enterUI == ExhibitionUI::ENTER_BOTTOM_UI ? lobby.loadBottomUI() : lobby.loadMainUI();
    return STATE_WAITING_RESOURCE;
}

ExhibitionLoaderState::Step ExhibitionLoaderState::waitForResult() {
    if (hub().gameResultInfo) {
        ExhibitionUI::instance()->loadGameResultFrameUI(hub().gameResultInfo);
        return STATE_WAITING_RESOURCE;
    }
    const double patience = std::clamp(Configuration::serverSetting.wait_gameresultinfo, 0.0, 3600.0);
    if (!_waitGameResuit) _waitGameResuit = frameClock() + static_cast<int64_t>(patience * 1000);
    if (frameClock() < *_waitGameResuit) return _state;
    _enterUI = ExhibitionUI::ENTER_BOTTOM_UI;
    ExhibitionUI::instance()->loadBottomUI();
    hub().needHandlerGameResult = true;
    return STATE_WAITING_RESOURCE;
}
