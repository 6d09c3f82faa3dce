#pragma once
#include "screens/exterior/LookPage.h"

// The tab of the skins, which are permanent and cost diamonds or their own pieces.
class TankSkinUI : public LookPage {
public:
    TankSkinUI();
    static const ScreenLayout Layout;

    void beforePlace() override;
    void afterPlace() override {}  // no tip: the base class's tip is about the other three tabs

private:
    void onBuilt() override;
    void showLooks() override;
    void onBuyButton_Clicked();
    void onSearchButtonClicked();

    Ref<UIView> _skinPiece;
};
