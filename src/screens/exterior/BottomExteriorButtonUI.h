#pragma once
#include "screens/kit/MainSpecialUI.h"

class UIButton2D;
class UIImage2D;

// At the side of the garage hub: a switch for each kind of look, whether it shows on the tank. It folds up.
class BottomExteriorButtonUI : public MainSpecialUI {
public:
    explicit BottomExteriorButtonUI(UIView* hubPage);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void refresh() override;
    void onExterior();
    void onShowButtonClicked(UIButton2D& button);

    bool _open = true;
    std::vector<Ref<UIButton2D>> _switches;
    Ref<UIView> _title, _list;
    Ref<UIImage2D> _arrow, _background;
};
