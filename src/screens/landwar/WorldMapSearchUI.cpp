/*
 * Lists the lands of one zone and level beside the world map, narrowed and ordered by a search
 * type. WorldMapSearchUI keeps the full set of lands; refresh filters it with lists, orders it
 * with sortLandInfos and passes the ids to showList, for which creatListItem makes the rows. The
 * buttons change one of the three choices and clear the rows, and refresh then works from the new
 * choice. A row holds a land's id and looks the land up itself; clicking it selects that land on
 * the map.
 */
#include "screens/landwar/WorldMapSearchUI.h"

#include "data/LegionCodes.h"
#include "data/rows/LegionRows.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "net/messages/LandWarMessages.h"
#include "screens/kit/Kit.h"
#include "screens/landwar/LandWarHelpers.h"
#include "screens/landwar/WorldMapUI.h"

namespace {

// The highest zone id that the arrows reach; ids start at 1.
constexpr uint32_t Zones = 3;

// `none` is the text for an empty list; where it is null, nothing is shown.
struct TypeTexts {
    const char *title, *none = nullptr;
};
// Read at _sort_type - 1, so the order of the entries has to follow the numbers of the search
// types.
constexpr TypeTexts Types[]{{"TWMAP_SEARCH_BTN_VP"},
                            {"TWMAP_SEARCH_BTN_AUCTION"},
                            {"TWMAP_SEARCH_BTN_LEGION", "TW_MAP_SEARCH_LEGION_NONE"},
                            {"TWMAP_SEARCH_BTN_PERSON", "TW_MAP_SEARCH_PLAYER_NONE"}};

// How a land is related to the player's legion. Led is like Held, but the player himself is in the team for
// the land. Lists are sorted by the relation; Held and Led count as equal there.
enum Relation { Foreign, Contested, Held, Led };
// Indexed by Relation, so both must keep the same order.
constexpr const char* RelationColors[]{"#808786", "#e28415", "#4fb826", "#bd13e8"};

// The legion's own lands are checked first, so a land that is also up for auction or battle still
// counts as Held or Led.
Relation relationTo(uint32_t land_id) {
    const LandWarManager& war = landWar();
    for (const LandWarBattleInfo& own : war.getLandWarArmyBattleInfo()) {
        if (own.land_id == land_id) return own.in_team ? Led : Held;
    }
    // Without a legion nothing can be contested, whatever the manager reports about the land.
    return Corps::id() && (war.isAuctionLand(land_id) || war.isBattleLand(land_id)) ? Contested : Foreign;
}

// Each filter button carries the number of its choice in param1.
uint32_t numberOf(const UIButton2D& button) { return toU32(toNumber(paramText(button.param1))); }

}  // namespace

class WorldMapSearchListUI : public Scroll2DListUI {
public:
    static const ScreenLayout Layout;

    WorldMapSearchListUI(uint32_t land_id, uint32_t index) : Scroll2DListUI(land_id, index) {
        Layout.build(*this);
    }

    void refresh() override {
        // Fetched again on each refresh, so the row shows current values. If the land isn't found,
        // the row keeps its texts.
        const auto info = landWar().getLandInfoByID(data_id);
        if (!info) return;
        const LandWarLandInfo& land = *info;
        _name->showIn(RelationColors[relationTo(land.id())],
                      std::to_string(index + 1) + ". " + landName(land));
        _money->show(land.land_win_point());
        const LandWarStageInfo* stage = landWar().getZoneStagesByLandId(land.id());
        if (!stage) return;
        // Outside the knockout the plain number of attacks is shown; during it, the capped number
        // in a light colour with the limit in grey behind it.
        if (stage->xmo->stage != LAND_WAR_STAGE_TYPE::KNOCKOUT) {
            _rank->show(attacksOn(land));
            return;
        }
        _rank->setText(joined({LT(cappedAttacksOn(land), "T20", {"#eae8d6", "ALIGN_RIGHT"}),
                               LT(" / " + std::to_string(LandTables::getLandWarFinalKnockoutMax()), "T20",
                                  {"#808786", "ALIGN_RIGHT"})}));
    }

private:
    Ref<UIText> _name, _money, _rank;
};
const ScreenLayout WorldMapSearchListUI::Layout{LayoutName{"world_map_search_list"},
                                                {{"name", &WorldMapSearchListUI::_name},
                                                 {"money", &WorldMapSearchListUI::_money},
                                                 {"rank", &WorldMapSearchListUI::_rank}}};

const ScreenLayout WorldMapSearchUI::Layout{LayoutName{"world_map_search"},
                                            {{"name_text", &WorldMapSearchUI::_title},
                                             {"battleground_name", &WorldMapSearchUI::_zoneName},
                                             {"not_open", &WorldMapSearchUI::_none},
                                             {"left_button", &WorldMapSearchUI::_left},
                                             {"right_button", &WorldMapSearchUI::_right},
                                             {"onCloseClicked", &WorldMapSearchUI::onCloseClicked},
                                             {"onLeftClick", &WorldMapSearchUI::onLeftClick},
                                             {"onRightClick", &WorldMapSearchUI::onRightClick},
                                             {"onChangeLevel", &WorldMapSearchUI::onChangeLevel},
                                             {"onChangeType", &WorldMapSearchUI::onChangeType},
                                             {"onButtonClicked", &WorldMapSearchUI::onButtonClicked}}};

WorldMapSearchUI::WorldMapSearchUI(WorldMapUI& map, Lands lands)
    : Scroll2DUI(45, 332, 1, 332, 225), _mapUI(map), _lands(std::move(lands)) {
    Layout.build(*this);
    // This marks the buttons but sets no filter, so _sort_type and _land_type have to start with
    // the numbers that these two carry.
    selectInGroup(*find<UIButton2D>("type1"));
    selectInGroup(*find<UIButton2D>("level1"));
}

Ref<Scroll2DListUI> WorldMapSearchUI::creatListItem(uint32_t index) {
    return make<WorldMapSearchListUI>(idAt(index), index);
}

void WorldMapSearchUI::refresh() {
    if (!visible()) return;
    // Filters into a new list, because _lands must stay complete for the next choice.
    Lands listed;
    std::ranges::copy_if(_lands, std::back_inserter(listed),
                         [this](const auto& land) { return lists(*land); });
    sortLandInfos(listed);
    std::vector<uint32_t> ids;
    for (const auto& land : listed) ids.push_back(land->id());
    showList(std::move(ids));

    const TypeTexts& texts = Types[_sort_type - 1];
    _title->show(LTString(texts.title));
    _none->show(listed.empty() && texts.none ? LTString(texts.none) : "");
    _zoneName->show(zoneName(_zone_id));
    // The arrows are what keeps _zone_id within 1 to Zones, as their handlers don't check it.
    _left->setEnabled(_zone_id > 1);
    _right->setEnabled(_zone_id < Zones);
}

bool WorldMapSearchUI::lists(const LandWarLandInfo& land) const {
    // Zone and level apply to every search type; the type then narrows the result further.
    if (int64_t{land.land_db->zone_id} != _zone_id || land.land_db->type_id != _land_type) return false;
    const Relation relation = relationTo(land.id());
    // Led alone passes: a land of the legion whose team lacks the player is left out.
    if (_sort_type == SCREENING_TYPE_MY_LEGION) return relation == Led;
    // The occupation search takes the legion's own lands and those it contests by auction, but not
    // those contested by battle alone. The types that are left take every land of the zone and
    // level.
    if (_sort_type != SCREENING_TYPE_OCCUPY || relation >= Held) return true;
    return relation == Contested && landWar().isAuctionLand(land.id());
}

void WorldMapSearchUI::sortLandInfos(Lands& lands) const {
    // Sorts by a key in ascending order: Foreign lands first, then Contested, then the legion's
    // own. Negation puts the larger number first, so 300 points come before 200. Equal lands
    // follow by fewer attacks and then by id, which makes the order definite. The values are
    // signed because unsigned ones would wrap when negated.
    std::ranges::sort(lands, {}, [this](const Ref<LandWarLandInfo>& land) {
        const int64_t attacks = attacksOn(*land), points = land->land_win_point();
        return std::tuple(std::min(relationTo(land->id()), Held),
                          _sort_type == SCREENING_TYPE_ATTACK ? -attacks : -points, attacks, land->id());
    });
}

void WorldMapSearchUI::onCloseClicked() { _mapUI.hideSearchView(); }
void WorldMapSearchUI::onButtonClicked(WorldMapSearchListUI& row) { _mapUI.setSelectLand(row.data_id); }

// A changed filter removes all rows, so that the new list begins at its top.
void WorldMapSearchUI::onLeftClick() {
    --_zone_id;
    removeAllList();
}

void WorldMapSearchUI::onRightClick() {
    ++_zone_id;
    removeAllList();
}

void WorldMapSearchUI::onChangeLevel(UIButton2D& button) {
    selectInGroup(button);
    _land_type = numberOf(button);
    removeAllList();
}

void WorldMapSearchUI::onChangeType(UIButton2D& button) {
    selectInGroup(button);
    // The number goes unchecked into the type and from there into the index of Types, so the
    // buttons must carry 1 to 4.
    _sort_type = Type(numberOf(button));
    removeAllList();
}
