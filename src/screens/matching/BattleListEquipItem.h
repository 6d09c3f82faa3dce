#pragma once
#include "ui/core/UIViewContainer2D.h"

class BattleUI;
class TankData;
class UIButton2D;

// The bar at the bottom of the battle page: the current tank, its patterns, decals and skins, and its
// technologies. Each button opens the matching tab of the loadout dialog.
class BattleListEquipItem : public UIViewContainer2D {
public:
    explicit BattleListEquipItem(BattleUI& page);
    static const ScreenLayout Layout;
    void refresh() override;

private:
    void setButton(const TankData& tank);
    void setTechList(const TankData& tank);
    void showIcon(std::string_view button, const std::string& url);  // an empty `url` shows a free slot
    void onBattleTankEquipClicked(UIButton2D& button);

    BattleUI& _page;
    Ref<UIView> _list;
};
