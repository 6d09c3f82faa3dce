#pragma once
#include "lobby/Doors.h"
#include "screens/offers/OfferPagerUI.h"

struct ActiveInfo;
struct SaleInfo;

// The week's sales, the events, or one package.
class SaleUI : public OfferPagerUI, public SingleView<SaleUI> {
public:
    using Id = std::optional<uint32_t>;
    using enum SaleMode;

    // It opens on the page with that offer. Of a package only the model counts: its `type_id`.
    SaleUI(SaleMode mode, Id selectType, Id selectSubType, Id selectModelId);
    static bool isActiveBySales(const SaleInfo& sale);  // it stands among the events, too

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
    std::vector<Ref<SaleInfo>> _sales;  // of the pages, like the next
    std::vector<Ref<ActiveInfo>> _activities;
};
