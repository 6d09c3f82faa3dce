#include "app/ExhibitionLoaderState.h"

#include "platform/Native.h"
#include "screens/kit/DialogUI.h"

void ExhibitionLoaderState::enterStateHandler(const StateEvent& event) {
    SceneState::enterStateHandler(event);
    _background = Screens::current().loadingBackground(LoadingBackground::GamePlayLoadingUI, 0);
    _background->display();
    UIViewManager::instance()->createDialog(
        "LOBBY", DialogUI::NO_CLOSE_MODE, "SO FAR, SO GOOD",
        "The game hall has let you in. The lobby is still being built: come back soon!",
        {.callback1 = {&Native::ExitGame}, .yesText = "SEE YOU"});
}

void ExhibitionLoaderState::leaveStateHandler(const StateEvent& event) {
    std::exchange(_background, nullptr)->dispose();
    SceneState::leaveStateHandler(event);
}
