#include "screens/kit/SplashLoadingUI.h"

#include "ui/core/ScreenLayout.h"

const ScreenLayout SplashLoadingUI::Layout{XMLResources::SPLASHLOADING, {}};

SplashLoadingUI::SplashLoadingUI() { loadResources({{LoadingUI_JSON, LoadingUI_JSON}}); }

void SplashLoadingUI::onloadResourcesCompleted() {
    addAtlas(LoadingUI_JSON);
    Layout.build(*this);
    LoadingBackgroundUI::onloadResourcesCompleted();
}
