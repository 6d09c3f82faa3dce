/*
 * Shows one ranking of the land war inside LandWarUI, filled from a single server reply. The
 * static open() fetches the players' or the legions' ranking, hands the new view to the host and
 * then fills it through initView(). Which of the two replies is non-null decides between players
 * and legions everywhere in the class. The panel methods sort the reply in place, put the viewer's
 * own row or the unmet requirements on top, and start the scrolling list, which asks
 * creatListItem() for rows by index. Tabs, arrows and changed standings all go through enter(),
 * which requests a ranking again instead of changing this view's data.
 */
#include "screens/landwar/LandWarRankUI.h"

#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "game/goods/Good.h"
#include "game/landwar/LandWarManager.h"
#include "game/legion/Corps.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/rankings/CupManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "screens/kit/BoardRow.h"
#include "screens/kit/Kit.h"
#include "screens/kit/SelectTab.h"
#include "screens/landwar/LandLevelSwitch.h"
#include "screens/landwar/LandWarRankDetailUI.h"
#include "screens/landwar/LandWarUI.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIWindow.h"

namespace {

using Self = LandWarRankUI;
using ListedPlayer = XMO_Land_War_Person_Toplist_role_infos_role_info;
using ListedLegion = XMO_Land_War_Legion_Toplist_legion_infos_legion_info;
using std::to_string;

// onPersionButtonClicked() compares types as numbers: the levels below the highest must be smaller
// than Big, and Total must not be, or the players' tab would ask for a ranking that only legions
// have.
constexpr uint32_t Big = num(LAND_WAR_TOPLIST_TYPE::BIG), Total = num(LAND_WAR_TOPLIST_TYPE::TOTAL);
constexpr uint32_t MaxMembers = 50;

const ScreenLayout PlayerRow{BoardRow::Layout, LayoutName{"land_war_rank"}.row("player"), {}};
const ScreenLayout LegionRow{BoardRow::Layout, LayoutName{"land_war_rank"}.row("legion"), {}};
const ScreenLayout OwnLegionRow{BoardRow::Layout, LayoutName{"land_war_rank"}.row("own_legion"), {}};

// Place 1 gives "landwar_command/rank/Rank_First". Place 0 and places from 4 up give an empty
// path. The test for 0 has to come before the lookup, because place - 1 would wrap around.
std::string badgeOf(uint32_t place) {
    constexpr const char* Badges[]{"Rank_First", "Rank_Second", "Rank_Third"};
    return place >= 1 && place <= 3 ? std::string("landwar_command/rank/") + Badges[place - 1] : "";
}

// Builds the part of a row that players and legions share. Place 0 is shown as "10000+" without a
// badge, while place 2 is shown as "2" with the badge Rank_Second.
Standing standing(uint32_t place, uint32_t points, std::function<void()> open) {
    return {.place = place ? to_string(place) : "10000+",
            .badge = badgeOf(place),
            .score = LT(points, "number.win_point", {"NUMBER_ICON_LAST", "ALIGN_RIGHT"}),
            .open = std::move(open)};
}

// The id is captured by value, since the function runs on a later click, when the arguments of
// this call are gone.
std::function<void()> playerOpener(uint32_t role_id) {
    return [=] { enterPersonalInfoUI(role_id, PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION); };
}

std::function<void()> legionOpener(uint32_t army_id, uint32_t type) {
    return [=] {
        enterLandWarArmyListDetailInfoUI(army_id, LAND_WAR_TOPLIST_TYPE(type), LEGION_INFO_TYPE::SCORE);
    };
}

}  // namespace

// The view named "mylist" is bound to _pinned. It first receives the viewer's own row, and
// showRows() then also uses it as the inherited _mylist.
const ScreenLayout Self::Layout{LayoutName{"land_war_rank"},
                                {{"persion", &Self::_tabs},
                                 {"switch", &Self::_switch},
                                 {"mylist", &Self::_pinned},
                                 {"onSwitchButtonClicked", &Self::onSwitchButtonClicked},
                                 {"onPersionButtonClicked", &Self::onPersionButtonClicked},
                                 {"onHelpButtonClicked", &Self::onHelpButtonClicked}}};

// Does nothing unless LandWarUI is open, as the ranking has no place of its own to appear in. The
// view is created when the reply arrives, with the other kind of data null.
void Self::open(uint32_t mode, uint32_t type) {
    LandWarUI* host = LandWarUI::instance();
    if (!host) return;
    const auto show = [host](const Ref<Self>& ranking) {
        host->onContentLoadCompleted(ranking);
        // The host disposes of the view at once if the player has left the ranking tab in the
        // meantime. Such a view must not be filled.
        if (!ranking->disposed()) ranking->initView();
    };
    if (mode == LAND_WAR_RANK_UI_MODE::PERSSION) {
        LandWarManager::landWarPersonToplist(type, {host, [=](const Ref<XMO_Land_War_Person_Toplist>& reply) {
                                                        show(make<Self>(type, reply, nullptr));
                                                    }});
    } else {
        LandWarManager::landWarLegionToplist(type, {host, [=](const Ref<XMO_Land_War_Legion_Toplist>& reply) {
                                                        show(make<Self>(type, nullptr, reply));
                                                    }});
    }
}

// The height is read from the window once, when the view is made: a window 900 high gives a list
// of 670. The constructor just builds the layout; the contents follow in initView(), after the
// host has accepted the view.
Self::LandWarRankUI(uint32_t type, Ref<XMO_Land_War_Person_Toplist> players,
                    Ref<XMO_Land_War_Legion_Toplist> legions)
    : Scroll2DUI(58, 0, 1, 801, static_cast<uint32_t>(uiWindow().windowSize().y) - 230),
      _topListType(type),
      _xmoPersonData(std::move(players)),
      _xmoLegionData(std::move(legions)) {
    Layout.build(*this);
}

void Self::initView() {
    selectTab(*_tabs, _xmoLegionData ? "legionButotn" : "persionButotn");
    setLandName(*_switch, _topListType, _xmoLegionData != nullptr);
    _xmoLegionData ? setLegionPannel() : setPersonPannel();
}

// --- Players ---

void Self::setPersonPannel() {
    // The order set here is the order of the list, because creatListItem() reads this same vector
    // by index. Sorting therefore has to come before showRows().
    XMO_Land_War_Person_Toplist& board = *_xmoPersonData;
    std::ranges::stable_sort(board.role_infos, {}, &ListedPlayer::serial);
    find("persionPannel")->setVisible(true);
    setNextTarget();

    // Both minimums must be reached, and reaching them exactly is enough. With 100 points and 10
    // battles required, a player with 150 points and 9 battles sees the requirements instead of a
    // row.
    const bool ranked = board.cur_land_win_point >= board.require_land_win_point &&
                        board.cur_battle_num >= board.require_battle_num;
    if (ranked) {
        Standing own =
            standing(board.cur_serial, board.cur_land_win_point, playerOpener(RoleManager::currentRoleID()));
        const auto listed =
            std::ranges::find(board.role_infos, RoleManager::currentRoleID(), &ListedPlayer::role_id);
        // The badge follows the place in the list, not cur_serial, so the pinned row carries the
        // same badge as the player's row below. A player who isn't listed gets none.
        own.badge = listed == board.role_infos.end() ? "" : badgeOf((*listed)->serial);
        const PersonListUI::Player self{RoleManager::currentRoleID(), board.cur_nickname,
                                        board.cur_nationality, board.cur_rank_level};
        _pinned->addChild(make<PersonListUI>(PlayerRow, self, own));
    } else {
        setRequirement("TW_RANKING_PERSON_REREQUEST", board.cur_battle_num, board.require_battle_num,
                       board.cur_land_win_point, board.require_land_win_point);
    }
    // A ranked player passes no tip, so an empty list then stays without a note.
    showRows(board.role_infos.size(), ranked ? nullptr : "TW_PERSON_NOT_IN");
}

void Self::setNextTarget() {
    constexpr size_t Slots = 3;
    constexpr double SlotWidth = 92;
    auto& rewards = _xmoPersonData->person_rewards;
    const uint32_t points = _xmoPersonData->cur_land_win_point;
    find<UIText>("current_value")->show(points);
    // Sorting by target makes the first match the nearest one. With targets of 100, 300 and 600
    // for this level and 250 points, the search stops at 300.
    std::ranges::stable_sort(rewards, {}, &XMO_Land_War_Person_Reward::target);
    const auto next = std::ranges::find_if(rewards, [&](const auto& reward) {
        return reward->land_type == _topListType && reward->target >= points;
    });
    // Past the last target, or without targets for this level, next_target isn't switched on and
    // just the current points are shown.
    if (next == rewards.end()) return;

    find("next_target")->setVisible(true);
    find<UIText>("level_value")->show((*next)->target);
    const size_t count = std::min((*next)->person_rewards.size(), Slots);
    for (size_t i = 0; i < count; ++i) {
        const XMO_Reward& item = *(*next)->person_rewards[i];
        const auto slot = find("reward" + to_string(i + 1));
        slot->setVisible(true);
        // Keeps the row centred when slots stay empty: each filled slot moves right by half the
        // width of the unused ones, before getAdaptX(). Three items move by 0, two by 46 and one
        // by 92. The shift is added to the present position, so running this twice on one view
        // would move the slots twice.
        slot->setAlignPointX(slot->alignPointX() + getAdaptX(double(Slots - count) * SlotWidth / 2));
        // The line separates a slot from the one before it, so the first slot has none.
        slot->find("line")->setVisible(i > 0);
        slot->find<UIText>("num")->show(item.reward_num);
        slot->find<UIText>("desc")->setText(Good(item, Good::HOURS).icon("ALIGN_RIGHT"));
    }
}

// --- Legions ---

void Self::setLegionPannel() {
    XMO_Land_War_Legion_Toplist& board = *_xmoLegionData;
    std::ranges::stable_sort(board.legion_infos, {}, &ListedLegion::serial);
    std::ranges::stable_sort(board.season_rewards, {}, &XMO_Land_War_Toplist_Legion_Reward::start);
    const auto panel = find("legionPannel");
    panel->setVisible(true);

    // The prizes were just sorted by their first place, so this finds the entry for the best
    // places at the highest level. Its rate is in hundredths: 150 is shown as 1.5. Without an
    // entry the text shows 1.
    const auto& stage = landWar().stage();
    const auto best =
        std::ranges::find(board.season_rewards, Big, &XMO_Land_War_Toplist_Legion_Reward::land_type);
    panel->find<UIText>("tip_text")
        ->show(LTString(_topListType == Total ? "EW_RANKING_TOTAL_TIPS" : "TW_RANKING_LEGION_TIPS"),
               {{"num", {stage ? stage->total_land_army_win_point_request : 0}},
                {"number", {best == board.season_rewards.end() ? 1 : (*best)->reward_rate / 100.0}}});
    if (_topListType == Total) {
        const std::string cup =
            CupManager::getCupImageName(num(CUP_TYPE::LAND_WAR), 0, CupManager::SMALL_SIZE);
        if (cup.starts_with("LandWarCup"))  // otherwise there is no current cup
            find<UIImage2D>("cup_icon")->loadImage("Cup", "assets/ui2d/icon/" + cup);
        find<UIText>("cup_text")->show("x" + to_string(me().xAttributeInfo()->land_toplist_cup));
    }

    // A player without a legion has the id 0 and gets the requirements, as does a legion with too
    // few battles.
    if (board.cur_army_id != 0 && board.cur_battle_num >= board.require_battle_num) {
        const LegionListUI::Legion own{board.cur_army_id, board.cur_army_name, board.cur_new_army_icon,
                                       board.cur_total_member, MaxMembers};
        _pinned->addChild(make<LegionListUI>(
            OwnLegionRow, LegionListUI::LandPinned, own,
            standing(board.cur_serial, board.cur_land_win_point, legionOpener(own.id, _topListType))));
    } else {
        setRequirement("TW_RANKING_LEGION_REREQUEST", board.cur_battle_num, board.require_battle_num,
                       board.cur_land_win_point, Configuration::serverSetting.land_legion_win_point);
    }
    // The tip distinguishes a legion that isn't ranked from a player who has no legion.
    showRows(board.legion_infos.size(), Corps::id() ? "TW_LEGION_NOT_IN" : "TW_LEGION_NOT");
}

// --- The list ---

void Self::setRequirement(const char* key, uint32_t battles, uint32_t neededBattles, uint32_t points,
                          int64_t neededPoints) {
    // The present numbers are red and the needed ones keep the text's colour. "MP" contributes
    // just the icon of the points; its 0 isn't displayed.
    constexpr const char* Red = "#d90b23";
    find("requirement")->setVisible(true);
    find<UIText>("requirement/desc")
        ->show(LTString(key),
               {{"num1", {battles, "", Red}},
                {"num2", {neededBattles}},
                {"num3", {LTNumber(points), "", Red}},
                {"num4", {LTNumber(neededPoints)}},
                {"MP", {0, "number.win_point", LTOptions{"NUMBER_ICON_ONLY", "NUMBER_MODE_SMALL"}}}});
}

void Self::showRows(size_t count, const char* tipIfNone) {
    if (count == 0 && tipIfNone) {
        find("empty_note")->setVisible(true);
        find<UIText>("empty_note/text")->show(LTString(tipIfNone));
    }
    _mylist = _pinned;
    initList(0, count);
}

// The index counts from 0 in the sorted vector and must be below the count given to initList().
// The place shown comes from the row's serial, not from the index.
Ref<Scroll2DListUI> Self::creatListItem(uint32_t index) {
    if (_xmoLegionData) {
        const ListedLegion& row = *_xmoLegionData->legion_infos[index];
        const LegionListUI::Legion legion{row.army_id, row.army_name, row.new_army_icon, row.total_member,
                                          MaxMembers};
        return make<LegionListUI>(
            LegionRow, LegionListUI::LandListed, legion,
            standing(row.serial, row.land_win_point, legionOpener(row.army_id, _topListType)));
    }
    const ListedPlayer& row = *_xmoPersonData->role_infos[index];
    const PersonListUI::Player player{row.role_id, row.nickname, row.nationality, row.rank_level};
    return make<PersonListUI>(PlayerRow, player,
                              standing(row.serial, row.land_win_point, playerOpener(row.role_id)));
}

void Self::update(double dt) {
    Scroll2DUI::update(dt);
    // Asks for the same ranking again. The reply produces a new view, and the host then removes
    // this one.
    if (_standings.haveChanged(StandingsWatch::LAND_WAR)) enter(_xmoLegionData != nullptr, _topListType);
}

// --- Buttons ---

void Self::enter(bool ofLegions, uint32_t type) {
    using enum LAND_WAR_RANK_UI_MODE;
    // The tab and the land's name change at once, while the old rows stay until the reply brings a
    // new view. _topListType is const and keeps describing the rows still on screen.
    selectTab(*_tabs, ofLegions ? "legionButotn" : "persionButotn");
    setLandName(*_switch, type, ofLegions);
    lobby().enterLandWarRankUI(num(ofLegions ? LEGION : PERSSION), type);
}

void Self::onSwitchButtonClicked(UIButton2D& arrow) {
    enter(_xmoLegionData != nullptr, adjacentType(_topListType, arrow));
}

// Switches between the legions' and the players' ranking for the same land level. Only legions have a ranking
// for all lands; it is paired with the players' ranking for the highest level.
void Self::onPersionButtonClicked(UIButton2D& tab) {
    scrollbar().scroller().onTouchEnd();
    const bool ofLegions = tab.name() == "legionButotn";
    // From the legions' Total, the players' tab leads to Big; from the players' Big, the legions'
    // tab leads to Total. Lower types pass through unchanged.
    enter(ofLegions, _topListType < Big ? _topListType : ofLegions ? Total : Big);
}

// Filling the panel has already sorted the legions' prizes by start and the players' targets by
// target, so the dialog receives them in that order. The players' season prizes keep the order of
// the reply.
void Self::onHelpButtonClicked() {
    if (const auto& board = _xmoLegionData)
        return openDialog<LandWarRankDetailLegionUI>(_topListType, board->season_rewards,
                                                     board->total_season_rewards);
    openDialog<LandWarRankDetailPersonUI>(_topListType, _xmoPersonData->season_rewards,
                                          _xmoPersonData->person_rewards);
}
