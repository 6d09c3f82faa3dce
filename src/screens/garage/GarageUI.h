#pragma once
#include "data/Rows.h"
#include "game/garage/GarageManager.h"
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class CardStrip;
class PurchaseArea;
class TankData;
class UIText;
struct DB_TANK_MODEL;

// The page on which tanks are looked at, bought, delivered and put in use. Its list is fixed while it lives.
class GarageUI : public UISprite, public Page, public SingleView<GarageUI> {
public:
    GarageUI();
    static const ScreenLayout Layout;

    TankData* lastSelectedTank() const;  // null when nothing is listed

    void beforePlace() override { setdefault(); }
    void update(double dt) override;
    void dispose() override;

private:
    void onBuilt() override;
    void initTanks();
    void setdefault();
    std::optional<size_t> placeOf(std::optional<uint32_t> model_id) const;

    void infoCompare();  // shows the selected tank as it is now
    void showInWorld(const TankData& tank);
    void updateTankTips(const DB_TANK_MODEL& row);
    void setTankElement(const TankData& tank);
    void setTankSaleTip(const TankData& tank);
    void stackTips();
    void updateSaleAndLock();
    void updateDeveloping(const TankData& tank);
    void updateCountdowns(const TankData& tank);

    void onButton_Clicked(size_t index);
    void onBuyButton_Clicked();
    void onUseButton_Clicked();
    void onSearchButtonClicked();
    void buyTank();

    std::vector<Row<DB_TANK_MODEL>> _tanks;  // in the order of the cards
    size_t _selected = 0;
    SelectedInfos::Status _status = SelectedInfos::GARAGE_UNPURCHASED;
    SelectedInfos::Way _way = SelectedInfos::Way::BUY;

    Ref<CardStrip> _scrollbar;
    Ref<PurchaseArea> _use_buy_button;
    Ref<UIView> _tech, _rapidfire, _element, _saleTip;
    Ref<UIText> _heading, _rapidfireText, _battleText, _techText;
};
