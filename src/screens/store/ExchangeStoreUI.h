#pragma once
#include "data/StoreCodes.h"
#include "screens/store/StoreContent.h"

class ExchangeListItem;
class UIButton2D;
class UIText;

// The store's tab that sells goods for tokens, with one list for tanks and one for skins.
class ExchangeStoreUI : public StoreContent {
public:
    ExchangeStoreUI();
    static const ScreenLayout Layout;
    void update(double dt) override;

private:
    void refresh() override;
    void arrange(const std::vector<Ref<UIView>>& rows);
    void onLeftButtonClicked(UIButton2D& button);
    void onMoneyButtonClicked();
    void onButtonClicked(ExchangeListItem& row);

    EXCHANGE_TYPE _leftMode = EXCHANGE_TYPE::TANK_TYPE;

    Ref<UIScrollBar2D> _list;
    Ref<UIButton2D> _tank_button, _skin_button;
    Ref<UIView> _counter;
    Ref<UIText> _tokenIcon, _tokens, _time_text;
};
