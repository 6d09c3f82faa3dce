/*
 * Lets the player choose a tank for a land's team and then joins that team. Once the dialog is
 * built, it collects the eligible tanks and fills a list with them. The list writes each choice
 * straight into the dialog's `tank_model_id`, which is the one state they share and which the
 * confirm button reads. A tank other than the current one is put into use before the team is
 * joined.
 */
#include "screens/matching/LandWarSeletTankPopUI.h"

#include "data/TankData.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankManager.h"
#include "game/landwar/LandWarJoining.h"
#include "game/landwar/LandWarManager.h"
#include "game/player/OwnedTanks.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LandWarLockTankListUI.h"

namespace {

using Tile = LandWarLockTankListUI;

// Returns the model ids of the eligible tanks, in the reverse order of the player's tanks.
std::vector<uint32_t> eligibleTanks(uint32_t land_id) {
    // The groups depend on the land's type, so two lands of the same type accept the same groups.
    const auto groups = LandTables::tankGroupsOfLandType(LandTables::getLandTypeByLandID(land_id));
    std::vector<uint32_t> tanks;
    for (const Ref<TankData>& tank : ownedTanks().tanks) {
        if (tank->is_usable() && tank->haul_off() && !landWar().isLockTank(tank->model_id) &&
            std::ranges::count(groups, TankGroupManager::getTankGroupID(tank->model_id)))
            tanks.insert(tanks.begin(), tank->model_id);
    }
    return tanks;
}

class LandWarSelectTankUI : public Scroll2DUI {
public:
    // `tanks` must not be empty, because its first element becomes the choice; onBuilt() makes no
    // list without tanks.
    LandWarSelectTankUI(LandWarSeletTankPopUI& popup, std::vector<uint32_t> tanks)
        : Scroll2DUI(Tile::CellHeight, Tile::CellWidth, Tile::Columns, 699, 180), _popup(popup) {
        Layout.build(*this);
        // The choice is set before the list is filled, since creatListItem() compares each tile
        // with it.
        _popup.tank_model_id = tanks.front();
        showList(std::move(tanks));
    }
    static const ScreenLayout Layout;

private:
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override {
        const auto tile =
            make<Tile>(idAt(index), index, Callback<uint32_t>(this, &LandWarSelectTankUI::choose));
        tile->setSelected(tile->data_id == _popup.tank_model_id);
        return tile;
    }

    void choose(uint32_t model_id) {
        _popup.tank_model_id = model_id;
        // Going through all listed tiles also clears the mark of the former choice.
        for (const auto& tile : list()) static_cast<Tile&>(*tile).setSelected(tile->data_id == model_id);
    }

    LandWarSeletTankPopUI& _popup;
};
const ScreenLayout LandWarSelectTankUI::Layout{LayoutName{"battle_select_tank_list_ui"}, {}};

}  // namespace

const ScreenLayout LandWarSeletTankPopUI::Layout{
    LayoutName{"battle_select_tank"},
    {{"onConfimButtonClicked", &LandWarSeletTankPopUI::onConfimButtonClicked},
     {"onCloseButtonClicked", &LandWarSeletTankPopUI::closeUI}}};

LandWarSeletTankPopUI::LandWarSeletTankPopUI(uint32_t battle_type, uint32_t land_id, uint32_t team_id)
    : tank_model_id(OwnedTanks::defaultTankId()),
      _battle_type(battle_type),
      _land_id(land_id),
      _team_id(team_id) {
    Layout.load(*this);
}

void LandWarSeletTankPopUI::onBuilt() {
    const std::vector<uint32_t> tanks = eligibleTanks(_land_id);
    find("tips1")->setVisible(tanks.empty());
    find("tips2")->setVisible(!tanks.empty());
    // Without a list, `tank_model_id` keeps the value from the constructor.
    if (tanks.empty()) return;
    find<UIText>("land_name")->show(LTString(LandTables::getLandNameById(_land_id)));
    addChild(make<LandWarSelectTankUI>(*this, tanks));
}

void LandWarSeletTankPopUI::onConfimButtonClicked() {
    if (tank_model_id == OwnedTanks::defaultTankId()) return join();
    // joinTeam() is not told which tank to use, so joining waits until useTank() calls back.
    TankManager::instance()->useTank(tank_model_id, {this, [this](uint32_t) { join(); }});
}

void LandWarSeletTankPopUI::join() {
    closeUI();
    LandWarJoining::joinTeam(_battle_type, _land_id, _team_id);
}
