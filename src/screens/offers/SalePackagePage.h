#pragma once
#include "data/Rows.h"
#include "ui/core/UIViewContainer2D.h"

class UIImage2D;
class UIText;
struct DB_MERCHANDISE_INFO;
struct DB_PACKAGE_SHOW_INFO_212;

// The sale window's one page for the fuel package or for a tank package.
class SalePackagePage : public UIViewContainer2D {
public:
    static bool hasPage(const DB_PACKAGE_SHOW_INFO_212& package);
    explicit SalePackagePage(Row<DB_PACKAGE_SHOW_INFO_212> package);
    static const ScreenLayout Parts, OilLayout, TankLayout;

    void refresh() override;

private:
    void showOil();
    void showTank();
    void onBuyPackageButtonClicked();
    UIText& label(const char* name) const;

    const Row<DB_PACKAGE_SHOW_INFO_212> _packageInfo;
    Row<DB_MERCHANDISE_INFO> _priced;  // what the price on the button is asked for; may be null
    Ref<UIImage2D> _background, _line;
    Ref<UIText> _price, _endTime;
};
