#pragma once
#include "screens/kit/MainSpecialUI.h"

class Carousel;
class SaleItem;
struct ActiveInfo;

// The three widgets at the left of the main page. Each is made only while it `hasContent`, and anew when its
// offers change.

// The running sales, one at a time.
class MainSaleButtonUI : public MainSpecialUI {
public:
    explicit MainSaleButtonUI(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onSaleButtonClicked(SaleItem& item);
    Ref<Carousel> _scrollbar;
};

// The running activities, and GO for the one in view.
class BillboardUI : public MainSpecialUI {
public:
    explicit BillboardUI(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onGoButtonClicked();
    Ref<Carousel> _scrollbar;
    std::vector<Ref<ActiveInfo>> _activities;  // as its pages
};

// The tank packages on show.
class MainSpecialButtonUI : public MainSpecialUI {
public:
    explicit MainSpecialButtonUI(UIView* page);
    static bool hasContent();
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void onSpecialButtonClicked();
    Ref<Carousel> _scrollbar;
};
