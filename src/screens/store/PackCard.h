#pragma once
#include "data/Rows.h"
#include "game/store/Deal.h"
#include "screens/kit/PackKind.h"
#include "ui/core/UIViewContainer2D.h"

class UIButton2D;
class UIImage2D;
class UIText;
struct DB_MERCHANDISE_INFO;
struct DB_PRODUCT_INFO;
struct SaleInfo;

// Something that real money buys: its picture, what it gives, the badge of a sale, and its price. A press
// calls `onStoreButtonClicked` of the screen round it.
class PackCard : public UIViewContainer2D {
public:
    struct Pack {
        Row<DB_PRODUCT_INFO> product;
        Row<DB_MERCHANDISE_INFO> merchandise;
    };
    // What this build sells of a type now, in the table's order. A product without merchandise is left out.
    static std::vector<Pack> onSale(MERCHANDISE_TYPE type);
    static std::vector<Ref<PackCard>> allOf(MERCHANDISE_TYPE type);
    // Shows the "sale" badge of a card with the purchases left, or hides it.
    static void showSale(UIView& badge, const SaleInfo* sale, bool tellsPersonal = true);

    PackCard(const PackKind& kind, Pack pack, size_t number);
    static const ScreenLayout Parts, StoreParts, Layout, LeadLayout, VoucherLayout;

    void refresh() override;
    bool fitsSale() const;  // its layout does: a sale may have come or gone since it was made

    const Row<DB_MERCHANDISE_INFO> merchandise;
    const Deal& deal() const { return _deal; }
    bool isPressed() const;  // its terms stay meanwhile, though a sale may end under the finger

private:
    bool isVoucher() const { return _kind.type == MERCHANDISE_TYPE::VOUCHER_TYPE; }
    Ref<SaleInfo> sale() const;
    uint32_t discount() const;  // 100 without a sale
    void setBlocked(bool blocked);
    void showEliteTime();
    void showFreeShare();
    void showTimeLeft();

    const PackKind& _kind;
    const Row<DB_PRODUCT_INFO> _product;
    const bool _leads;  // it is as wide as one on sale
    Ref<SaleInfo> _sale;
    Deal _deal;
    const char* _worth = "Plain";  // among the packs of its type

    Ref<UIImage2D> _icon, _stand, _saleIcon;
    Ref<UIButton2D> _buy;
    Ref<UIText> _price, _amount, _bonusTime, _eliteExp, _freeText, _timeLeft;
    Ref<UIView> _saleBadge, _free, _cover;
};
