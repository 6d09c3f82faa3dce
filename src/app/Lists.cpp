/*
 * Puts the program together by filling its registries with states, frame steps, features and
 * pages, and by creating the interface implementations. The frame's steps go from the game loop
 * through the session, the current state and the network flush to the display, the interface and
 * the 3D scene, so drawing shows what the same frame has changed.
 */
#include "app/Lists.h"

#include "analytics/Log.h"
#include "app/ExhibitionLoaderState.h"
#include "app/ExhibitionState.h"
#include "app/GameplayLoaderState.h"
#include "app/GameplayState.h"
#include "app/MessageLisenter.h"
#include "app/PennarilSplashState.h"
#include "app/SplashState.h"
#include "battle/display/SceneDisplay.h"
#include "battle/hud/Huds.h"
#include "battle/lessons/Lessons.h"
#include "engine/scene/MainScene.h"
#include "game/chat/GlobalChannel.h"
#include "game/legion/Corps.h"
#include "game/player/FeatureRegistry.h"
#include "game/player/GameManager.h"
#include "game/player/RunningBattle.h"
#include "net/ServerLog.h"
#include "net/SessionManager.h"
#include "platform/Platform.h"
#include "runtime/gpu/Gpu.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/KitScreens.h"
#include "screens/kit/RoomPages.h"
#include "shell/GameLoop.h"
#include "shell/StateController.h"
#include "ui/core/UIWindow.h"
#include "ui/input/InputController.h"

// The enumerators brought in here have the same names as the classes, so `::` is needed to reach
// the classes. A state with a loader is registered together with the loader's type.
void addStates(StateController& states) {
    using enum StateType;
    states.add<::PennarilSplashState>(PennarilSplashState);
    states.add<::SplashState>(SplashState);
    states.add<::ExhibitionLoaderState>(ExhibitionLoaderState);
    states.add<::ExhibitionState>(ExhibitionState, ExhibitionLoaderState);
    states.add<::GameplayLoaderState>(GameplayLoaderState);
    states.add<::GameplayState>(GameplayState, GameplayLoaderState);
}

// The steps capture `states` by reference and are stored in it, so it must stay at the same
// address afterwards.
void addFrameSteps(StateController& states) {
    states.updateInput = [](double dt) { InputController::instance()->update(dt); };
    // Wraps only the three drawing steps; logic and the network flush go on during a payment.
    const auto drawn = [](StateController::Step step) {  // skipped while a store's payment screen is open
        return [step](double dt) {
            if (!Platform::gamePaying()) step(dt);
        };
    };
    states.frame = {
        [loop = GameLoop(ServerLog::execNext, ServerLog::execEngineLog)](double) mutable { loop.mainLoop(); },
        [](double dt) {
            if (auto* session = GameManager::instance()) session->update(dt);
        },
        [&](double dt) { states.updateState(dt); },
        [](double) {
            if (auto* sessions = SessionManager::instance()) sessions->flush();
        },
        drawn([&](double dt) { states.displayState(dt); }),
        drawn([](double dt) { uiWindow().update(dt); }),
        // A page darkened by a dialog is redrawn four times a second; a battle keeps its full rate.
        drawn([&, since = 0.0](double dt) mutable {
            constexpr double InTheDark = 0.25;
            // Frames of 0.1 s under a dialog give 0.1 and 0.2, both skipped, then 0.3, which
            // renders and starts again from 0. The first dark frame after a normal one therefore
            // waits too.
            since += dt;
            const bool dark = rt().stage3D->dark && states.currentType() != StateType::GameplayState;
            if (dark && since < InTheDark) return;
            since = 0;
            MainScene::instance()->render();
        }),
    };
}

namespace {

// Passes session events on to the lobby's classes. It makes itself current in its constructor, so
// creating it is enough, and `terminate` drops the MessageLisenter that `initiate` created.
struct LobbyListeners : SessionHooks {
    LobbyListeners() { setCurrent(this); }
    void initiate(Connection& gamehall) override {
        Corps::initiate(gamehall);
        GlobalChannel::initiate(gamehall);
        MessageLisenter::create(gamehall);
    }
    void terminate() override { MessageLisenter::drop(); }
    void onPlayerLogoff(const std::string&) override { GameManager::onPlayerLogoff(); }
    void pushNetErrorLog() override { Log::pushNetErrorLog(); }
    void pushBattleNetErrorLog() override { Log::pushBattleNetErrorLog(); }
    bool isBattleOver() const override { return RunningBattle::current().isOver(); }
};

}  // namespace

void addImplementations() {
    // One singleton owns all five, which are constructed in the order of declaration and destroyed
    // in reverse.
    struct Implementations : Single<Implementations> {
        KitScreens screens;
        SceneDisplay battles;
        LobbyListeners sessions;
        Huds huds;
        Lessons lessons;
    };
    Implementations::create();
}

// `addManagers` comes first, so the features register after the general managers.
void addFeatures(FeatureRegistry& registry) {
    addManagers(registry);
    addPlayerFeature(registry);
    addGarageFeature(registry);
    addMatchingFeature(registry);
    addStoreFeature(registry);
    addOffersFeature(registry);
    addGoalsFeature(registry);
    addChatFeature(registry);
    addLegionFeature(registry);
    addLandWarFeature(registry);
    addRankingsFeature(registry);
}

// A new group of pages has to be added to this list to be registered.
void addPages(Pages& pages) {
    addKitPages(pages);
    addHomePages(pages);
    addSettingsPages(pages);
    addMatchingPages(pages);
    addResultsPages(pages);
    addGaragePages(pages);
    addExteriorPages(pages);
    addStorePages(pages);
    addOffersPages(pages);
    addGoalsPages(pages);
    addChatPages(pages);
    addPeoplePages(pages);
    addLegionPages(pages);
    addLandWarPages(pages);
    addRankingsPages(pages);
}
