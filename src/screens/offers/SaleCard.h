#pragma once
#include "game/store/Deal.h"
#include "ui/core/UIViewContainer2D.h"

class RewardView;
class UIImage2D;
class UIText;
struct PriceInfo;
struct Good;
struct SaleInfo;

// One sale in the sale window. A good that the tables do not know leaves the card without picture and price.
class SaleCard : public UIViewContainer2D {
public:
    explicit SaleCard(Ref<SaleInfo> offer);
    static const ScreenLayout Layout;

    void refresh() override;
    const Deal& boughtAtOnce() const { return _deal; }  // none: its button leads to where the good is sold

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

    Deal _deal;  // on the terms that the card shows, also when the sale ends while a finger lies on its price

    Ref<RewardView> _icon;
    Ref<UIImage2D> _stand, _product, _line;
    Ref<UIText> _name, _detail, _oldPrice, _price, _time, _badgeText, _tabText;
    Ref<UIView> _badge, _tab;
};
