#pragma once
#include "ui/core/UIViewContainer2D.h"

class UIButton2D;
class UIScrollBar2D;
class UIText;
class WorldMapUI;
struct LandWarLandInfo;
struct XMO_Land_War_Army_Detail;

// The panel beside the world map with details about the selected land and the legion that owns it.
class WorldMapLandInfomationUI : public UIViewContainer2D {
public:
    explicit WorldMapLandInfomationUI(WorldMapUI& map);
    static const ScreenLayout Layout;

    void resetListData(Ref<LandWarLandInfo> land);  // keeps the owner's tab open if this land has an owner

private:
    void refresh() override;
    void showLand();
    void onAboutButtonClicked(UIButton2D& tab);
    void onGetArmySuccess(const XMO_Land_War_Army_Detail& legion);
    void onGetArmyFailed();
    void onCloseClicked();

    WorldMapUI& _parent;
    Ref<LandWarLandInfo> _selectLand;
    Ref<UIText> _title, _attacks;
    Ref<UIView> _tabs, _noOwner, _tip;
    Ref<UIButton2D> _landTab, _ownerTab;
    Ref<UIScrollBar2D> _About_Land_scrollbar, _About_Leader_scrollbar;
};
