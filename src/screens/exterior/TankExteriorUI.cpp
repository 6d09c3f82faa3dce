#include "screens/exterior/TankExteriorUI.h"

#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/GameStepManager.h"
#include "lobby/Lobby.h"
#include "screens/kit/CardStrip.h"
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
    if (SaleManager::instance()->getSales(SALE_TYPE::PATTERN)) return Type::PATTERN;
    if (SaleManager::instance()->getSales(SALE_TYPE::DECAL)) return Type::DECAL;
    return ComposedPatternManager::hasSale() ? Type::COMPOSED_PATTERN : Type::PATTERN;
}

void closeTabs() {
    for (const auto& tab : Tabs) Lobby(lobby()).close(tab.page.name);
}

}  // namespace

const ScreenLayout TankExteriorUI::Layout{
    XMLResources::TANK_EXTERIOR,
    {{"pattern_decal", &TankExteriorUI::_tabs},
     {"composed_lock", &TankExteriorUI::_lock},
     {"onExteriroButtonClicked", &TankExteriorUI::onExteriroButtonClicked}}};

TankExteriorUI::TankExteriorUI(uint32_t show_type)
    : _showType(show_type - 1 < std::size(Tabs) ? Type(show_type) : firstWithASale()) {
    Layout.load(*this);
}

void TankExteriorUI::afterPlace() {
    _hasTabs = true;
    _lock->setVisible(!TankGroupManager::allowsComposedPatterns());
    placeBesideStatistics(*_tabs);
    if (LTOption::getCurrentLanguageCode() == LTOption::CODE_FR)  // its word is the longest
        _tabs->find<UIText>("skin/text")
            ->setText(LT(LTString("TANK_SKIN"), "T18", {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"}));
    // A link to an offer has chosen a duration, which the end of a tab that is still open would undo.
    const auto timeMode = GarageManager::instance()->currentTimeMode;
    closeTabs();
    GarageManager::instance()->currentTimeMode = timeMode;
    setButtonStatus(_showType);
}

void TankExteriorUI::setButtonStatus(Type type) {
    _showType = type;
    closeTabs();
    const auto& tab = Tabs[num(type) - 1];
    _tabs->find<UIButton2D>(tab.button)->select();
    Lobby(lobby()).enterTab(tab.page);
}

void TankExteriorUI::onExteriroButtonClicked(UIButton2D& tab) {
    const Type type{tab.serialNO};
    if (type == _showType || lobby().topBar()->isCamera) return;
    if (type != Type::COMPOSED_PATTERN || TankGroupManager::allowsComposedPatterns())
        return setButtonStatus(type);
    GameStepManager::showAvatar("CP_POPUP_LOCKEDTIPS");
}

// When another of its kind replaces it, the tabs and what they remember are that one's.
void TankExteriorUI::dispose() {
    if (_hasTabs && instance() == this && ExhibitionUI::instance()) {
        closeTabs();
        if (!lobby().has(GaragePage.name) && !lobby().has(UpgradePage.name))
            Lobby(lobby()).close(InformationPanel.name);
        GarageManager::instance()->preSelectPatternID = GarageManager::instance()->preSelectDecalID = 0;
        ComposedPatternManager::instance()->preSelectComposedPatternID = 0;
        TankSkinManager::instance()->preSelectSkinID = 0;
    }
    UISprite::dispose();
}
