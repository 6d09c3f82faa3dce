#pragma once
#include "data/TankCodes.h"
#include "screens/kit/Scroll2DUI.h"

class ComposedPatternInfo;
class PatternDecalBaseInfo;
class UIButton2D;
class UIImage2D;
class UIText;
struct SaleInfo;

// A pattern, decal, composed pattern or skin in the grid of the loadout's exterior tab: its picture, bonus,
// duration and sale.
class FightReadyFacadeListUI : public Scroll2DListUI {
public:
    FightReadyFacadeListUI(TANK_SHOW_TYPE kind, uint32_t model_id, uint32_t index);
    static const ScreenLayout Layout;

    void show(bool selected, uint32_t timeMode);

private:
    void showPatternOrDecal(const PatternDecalBaseInfo& look);
    void showComposedPattern(const ComposedPatternInfo& look, uint32_t timeMode);
    void showSkin();
    void showSale(const SaleInfo* sale);

    const TANK_SHOW_TYPE _kind;
    Ref<UIButton2D> _button;
    Ref<UIImage2D> _icon;
    Ref<UIText> _bonusAndLife, _desc, _time, _saleText, _firstBuyText;
    Ref<UIView> _none, _sale, _firstBuy;
};
