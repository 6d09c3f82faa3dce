#pragma once
#include "screens/kit/Scroll2DUI.h"

class FightReadyTankList;

// The loadout's grid of the delivered tanks, the best first. Tapping a tank puts it in use.
class FightReadyTankRoom : public Scroll2DUI {
public:
    FightReadyTankRoom();
    static const ScreenLayout Layout;

private:
    void refresh() override;
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void onSelectedClick(FightReadyTankList& cell);
};
