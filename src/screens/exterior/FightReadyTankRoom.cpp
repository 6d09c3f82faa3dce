/*
 * Lists the player's tanks in a grid and sends the choice of another one. The room's refresh()
 * collects the model ids and passes them to showList(), and creatListItem() turns an index of that
 * list into a cell. Each cell then updates its own check mark, photo and lock from the shared
 * player and land war data. A tap sends a request, and the cell stays pending until one of the two
 * callbacks arrives; the check mark follows OwnedTanks, not the tap.
 */
#include "screens/exterior/FightReadyTankRoom.h"

#include <ranges>

#include "data/LandWarInfo.h"
#include "data/TankData.h"
#include "data/rows/LegionRows.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankManager.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/OwnedTanks.h"
#include "net/messages/LandWarMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TankPhoto.h"

class FightReadyTankList : public Scroll2DListUI {
public:
    FightReadyTankList(uint32_t model_id, uint32_t index) : Scroll2DListUI(model_id, index) {
        Layout.build(*this);
        setName("tank_" + std::to_string(model_id));
        _name->show(replaceFirst(TankManager::getTankName(model_id), "\n", " "));
        _tier->show(TankGroupManager::getTierText(TankGroupManager::getTankGroupID(model_id)));
        lightBay(*this, model_id);
    }
    static const ScreenLayout Layout;

    void refresh() override {
        const bool inUse = data_id == OwnedTanks::defaultTankId();
        // Disabled for the tank in use, which needs no request, and while a request is pending, so
        // that a second tap can't send another.
        _item->setEnabled(!inUse && !isRequestPending);
        _check->setVisible(inUse);
        // If the player no longer has a tank of this model, the photo stays as it was.
        if (const auto tank = OwnedTanks::tankOfModel(data_id)) showTank(*_photo, *tank);
        setIsLockTank();
    }
    bool isRequestPending = false;  // the game server has not yet answered the request to use this tank

private:
    // Shows a lock on a tank that the land war uses. The lock is only information: the game server decides
    // whether the player may choose the tank.
    void setIsLockTank() {
        // A null result means that the land war doesn't use the tank. The lock is then hidden and
        // its text left alone.
        const LandWarManager& war = landWar();
        const LandWarTankLockInfo* lock = war.isLockTank(data_id);
        _lock->setVisible(lock);
        if (!lock) return;
        // A lock without a land (id 0), or with a land that isn't found, gets the general title.
        // Otherwise the land's name completes the text key: a land_name of "A" gives
        // "LAND_NAME_A".
        const auto land = lock->xmo->land_id ? war.getLandInfoByID(lock->xmo->land_id) : nullptr;
        _land->show(LTString(land ? "LAND_NAME_" + land->land_db->land_name : "TW_HQ_TITLE_LOCK"));
    }

    Ref<UIButton2D> _item;
    Ref<UIText> _name, _tier, _land;
    Ref<UIImage2D> _photo;
    Ref<UIView> _check, _lock;
};

const ScreenLayout FightReadyTankList::Layout{LayoutName{"fight_ready_tank_list"},
                                              {{"item", &FightReadyTankList::_item},
                                               {"tank_name", &FightReadyTankList::_name},
                                               {"tank_level", &FightReadyTankList::_tier},
                                               {"tank_icon", &FightReadyTankList::_photo},
                                               {"select_icon", &FightReadyTankList::_check},
                                               {"ZongName_Bg", &FightReadyTankList::_lock},
                                               {"zong_name", &FightReadyTankList::_land}}};
const ScreenLayout FightReadyTankRoom::Layout{LayoutName{"fight_ready_tank"},
                                              {{"onSelectedClick", &FightReadyTankRoom::onSelectedClick}}};

FightReadyTankRoom::FightReadyTankRoom() : Scroll2DUI(175, 240, 3, 725, 422) {
    _openingMargin = 6;
    Layout.build(*this);
}

void FightReadyTankRoom::refresh() {
    std::vector<uint32_t> models;
    // Goes through the owned tanks backwards, so the last one comes first in the grid. Tanks for
    // which haul_off() is false are left out.
    for (const auto& tank : ownedTanks().tanks | std::views::reverse) {
        if (tank->haul_off()) models.push_back(tank->model_id);
    }
    // With up to two rows the list does not scroll, and empty bays fill the free places.
    constexpr size_t Bays = 6;
    find("few")->setVisible(models.size() <= Bays);
    // With 4 tanks, i = 4 and i = 5 pass the test, so free_4 and free_5 are visible. From 6 tanks
    // on, none is.
    for (size_t i = 0; i < Bays; ++i) find("free_" + std::to_string(i))->setVisible(i >= models.size());
    const auto inUse = std::ranges::find(models, OwnedTanks::defaultTankId());
    // The position of the tank in use, or 0 if it is not in the list. It has to be worked out
    // before `models` is moved into showList() below.
    const auto start = inUse == models.end() ? 0 : static_cast<uint32_t>(inUse - models.begin());
    showList(std::move(models), start);
}

Ref<Scroll2DListUI> FightReadyTankRoom::creatListItem(uint32_t index) {
    return make<FightReadyTankList>(idAt(index), index);
}

void FightReadyTankRoom::onSelectedClick(FightReadyTankList& cell) {
    // Set before the request is sent. Both callbacks clear it, since after a refusal the cell
    // would otherwise stay disabled and the player could not try again.
    cell.isRequestPending = true;
    TankManager::instance()->useTank(cell.data_id,
                                     {&cell, [&cell](uint32_t) { cell.isRequestPending = false; }},
                                     {&cell, [&cell](const std::string&) { cell.isRequestPending = false; }});
}
