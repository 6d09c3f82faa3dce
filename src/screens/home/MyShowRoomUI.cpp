/*
 * Builds and fills the grid of the player's tanks. refresh() turns the usable tanks into a list of
 * model ids padded with zeros, and showRows() gets this list together with Bay::model_id and a
 * function that makes a bay for an id. A tap on a card leads to onButtonClicked(), where the state
 * of the tank decides whether the next page opens at once, after useTank(), or is the garage page.
 * The card keeps the upgrade flag from its last refresh(), and the tap uses it to choose the page.
 */
#include "screens/home/MyShowRoomUI.h"

#include <ranges>

#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankManager.h"
#include "game/player/OwnedTanks.h"
#include "lobby/ExhibitionUI.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/ShowRows.h"
#include "screens/kit/TankPhoto.h"

// Common base of cards and free bays, so that showRows() can read the id of either kind through
// one member pointer. The id is const: a bay never changes its tank, which is why ShowRoomTank can
// set the name and the tier once, in its constructor.
struct Bay {
    const uint32_t model_id;  // the tank in this bay; 0: none
};

class ShowRoomTank : public UIButton2D, public Bay {
public:
    explicit ShowRoomTank(uint32_t model_id) : Bay{model_id} {
        Layout.build(*this);
        _name->show(replaceFirst(TankManager::getTankName(model_id), "\n", " "));
        lightBay(*this, model_id);
        _tier->show(TankGroupManager::getTierText(TankGroupManager::getTankGroupID(model_id)));
    }

    void refresh() override {
        const auto tank = OwnedTanks::tankOfModel(model_id);
        // If the model has no owned tank, the card stays as it was last shown.
        if (!tank) return;
        setFocused(tank->is_default());
        showTank(*_photo, *tank);
        const UpgradePercentInfo state = tank->getTankUpgradeValues();
        hasFinishedUpgrade = state.upgradeCompletedCount > 0;
        _finished->setVisible(hasFinishedUpgrade);
        _max->setVisible(state.allMax);
        // The progress mark gives way to the other two marks, and is hidden at 0 and at 100
        // percent.
        _running->setVisible(!state.allMax && !hasFinishedUpgrade && state.percent > 0 &&
                             state.percent < 100);
        _percent->show(std::to_string(state.percent) + "%");
    }

    static const ScreenLayout Layout;
    bool hasFinishedUpgrade = false;

private:
    Ref<UIText> _name, _tier, _percent;
    Ref<UIImage2D> _photo;
    Ref<UIView> _running, _max, _finished;
};

class FreeBay : public UIViewContainer2D, public Bay {
public:
    FreeBay() : Bay{0} { Layout.build(*this); }
    static const ScreenLayout Layout;
};
const ScreenLayout FreeBay::Layout{LayoutName{"my_show_room"}.row("free_bay"), {}};

const ScreenLayout ShowRoomTank::Layout{LayoutName{"my_show_room"}.row("tank_button"),
                                        {
                                            {"tank_text", &ShowRoomTank::_name},
                                            {"tank_photo", &ShowRoomTank::_photo},
                                            {"tier", &ShowRoomTank::_tier},
                                            {"upgrade", &ShowRoomTank::_running},
                                            {"upgrade/text", &ShowRoomTank::_percent},
                                            {"upgrade_max", &ShowRoomTank::_max},
                                            {"update", &ShowRoomTank::_finished},
                                        }};
const ScreenLayout MyShowRoomUI::Layout{
    LayoutName{"my_show_room"},
    {{"scrollbar", &MyShowRoomUI::_scrollbar}, {"onButtonClicked", &MyShowRoomUI::onButtonClicked}}};

MyShowRoomUI::MyShowRoomUI(uint32_t mode) : _mode(mode) { Layout.load(*this); }

void MyShowRoomUI::becameCurrent() {
    // Drops the selection that onButtonClicked() stored for the garage page, so that it does not
    // outlive that visit.
    lobby().prevSelected = {};
    garage().prevSelected.reset();
}

void MyShowRoomUI::onBuilt() { _scrollbar->init(_scrollbar->width(), height() - _scrollbar->y() - 75); }

void MyShowRoomUI::refresh() {
    constexpr size_t Columns = 3, Fewest = 6;
    if (_mode != TANK_VIEW) return;
    // Zeros fill the grid to whole rows, and to two rows at least: 4 tanks give 6 bays, 7 give 9,
    // and no tanks give 6 free bays.
    std::vector<uint32_t> models;
    for (const auto& tank : ownedTanks().tanks | std::views::reverse) {
        if (tank->is_usable()) models.push_back(tank->model_id);
    }
    while (models.size() < Fewest || models.size() % Columns) models.push_back(0);
    const auto bay = [](uint32_t model) -> Ref<UIView> {
        return model ? Ref<UIView>(make<ShowRoomTank>(model)) : make<FreeBay>();
    };
    showRows(*_scrollbar, models, std::identity(), &Bay::model_id, bay, [&](const auto& bays) {
        for (size_t place = 0; const auto& each : bays) {
            const auto line = double(place / Columns), column = double(place % Columns);
            each->setAlignPointPosition({getAdaptX(3 + column * 316), getAdaptY(13 + line * 230)});
            if (models[place]) each->setName("tank_button_" + std::to_string(place));
            ++place;
        }
        _scrollbar->content()->reCalcRect();
    });
}

void MyShowRoomUI::onButtonClicked(ShowRoomTank& card) {
    const auto tank = OwnedTanks::tankOfModel(card.model_id);
    // Copies the flag, so that the callback given to useTank() does not depend on the card. The
    // default argument allows the direct call below.
    const auto enter = [upgrade = card.hasFinishedUpgrade](uint32_t = 0) {
        upgrade ? lobby().enterUpgradeUI() : lobby().enterBottomUI();
    };
    if (tank->is_default()) return enter();
    if (tank->haul_off()) return TankManager::instance()->useTank(card.model_id, {this, enter});
    lobby().prevSelected.tank = garage().prevSelected = card.model_id;
    lobby().enterGarageUI();
}
