#include "screens/kit/LandWarLockTankListUI.h"

#include "data/TankData.h"
#include "game/garage/TankGroupManager.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/Labels.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/Joined.h"
#include "screens/kit/Kit.h"

using Tile = LandWarLockTankListUI;
const ScreenLayout Tile::Layout{
    XMLResources::LAND_WAR_BATTLE_TANK_LIST,
    {{"select", &Tile::_select}, {"time", &Tile::_time}, {"onButtonClicked", &Tile::onButtonClicked}}};

LandWarLockTankListUI::LandWarLockTankListUI(const TankData& tank, uint32_t index,
                                             Callback<uint32_t> onChosen)
    : Scroll2DListUI(tank.model_id, index), _onChosen(std::move(onChosen)) {
    Layout.build(*this);
    find<UIText>("tire")->show(LTString("TANKSHOWROOM_TIER") + " " +
                               LTString(TankGroupManager::getTankGroupNameByModelId(tank.model_id)));
    find<UIText>("name")->show(LTString(tank.tankName()));
    find<UIImage2D>("tank_icon")->setFileName("/ui/icon/tank/TankPhoto_" + std::to_string(tank.model_id));
    if (!_onChosen) setLockDefaultState();
}

void LandWarLockTankListUI::setLockDefaultState() {
    _select->setTouchable(false);
    find("lockIcon")->setVisible(true);
    const LandWarTankLockInfo* lock = LandWarManager::instance()->isLockTank(data_id);
    if (lock && lock->xmo->land_id == 0) _coolDown = lock->endTime;
    updateCD();
}

void LandWarLockTankListUI::setSelected(bool selected) {
    _select->setEnabled(!selected);
    find("selectIcon")->setVisible(selected);
}

void LandWarLockTankListUI::update(double dt) {
    Scroll2DListUI::update(dt);
    updateCD();
}

void LandWarLockTankListUI::updateCD() {
    if (!_coolDown) return;
    const int64_t left = *_coolDown;
    if (!callbackPerSecond("Update", static_cast<double>(left / 1000))) return;
    _time->setText(
        joined({LT(LTString("TW_HQ_LOCK_TIPS_TIME"), "T18", {"#a4a291", "ALIGN_LEFT"}),
                LT(Labels::getShowTimeString(static_cast<double>(left)), "T18", {"#a2d018", "ALIGN_LEFT"})}));
}
