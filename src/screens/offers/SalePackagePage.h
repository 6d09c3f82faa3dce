#pragma once
#include "data/Rows.h"
#include "game/store/Deal.h"
#include "ui/core/UIViewContainer2D.h"

class UIButton2D;
class UIImage2D;
class UIText;
struct DB_PACKAGE_SHOW_INFO_212;

// The page of the sale window for the fuel package or for a tank package.
class SalePackagePage : public UIViewContainer2D {
public:
    static bool hasPage(const DB_PACKAGE_SHOW_INFO_212& package);
    explicit SalePackagePage(Row<DB_PACKAGE_SHOW_INFO_212> package);
    static const ScreenLayout Parts, OilLayout, TankLayout;

    void refresh() override;

private:
    bool isOil() const;  // whether this is the page of the fuel package
    void showOil();
    void showOilPrice();
    void showTank();
    void onBuyPackageButtonClicked();
    UIText& label(const char* name) const;

    const Row<DB_PACKAGE_SHOW_INFO_212> _packageInfo;
    Deal _deal;
    Ref<UIImage2D> _background, _line;
    Ref<UIButton2D> _buy;
    Ref<UIText> _price, _endTime;
};
