#pragma once
#include "screens/kit/MainSpecialUI.h"

class UIButton2D;
class UIImage2D;

// The switches at the side of the garage hub that show or hide each kind of look. The panel can be folded up.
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
