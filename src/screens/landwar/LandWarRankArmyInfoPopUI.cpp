/*
 * Fills a dialog about one legion from an XMO_Army_Info that has already been fetched. onBuilt
 * writes the board, then appends a layer with land results and medals to _list, then a row for
 * each member. _lands decides which points rank the members, and _otherTab is kept just to be
 * passed on when the player switches to the legion's other tab.
 */
#include "screens/landwar/LandWarRankArmyInfoPopUI.h"

#include "data/PlayerCodes.h"
#include "game/landwar/LandTables.h"
#include "game/legion/Corps.h"
#include "game/legion/LegionMedalManager.h"
#include "game/legion/LegionRequests.h"
#include "lobby/DialogOpeners.h"
#include "lobby/LobbyNavigator.h"
#include "net/messages/LandWarMessages.h"
#include "net/messages/LegionMessages.h"
#include "screens/kit/Fitted.h"
#include "screens/kit/Kit.h"
#include "screens/kit/LegionBoard.h"
#include "screens/kit/LegionHistoryUI.h"
#include "screens/kit/MedalBar.h"
#include "screens/kit/People.h"
#include "screens/kit/SelectTab.h"
#include "ui/widgets/native/UIHeadImage2D.h"

namespace {

using Self = LandWarRankArmyInfoPopUI;

const ScreenLayout LandLayer{LayoutName{"land_war_army_info_pop"}.row("landLayer"), {}};
const ScreenLayout MemberRow{LayoutName{"land_war_army_info_pop"}.row("member"), {}};

// Values 1 to 3 pick one land level, so 2 gives points[1], the middle lands. Other values, 0
// included, fail the comparison and give the sum of all three, formed in 64 bits.
int64_t winPoints(const Corps::Member& member, LAND_WAR_TOPLIST_TYPE lands) {
    const int64_t points[]{member.primary_land_win_point, member.middle_land_win_point,
                           member.high_land_win_point};
    return num(lands) - 1 < std::size(points) ? points[num(lands) - 1] : points[0] + points[1] + points[2];
}

}  // namespace

const ScreenLayout Self::Layout{LayoutName{"land_war_army_info_pop"},
                                {{"army_title", &Self::_board},
                                 {"list", &Self::_list},
                                 {"onCloseButtonClicked", &Self::closeUI},
                                 {"onLegionButtonClicked", &Self::onLegionButtonClicked},
                                 {"onLandButtonClicked", &Self::onLandButtonClicked},
                                 {"onLegionHistoryClicked", &Self::onLegionHistoryClicked},
                                 {"onJoinClicked", &Self::onJoinClicked},
                                 {"onMemberClicked", &Self::onMemberClicked}}};

Self::LandWarRankArmyInfoPopUI(Ref<XMO_Army_Info> legion, LAND_WAR_TOPLIST_TYPE lands,
                               LEGION_INFO_TYPE otherTab)
    : _lands(lands), _otherTab(otherTab), _legion(std::move(legion)) {
    Layout.load(*this);
}

void Self::onBuilt() {
    selectTab(*find("tabs"), "land_button");
    showTitle();
    // This call and the next both append to _list, so their order puts the lands above the
    // members.
    showLands();
    showMembers();
    LobbyNavigator(lobby()).close(enterLegionInfoUI.name);
}

void Self::showTitle() {
    uint64_t points = 0;
    for (const auto& level : _legion->land_war_infos) points += level->land_win_point;
    // Comes first because the lines below replace or hide parts of the same board.
    showLegionBoard(*_board, *_legion);
    showWrapped(*_board->find<UIText>("announcement"), _legion->army_notice);
    for (const char* name : {"league", "cups"}) _board->find(name)->setVisible(false);
    _board->find<UIText>("exp_title_text")->show(LTString("TW_BS_SCORE"));
    _board->find<UIText>("exp_text")
        ->setText(LT(points, "number.win_point", {"NUMBER_ICON_LAST", "NUMBER_MODE_SMALL", "ALIGN_RIGHT"}));
    // A mode outside the range from MODE_CLOSE to MODE_PUBLIC is shown as closed.
    if (_legion->army_mode < Army::MODE_CLOSE || _legion->army_mode > Army::MODE_PUBLIC)
        _board->find<UIText>("type_text")->show(LTString("ARMY_CREAT_MODE_CLOSE"));
}

// The button is hidden just for the player's own legion. A player in another legion still sees it.
void Self::refresh() { find("join_army")->setVisible(Corps::id() != _legion->army_id); }

void Self::showLands() {
    using enum LEGION_MEDAL_TYPE;
    constexpr size_t Levels = 3;
    const auto layer = LandLayer.make();
    // There are three slots, land1 to land3, so further entries are ignored. The slot follows the
    // entry's position and the title follows its type: a first entry of type 2 fills land1 with
    // the title LANDWAR_LANDRANK_2.
    for (size_t i = 0; i < std::min(_legion->land_war_infos.size(), Levels); ++i) {
        const XMO_Army_Land_War_Info& level = *_legion->land_war_infos[i];
        const auto land = layer->find("land" + std::to_string(i + 1));
        // A type outside 1 to 3 keeps the title from the layout.
        if (level.type >= 1 && level.type <= Levels)
            land->find<UIText>("title")->show(LTString("LANDWAR_LANDRANK_" + std::to_string(level.type)));
        land->find<UIText>("score_text")->show(LTNumber(level.land_win_point));
        land->find<UIText>("win_rate")
            ->show(LandTables::calculationRate(level.battle_win_num, level.battle_num));
        land->find<UIText>("war_num")->show(level.battle_num);
        land->find<UIText>("land_num")->show(level.land_count);
    }
    // Runs through the four pairs of season and medal type. A medal that the legion lacks leaves
    // its place as the layout has it. The medal lists are taken by pointer and not copied.
    for (const auto& [season, medals] :
         {std::pair("last", &_legion->legion_medals_last_season), {"curr", &_legion->legion_medals}}) {
        for (const auto& [name, type] : {std::pair("victory", VICTORY), {"territory", TERRITORY}}) {
            if (const auto medal = LegionMedalManager::getLegionMedals(*medals, num(type)))
                showMedal(*layer->find(season)->find(name), medal->medal_level);
        }
    }
    _list->appendList(layer);
}

void Self::showMembers() {
    // Highest points first; members with equal points keep their order. This reorders the list
    // inside the shared legion object, not a copy.
    std::ranges::stable_sort(_legion->members, std::greater{},
                             [this](const auto& member) { return winPoints(*member, _lands); });
    for (const auto& member : _legion->members) {
        const auto row = make<UIButton2D>();
        MemberRow.build(*row);
        // onMemberClicked reads this back as uint32_t. std::any does not convert, so a role_id of
        // another type would throw there.
        row->param1 = member->role_id;
        showPlayerName(*row->find<UIText>("user_name"), member->role_id, member->role_nickname);
        row->find<UIHeadImage2D>("flag")->loadHeadIcon(member->role_nationality, member->role_id);
        row->find<UIText>("fund")->show(winPoints(*member, _lands));
        _list->appendList(row);
    }
}

void Self::onLegionButtonClicked() { enterLegionInfoUI(_legion->army_id, _otherTab); }
void Self::onLegionHistoryClicked() { LegionHistoryUI::open(_legion->army_id); }
void Self::onJoinClicked() { joinLegion(*this, _legion->army_id); }

void Self::onMemberClicked(UIButton2D& row) {
    enterPersonalInfoUI(std::any_cast<uint32_t>(row.param1), PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
}
