#pragma once
#include "screens/exterior/LookPage.h"

// The tab of the skins, which are bought for good, with diamonds or with their own pieces.
class TankSkinUI : public LookPage {
public:
    TankSkinUI();
    static const ScreenLayout Layout;

    void beforePlace() override;
    void afterPlace() override {}  // the instructor speaks of the other three

private:
    void onBuilt() override;
    void showLooks() override;
    void onBuyButton_Clicked();
    void onSearchButtonClicked();

    Ref<UIView> _skinPiece;
};
