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

    // Opens on the page of the offer with these ids. In Package_Mode, `selectModelId` is the package's
    // `type_id`, and the other two are ignored.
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
    std::vector<Ref<SaleInfo>> _sales;  // the sales and events for which the pages were built
    std::vector<Ref<ActiveInfo>> _activities;
};
