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

// A pack that is sold for real money: its picture, its contents, the badge of a sale, and its price. Pressing
// it calls `onStoreButtonClicked` of the surrounding screen.
class PackCard : public UIViewContainer2D {
public:
    struct Pack {
        Row<DB_PRODUCT_INFO> product;
        Row<DB_MERCHANDISE_INFO> merchandise;
    };
    // Returns the packs of a type that this build sells now, in the order of the table. Products without
    // merchandise are left out.
    static std::vector<Pack> onSale(MERCHANDISE_TYPE type);
    static std::vector<Ref<PackCard>> allOf(MERCHANDISE_TYPE type);
    // Shows the "sale" badge of a card, or hides it if `sale` is null. For a limited sale, the badge tells
    // how many purchases are left.
    static void showSale(UIView& badge, const SaleInfo* sale, bool tellsPersonal = true);

    PackCard(const PackKind& kind, Pack pack, size_t number);
    static const ScreenLayout Parts, StoreParts, Layout, WideLayout, VoucherLayout;

    void refresh() override;
    bool fitsSale() const;  // false if a sale has begun or ended since the card was built

    const Row<DB_MERCHANDISE_INFO> merchandise;
    const Deal& deal() const { return _deal; }
    bool isPressed() const;  // during a press the terms don't change, even if a sale ends

private:
    bool isVoucher() const { return _kind.type == MERCHANDISE_TYPE::VOUCHER_TYPE; }
    Ref<SaleInfo> sale() const;
    uint32_t discount() const;  // see PackKind::bonusOf(); 100 without a sale
    void setBlocked(bool blocked);
    void showEliteTime();
    void showFreeShare();
    void showTimeLeft();

    const PackKind& _kind;
    const Row<DB_PRODUCT_INFO> _product;
    const bool _isWide;  // uses the wide layout for sales
    Ref<SaleInfo> _sale;
    Deal _deal;
    const char* _standName = "Plain";  // the stand below the picture; more expensive packs have a better one

    Ref<UIImage2D> _icon, _stand, _saleIcon;
    Ref<UIButton2D> _buy;
    Ref<UIText> _price, _amount, _bonusTime, _eliteExp, _freeText, _timeLeft;
    Ref<UIView> _saleBadge, _free, _cover;
};
