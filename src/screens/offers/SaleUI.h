#pragma once
#include "lobby/DialogOpeners.h"
#include "screens/offers/OfferPagerUI.h"

struct ActiveInfo;
struct SaleInfo;

// The window with the current sales, the events, or a single package.
class SaleUI : public OfferPagerUI, public SingleView<SaleUI> {
public:
    using Id = std::optional<uint32_t>;
    using enum SaleMode;

    // The window opens on the page with this offer. For a package only `selectModelId` matters, which is its
    // `type_id`.
    SaleUI(SaleMode mode, Id selectType, Id selectSubType, Id selectModelId);
    static bool isActiveBySales(const SaleInfo& sale);  // whether it is shown among the events, too

    SaleMode mode() const { return _mode; }
    void closeUI() override;

private:
    void onBuilt() override;
    void addSmallList();
    void addBigList();
    void addEvents();
    void addPackage();
    template <class Offer>
    bool isSelected(const Offer& offer) const;
    bool hasOffers() const override;
    bool isOutdated() const override;
    void addPages() override;

    const SaleMode _mode;
    const Id _selectType, _selectSubType, _selectModelId;
    std::vector<Ref<SaleInfo>> _sales;  // the offers for which the pages were built, like the next
    std::vector<Ref<ActiveInfo>> _activities;
};
