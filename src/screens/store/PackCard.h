#pragma once
#include "content/LT.h"
#include "data/Rows.h"
#include "data/StoreCodes.h"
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
    // How the packs of one merchandise type differ.
    struct Kind {
        MERCHANDISE_TYPE type;
        const char* folder;       // of the pictures
        const char* numberStyle;  // null: the amount is hours of elite time
        bool bringsEliteExp;
        const char* tips;  // a text key
        std::string_view clickLabel;
    };
    static const Kind& kindOf(MERCHANDISE_TYPE type);

    // What this build sells of a type, in the table's order. A product without merchandise is left out.
    static std::vector<Ref<PackCard>> allOf(MERCHANDISE_TYPE type);
    // What a sale adds: `discount` is the percentage that a purchase gives, and never takes anything away.
    static uint64_t bonusOf(uint64_t amount, uint32_t discount);
    // Shows the "sale" badge of a card with the purchases left, or hides it.
    static void showSale(UIView& badge, const SaleInfo* sale, bool tellsPersonal = true);

    PackCard(const Kind& kind, Row<DB_PRODUCT_INFO> product, Row<DB_MERCHANDISE_INFO> merchandise,
             size_t number);
    static const ScreenLayout Parts, Layout, VoucherLayout;

    void setButtonInfo();  // reads the price and the sale anew
    void setBlocked(bool blocked);
    void update(double dt) override;

    const Row<DB_MERCHANDISE_INFO> merchandise;

private:
    bool isVoucher() const { return _kind.type == MERCHANDISE_TYPE::VOUCHER_TYPE; }
    LTPieces amountText(uint64_t amount, const char* style) const;
    void showEliteTime();
    void showFreeShare();
    void showTimeLeft();

    const Kind& _kind;
    const Row<DB_PRODUCT_INFO> _product;
    Ref<SaleInfo> _sale;

    Ref<UIImage2D> _icon, _saleIcon;
    Ref<UIButton2D> _buy;
    Ref<UIText> _price, _amount, _bonusTime, _eliteExp, _freeText, _timeLeft;
    Ref<UIView> _saleBadge, _free, _cover;
};
