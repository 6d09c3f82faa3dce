#pragma once
#include "data/Rows.h"
#include "screens/kit/MainSpecialUI.h"

class Carousel;
class SaleItem;
struct ActiveInfo;
struct DB_PACKAGE_SHOW_INFO_212;
struct SaleInfo;

// The three widgets at the left of the main page. Each exists only while its `hasContent()` returns true, and
// is replaced when its offers change.

// Shows the running sales, one at a time.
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
    std::vector<Ref<SaleInfo>> _sales;  // one for each page
};

// Shows the current activities, one at a time, with a GO button for each.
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
    std::vector<Ref<ActiveInfo>> _activities;  // one for each page
};

// Shows the advertised tank packages, and a link to the discounted packages.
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
    // One for each page, except for the last page if `_hasDiscounts`.
    std::vector<Row<DB_PACKAGE_SHOW_INFO_212>> _packages;
    bool _hasDiscounts = false;
};
