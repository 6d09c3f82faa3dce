#pragma once
#include "screens/kit/LoadingBackgroundUI.h"

class ScreenLayout;

// The background of the loading bar during the download at the start. Without the bar, it is also the
// background of a notice.
class SplashLoadingUI : public LoadingBackgroundUI {
public:
    static constexpr const char *LoadingUI_JSON = "assets/ui/ExhibitionUI/loading_background.json",
                                *LoadingUI_ATF = "assets/ui/ExhibitionUI/loading_background.atf";

    explicit SplashLoadingUI(bool hasBar = true);
    static Urls resourcesURL() { return {LoadingUI_JSON, LoadingUI_ATF}; }
    static void preloadResource() { preload(resourcesURL()); }
    static void unloadResource() { unload(resourcesURL()); }
    void onloadResourcesCompleted() override;

    static const ScreenLayout Layout;

private:
    const bool _hasBar;
};
