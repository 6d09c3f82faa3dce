#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class UIButton2D;
class UIImage2D;
class WorldMapUI;

// The land war's page, whose tabs show the world map and the rankings. The third tab opens the rules, which
// are a separate page.
class LandWarUI : public UISprite, public Page, public SingleView<LandWarUI> {
public:
    static constexpr double TopBarHeight = 73;

    explicit LandWarUI(uint32_t mode = 1);  // LAND_WAR_UI_TYPE
    static const ScreenLayout Layout;

    uint32_t mode() const { return _mode; }
    // Null until the map's tab has been opened, or if the map couldn't be loaded.
    WorldMapUI* mapView() const { return _mapView.get(); }

    // Called by a tab's view once it is built. The map is kept; the rankings are disposed when another tab is
    // opened.
    void onContentLoadCompleted(const Ref<UIView>& view);
    void onAddButtonClicked();  // zooms in

    void afterPlace() override;
    std::any saveState() const override;
    void update(double dt) override;
    void dispose() override;

private:
    void onBuilt() override;
    void refresh() override;
    void onButtonClicked(UIButton2D& tab);
    void onGoButtonClicked();
    void onSubButtonClicked();
    void onSearchButtonClicked();
    void setShowView();
    void showZoom(bool zoomedIn);
    WorldMapUI* shownMap() const;

    uint32_t _mode;
    Ref<WorldMapUI> _mapView;
    Ref<UIView> _rankView;
    Ref<UISprite> _map;
    Ref<UIImage2D> _backdrop;
    Ref<UIView> _mapButtons, _searchGlow;
    Ref<UIButton2D> _battle, _add, _sub;
};
