#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class CardStrip;
class PurchaseArea;
class TankData;
class UIText;
struct DB_TANK_MODEL;

// The page where tanks are viewed, bought, delivered and put in use. The list of tanks doesn't change while
// the page is open.
class GarageUI : public UISprite, public Page, public SingleView<GarageUI> {
public:
    GarageUI();
    static const ScreenLayout Layout;

    TankData* lastSelectedTank() const;  // null if no tank is listed

    void becameCurrent() override;
    void beforePlace() override;
    const TankData* tankOnShow() const override { return lastSelectedTank(); }
    void dispose() override;

private:
    void onBuilt() override;
    void refresh() override;
    void showCards();
    void updateTankTips(const DB_TANK_MODEL& row);
    void setTankElement(const TankData& tank);
    void setTankSaleTip(const TankData& tank);
    void stackTips();
    void updateDeveloping(const TankData& tank);

    void onButton_Clicked();
    void onBuyButton_Clicked();
    void onUseButton_Clicked();
    void onSearchButtonClicked();
    void buyTank();

    Ref<CardStrip> _scrollbar;
    Ref<PurchaseArea> _use_buy_button;
    Ref<UIView> _rapidfire, _element, _saleTip;
    Ref<UIText> _heading, _note, _rapidfireText, _battleText, _techText;
};
