/*
 * Starts the program in stages that wait for answers from the device. The constructor registers
 * postUserAgreement() and asks for the agreement; the callback opens the window, and on Android
 * waitForNotch() then runs every frame until the notch count is known. init() builds the window,
 * input, states, features and pages, and enters the first state. The stage is created by
 * _openWindow(), so code that uses rt().stage must come after that call.
 */
#include "app/BrakmoorMain.h"

#include "analytics/Log.h"
#include "analytics/LogReceiver.h"
#include "app/ExceptionManager.h"
#include "app/Lists.h"
#include "engine/resource/EngineSettings.h"
#include "engine/scene/Group.h"
#include "engine/scene/MainScene.h"
#include "game/player/FeatureRegistry.h"
#include "lobby/Pages.h"
#include "net/DataType.h"
#include "net/ServerLog.h"
#include "platform/GameCenterIOS.h"
#include "platform/IAP.h"
#include "platform/Tools.h"
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "shell/QXUtility.h"
#include "shell/StateController.h"
#include "ui/core/UIViewManager.h"
#include "ui/core/UIWindow.h"
#include "ui/input/InputController.h"

namespace {

void catchErrors() {
    rt().loop.onError(
        [](std::exception_ptr error) { ExceptionManager::instance()->uncaughtErrorHandler(error); });
    QXUtility::onAssert([](const std::string& report) {
        logLines(report);
        // Assertions are reported with `counted` false, so they don't use up the errors after
        // which ExceptionManager ends the program.
        ExceptionManager::instance()->sendExceptionStat(ServerLog::TYPE_EXCEPTION, "Assert", report, false);
    });
}

void settleEngine() {
    EngineSettings& engine = EngineSettings::create();
    engine.SEC2FRAME = Configuration::CLIENT_FRAME_RATE();
    engine.textureMaxSize = static_cast<int>(Configuration::textureMaxSize());
    // Other devices keep the engine's default sampler formats.
    if (!Configuration::isMobileDevice()) return;
    engine.defaultSamplerFormat = 1;       // compressed
    engine.defaultAlphaSamplerFormat = 2;  // compressed, with alpha
}

void staysInLandscape(OrientationEvent& event) { event.cancelled = !event.landscape; }

}  // namespace

BrakmoorMain::BrakmoorMain(Task openWindow) : _openWindow(std::move(openWindow)) {
    returnLargeBlocksAtOnce();
    DataType::expectAllNumbered();
    Tools::createInstance();
    // The callback must be set before the agreement is requested, or the answer could find no
    // receiver.
    Tools::instance()->setBrakmoorMain({this, &BrakmoorMain::postUserAgreement});
    Tools::instance()->getUserAgreement();
}

void BrakmoorMain::postUserAgreement() {
    GameCenterIOS::preCallNative();
    IAP::init();
    Log::createInstance();
    LogReceiver::initLoadingStartTime();
    _openWindow();
    rt().stage->onOrientation.add({&staysInLandscape});
    rt().loop.frameRate(Configuration::CLIENT_FRAME_RATE());
    if (!Configuration::isAndroidDevice()) return init();
    Tools::instance()->getNotchCount();
    rt().stage->onFrame.add(this, &BrakmoorMain::waitForNotch);
}

// Calls init() once the device has reported its notch, since the window's layout depends on it.
void BrakmoorMain::waitForNotch() {
    if (!Tools::instance()->getNotchCountFinish()) return;
    // Removed before init(), so that later frames can't run init() again.
    rt().stage->onFrame.remove(this, &BrakmoorMain::waitForNotch);
    init();
}

void BrakmoorMain::init() {
    settleEngine();
    addImplementations();
    UIViewManager::createInstance();
    // The stage must be set before viewport() is read for the window's resolution below.
    GraphicsController::instance()->setStage(*rt().stage);
    UIWindow& window = uiWindow();
    MainScene::instance()->scene->addChild(window.group3D());
    rt().stage->root->add(window.group2D());
    InputController::instance()->setStage(rt().stage);

    auto& states = StateController::create();
    addStates(states);
    addFrameSteps(states);
    addFeatures(FeatureRegistry::create());
    addPages(Pages::create());
    states.setStage(rt().stage);

    // The field of view is derived from the window's width and height, so the resolution must be
    // set first.
    window.setResolution(*GraphicsController::instance()->viewport());
    Configuration::setFOVByWidthHeightRatio(window.width() / window.height());
    states.enter(Configuration::isAndroidDevice() ? StateType::PennarilSplashState : StateType::SplashState);
    catchErrors();  // called only now, since an error leads back to the splash state
    Log::dispatchStartUpEvent();
}
