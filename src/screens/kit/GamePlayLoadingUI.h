#pragma once
#include "screens/kit/LoadingBackgroundUI.h"

class ScreenLayout;
class UIImage2D;
class UIText;

// The background of the loading bar for the lobby and battles, with a tip or, for beginners, an instruction.
class GamePlayLoadingUI : public LoadingBackgroundUI {
public:
    static constexpr uint32_t LoadingUI_Tips_Rank = 3;  // the last rank of beginners

    GamePlayLoadingUI();
    static Urls resourcesURL();
    static void preloadResource();
    static void unloadResource() { unload(resourcesURL()); }

    void setRandLoadingHint();
    void setLoadingHint(const std::string& hint, const std::string& image);

    void onloadResourcesCompleted() override;
    void dispose() override;

    static const ScreenLayout Layout;

private:
    void showTip();

    Ref<UIText> _tip, _hint, _left, _right;
    Ref<UIImage2D> _hintPicture;
    Ref<UIView> _keys, _vs;
};
