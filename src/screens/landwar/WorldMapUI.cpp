/*
 * Runs the world map, which has two zoom levels: the small one shows zones, the middle one shows
 * lands and the detailed tiles. Once the layout is built the view requests the lands, and
 * `setDefault` creates tiles and shapes from the answer before it shows the small map.
 * `setScrollBar` does the work of both levels, and `_last_scale` tells which of them is current.
 * `_select_land` is shared by the drawing, the information panel and the bottom button, and is
 * null while nothing is selected. When the war's stage count changes, `update` requests the lands
 * again and `showOwners` redraws them.
 */
#include "screens/landwar/WorldMapUI.h"

#include "content/ResourceController.h"
#include "data/LegionCodes.h"
#include "data/rows/LegionRows.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionColorManager.h"
#include "game/player/Labels.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/WarStageLine.h"
#include "screens/landwar/LandWarHelpers.h"
#include "screens/landwar/LandWarUI.h"
#include "screens/landwar/WorldMapLandInfomationUI.h"
#include "screens/landwar/WorldMapLandSaleUI.h"
#include "screens/landwar/WorldMapSearchUI.h"
#include "screens/landwar/WorldMapShapes.h"
#include "screens/landwar/WorldMapTile.h"
#include "ui/core/UIWindow.h"

namespace {

constexpr glm::dvec2 Painting{3788, 2048};
constexpr std::array Pieces{"left", "center", "right"};
// One unit of an outline is 12.1 layout units on the small map and 48.4 on the middle one.
constexpr double OutlineUnit = 24.2;  // pixels of the painting per unit of the outlines
constexpr uint32_t StartZone = 2;

struct Zoom {
    double scale;       // layout units per pixel of the painting
    glm::dvec2 origin;  // the position of the outlines, in layout units
    double zoneLine;
};
// The middle map is four times as large as the small one: the painting measures 1894 by 1024
// layout units at scale 0.5, and 7576 by 4096 at scale 2. Each origin belongs to its scale, so the
// two have to be changed together.
constexpr Zoom Small{0.5, {400, 128}, 2}, Middle{2, {1604, 512}, 6};

LTPieces timeLine(const std::string& key, const char* color, int64_t ms, const char* timeColor) {
    return joined({LT(LTString(key), "T20", {color, "ALIGN_CENTER"}),
                   LT(Labels::getShowTimeString(ms), "T20", {timeColor, "ALIGN_CENTER"})});
}

std::string resource(const char* path) { return ResourceController::RES_PATH + std::string(path); }

}  // namespace

const ScreenLayout WorldMapUI::Layout{LayoutName{"world_map"},
                                      {{"content_group", &WorldMapUI::_scrollbar},
                                       {"land", &WorldMapUI::_lands},
                                       {"zone", &WorldMapUI::_warZone},
                                       {"closeup", &WorldMapUI::_closeup},
                                       {"over_lands", &WorldMapUI::_overLands},
                                       {"land_labels", &WorldMapUI::_landLabels},
                                       {"zone_labels", &WorldMapUI::_zoneLabels},

                                       {"count_down", &WorldMapUI::_count_down},
                                       {"count_down/text", &WorldMapUI::_countDownText},
                                       {"state_pannel", &WorldMapUI::_state_pannel},
                                       {"state_pannel/desc", &WorldMapUI::_stageName},
                                       {"state_pannel/time", &WorldMapUI::_stageTime},
                                       {"bottomButton", &WorldMapUI::_bottomButton},
                                       {"auction", &WorldMapUI::_auction},
                                       {"auction/disabled", &WorldMapUI::_auctionDisabled},
                                       {"auction/text", &WorldMapUI::_auctionText},
                                       {"infomation", &WorldMapUI::_infomation},
                                       {"infomation/name_text", &WorldMapUI::_selectedName},
                                       {"infomation/number_text", &WorldMapUI::_selectedAttacks},
                                       {"onBottomButtonClicked", &WorldMapUI::onBottomButtonClicked},
                                       {"onInfoMationClicked", &WorldMapUI::showLandInfomationUI}},
                                      {{"Europe", resource("ui/svg/Europe.svg")},
                                       {"EuropeMap_Left", resource("ui2d/map/Europe_Left.jpg")},
                                       {"EuropeMap", resource("ui2d/map/Europe.jpg")},
                                       {"EuropeMap_Right", resource("ui2d/map/Europe_Right.jpg")}}};

WorldMapUI::WorldMapUI(LandWarUI& host) : _parent(host) {
    // Held until `onBuilt`, or until `dispose` if the view is closed before that.
    _waiting.hold();
    Layout.load(*this);
}

void WorldMapUI::dispose() {
    _waiting.release();
    UISprite::dispose();
}

// Releases this view's own waiting sign: the request shows one by itself, and hides it if the connection is
// lost.
void WorldMapUI::onBuilt() {
    landWar().getLandInfo({this, &WorldMapUI::setDefault});
    _waiting.release();
}

// The order matters: the shapes have to exist before `setSmallMode` draws the zones, and a zone
// has to be drawn before `centreOn` can use its centre.
void WorldMapUI::setDefault(const Lands& lands) {
    _landInfos = lands;
    // Marks the current count as seen, so that `update` doesn't request the same lands again at
    // once.
    _stageChangeCount = landWar().stageChangeCount();
    const UIWindow& window = uiWindow();
    const double width = window.screenResolution().x;  // including the area beside a notch
    _scrollbar->lock_scroll_range = true;
    _scrollbar->disableHorizontal(false);
    _scrollbar->init(width, window.windowSize().y - LandWarUI::TopBarHeight);
    // Gives a negative offset where the screen is wider than the window: for 2000 and 1800 units
    // the list starts at -100 and covers both margins.
    _scrollbar->setAlignPointX((window.windowSize().x - width) / 2);
    // Numbers the tiles row by row; with 8 columns, tile 10 is in column 2 of row 1. Each tile
    // also adds a second picture to the group of `_overLands`.
    for (int i = 0; i < WorldMapTile::Columns * WorldMapTile::Rows; ++i)
        _closeup->addChild(_tiles.emplace_back(make<WorldMapTile>(
            i % WorldMapTile::Columns, i / WorldMapTile::Columns, *_overLands->group2D())));
    addShapes();

    setSmallMode();
    _scrollbar->resetScrollerPosition();
    for (const auto& zone : _zone_list) {
        if (zone->zone_info->zone_id == StartZone) centreOn(*zone);
    }
    _parent.onContentLoadCompleted(shared_from_this());
}

void WorldMapUI::addShapes() {
    const std::vector<SvgDrawerInfo> outlines = UISvgParser::parser(getXMLResource("Europe"));
    for (const Row<DB_LAND_ZONE>& row : LandTables::LAND_ZONE()) {
        for (const SvgDrawerInfo& outline : outlines) {
            // An outline called "X_SMALL" counts as "X", so one zone can get several shapes, and
            // they share its row.
            if (replaceFirst(outline.id, "_SMALL", "") != row->zone_name) continue;
            const auto& zone = _zone_list.emplace_back(make<Zone>(outline, row));
            // Captures the object and not the `Ref`. A captured `Ref` would make the shape own
            // itself, and a reference to the list's element would dangle once the list grows.
            zone->onClick = {this, [this, &zone = *zone] {
                                 if (!dragHappened()) onZoneClick(zone);
                             }};
            _warZone->addChild(zone);
            _zoneLabels->addChild(zone->label);
        }
    }
    for (const Ref<LandWarLandInfo>& record : _landInfos) {
        const auto outline = std::ranges::find(outlines, record->land_db->land_name, &SvgDrawerInfo::id);
        // A land without an outline isn't on the map, and `setSelectLand` ignores it. The test for
        // an empty id keeps a land without a name from taking an outline that has no id.
        if (outline == outlines.end() || outline->id.empty()) continue;
        const auto& land = _land_list.emplace_back(make<Land>(*outline, record));
        land->onClick = {this, [this, &land = *land] {
                             if (!dragHappened()) onLandClick(land);
                         }};
        _lands->addChild(land);
        _landLabels->addChild(land->label);
    }
}

// Called when owners have changed while the map is open.
void WorldMapUI::showOwners(const Lands&) {
    for (const auto& zone : _zone_list) zone->showLeader();
    for (const auto& land : _land_list) {
        // Comes before `drawLand`, which gives the new label its place.
        land->showOwner(*_landLabels);
        drawLand(*land);
    }
    if (_infomationView && _infomationView->visible()) showLandInfomationUI();
    landWar().showNotice();
}

// --- Zoom ---

bool WorldMapUI::isZoomedIn() const { return _last_scale == Middle.scale; }

void WorldMapUI::setSmallMode() {
    setScrollBar(Small.scale);
    // The land isn't redrawn without its highlight here, because the lands are hidden now and
    // `setMiddleMode` redraws them before they are seen again.
    _select_land = nullptr;
    showSelection(false);
}

void WorldMapUI::setMiddleMode() {
    setScrollBar(Middle.scale);
    // `setScrollBar` redraws only the zones. The lands need the new scale too, and get their first
    // drawing here.
    for (const auto& land : _land_list) drawLand(*land);
}

// Zooms around the middle of the visible area.
void WorldMapUI::setScrollBar(double scale) {
    UIViewContainer2D& content = *_scrollbar->content();
    // Finds the pixel of the painting in the middle of the view, so it has to use the old scale,
    // before `_last_scale` changes. With the middle at x 800, the content at -200 and a scale of
    // 0.5, the pixel is 2000; at scale 2 it is then scrolled to as 4000.
    const glm::dvec2 ratio = screenAdaptRatio(),
                     point = (middle() - content.position() / ratio) / _last_scale;
    _last_scale = scale;
    const Zoom& zoom = isZoomedIn() ? Middle : Small;

    double left = 0;
    for (const char* name : Pieces) {
        // The pieces are put side by side, each starting where the widths of the earlier ones end,
        // so a piece is scaled before its width is added.
        UIImage2D& piece = *content.find<UIImage2D>(name);
        piece.setScaleX(scale);
        piece.setScaleY(scale);
        piece.setPosition({left, 0});
        left += piece.width();
    }
    const glm::dvec2 size = Painting * scale * ratio, origin = zoom.origin * ratio;
    content.setWidth(size.x);
    content.setHeight(size.y);
    // One origin for all four layers lets a label use the coordinates of its outline. The tiles
    // aren't among them, since they are placed from the corner of the painting.
    for (const auto& layer : {_lands, _warZone, _landLabels, _zoneLabels})
        layer->initRect({origin.x, origin.y, size.x - origin.x, size.y - origin.y}, true);
    // Follows the change of the content's size and precedes the scrolling, so that the scroller
    // works with the new range.
    _scrollbar->initListRect();
    scrollTo(point * scale);

    // Zones are drawn as mere borders, and at both zoom levels.
    for (const auto& zone : _zone_list)
        zone->draw(OutlineUnit * scale, 0, 0, zone->outLineColor, zoom.zoneLine);
    for (const auto& layer : {_closeup, _lands, _overLands, _landLabels}) layer->setVisible(isZoomedIn());
    // The borders of the zones stay visible above or below the lands, but must not take the
    // presses meant for the lands.
    _warZone->setTouchable(!isZoomedIn());
    _zoneLabels->setVisible(!isZoomedIn());
    _count_down->setVisible(!isZoomedIn());
}

// Makes the coarse painting transparent while the detailed one covers it, which saves time on machines
// without a graphics card. It isn't hidden, because it receives the touches that drag the map.
void WorldMapUI::update(double dt) {
    UISprite::update(dt);
    // `exchange` returns the count of the last frame, so one change leads to one request.
    if (std::exchange(_stageChangeCount, landWar().stageChangeCount()) != landWar().stageChangeCount())
        landWar().getLandInfo({this, &WorldMapUI::showOwners});
    const double alpha = isCovered() ? 0 : 1;
    for (const char* name : Pieces) _scrollbar->content()->find(name)->setAlpha(alpha);
}

bool WorldMapUI::isCovered() const {
    if (!isZoomedIn()) return false;
    const auto size = [](const Box& box) { return box.width * box.height; };
    const Box seen = intersect(_scrollbar->absRect(), uiWindow().rect());
    // Starts with the whole visible area and takes away what the loaded tiles cover. Tiles don't
    // overlap, so nothing is subtracted twice. A missing strip of 10 by 600 leaves 6000 and keeps
    // the painting visible, while a rest below 1 counts as rounding.
    double bare = size(seen);
    for (const auto& tile : _tiles) bare -= tile->isShown() ? size(intersect(tile->absRect(), seen)) : 0;
    return bare < 1;
}

// Returns the middle of the visible map, in layout units from its upper left corner.
glm::dvec2 WorldMapUI::middle() const {
    const UIWindow& window = uiWindow();
    // This is the middle of the window, measured from below the top bar. For a window 1080 high
    // and a bar of 100, y is 440 and not 490.
    return {window.screenResolution().x / 2, window.windowSize().y / 2 - LandWarUI::TopBarHeight};
}

void WorldMapUI::scrollTo(glm::dvec2 point) {
    // `way` is measured from the corner of the map, so scrolling has to begin there and not at the
    // current position. The scroller then limits the way, so a point near the edge may not end up
    // in the middle.
    _scrollbar->resetScrollerPosition();
    Scroller& scroller = _scrollbar->scroller();
    const glm::dvec2 way = (point - middle()) * screenAdaptRatio();
    scroller.setHorizontalScrollPosition(scroller.getHorizontalValidDelta(way.x));
    scroller.setVerticalScrollPosition(scroller.getVerticalValidDelta(way.y));
}

void WorldMapUI::centreOn(const SvgSprite& shape) {
    // Serves zones as well as lands, because `_warZone` has the same origin as `_lands`. The shape
    // must have been drawn at the current scale, or its centre is that of the other zoom level.
    scrollTo(shape.centerPoint() + _lands->position() / screenAdaptRatio());
}

void WorldMapUI::drawLand(Land& land) {
    // Compares with `_select_land`, so a change of the selection has to be stored before the land
    // is drawn.
    const bool owned = ownerOf(*land.land_info) != 0, selected = &land == _select_land.get();
    uint32_t fill = 0;
    // An owned land whose owner has no colour keeps fill 0 and becomes half-transparent black,
    // without the band along its border.
    if (owned && !land.land_info->land_xmo->army_color.empty())
        fill = LegionColorManager::instance()->getColorbyid(land.land_info->land_xmo->army_color[0]->id);
    land.draw(OutlineUnit * _last_scale, fill, owned ? 0.5 : 0, selected ? 0xF4EBE6 : 0x66665A,
              selected ? 4 : 2);
}

// --- The selection ---

bool WorldMapUI::dragHappened() const {
    // The end of a drag also calls `onClick`, so movement in both directions has to be ruled out
    // before a press counts.
    return _scrollbar->dragHappened() || _scrollbar->scroller().horizontalDragHappened();
}

void WorldMapUI::onZoneClick(Zone& zone) {
    _parent.onAddButtonClicked();
    // Comes after the change of zoom, which alters the scale of the zone's centre.
    centreOn(zone);
}

void WorldMapUI::onLandClick(Land& land) {
    // Clears the selection first, so that the old land is drawn with its normal border. Pressing
    // the selected land again ends here with nothing selected.
    const Ref<Land> before = std::exchange(_select_land, nullptr);
    if (before) drawLand(*before);
    if (before.get() == &land) return showSelection(false);
    _select_land = std::static_pointer_cast<Land>(land.shared_from_this());
    drawLand(land);
    _lands->group2D()->add(land.group2D());  // on top, so that its neighbours' lines don't cover its own
    // Raises the label within its own layer as well, above those of the neighbours.
    _landLabels->group2D()->add(land.label->group2D());
    showSelection(true);
}

void WorldMapUI::setSelectLand(uint32_t land_id) {
    const auto land =
        std::ranges::find(_land_list, land_id, [](const auto& one) { return one->land_info->id(); });
    if (land == _land_list.end()) return;
    // Zooms in before centring, because the lands are drawn at the right scale only then.
    if (!isZoomedIn()) _parent.onAddButtonClicked();
    onLandClick(**land);
    centreOn(**land);
}

void WorldMapUI::showSelection(bool shown) {
    _infomation->setVisible(shown);
    shown ? showLandInfomationUI() : setInfomationViewVisible(false);
}

// `_select_land` may be null: a second finger may have zoomed out meanwhile, which clears the selection.
void WorldMapUI::onBottomButtonClicked() {
    if (_select_land) openDialog<WorldMapLandSaleUI>(_select_land->land_info, 0);
}

// Shows the button for the selected land, with the land's name and number of attacks beside it.
void WorldMapUI::showBottomButton(const LandWarLandInfo& land) {
    _selectedName->show(landName(land));
    _selectedAttacks->show(std::to_string(cappedAttacksOn(land)) + "/" +
                           std::to_string(landWar().getLandWarFinalKnockoutMax()));

    const LandWarStageInfo* now = landWar().getNowStage();
    const bool auction = now && now->xmo->stage == LAND_WAR_STAGE_TYPE::AUCTION;
    const bool hasBid = landWar().isAuctionLand(land.id()), isOwn = landWar().isMyLgeionLand(land.id());
    // True while one of the two dialogs exists; the button is disabled for that time and gets its
    // pressed look.
    const bool bidding = WorldMapLandSaleUI::instance() || WorldMapLandConverUI::instance();
    std::string caption = LTString(auction && hasBid ? "TW_MAP_BTN_BTM_5" : "TW_MAP_BTN_BTM_3");
    if (auction && !hasBid) {
        const auto zone_id = static_cast<uint32_t>(land.land_db->zone_id);
        // Counts the lands held in this zone together with those bid on: 2 and 1 with a limit of 5
        // give "(3/5)".
        caption += "(" +
                   std::to_string(landWar().getZoneOccupyLandCount(zone_id) +
                                  landWar().getZoneAuctionLandCount(zone_id)) +
                   "/" + std::to_string(landWar().getLandWarAuctionMax()) + ")";
    }
    _auction->setEnabled(auction && !hasBid && !isOwn && !bidding);
    _auctionDisabled->setFileName(bidding ? "map/Bottm_Button_Press" : "map/Bottm_Button_Disable");
    _auctionText->showIn(bidding ? "#0b0c0a" : "#eae8d6", caption);
}

// --- The panels ---

void WorldMapUI::showLandInfomationUI() {
    // Callers needn't check for a selection: without one, no panel is created and an open search
    // stays open.
    if (!_select_land) return;
    if (!isZoomedIn()) _parent.onAddButtonClicked();
    if (_searchView) _searchView->setVisible(false);
    // The panel is made once and then only hidden, so it has to be given the land each time it is
    // shown.
    if (!_infomationView) addChild(_infomationView = make<WorldMapLandInfomationUI>(*this));
    _infomationView->resetListData(_select_land->land_info);
    _infomationView->setVisible(true);
}

void WorldMapUI::setInfomationViewVisible(bool visible) {
    if (_infomationView) _infomationView->setVisible(visible);
}

// Search and information exclude each other, so showing one hides the other. The search view is
// made at its first use, from the lands that `setDefault` stored.
void WorldMapUI::showSearchView() {
    if (!isZoomedIn()) _parent.onAddButtonClicked();
    setInfomationViewVisible(false);
    if (!_searchView) addChild(_searchView = make<WorldMapSearchUI>(*this, _landInfos));
    _searchView->setVisible(true);
}

void WorldMapUI::hideSearchView() {
    // Needs a search view, so it may be called only after `showSearchView`. The information
    // returns if a land is still selected.
    _searchView->setVisible(false);
    showLandInfomationUI();
}

// --- Updating ---

void WorldMapUI::refresh() {
    showClocks();
    // Only the founder and the auctioneer of a legion get the button, and only while a land is
    // selected.
    _bottomButton->setVisible(_select_land && (Corps::isLegionFounder() || Corps::isLegionAuctioneer()));
    if (_select_land) showBottomButton(*_select_land->land_info);
}

void WorldMapUI::showClocks() {
    // A remaining time of 0 or less means that there is nothing to count down, and the fixed text
    // takes its place.
    if (const int64_t left = landWar().seasonEndTime(); left > 0)
        _countDownText->setText(timeLine("TWMAP_SIGN_TIMELFET", "#cfcdbc", left, "COLOR_WHITE_1"));
    else
        _countDownText->show(LTString("TWMAP_SIGN_FROZEN"));

    const auto line = WarStageLine::now();
    _state_pannel->setVisible(line.has_value());
    if (!line) return;
    _stageName->show(bracketed(line->closed ? "LANDWAR_DESC_NOTOPENYET" : WarStageLine::nameOf(line->stage)));
    // A closed stage has no time below its name, so the name moves down by half its height: 10
    // units for a height of 20.
    _stageName->setY(line->closed ? _stageName->height() / 2 : 0);
    // Empty pieces remove the time of the stage shown before.
    _stageTime->setText(line->closed ? LTPieces()
                                     : timeLine(line->timeKey, "#fff1c9", line->left, "#f39651"));
}
