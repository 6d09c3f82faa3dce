#pragma once
#include "lobby/Page.h"
#include "ui/core/UISprite.h"

class UIButton2D;
class UIImage2D;
class WorldMapUI;

// The page of the land war: its tabs, and behind them the world map or the rankings. The third tab leads to
// the rules, which are a page of their own.
class LandWarUI : public UISprite, public Page, public SingleView<LandWarUI> {
public:
    static constexpr double TopBarHeight = 73;

    explicit LandWarUI(uint32_t mode = 1);  // LAND_WAR_UI_TYPE
    static const ScreenLayout Layout;

    uint32_t mode() const { return _mode; }
    WorldMapUI* mapView() const { return _mapView.get(); }  // null until the map's tab has been chosen

    // A tab's view hands itself over once it is built. The map is kept; the rankings end with the next
    // choice.
    void onContentLoadCompleted(const Ref<UIView>& view);
    void onAddButtonClicked();  // zooms in

    void afterPlace() override;
    std::any asLeft() const override;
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
