#pragma once
#include "content/LT.h"
#include "data/TankCodes.h"
#include "screens/kit/Scroll2DUI.h"

class ComposedPatternInfo;
class FightReadyFacadeListUI;
class FightReadyMainUI;
class PatternDecalBaseInfo;
class StatBars;
class TankData;
class UIButton2D;
class UIImage2D;
class UIText;

// The loadout's exterior tab: the patterns, decals, composed patterns or skins ("looks") that the tank in use
// has or can get, the effect of the selected one, and a button that buys or equips it. Locked looks are not
// listed.
class FightReadyFacadeUI : public Scroll2DUI {
public:
    static constexpr uint32_t FIRST_TIME = 1, SECOND_TIME = 2;  // the two durations of a composed pattern

    explicit FightReadyFacadeUI(FightReadyMainUI& dialog);
    static const ScreenLayout Layout;

    void setViewData(TANK_SHOW_TYPE kind);  // lists the looks of this kind, and selects the one that is worn
    void dispose() override;

private:
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void listLooks(const TankData& tank);
    void tryOn();
    void refresh() override;
    void showDurations();
    void showPatternDecalButton(const PatternDecalBaseInfo& look);
    void showComposedButton(const ComposedPatternInfo& look);
    void showSkinButton();
    void showSkinPreview(const TankData& tank);
    void offer(const LTPieces& price, const LTPieces& oldPrice = {});
    void offerUse(bool worn, const char* wornKey = "GARAGE_EQUIPPED");
    void showTimeLeft();

    void onButtonClicked(FightReadyFacadeListUI& row);
    void onBuyHourButton_Clicked(UIButton2D& button);
    void onUseBuyButtonClicked();
    void onShowButtonClicked();

    FightReadyMainUI& _dialog;
    TANK_SHOW_TYPE _mode = TANK_SHOW_TYPE::PATTERN;
    std::vector<uint32_t> _models;
    uint32_t _selected = 0, _currentTimeMode = FIRST_TIME;
    Ref<StatBars> _information;
    Ref<UIButton2D> _firstTime, _secondTime, _buy, _use, _show;
    Ref<UIText> _state, _remainingText, _time, _oldPrice;
    Ref<UIImage2D> _strike;
    Ref<UIView> _durations, _remaining, _sale, _skinPreview;
};
