#pragma once
#include "screens/offers/OfferPagerUI.h"

// The hall's packages at a discount, one a page.
class PackageSaleUI : public OfferPagerUI, public SingleView<PackageSaleUI> {
public:
    explicit PackageSaleUI(std::optional<uint32_t> id);  // of the offer that is shown first

private:
    void onBuilt() override;
    void enterAgain();

    const std::optional<uint32_t> _id;
};
