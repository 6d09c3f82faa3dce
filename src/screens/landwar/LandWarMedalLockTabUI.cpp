/*
 * Shows one of three views inside a dialog and replaces it when the player changes tabs or the
 * legion changes. showContent is the single place that builds a view: _mode picks the class, and
 * the old view goes before the new one is made. The medal view waits for the answer to its medal
 * request before it fills itself in, while the list of locked tanks is put together from the
 * player's own tanks.
 */
#include "screens/landwar/LandWarMedalLockTabUI.h"

#include "data/TankData.h"
#include "data/rows/LegionRows.h"
#include "game/goods/Good.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionMedalManager.h"
#include "game/player/OwnedTanks.h"
#include "net/messages/LegionMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LandWarLockTankListUI.h"
#include "screens/kit/MedalBar.h"
#include "screens/landwar/LandWarCommandUI.h"

namespace {

using enum LAND_WAR_MEDAL_LOCK_TYPE;

class LandWarMedalUI : public UIViewContainer2D {
public:
    // A player without a legion gets the tip and no request. Otherwise the callback ignores its
    // argument, because showMedal reads the medal from Corps and LegionMedalManager.
    LandWarMedalUI() {
        Layout.build(*this);
        if (!Corps::id())
            find("tips_text")->setVisible(true);
        else
            LegionMedalManager::instance()->sendGetLegionMedal(
                {this, [this](const XMO_Army_Medal_Info&) { showMedal(); }});
    }
    static const ScreenLayout Layout;

private:
    static constexpr LEGION_MEDAL_TYPE Victory = LEGION_MEDAL_TYPE::VICTORY;

    static LTValues iconOf(const DB_LEGION_MEDAL& level) {
        const Good bonus(level.medal_level_reward_type, level.medal_level_reward_model,
                         level.medal_level_reward_number, Good::HOURS);
        // A bonus without a number style gets an empty text in place of an icon.
        if (bonus.numberStyle().empty()) return {{"item", {""}}};
        return {{"item", bonus.value({"NUMBER_ICON_ONLY", "NUMBER_MODE_SMALL"})}};
    }

    void showMedal() {
        find("medal")->setVisible(true);
        find<UIText>("title_text")
            ->setText(joined({LT(LTString("EW_MEDAL_VP"), "T26", "#eae8d6"),
                              LT(LTNumber(medalPoints(Victory)), "T26", "#a2d018"), winPointIcon()}));
        showMedalBar(*find("victory_dot"), Victory, true);
        const auto medal = Corps::getLegionMedals(num(Victory));
        setAddition(medal ? medal->medal_level : 0);
        setTips();
    }

    // held is the level that the legion has, or 0 for none. With 0, the current side shows the
    // bonus of level 1 with the value 0, and the next side shows level 1 with its real value. With
    // 2, they show levels 2 and 3.
    void setAddition(uint32_t held) {
        const auto show = [this](const std::string& name, const char* key, const DB_LEGION_MEDAL& level,
                                 bool pays) {
            find<UIText>(name + "_text")->show(LTString(key), iconOf(level));
            find<UIText>(name + "_value_text")
                ->show((pays ? std::to_string(level.medal_level_reward_number) : "0") +
                       (level.medal_level_reward_show_rate ? "%" : ""));
        };
        if (const auto current = LegionMedalManager::getLegionMedalLevel(num(Victory), std::max(held, 1u)))
            show("curr", "EW_MEDAL_CURRENT", *current, held > 0);
        if (const auto next = LegionMedalManager::getLegionMedalLevel(num(Victory), held + 1))
            return show("high", "EW_MEDAL_NEXT", *next, true);
        // There is no next level, so the current one stands alone and moves to x = 0.
        find("arrow_right")->setVisible(false);
        find("next")->setVisible(false);
        find("current")->setAlignPointX(0);
    }

    void setTips() {
        const auto type = LegionMedalManager::getLegionMedalType(num(Victory));
        const int64_t limit = type ? type->reward_day_limit : 0;
        // A limit of 3 and a count of 1 give "2/3". At zero or below, the text of DECAL_0 takes
        // its place. The numbers are signed, so a count above the limit gives a negative result
        // and does not wrap round.
        const int64_t left = limit - LegionMedalManager::getLegionMedalDayCount(num(Victory));
        const std::string remainder =
            left > 0 ? std::to_string(left) + "/" + std::to_string(limit) : LTString("DECAL_0");
        find<UIText>("residue_text")
            ->setText(joined({LT(LTString("EW_MEDAL_REWARDTIME"), "T18", {"#a4a291", "ALIGN_LEFT"}),
                              LT(remainder, "T18", {"#a2d018", "ALIGN_LEFT"})}));
        if (const auto first = LegionMedalManager::getLegionMedalLevel(num(Victory), 1))
            find<UIText>("describe_text")->show(LTString("EW_MEDAL_TIPS"), iconOf(*first));
    }
};
const ScreenLayout LandWarMedalUI::Layout{LayoutName{"land_war_medal"}, {}};

class LandWarLockTankUI : public Scroll2DUI {
public:
    using Tile = LandWarLockTankListUI;

    LandWarLockTankUI() : Scroll2DUI(Tile::CellHeight, Tile::CellWidth, Tile::Columns, 700, 320) {
        Layout.build(*this);
    }
    static const ScreenLayout Layout;

private:
    void refresh() override {
        std::vector<uint32_t> locked;
        for (const Ref<TankData>& tank : ownedTanks().tanks) {
            if (tank->is_usable() && landWar().isLockTank(tank->model_id)) locked.push_back(tank->model_id);
        }
        // Both tips must be set before showList, because locked is moved away there.
        find("tips1")->setVisible(locked.empty());
        find("tips2")->setVisible(!locked.empty());
        showList(std::move(locked));
    }

    Ref<Scroll2DListUI> creatListItem(uint32_t index) override { return make<Tile>(idAt(index), index); }
};
const ScreenLayout LandWarLockTankUI::Layout{LayoutName{"land_war_battle_tank"}, {}};

}  // namespace

const ScreenLayout LandWarMedalLockTabUI::Layout{
    LayoutName{"land_war_medal_lock"},
    {{"onButtonClicked", &LandWarMedalLockTabUI::onButtonClicked},
     {"onCloseButtonClicked", &LandWarMedalLockTabUI::closeUI}}};

// The mode is cast without a check. A value other than LOCK or COMMAND ends up at the medal view
// in showContent.
LandWarMedalLockTabUI::LandWarMedalLockTabUI(uint32_t mode) : _mode(LAND_WAR_MEDAL_LOCK_TYPE(mode)) {
    Layout.load(*this, LandWarMedalUI::Layout.allPictures());
}

void LandWarMedalLockTabUI::onBuilt() { showContent(); }

void LandWarMedalLockTabUI::update(double dt) {
    PopUI::update(dt);
    // Before the first view exists there is nothing to rebuild, and hasChanged is not called.
    if (_content && _legion.hasChanged()) showContent();
}

void LandWarMedalLockTabUI::onButtonClicked(UIButton2D& tab) {
    _mode = LAND_WAR_MEDAL_LOCK_TYPE(tab.serialNO);
    showContent();
}

void LandWarMedalLockTabUI::showContent() {
    for (const char* name : {"medal_button", "lock_button", "command_button"}) {
        const auto tab = find<UIButton2D>(name);
        tab->setEnabled(tab->serialNO != num(_mode));
    }
    // Clears _content before the removal, so that it does not refer to the old view while the new
    // one is built.
    removeChild(std::exchange(_content, nullptr), true);
    if (_mode == LOCK)
        _content = make<LandWarLockTankUI>();
    else if (_mode == COMMAND)
        _content = make<LandWarCommandUI>();
    else
        _content = make<LandWarMedalUI>();
    addChild(_content);
}
