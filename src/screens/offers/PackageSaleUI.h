#pragma once
#include "screens/offers/OfferPagerUI.h"

struct PackageSaleInfo;

// The window with the game server's discounted packages, one on each page.
class PackageSaleUI : public OfferPagerUI, public SingleView<PackageSaleUI> {
public:
    explicit PackageSaleUI(std::optional<uint32_t> id);  // the offer that is shown first

private:
    void onBuilt() override;
    bool hasOffers() const override;
    bool isOutdated() const override;
    void addPages() override;

    const std::optional<uint32_t> _id;
    std::vector<Ref<PackageSaleInfo>> _offers;  // in the order of the pages
};
