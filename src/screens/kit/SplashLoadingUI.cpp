/*
 * Loads the atlas description first and builds the layout only when that has arrived; "foot" is
 * hidden if no bar is wanted.
 */
#include "screens/kit/SplashLoadingUI.h"

#include "ui/core/ScreenLayout.h"

const ScreenLayout SplashLoadingUI::Layout{LayoutName{"splashloading"}, {}};

SplashLoadingUI::SplashLoadingUI(bool hasBar) : _hasBar(hasBar) {
    loadResources({{LoadingUI_JSON, LoadingUI_JSON}});
}

void SplashLoadingUI::onloadResourcesCompleted() {
    addAtlas(LoadingUI_JSON);
    Layout.build(*this);
    find("foot")->setVisible(_hasBar);
    LoadingBackgroundUI::onloadResourcesCompleted();
}
