#include "screens/exterior/TankExteriorUI.h"

#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TankGroupManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/OwnedTanks.h"
#include "lobby/LobbyNavigator.h"
#include "screens/exterior/LookPage.h"
#include "screens/kit/Kit.h"

namespace {

using Type = TANK_EXTERIOR_TYPE;

constexpr struct {
    const char* button;
    ScreenKey<> page;
} Tabs[]{{"pattern", PatternTab},
         {"decal", DecalTab},
         {"compose_pattern", ComposedPatternTab},
         {"skin", TankSkinTab}};

Type firstWithASale() {
    if (sales().getSales(SALE_TYPE::PATTERN)) return Type::PATTERN;
    if (sales().getSales(SALE_TYPE::DECAL)) return Type::DECAL;
    return ComposedPatternManager::hasSale() ? Type::COMPOSED_PATTERN : Type::PATTERN;
}

void closeTabs() {
    for (const auto& tab : Tabs) LobbyNavigator(lobby()).close(tab.page.name);
}

}  // namespace

const ScreenLayout TankExteriorUI::Layout{
    LayoutName{"tank_exterior"},
    {{"pattern_decal", &TankExteriorUI::_tabs},
     {"composed_lock", &TankExteriorUI::_lock},
     {"onExteriroButtonClicked", &TankExteriorUI::onExteriroButtonClicked}}};

TankExteriorUI::TankExteriorUI(Type show_type, ExhibitionUI::Id look, ExhibitionUI::Id timeMode)
    : _showType(show_type == Type::DEFAULT ? firstWithASale() : show_type), _look(look), _timeMode(timeMode) {
    Layout.load(*this);
}

void TankExteriorUI::afterPlace() {
    _hasTabs = true;
    placeBesideStatistics(*_tabs);
    // The French name is too long for the normal size.
    if (LTOption::getCurrentLanguageCode() == LTOption::CODE_FR)
        _tabs->find<UIText>("skin/text")
            ->setText(LT(LTString("TANK_SKIN"), "T18", {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}));
    // Closes tabs that a previous page of this kind has left open. This comes first, since closing them
    // resets `currentTimeMode`.
    closeTabs();
    if (_look) preSelected(TANK_SHOW_TYPE(num(_showType))) = *_look;
    if (_timeMode) garage().currentTimeMode = _timeMode;
    setButtonStatus(_showType);
}

// A dialog above the page may have changed the tank in use. The tab is then created again.
void TankExteriorUI::update(double dt) {
    UISprite::update(dt);
    if (!_hasTabs || _tabTankId == OwnedTanks::defaultTankId()) return;
    const bool locked = _showType == Type::COMPOSED_PATTERN && !TankGroupManager::allowsComposedPatterns();
    setButtonStatus(locked ? Type::PATTERN : _showType);
}

void TankExteriorUI::setButtonStatus(Type type) {
    _showType = type;
    _tabTankId = OwnedTanks::defaultTankId();
    _lock->setVisible(!TankGroupManager::allowsComposedPatterns());
    closeTabs();
    const auto& tab = Tabs[num(type) - 1];
    _tabs->find<UIButton2D>(tab.button)->select();
    LobbyNavigator(lobby()).enterTab(tab.page);
}

void TankExteriorUI::onExteriroButtonClicked(UIButton2D& tab) {
    const Type type{tab.serialNO};
    if (type == _showType || lobby().topBar()->isCamera) return;
    if (type != Type::COMPOSED_PATTERN || TankGroupManager::allowsComposedPatterns())
        return setButtonStatus(type);
    GameStepManager::showAvatar("CP_POPUP_LOCKEDTIPS");
}

// If another page of this kind has replaced this one, the tabs and their selections belong to that page.
void TankExteriorUI::dispose() {
    if (_hasTabs && instance() == this && ExhibitionUI::instance()) {
        closeTabs();
        if (!lobby().has(GaragePage.name) && !lobby().has(UpgradePage.name))
            LobbyNavigator(lobby()).close(InformationPanel.name);
        for (uint32_t kind = 1; kind <= std::size(Tabs); ++kind) preSelected(TANK_SHOW_TYPE(kind)) = 0;
    }
    UISprite::dispose();
}
