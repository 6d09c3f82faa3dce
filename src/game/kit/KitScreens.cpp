/*
 * Makes the game's dialogs, loading backgrounds, loading bars and spinners for code that knows
 * only the Screens interface. Callers receive base types such as UIView and needn't include the
 * concrete classes. The constructor makes the object the current one, so a KitScreens has to exist
 * before a view asks for a screen.
 */
#include "game/kit/KitScreens.h"

#include "game/kit/DialogUI.h"
#include "game/kit/GamePlayLoadingUI.h"
#include "game/kit/GameRookieLoadingUI.h"
#include "game/kit/Loading.h"
#include "game/kit/SplashLoadingUI.h"
#include "runtime/Error.h"
#include "ui/widgets/Lights.h"

Ref<UIView> KitScreens::dialog(const DialogContent& content) { return make<DialogUI>(content); }

Ref<UIView> KitScreens::avatar(const AvatarContent&) {
    unbuilt("AvatarUI");
    return nullptr;
}

Ref<UIView> KitScreens::loadingBackground(LoadingBackground background, uint32_t tutorialMode) {
    switch (background) {
        case LoadingBackground::GamePlayLoadingUI:
            return make<GamePlayLoadingUI>();
        case LoadingBackground::GameRookieLoadingUI:
            return make<GameRookieLoadingUI>(tutorialMode);
        // Any other value gets the splash screen; `tutorialMode` matters to the rookie background
        // alone.
        default:
            return make<SplashLoadingUI>();
    }
}

Ref<LoadingBar> KitScreens::loadingBar(uint32_t uiMode, uint32_t loadMode) {
    return make<Loading>(uiMode, loadMode);
}

Ref<Node> KitScreens::spinner() { return make<Waiting>(); }

void KitScreens::highLight(const std::string&, uint32_t, uint32_t, Callback<>) { unbuilt("HighLight"); }
void KitScreens::touchRipple(glm::dvec2) { unbuilt("ShowTouchAnimation"); }
