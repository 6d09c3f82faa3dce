/*
 * Switches the loadout dialog between tab views that share one content container. onBuilt()
 * creates the buttons for the kinds of look and calls showTab(), which runs again on each tab
 * press. `_mode` holds the current tab: showTab() sets the visibility of the views from it, and
 * refresh() the state of the tab buttons. A kind of look passes through setTankExteriorViewData(),
 * which hands the same value to the button list and to the view.
 */
#include "screens/exterior/FightReadyMainUI.h"

#include "analytics/AnalyticsManager.h"
#include "data/BattleCodes.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "runtime/base/Strings.h"
#include "screens/exterior/FightReadyFacadeButtonList.h"
#include "screens/exterior/FightReadyFacadeUI.h"
#include "screens/exterior/FightReadyTankRoom.h"
#include "screens/garage/TechEquipUI.h"
#include "screens/kit/Kit.h"

using enum FIGHTREADYUI_TYPE;

const ScreenLayout FightReadyMainUI::Layout{LayoutName{"fight_ready"},
                                            {{"button_Tank", &FightReadyMainUI::_button_Tank},
                                             {"button_Facade", &FightReadyMainUI::_button_Facade},
                                             {"button_parts", &FightReadyMainUI::_button_parts},
                                             {"show_tankBg/name", &FightReadyMainUI::_name},
                                             {"tab_content", &FightReadyMainUI::_content},
                                             {"onButtonClicked", &FightReadyMainUI::onButtonClicked},
                                             {"onCloseClicked", &FightReadyMainUI::onCloseClicked}}};

FightReadyMainUI::FightReadyMainUI(uint32_t mode, uint32_t facade_mode, std::string techName, uint32_t)
    : _mode(mode), _facade_mode(facade_mode), _techName(std::move(techName)) {
    Layout.load(*this);
}

// The button list must exist before showTab(), which sets its visibility whichever tab comes
// first.
void FightReadyMainUI::onBuilt() {
    _patternButtonView = make<FightReadyFacadeButtonList>(*this);
    _content->addChild(_patternButtonView);
    showTab();
}

void FightReadyMainUI::refresh() {
    _button_Tank->setEnabled(_mode != TANK);
    _button_Facade->setEnabled(_mode != FACEDE);
    _button_parts->setEnabled(_mode != PARTS);
    _button_parts->setVisible(me().hasUnlockedTech());
    // The first line break in the name becomes a space, so that a name of two lines fits on one.
    _name->show(replaceFirst(TankManager::getTankName(OwnedTanks::defaultTankId()), "\n", " "));
}

void FightReadyMainUI::onButtonClicked(UIButton2D& tab) {
    // A button that is neither of the first two counts as the parts tab, so a new button with this
    // handler needs its own case here.
    _mode = num(&tab == _button_Tank.get() ? TANK : &tab == _button_Facade.get() ? FACEDE : PARTS);
    AnalyticsManager::sendClick(ClientType::PREPARE_ITEM, std::to_string(_mode));
    showTab();
}

void FightReadyMainUI::showTab() {
    // The technology tab is created again each time, since it belongs to one tank, and the player may have
    // chosen another one in the tank tab.
    if (_techView) std::exchange(_techView, {})->removeFromParent(true);
    if (_mode == PARTS) _content->addChild(_techView = make<TechEquipUI>(_techName));

    // Created on the first visit only; later visits just make it visible again.
    if (_mode == TANK && !_tankView) _content->addChild(_tankView = make<FightReadyTankRoom>());
    if (_tankView) _tankView->setVisible(_mode == TANK);

    if (_mode == FACEDE && !_patternView) _content->addChild(_patternView = make<FightReadyFacadeUI>(*this));
    if (_patternView) _patternView->setVisible(_mode == FACEDE);
    _patternButtonView->setVisible(_mode == FACEDE);
    // The kind stored in the button list wins, so `_facade_mode` counts only while that is still
    // 0. This runs on each return to the tab, which checks the kind again for a tank chosen in the
    // meantime.
    if (_mode == FACEDE)
        setTankExteriorViewData(_patternButtonView->mode ? _patternButtonView->mode : _facade_mode);
}

void FightReadyMainUI::setTankExteriorViewData(uint32_t kind) {
    // Falls back to patterns for 0, for a value above SKIN, and for composed patterns if the tank
    // doesn't allow them. The corrected kind is what gets stored, so the buttons and the list
    // agree. `_patternView` must exist by now; showTab() creates it before it calls this.
    if (!kind || kind > num(SKIN) || (kind == COMPOSEDPATTERN && !TankGroupManager::allowsComposedPatterns()))
        kind = num(PATTERN);
    _patternButtonView->mode = kind;
    _patternView->setViewData(TANK_SHOW_TYPE(kind));
}
