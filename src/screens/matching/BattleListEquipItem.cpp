/*
 * Fills the equipment bar from the player's default tank and turns a press on one of its buttons
 * into a request for the loadout dialog. A refresh first places the look buttons and the tank,
 * then fills the technology slots, and both steps draw their icons through showIcon(), where an
 * empty path stands for a free slot. A press looks up its button name in Ways, so the names in the
 * layout, in that table and in the slot lists must agree. Before the dialog opens, a running team
 * or queue has to be dealt with, and the press is then repeated through a callback.
 */
#include "screens/matching/BattleListEquipItem.h"

#include "analytics/AnalyticsManager.h"
#include "data/TankData.h"
#include "data/TechInfo.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankGroupManager.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TechManager.h"
#include "game/matching/BattleManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/PlayerProfile.h"
#include "lobby/DialogOpeners.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TankPhoto.h"
#include "screens/matching/BattleLegionTeamUI.h"
#include "screens/matching/BattleListItem.h"
#include "screens/matching/BattleUI.h"

namespace {

// The part of the loadout dialog that a button opens. In that dialog, the slots of the technologies have the
// same names as these buttons.
struct Way {
    // Compared with the name of the pressed button. A techIndex of 0 marks an entry that isn't a
    // technology slot.
    std::string_view button;
    uint32_t mode, facade_mode, techIndex;
};
constexpr uint32_t TECH_INFO_TYPE_ACTIVE = 1, TECH_INFO_TYPE_UNACTIVE = 2;
// The four looks share mode 2 and differ only in facade_mode. The technologies share mode 3 and
// are told apart by the button name, which is passed on to the dialog.
constexpr Way Ways[] = {{"tank", 1, 0, 0},
                        {"pattern", 2, 1, 0},
                        {"decal", 2, 2, 0},
                        {"composedpattern", 2, 3, 0},
                        {"skin", 2, 4, 0},
                        {"active_1", 3, 0, TECH_INFO_TYPE_ACTIVE},
                        {"unactive_1", 3, 0, TECH_INFO_TYPE_UNACTIVE},
                        {"unactive_2", 3, 0, TECH_INFO_TYPE_UNACTIVE}};

// A missing look and one whose modelID is 0 both give an empty path, which showIcon() draws as a
// free slot.
template <class Look>
std::string iconOf(const Ref<Look>& worn) {
    return worn && worn->modelID ? worn->resourcePath() : std::string();
}

// Returns the skills of the fitted technologies of one kind, in the order of their slots.
std::vector<uint32_t> creatTechList(SKILL_TRIGGER_MODE_TYPE mode) {
    // Types without technology info are skipped and leave no gap, so a later skill moves up to an
    // earlier button.
    std::vector<uint32_t> skills;
    for (const uint32_t type : techs().getTechnologyEquippedList()) {
        const auto tech = techs().getThisTechnologyInfo(type);
        if (tech && tech->triggerMode() == mode) skills.push_back(tech->skillId());
    }
    return skills;
}

}  // namespace

const ScreenLayout BattleListEquipItem::Layout{
    LayoutName{"battle_equip"},
    {{"tech_list", &BattleListEquipItem::_list},
     {"onBattleTankEquipClicked", &BattleListEquipItem::onBattleTankEquipClicked}}};

BattleListEquipItem::BattleListEquipItem(BattleUI& page) : _page(page) { Layout.build(*this); }

// Without a default tank the bar keeps what it showed before.
void BattleListEquipItem::refresh() {
    const auto tank = OwnedTanks::defaultTank();
    if (!tank) return;
    setButton(*tank);
    setTechList(*tank);
}

void BattleListEquipItem::showIcon(std::string_view button, const std::string& url) {
    const auto slot = _list->children()[button];
    const auto icon = slot->find<UIImage2D>("tech_icon");
    // Exactly one of the two pictures is visible. Both are set on each call because the slot may
    // have shown the other one before.
    slot->find("tech_icon_null")->setVisible(url.empty());
    icon->setVisible(!url.empty());
    if (!url.empty()) icon->loadImage(url, url);
}

// Places the buttons from right to left, beginning beside the technologies or, if there are none, in their
// place.
void BattleListEquipItem::setButton(const TankData& tank) {
    constexpr double Step = 75, SlotWidth = 65;
    const bool composed = TankGroupManager::allowsComposedPatterns();
    // The position of the rightmost button. Without unlocked technologies the row starts 250 units
    // further right, in the space they would take.
    double x = me().hasUnlockedTech() ? 575 : 825;
    const auto put = [&](std::string_view button, bool shown, const std::string& icon) {
        const auto slot = _list->children()[button];
        slot->setVisible(shown);
        // A hidden button returns before x is moved, so its neighbours close the gap. With
        // technologies unlocked, a single skin and no composed patterns, the decal lands at 575
        // and the pattern at 500.
        if (!shown) return;
        slot->setX(getAdaptX(x));
        showIcon(button, icon);
        x -= Step;
    };
    const uint32_t skin = tank.defaultSkinID();
    // With a single skin there is nothing to choose, so the button is hidden. The tank's standard
    // skin counts as a free slot; cmp_equal compares the two ids correctly even if one is signed
    // and the other isn't.
    put("skin", tank.tank_skins().size() > 1,
        std::cmp_equal(skin, tank.model_db->default_skin_id) ? "" : TankSkinManager::getTankSkinUrl(skin));
    put("composedpattern", composed, iconOf(tank.defaultComposedPattern()));
    put("decal", true, iconOf(tank.defaultDecal()));
    put("pattern", true, iconOf(tank.defaultPattern()));
    const auto slot = _list->children()["tank"];
    // The tank's button is aligned by its right edge, since x has already moved one step past the
    // last button. If the pattern is at 500, x is 425 and the edge is at 490, which leaves 10
    // units between them.
    slot->setX(getAdaptX(x + SlotWidth) - slot->width());
    slot->find<UIText>("name")->show(replaceFirst(TankManager::getTankName(tank.model_id), "\n", " "));
    showTank(*slot->find<UIImage2D>("tech_icon"), tank);
}

void BattleListEquipItem::setTechList(const TankData& tank) {
    const auto fill = [&](std::initializer_list<const char*> slots, uint32_t count,
                          SKILL_TRIGGER_MODE_TYPE mode) {
        const std::vector<uint32_t> skills = creatTechList(mode);
        size_t i = 0;
        for (const char* slot : slots) {
            // The tank's model limits the slots: with an unactive_tech_num of 1, "unactive_1" is
            // shown and "unactive_2" is hidden. The icon is set even on a hidden slot.
            _list->children()[slot]->setVisible(me().hasUnlockedTech() && i < count);
            showIcon(slot, i < skills.size()
                               ? pictureUrl("icon/technology/skill_middle_" + std::to_string(skills[i]))
                               : "");
            ++i;
        }
    };
    using enum SKILL_TRIGGER_MODE_TYPE;
    fill({"active_1"}, tank.model_db->active_tech_num, TECH_TYPE_SKILL_ACTIVE);
    fill({"unactive_1", "unactive_2"}, tank.model_db->unactive_tech_num, TECH_TYPE_SKILL_PASSIVE);
}

// The callbacks keep a reference to the button, so it has to outlive the question put to the
// player.
void BattleListEquipItem::onBattleTankEquipClicked(UIButton2D& button) {
    const Callback<> again{this, [this, &button] { onBattleTankEquipClicked(button); }};
    // Closes the team panel before it repeats the press. Otherwise the player would be asked again after
    // leaving the team.
    const Callback<> closeAndRepeat{this, [this, again] {
                                        _page.clearLegionTeamView();
                                        again();
                                    }};
    if (battles().checkInTeamAndOnMatch(closeAndRepeat)) return;
    // This covers a panel whose card demands it through locksLoadout(), even when no team exists
    // yet and only the preview is open.
    if (const auto* host = _page.teamHost(); host && host->locksLoadout() && _page.legion_team().visible()) {
        confirmWhile([this] { return _page.teamHost() != nullptr; }, "BATTLE_OUT_TEAM", closeAndRepeat);
        return;
    }
    // The result is used without a check for the end of the table, so each button that leads here
    // needs an entry in Ways.
    const Way& way = *std::ranges::find(Ways, button.name(), &Way::button);
    AnalyticsManager::sendClick(ClientType::BATTLE_ITEM, std::to_string(way.mode));
    enterFightReady(way.mode, way.facade_mode, way.techIndex ? button.name() : "", way.techIndex);
}
