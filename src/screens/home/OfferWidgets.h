#pragma once
#include "data/Rows.h"
#include "screens/kit/MainSpecialUI.h"

class Carousel;
class SaleItem;
struct ActiveInfo;
struct DB_PACKAGE_SHOW_INFO_212;
struct SaleInfo;

// The three widgets at the left of the main page. Each is made only while it `hasContent`, and anew when its
// offers change.

// The running sales, one at a time.
class MainSaleButtonUI : public MainSpecialUI {
public:
    explicit MainSaleButtonUI(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;
    bool isOutdated() const override;

private:
    void onBuilt() override;
    void onSaleButtonClicked(SaleItem& item);
    Ref<Carousel> _scrollbar;
    std::vector<Ref<SaleInfo>> _sales;  // as its pages
};

// The running activities, and GO for the one in view.
class BillboardUI : public MainSpecialUI {
public:
    explicit BillboardUI(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;
    bool isOutdated() const override;

private:
    void onBuilt() override;
    void onGoButtonClicked();
    Ref<Carousel> _scrollbar;
    std::vector<Ref<ActiveInfo>> _activities;  // as its pages
};

// The tank packages on show, and the way to the packages at a discount.
class MainSpecialButtonUI : public MainSpecialUI {
public:
    explicit MainSpecialButtonUI(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;
    bool isOutdated() const override;

private:
    void onBuilt() override;
    void onSpecialButtonClicked();
    Ref<Carousel> _scrollbar;
    std::vector<Row<DB_PACKAGE_SHOW_INFO_212>> _packages;  // as its pages, but for the last one:
    bool _hasDiscounts = false;
};
