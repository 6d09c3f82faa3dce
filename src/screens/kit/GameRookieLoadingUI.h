#pragma once
#include "screens/kit/LoadingBackgroundUI.h"

class ScreenLayout;
class UIImage;
class UIText;

// The background of the loading bar before and after the tutorial's second and third battles. It explains
// what is new in the battle.
class GameRookieLoadingUI : public LoadingBackgroundUI {
public:
    static constexpr uint32_t SCOPE_MODE = 1, JOYSTICK_MODE = 2;

    explicit GameRookieLoadingUI(uint32_t mode);
    static Urls resourcesURL();
    static void preloadResource() { preload(resourcesURL()); }
    static void unloadResource() { unload(resourcesURL()); }
    void onloadResourcesCompleted() override;

    static const ScreenLayout Layout;

private:
    const uint32_t _mode;
    Ref<UIImage> _scope, _joystick;
    Ref<UIView> _touch, _keys;
    Ref<UIText> _tip;
};
