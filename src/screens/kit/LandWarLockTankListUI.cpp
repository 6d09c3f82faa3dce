/*
 * Fills one tank tile, whose behaviour depends on whether a callback was passed. With a callback,
 * a tap reports the tank's model; without one, the tile shows a lock sign and refresh() adds the
 * time left. The constructor sets everything that stays the same for the model.
 */
#include "screens/kit/LandWarLockTankListUI.h"

#include "data/LandWarInfo.h"
#include "game/garage/TankGroupManager.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/RoleManager.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/People.h"
#include "screens/kit/TimeLeft.h"

using Tile = LandWarLockTankListUI;
const ScreenLayout Tile::Layout{
    LayoutName{"land_war_battle_tank_list"},
    {{"select", &Tile::_select}, {"time", &Tile::_time}, {"onButtonClicked", &Tile::onButtonClicked}}};

LandWarLockTankListUI::LandWarLockTankListUI(uint32_t model_id, uint32_t index, Callback<uint32_t> onChosen)
    : Scroll2DListUI(model_id, index), _onChosen(std::move(onChosen)) {
    // Must come first: it sets `_select` and `_time` and creates the views that find() looks up
    // below.
    Layout.build(*this);
    find<UIText>("tire")->show(TankGroupManager::getTierText(TankGroupManager::getTankGroupID(model_id)));
    showTank(*find<UIImage2D>("tank_icon"), *find<UIText>("name"), model_id, RoleManager::currentRoleID());
    // onButtonClicked() calls `_onChosen` without testing it, so touches are off when it is empty.
    _select->setTouchable(bool(_onChosen));
    find("lockIcon")->setVisible(!_onChosen);
}

void LandWarLockTankListUI::setSelected(bool selected) {
    _select->setEnabled(!selected);
    find("selectIcon")->setVisible(selected);
}

// If the tank is assigned to a land, its lock has no end time, so no time is shown.
void LandWarLockTankListUI::refresh() {
    const LandWarTankLockInfo* lock = _onChosen ? nullptr : landWar().isLockTank(data_id);
    // The time is made visible only with a non-null `lock`, which is what permits reading
    // lock->endTime on the next line.
    _time->setVisible(lock && lock->xmo->land_id == 0);
    if (_time->visible()) showTimeLeft(*_time, LTString("TW_HQ_LOCK_TIPS_TIME"), lock->endTime);
}
