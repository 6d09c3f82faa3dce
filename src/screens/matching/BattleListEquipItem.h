#pragma once
#include "ui/core/UIViewContainer2D.h"

class BattleUI;
class TankData;
class UIButton2D;

// The strip at the foot of the battle page: the tank in use, what it wears and its technologies. Each button
// opens the loadout dialog on its own tab.
class BattleListEquipItem : public UIViewContainer2D {
public:
    explicit BattleListEquipItem(BattleUI& page);
    static const ScreenLayout Layout;
    void refresh() override;

private:
    void setButton(const TankData& tank);
    void setTechList(const TankData& tank);
    void showIcon(std::string_view button, const std::string& url);  // empty: nothing is worn or fitted
    void onBattleTankEquipClicked(UIButton2D& button);

    BattleUI& _page;
    Ref<UIView> _list;
};
