#pragma once
#include "ui/core/Screens.h"

// The common screens of the game, for the views that ask for them.
struct KitScreens : Screens {
    KitScreens() { setCurrent(this); }

    Ref<UIView> dialog(const DialogContent& content) override;
    Ref<UIView> loadingBackground(LoadingBackground background, uint32_t tutorialMode) override;
    Ref<LoadingBar> loadingBar(uint32_t uiMode, uint32_t loadMode) override;
    Ref<Node> spinner() override;
};
