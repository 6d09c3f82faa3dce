#pragma once
#include <span>

#include "ui/core/UIViewContainer2D.h"

class SaleBigList;
class SaleCard;
class SaleUI;
struct ActiveInfo;
struct SaleInfo;

// A page of the sale window: cards side by side, or a SaleBigList with an indicator while it loads.
class SaleListUI : public UIViewContainer2D {
public:
    static constexpr size_t CardsAPage = 3;

    SaleListUI(SaleUI& window, std::span<const Ref<SaleInfo>> cards);
    // Either `sale` or `active` is null.
    SaleListUI(SaleUI& window, Ref<SaleInfo> sale, Ref<ActiveInfo> active);
    static const ScreenLayout Layout;

    void update(double dt) override;
    void dispose() override;

private:
    void onShowButtonClick(SaleCard& card);
    void showRemotePage();

    Weak<SaleUI> _saleUIView;
    Ref<SaleBigList> _saleBigList;
    Ref<UIView> _download;
};
