#pragma once
#include "screens/kit/PopUI.h"

class ScreenLayout;
class UIScrollBar2D;
class UIText;

// The notice with the game's age rating. Only its buttons close it, not the back key or a touch outside. The
// lobby opens after that.
class LoadingAgeUI : public PopUI {
public:
    LoadingAgeUI();
    static LoadingAgeUI* instance() { return _instance.get(); }  // null while it is closed

    void onButtonClicked();
    void closeUI() override;
    void onloadResourcesCompleted() override;

    static const ScreenLayout Layout;

private:
    static inline Weak<LoadingAgeUI> _instance;
    bool canClose = false;
    Ref<UIText> _tip;
    Ref<UIScrollBar2D> _list;
};
