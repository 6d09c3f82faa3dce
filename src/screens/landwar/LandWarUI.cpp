/*
 * Hosts the three tabs of the land war: map, ranking and rules. setShowView() applies the current
 * mode and requests the content, and the map and the ranking come back later through
 * onContentLoadCompleted(). The map is kept while other tabs are open, whereas the ranking is
 * removed at each switch. A map view without a parent counts as not loaded, and the zoom, the
 * search and the backdrop depend on that.
 */
#include "screens/landwar/LandWarUI.h"

#include "analytics/AnalyticsManager.h"
#include "data/BattleCodes.h"
#include "data/LegionCodes.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/RoleFlags2Manager.h"
#include "lobby/ExhibitionUI.h"
#include "screens/kit/Kit.h"
#include "screens/landwar/LandWarHelpers.h"
#include "screens/landwar/WorldMapUI.h"

namespace {

using enum LAND_WAR_UI_TYPE;

// A tab's position gives its mode, so this order has to follow LAND_WAR_UI_TYPE.
constexpr std::string_view Tabs[]{"button_map", "button_rank", "button_desc"};  // indexed by mode - 1

}  // namespace

const ScreenLayout LandWarUI::Layout{LayoutName{"land_war_main"},
                                     {{"map", &LandWarUI::_map},
                                      {"buttonlayer/map", &LandWarUI::_mapButtons},
                                      {"backdrop", &LandWarUI::_backdrop},
                                      {"search_HL", &LandWarUI::_searchGlow},
                                      {"button_battle", &LandWarUI::_battle},
                                      {"add", &LandWarUI::_add},
                                      {"sub", &LandWarUI::_sub},
                                      {"onButtonClicked", &LandWarUI::onButtonClicked},
                                      {"onGoButtonClicked", &LandWarUI::onGoButtonClicked},
                                      {"onAddButtonClicked", &LandWarUI::onAddButtonClicked},
                                      {"onSubButtonClicked", &LandWarUI::onSubButtonClicked},
                                      {"onSearchButtonClicked", &LandWarUI::onSearchButtonClicked}}};

// A mode outside 1 to 3 falls back to the map, which keeps the lookup Tabs[_mode - 1] within its
// bounds.
LandWarUI::LandWarUI(uint32_t mode) : _mode(mode >= 1 && mode <= std::size(Tabs) ? mode : num(MAP)) {
    Layout.load(*this);
}

void LandWarUI::onBuilt() {
    showZoom(false);
    // The search button glows until the player has used it once; the flag set in
    // onSearchButtonClicked() records that.
    _searchGlow->setVisible(!RoleFlags2Manager::hasFlag(RoleFlags2Manager::SHOW_LAND_WAR_SEARCH_TIPS));
    if (_searchGlow->visible()) _searchGlow->playAlphaAnimation();
}

void LandWarUI::afterPlace() {
    setShowView();
    landWar().showNotice();
}

// Saves the remembered mode instead of _mode. onButtonClicked() doesn't remember the rules tab, so
// the state holds the tab chosen before it.
std::any LandWarUI::saveState() const { return landWar().landWarButtonMode; }

void LandWarUI::dispose() {
    // A map still loading has no parent, so disposing of this view's children wouldn't reach it.
    if (_mapView && !_mapView->parent()) _mapView->dispose();
    UISprite::dispose();
}

void LandWarUI::onButtonClicked(UIButton2D& tab) {
    _mode = static_cast<uint32_t>(std::ranges::find(Tabs, tab.name()) - Tabs) + 1;
    if (_mode == RANK) AnalyticsManager::sendClick(ClientType::SUBHOME_BATTLE_INFO, "2");
    if (_mode != DESC) landWar().landWarButtonMode = _mode;
    setShowView();
}

void LandWarUI::setShowView() {
    selectInGroup(*find<UIButton2D>(Tabs[_mode - 1]));
    // Runs for each mode, so a ranking never stays on top of the map or beside its successor.
    removeChild(std::exchange(_rankView, nullptr), true);
    _map->setVisible(_mode == MAP);
    _mapButtons->setVisible(_mode == MAP);
    _battle->setVisible(_mode == MAP);
    if (_mode == RANK)
        return lobby().enterLandWarRankUI(num(LAND_WAR_RANK_UI_MODE::LEGION),
                                          num(LAND_WAR_TOPLIST_TYPE::TOTAL));
    if (_mode == DESC) return lobby().enterLandInfoUI();
    if (shownMap()) return;
    // If there is a map already, it never received its lands, because the connection was lost. A new one
    // tries again.
    if (_mapView) _mapView->dispose();
    _mapView = make<WorldMapUI>(*this);
}

void LandWarUI::update(double dt) {
    // The pointer is cleared before the map is disposed of, so nothing reached from dispose() can
    // find it here. The next switch to the map tab creates a new one.
    if (_mapView && _mapView->hasLoadFailed()) std::exchange(_mapView, nullptr)->dispose();
    UISprite::update(dt);
}

// Hides the backdrop while the map covers it, which saves time on machines without a graphics card.
void LandWarUI::refresh() { _backdrop->setVisible(!shownMap()); }

// The map is attached even if another tab is open, since its hidden container keeps it for later.
// A ranking that arrives after the player has left its tab is discarded. Otherwise it replaces the
// present one, as arrows and tabs within the ranking bypass setShowView().
void LandWarUI::onContentLoadCompleted(const Ref<UIView>& view) {
    if (dynamic_cast<WorldMapUI*>(view.get())) return _map->addChild(view);
    if (disposed() || _mode != RANK) return view->dispose();
    removeChild(std::exchange(_rankView, view), true);
    addChild(view);
}

void LandWarUI::onGoButtonClicked() { lobby().enterBattleUI(BATTLE_PLAY_MODE::LAND_WAR); }

// --- Zoom and search ---

WorldMapUI* LandWarUI::shownMap() const {
    // The map gets its parent when it has loaded, so this returns null both while it loads and on
    // the other tabs.
    return _mode == MAP && _mapView && _mapView->parent() ? _mapView.get() : nullptr;
}

void LandWarUI::showZoom(bool zoomedIn) {
    _add->setVisible(!zoomedIn);
    _sub->setVisible(zoomedIn);
}

// The two zoom buttons take turns: one is visible at a time, matching the map's mode. Without a
// shown map a click changes neither.
void LandWarUI::onAddButtonClicked() {
    if (!shownMap()) return;
    showZoom(true);
    _mapView->setMiddleMode();
}

void LandWarUI::onSubButtonClicked() {
    if (!shownMap()) return;
    showZoom(false);
    _mapView->setSmallMode();
}

void LandWarUI::onSearchButtonClicked() {
    if (shownMap()) _mapView->showSearchView();
    if (!RoleFlags2Manager::hasFlag(RoleFlags2Manager::SHOW_LAND_WAR_SEARCH_TIPS))
        RoleFlags2Manager::setLandWarSearchTipsTrue();
    _searchGlow->setVisible(false);
}
