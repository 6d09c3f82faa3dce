#pragma once
#include "screens/kit/MainSpecialUI.h"

class UIButton2D;
class UIImage2D;

// The panel at the side of the garage hub, with switches that show or hide the tank's pattern, decal,
// composed pattern and skin. It can be collapsed.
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
