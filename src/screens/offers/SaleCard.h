#pragma once
#include "game/store/Deal.h"
#include "ui/core/UIViewContainer2D.h"

class RewardView;
class UIImage2D;
class UIText;
struct PriceInfo;
struct Good;
struct SaleInfo;

// A sale in the sale window. If its good isn't in the tables, the card has no picture and no price.
class SaleCard : public UIViewContainer2D {
public:
    explicit SaleCard(Ref<SaleInfo> offer);
    static const ScreenLayout Layout;

    void refresh() override;
    // If this is empty, the button opens the screen that sells the good.
    const Deal& deal() const { return _deal; }

    const Ref<SaleInfo> sale;

private:
    void setTank();
    void setPatternDecal();
    void setComposedPattern();
    void setCardGame();
    void setLimitTimeMarketBox();
    void setMerchandise();
    void setOil();

    void showEvent(const Good& prize, const std::string& titleKey, const std::string& tabKey);
    void showGood(const Good& good);
    void showPrices(const PriceInfo& full, const PriceInfo& reduced);
    void showBadge(const std::string& label, bool tight = false);
    uint32_t model() const;

    Deal _deal;  // a copy: a press buys what the card shows, even if the sale has just ended

    Ref<RewardView> _icon;
    Ref<UIImage2D> _stand, _product, _line;
    Ref<UIText> _name, _detail, _oldPrice, _price, _time, _badgeText, _tabText;
    Ref<UIView> _badge, _tab;
};
