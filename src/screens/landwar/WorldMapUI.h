#pragma once
#include "ui/core/UISprite.h"
#include "ui/core/WaitingHold.h"

class Land;
class LandWarUI;
class SvgSprite;
class UIButton2D;
class UIImage2D;
class UIScrollBar2D;
class UIText;
class UIViewContainer2D;
class WorldMapLandInfomationUI;
class WorldMapSearchUI;
class WorldMapTile;
class Zone;
struct LandWarLandInfo;

// The map of the land war. Zoomed out, it shows the zones. Zoomed in, it shows the lands, and the player can
// select a land to read about it or to bid for it. Once everything is loaded, the map passes itself to its
// host.
class WorldMapUI : public UISprite {
public:
    using Lands = std::vector<Ref<LandWarLandInfo>>;

    explicit WorldMapUI(LandWarUI& host);
    static const ScreenLayout Layout;

    void setSmallMode();
    void setMiddleMode();
    void setSelectLand(uint32_t land_id);  // like a tap on the land, and centres it

    void showSearchView();
    void hideSearchView();
    void setInfomationViewVisible(bool visible);

    void dispose() override;

private:
    void onBuilt() override;
    void update(double dt) override;
    void refresh() override;
    void setDefault(const Lands& lands);
    void addShapes();
    void showOwners(const Lands& lands);

    bool isZoomedIn() const;
    void setScrollBar(double scale);
    bool isCovered() const;
    glm::dvec2 middle() const;
    void scrollTo(glm::dvec2 point);
    void centreOn(const SvgSprite& shape);
    void drawLand(Land& land);

    bool dragHappened() const;
    void onZoneClick(Zone& zone);
    void onLandClick(Land& land);
    void showSelection(bool shown);
    void showLandInfomationUI();
    void onBottomButtonClicked();
    void showBottomButton(const LandWarLandInfo& land);
    void showClocks();

    LandWarUI& _parent;
    WaitingHold _waiting;

    double _last_scale = 1;
    Lands _landInfos;
    uint32_t _stageChangeCount = 0;  // LandWarManager::stageChangeCount() when the owners were requested
    std::vector<Ref<Zone>> _zone_list;
    std::vector<Ref<Land>> _land_list;
    Ref<Land> _select_land;
    Ref<WorldMapSearchUI> _searchView;
    Ref<WorldMapLandInfomationUI> _infomationView;

    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIViewContainer2D> _lands, _warZone, _landLabels, _zoneLabels;
    // The parts of the detailed painting that are drawn below and above the lands.
    Ref<UIViewContainer2D> _closeup, _overLands;
    std::vector<Ref<WorldMapTile>> _tiles;
    Ref<UIImage2D> _auctionDisabled;
    Ref<UIView> _count_down, _state_pannel, _bottomButton, _infomation;
    Ref<UIButton2D> _auction;
    Ref<UIText> _auctionText, _countDownText, _stageName, _stageTime, _selectedName, _selectedAttacks;
};
