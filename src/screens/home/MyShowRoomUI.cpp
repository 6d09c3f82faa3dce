#include "screens/home/MyShowRoomUI.h"

#include "data/TankData.h"
#include "data/rows/TankRows.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankManager.h"
#include "game/player/OwnedTanks.h"
#include "lobby/ExhibitionUI.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"

class ShowRoomTank : public UIButton2D {
public:
    explicit ShowRoomTank(const TankData& tank) : model_id(tank.model_id) {
        Layout.build(*this);
        setFocused(tank.is_default());
        _name->show(replaceFirst(LTString(tank.tankName()), "\n", " "));
        _photo->setFileName("/ui/icon/tank/TankPhoto_" + std::to_string(model_id));
        _tier->show(TankGroupManager::getTierText(tank.model_db->group_id));
    }

    void refresh() override {
        const auto tank = OwnedTanks::tankOfModel(model_id);
        if (!tank) return;
        const UpgradePercentInfo state = tank->getTankUpgradeValues();
        hasFinishedUpgrade = state.upgradeCompletedCount > 0;
        _finished->setVisible(hasFinishedUpgrade);
        _max->setVisible(state.allMax);
        _running->setVisible(!state.allMax && !hasFinishedUpgrade && state.percent > 0 &&
                             state.percent < 100);
        _percent->show(std::to_string(state.percent) + "%");
    }

    static const ScreenLayout Layout;
    const uint32_t model_id;
    bool hasFinishedUpgrade = false;

private:
    Ref<UIText> _name, _tier, _percent;
    Ref<UIImage2D> _photo;
    Ref<UIView> _running, _max, _finished;
};

static const ScreenLayout FreeBay{XMLResources::MY_SHOW_ROOM.row("free_bay"), {}};
const ScreenLayout ShowRoomTank::Layout{XMLResources::MY_SHOW_ROOM.row("tank_button"),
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
    XMLResources::MY_SHOW_ROOM,
    {{"scrollbar", &MyShowRoomUI::_scrollbar}, {"onButtonClicked", &MyShowRoomUI::onButtonClicked}}};

MyShowRoomUI::MyShowRoomUI(uint32_t mode) : _mode(mode) { Layout.load(*this); }

void MyShowRoomUI::becameCurrent() {
    lobby().prevSelected = {};
    GarageManager::instance()->prevSelected.reset();
}

void MyShowRoomUI::onBuilt() {
    if (_mode != TANK_VIEW) return;
    _scrollbar->init(_scrollbar->width(), height() - _scrollbar->y() - 75);
    int place = 0;
    const auto add = [&](const Ref<UIViewContainer2D>& card) {
        card->setPosition({3 + place % 3 * 316, 13 + place / 3 * 230});
        _scrollbar->addList(card);
        ++place;
    };
    for (size_t i = ownedTanks().tanks.size(); i-- > 0;) {
        if (!ownedTanks().tanks[i]->is_usable()) continue;
        const auto card = make<ShowRoomTank>(*ownedTanks().tanks[i]);
        card->setName("tank_button_" + std::to_string(place));
        add(card);
    }
    while (place < 6 || place % 3) add(FreeBay.make());
}

void MyShowRoomUI::onButtonClicked(ShowRoomTank& card) {
    const auto tank = OwnedTanks::tankOfModel(card.model_id);
    const auto enter = [upgrade = card.hasFinishedUpgrade](uint32_t = 0) {
        upgrade ? lobby().enterUpgradeUI() : lobby().enterBottomUI();
    };
    if (tank->is_default()) return enter();
    if (tank->haul_off()) return TankManager::instance()->useTank(card.model_id, {this, enter});
    lobby().prevSelected.tank = GarageManager::instance()->prevSelected = card.model_id;
    lobby().enterGarageUI();
}
