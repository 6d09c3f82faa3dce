#pragma once
#include "screens/exterior/LookPage.h"

// The tab of the skins, which are bought for good, with diamonds or with their own pieces.
class TankSkinUI : public LookPage {
public:
    TankSkinUI();
    static const ScreenLayout Layout;

    void beforePlace() override;

private:
    void onBuilt() override;
    void showLooks() override;
    void onBuyButton_Clicked();
    void onSearchButtonClicked();

    Ref<UIView> _skinPiece;
};
