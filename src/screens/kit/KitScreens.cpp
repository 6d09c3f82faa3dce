/*
 * Builds the concrete views behind the Screens interface, so that code in `ui/` can ask for a
 * dialog, a loading screen or an effect without knowing these classes. Most methods choose a class
 * and return the new object as its base type. The two effects are created without handing anything
 * back, and unlockExcept() only forwards to TutorialLock.
 */
#include "screens/kit/KitScreens.h"

#include "screens/kit/AvatarUI.h"
#include "screens/kit/DialogUI.h"
#include "screens/kit/EnergyDialogUI.h"
#include "screens/kit/GamePlayLoadingUI.h"
#include "screens/kit/GameRookieLoadingUI.h"
#include "screens/kit/HandUI.h"
#include "screens/kit/HighLight.h"
#include "screens/kit/Loading.h"
#include "screens/kit/RateStarDialogUI.h"
#include "screens/kit/SplashLoadingUI.h"
#include "screens/kit/TutorialLock.h"
#include "ui/widgets/native/Lights.h"

// A mode other than the two tested here gets the plain DialogUI.
Ref<UIView> KitScreens::dialog(const DialogContent& content) {
    if (content.mode == DialogModes::ENERGY_MODE) return make<EnergyDialogUI>(content);
    if (content.mode == DialogModes::RATESTAR_MODE) return make<RateStarDialogUI>(content);
    return make<DialogUI>(content);
}

Ref<UIView> KitScreens::avatar(const AvatarContent& content) { return AvatarUI::create(content); }

// `tutorialMode` reaches only the rookie background. A value without a case of its own falls back
// to the splash background.
Ref<UIView> KitScreens::loadingBackground(LoadingBackground background, uint32_t tutorialMode) {
    switch (background) {
        case LoadingBackground::GamePlayLoadingUI:
            return make<GamePlayLoadingUI>();
        case LoadingBackground::GameRookieLoadingUI:
            return make<GameRookieLoadingUI>(tutorialMode);
        default:
            return make<SplashLoadingUI>();
    }
}

Ref<LoadingBar> KitScreens::loadingBar(uint32_t uiMode, uint32_t loadMode) {
    return make<Loading>(uiMode, loadMode);
}

Ref<Node> KitScreens::spinner(bool onWhite) { return make<Waiting>(onWhite); }

// The caller gets no reference to the effect. Its only link is `removed`, which is moved into the
// new object.
void KitScreens::highLight(const std::string& bonusType, uint32_t number, uint32_t model_id,
                           Callback<> removed) {
    make<HighLight>(bonusType, number, model_id, std::move(removed));
}
void KitScreens::touchRipple(glm::dvec2 units) { make<ShowTouchAnimation>(units); }

void KitScreens::unlockExcept() {
    TutorialLock::unlockExcept();
    TutorialLock::removeHand();
}
