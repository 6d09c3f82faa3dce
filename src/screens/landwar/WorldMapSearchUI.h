#pragma once
#include "screens/kit/Scroll2DUI.h"

class UIButton2D;
class UIText;
class WorldMapSearchListUI;
class WorldMapUI;
struct LandWarLandInfo;

// Lists the lands of one zone and level; those that concern the player's legion come last. Pressing a row
// selects its land on the world map.
class WorldMapSearchUI : public Scroll2DUI {
public:
    using Lands = std::vector<Ref<LandWarLandInfo>>;
    enum Type : uint32_t {
        SCREENING_TYPE_MILITARY_GLORY = 1,  // all of them, sorted by win points
        SCREENING_TYPE_ATTACK,              // all of them, sorted by the number of attacks
        SCREENING_TYPE_OCCUPY,              // lands that the player's legion holds or has bid on
        SCREENING_TYPE_MY_LEGION,           // lands for which the player is in his legion's team
    };

    WorldMapSearchUI(WorldMapUI& map, Lands lands);
    static const ScreenLayout Layout;

private:
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override;
    void refresh() override;
    bool lists(const LandWarLandInfo& land) const;
    void sortLandInfos(Lands& lands) const;

    void onCloseClicked();
    void onLeftClick();
    void onRightClick();
    void onChangeLevel(UIButton2D& button);
    void onChangeType(UIButton2D& button);
    void onButtonClicked(WorldMapSearchListUI& row);

    WorldMapUI& _mapUI;
    const Lands _lands;
    uint32_t _zone_id = 1, _land_type = 1;
    Type _sort_type = SCREENING_TYPE_MILITARY_GLORY;
    Ref<UIText> _title, _zoneName, _none;
    Ref<UIButton2D> _left, _right;
};
