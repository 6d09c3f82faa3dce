/*
 * Runs the collapsible panel of look switches in the garage hub. onBuilt() places the switches on
 * offer and cuts the background to fit them, and refresh() lights each switch from the default
 * tank's settings. A click asks TankManager for the opposite setting, while onExterior() slides
 * the list in or out. A button's serialNO is cast to TANK_SHOW_TYPE, so the numbers in the layout
 * must match that enum.
 */
#include "screens/exterior/BottomExteriorButtonUI.h"

#include "data/TankData.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankManager.h"
#include "game/player/OwnedTanks.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "ui/animation/Juggler.h"

namespace {

// Without a default tank the switches count as off.
bool isShown(const UIView& button) {
    const auto tank = OwnedTanks::defaultTank();
    return tank && tank->getTankShow(TANK_SHOW_TYPE(button.serialNO));
}

}  // namespace

const ScreenLayout BottomExteriorButtonUI::Layout{
    LayoutName{"bottom_exterior_buttons"},
    {
        {"btn_exterior", &BottomExteriorButtonUI::_title},
        {"title_point", &BottomExteriorButtonUI::_arrow},
        {"switches", &BottomExteriorButtonUI::_list},
        {"bg", &BottomExteriorButtonUI::_background},
        {"onExterior", &BottomExteriorButtonUI::onExterior},
        {"onShowButtonClicked", &BottomExteriorButtonUI::onShowButtonClicked},
    }};

BottomExteriorButtonUI::BottomExteriorButtonUI(UIView* hubPage) : MainSpecialUI(hubPage) {
    slidesIn = false;
    Layout.load(*this);
}

void BottomExteriorButtonUI::onBuilt() {
    const auto tank = OwnedTanks::defaultTank();
    // Indexed by the number of switches offered so far, not by the switch. If composed patterns
    // are not allowed but skins are, the skin switch takes the third place at y 142 and the panel
    // ends at 208.
    constexpr struct {
        double top, foot;  // `top`: the switch's y; `foot`: the panel's height if this is the last switch
    } Places[]{{5, 142}, {76, 142}, {142, 208}, {208, 265}};
    size_t count = 0;
    for (const auto& [name, offered] : {std::pair{"show_pattern", true},
                                        {"show_decal", true},
                                        {"show_composed", TankGroupManager::allowsComposedPatterns()},
                                        {"show_skin", tank && tank->tank_skins().size() > 1}}) {
        // Switches that are not offered are also stored, but hidden, and they use up no place.
        UIButton2D& button = *_switches.emplace_back(find<UIButton2D>(name));
        button.setVisible(offered);
        if (!offered) continue;
        button.setAlignPointY(Places[count].top);
        _background->setXmlHeight(Places[count++].foot);
    }
}

void BottomExteriorButtonUI::refresh() {
    for (const auto& button : _switches) button->setFocused(isShown(*button));
}

void BottomExteriorButtonUI::onExterior() {
    // Touch stays off until the slide has ended, so a second tap cannot flip _open halfway.
    _title->setTouchable(false);
    _list->setTouchable(false);
    _open = !_open;
    _arrow->setFilpv(!_open);
    // The list has to be visible while it slides, also when closing. `settled` hides it at the end
    // if the panel is closed.
    _list->setVisible(true);
    // Closed, the list moves up by the panel's height plus 20: at scale 1, a panel of 265 goes to
    // -285.
    const double place = _open ? 0 : -_background->height() - getAdaptY(20);
    const auto settled = [this] {
        _title->setTouchable(true);
        _list->setTouchable(true);
        _list->setVisible(_open);
    };
    juggler().tween(_list.get(), 0.3, {{"alignPointY", place}})->onComplete = {this, settled};
}

void BottomExteriorButtonUI::onShowButtonClicked(UIButton2D& button) {
    // addWorldToScene() moves the camera back to show the whole tank. The look itself is updated by
    // ExhibitionUI::refresh().
    const auto changed = [](const XMO_Set_Tank_Show_Succeed&) { lobby().addWorldToScene(); };
    // The new value is derived from the tank's setting and not from the button's focus.
    TankManager::instance()->setTankShow(TANK_SHOW_TYPE(button.serialNO), !isShown(button),
                                         OwnedTanks::defaultTankId(), {this, changed});
}
