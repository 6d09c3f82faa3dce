/*
 * Supplies the game's implementation of Screens, which registers itself as the current one when it
 * is constructed. Requests for views and effects are answered in the source file, while loading
 * events and sounds are passed straight on to FlurryImp and SoundController, so that `ui/` depends
 * on neither.
 */
#pragma once
#include "analytics/FlurryImp.h"
#include "sound/SoundController.h"
#include "ui/core/Screens.h"

// Creates the common screens of the game for views in `ui/`.
struct KitScreens : Screens {
    KitScreens() { setCurrent(this); }

    Ref<UIView> dialog(const DialogContent& content) override;
    Ref<UIView> avatar(const AvatarContent& content) override;
    Ref<UIView> loadingBackground(LoadingBackground background, uint32_t tutorialMode) override;
    Ref<LoadingBar> loadingBar(uint32_t uiMode, uint32_t loadMode) override;
    Ref<Node> spinner(bool onWhite) override;
    void unlockExcept() override;
    void highLight(const std::string& bonusType, uint32_t number, uint32_t model_id,
                   Callback<> removed) override;
    void touchRipple(glm::dvec2 units) override;
    void loadingBegins() override { FlurryImp::onLoadingStart(); }
    void loadingEnds() override { FlurryImp::onLoadingComplete(); }
    void playSound(const std::string& name) override { SoundController::play(name); }
};
