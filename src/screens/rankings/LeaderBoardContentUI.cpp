/*
 * Requests one ranking and turns the reply into rows. getTopListData() uses the mode to pick a
 * board and the method that shows it. That method reads the reply from topLists(), adds the row of
 * the player or his legion to _pinned, and gives showRows() the number of rows and a maker for
 * them. creatListItem() then calls the maker with a row's index. The makers hold a Ref to the
 * reply, so the data stays alive as long as rows can be made from it.
 */
#include "screens/rankings/LeaderBoardContentUI.h"

#include "data/LegionCodes.h"
#include "data/PlayerCodes.h"
#include "game/legion/Corps.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/rankings/TopListManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/RankingMessages.h"
#include "screens/kit/BoardRow.h"
#include "screens/kit/Kit.h"
#include "screens/rankings/SeasonHeader.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/core/UIWindow.h"

namespace {

using Self = LeaderBoardContentUI;
using Status = PrevLeaderBoardStatus;
using std::to_string;

const ScreenLayout PersonRow{BoardRow::Layout, LayoutName{"leaderboard_person_list"}, {}};
const ScreenLayout LegionRow{BoardRow::Layout, LayoutName{"leaderboard_legion_list"}, {}};

LTPieces score(const LTInput& number, const char* style = "number.score") {
    return LT(number, style, {"ALIGN_RIGHT", "NUMBER_MODE_NORMAL"});
}

// `tickets` is the number that the player or legion has already. The first three places earn another one, so
// their `badge` is a medal with a ticket.
Standing listed(uint32_t index, LTPieces score, bool withTickets, uint32_t tickets) {
    // `index` counts from 0: index 2 gives place "3" with the badge "hof/Place_3", and index 3
    // gives place "4" without a badge. In a ranking without tickets the badge is empty for the
    // first three, too.
    return {.place = to_string(index + 1),
            .badge = withTickets && index < 3 ? "hof/Place_" + to_string(index + 1) : "",
            .score = std::move(score),
            .tickets = withTickets ? std::optional(tickets) : std::nullopt};
}

// A template, because the rows of a reply and the reply itself, which describes the player's own
// legion, name these fields alike.
template <class Record>
LegionListUI::Legion legionOf(const Record& record) {
    return {record.army_id, record.army_name, record.new_army_icon, record.army_member, record.limit_member};
}

// Captures the arguments by value, so the callback can run long after the caller has returned.
std::function<void()> legionOpener(uint32_t army_id, LEGION_INFO_TYPE type) {
    return [=] { enterLegionInfoUI(army_id, type); };
}

}  // namespace

const ScreenLayout Self::Layout{
    LayoutName{"leaderboard_rank"},
    {{"mylist", &Self::_pinned}, {"onLegionArenaButtonClicked", &Self::onLegionArenaButtonClicked}}};

// The last argument follows the window: a height of 768 gives 592.
Self::LeaderBoardContentUI(uint32_t mode)
    : Scroll2DUI(67, 0, 1, 938, static_cast<uint32_t>(uiWindow().windowSize().y) - 176), _mode(mode) {
    Layout.build(*this);
}

// Looks up the mode in the table and requests its board, with the method in the same line as the
// receiver of the reply. A mode that isn't in the table requests nothing.
void Self::getTopListData() {
    using enum TopListManager::Board;
    static constexpr struct {
        uint32_t mode;
        TopListManager::Board board;
        void (Self::*show)();
    } Boards[]{{Status::SEASON_MY_PERSON_MODE, PersonGroup, &Self::showLeague},
               {Status::SEASON_PERSON_MODE, PersonSeason, &Self::showPersonSeason},
               {Status::GLOBAL_PERSON_MODE, PersonGlobal, &Self::showPersonGlobal},
               {Status::SEASON_LEGION_VS_LEGION_MODE, LegionVsLegion, &Self::showClash},
               {Status::SEASON_LEGION_MODE, LegionSeason, &Self::showLegionSeason},
               {Status::GLOBAL_LEGION_MODE, LegionGlobal, &Self::showLegionGlobal}};
    for (const auto& [mode, board, show] : Boards) {
        if (mode == _mode) topLists().requestTopList(board, {this, show});
    }
}

// Sets the maker before initList(), because creatListItem() calls it and an empty std::function
// would throw. The space above the first row is the header's height, or 6 without a header. The
// header is added to the scrolled content, so it moves with the rows.
void Self::showRows(size_t count, Ref<SeasonHeader> header, RowMaker maker) {
    _makeRow = std::move(maker);
    _mylist = _pinned;
    initList(0, count, header ? SeasonHeader::Height : 6);
    if (header) scrollbar().content()->addChild(header);
}

// --- Players ---

void Self::showLeague() {
    // The places are worked out here: the rows are sorted by falling exploit, and rows with equal
    // exploit keep their order but get different places. For example, 50, 80, 80 becomes 80, 80,
    // 50 with the places 1, 2, 3.
    const auto& league = topLists().personGroupToplist;
    std::ranges::stable_sort(league->top_list, std::greater{}, &XMO_Personal_TopList_Ceil::exploit);
    // Also stores the player's own place in role_serial. This has to happen before showPlayers(),
    // which reads it for the pinned row. If the player isn't in the list, role_serial keeps the
    // value it came with.
    for (uint32_t place = 0; const auto& row : league->top_list) {
        row->serial_number = ++place;
        if (row->role_id == RoleManager::currentRoleID()) league->role_serial = place;
    }
    showPlayers(league, make<SeasonHeader>(*league));
}

void Self::showPersonSeason() {
    const auto& season = topLists().personSeasonToplist;
    // Passing the ticket count is what turns on the tickets and medals in the other rows, even if
    // the player's own count is 0.
    showPlayers(season, make<SeasonHeader>(*season), season->hof_ticket_person);
}

void Self::showPersonGlobal() { showPlayers(topLists().personGlobalToplist, nullptr); }

// Pins the player's own row, then sets up the list. Reply can be any ranking of players that has
// role_serial, role_rank_exploit and top_list.
template <class Reply>
void Self::showPlayers(const Ref<Reply>& reply, Ref<SeasonHeader> header, std::optional<uint32_t> tickets) {
    const auto open = [] {
        enterPersonalInfoUI(RoleManager::currentRoleID(), PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
    };
    const Standing own{.place = placeText(reply->role_serial),
                       .score = score(reply->role_rank_exploit),
                       .tickets = tickets,
                       .open = open};
    _pinned->addChild(make<PersonListUI>(PersonRow, PersonListUI::Player::self(), own));
    // Captures the Ref by value, so a later reply in topLists() can't pull the rows away from
    // under the maker.
    showRows(reply->top_list.size(), std::move(header), [reply, tickets](uint32_t index) {
        const XMO_Personal_TopList_Ceil& row = *reply->top_list[index];
        Standing standing = listed(index, score(row.exploit), tickets.has_value(), row.hof_ticket_person);
        // Copies the id, since `row` is a reference that is gone when this call ends.
        standing.open = [id = row.role_id] {
            enterPersonalInfoUI(id, PERSONAL_INFO_TYPE::NO_BACK_HAS_LEIGION);
        };
        const PersonListUI::Player player{row.role_id, row.role_nickname, row.role_nationality,
                                          row.rank_level, row.online_state};
        return make<PersonListUI>(PersonRow, player, standing);
    });
    setMyListVisible(needShowMyList(reply->role_serial));
}

// --- Legions ---

void Self::showLegionSeason() {
    const auto& season = topLists().legionSeasonToplist;
    showLegions(season, make<SeasonHeader>(*season), season->hof_ticket_army);
}

void Self::showLegionGlobal() { showLegions(topLists().legionGlobalToplist, nullptr); }

// The counterpart of showPlayers() for legions. Whether the pinned row appears at all is decided
// in pinLegion().
template <class Reply>
void Self::showLegions(const Ref<Reply>& reply, Ref<SeasonHeader> header, std::optional<uint32_t> tickets) {
    pinLegion(*reply, {.place = placeText(reply->army_serial),
                       .score = score(reply->army_exploit),
                       .tickets = tickets,
                       .open = legionOpener(Corps::id(), LEGION_INFO_TYPE::SCORE)});
    showRows(reply->top_list.size(), std::move(header), [reply, tickets](uint32_t index) {
        const XMO_Legion_TopList_Ceil& row = *reply->top_list[index];
        Standing standing = listed(index, score(row.exploit), tickets.has_value(), row.hof_ticket_army);
        standing.open = legionOpener(row.army_id, LEGION_INFO_TYPE::SCORE);
        return make<LegionListUI>(LegionRow, LegionListUI::Listed, legionOf(row), standing);
    });
}

// There are three outcomes: a player without a legion gets the tips, a reply whose army_id is 0
// pins nothing, and otherwise the legion's row is pinned.
template <class Reply>
void Self::pinLegion(const Reply& reply, const Standing& standing) {
    if (Corps::id() == 0) return setMyListTips();
    if (reply.army_id != 0)
        _pinned->addChild(make<LegionListUI>(LegionRow, LegionListUI::Pinned, legionOf(reply), standing));
}

// Takes the place of the pinned row if the player has no legion. With has_join_army_bonus set it
// shows a fixed text, otherwise one that is filled with the diamonds and the rank from the
// server's settings.
void Self::setMyListTips() {
    const ServerSetting& setting = Configuration::serverSetting;
    find("my_legion_button")->setVisible(true);
    const auto text = find<UIText>("mylist_introduction_text");
    if (me().xAttributeInfo()->has_join_army_bonus)
        return text->showIn("COLOR_APRICOT", LTString("WEEK_LEGION_NOT"));
    text->show(
        LTString("AVATAR_FIRST_ARMY_3"),
        {{"diamond", {setting.first_army_diamond, "number.diamond"}},
         {"rank",
          {LTString("RANK_" + to_string(setting.create_army_rank_level)), "Avatar", "COLOR_LIGHTYELLOW"}}});
}

// --- Legion against legion ---

void Self::showClash() {
    // Real places start at 1, and this value marks a legion that wasn't found in the list.
    constexpr uint32_t NotPlaced = UINT32_MAX;
    const auto clash = topLists().legionVsLegionToplist;
    // More cups come first, and among equals the smaller army_id, because the ids are swapped
    // between the two pairs. Legions 9 and 4 with 5 cups each and legion 12 with 7 cups are
    // ordered 12, 4, 9.
    std::ranges::stable_sort(clash->army_list, [](const auto& a, const auto& b) {
        return std::pair(b->lvl_cup, a->army_id) < std::pair(a->lvl_cup, b->army_id);
    });
    const bool grouped = clash->legion_group_type > 0;
    // Other legions are listed only if the player has a legion, it is in a group and the season is
    // running. In the other cases the count is 0, so `place` stays NotPlaced and one of the tips
    // below is shown.
    const bool listsLegions = Corps::id() != 0 && grouped && !clash->is_close_season;
    const size_t count = listsLegions ? clash->army_list.size() : 0;
    uint32_t place = NotPlaced;
    for (uint32_t i = 0; i < count; ++i) {
        clash->army_list[i]->serial_number = i + 1;
        if (clash->army_list[i]->army_id == Corps::id()) place = i + 1;
    }

    // The order matters when several cases apply: having no legion comes before the closed season,
    // and this before the missing group. If the legions are listed, there are no tips.
    if (Corps::id() == 0)
        setLegionVsLegionTips("LEGION_VS_LEGION_NO_CORPS", "LEGION_ARENA_JOIN_LEGION", false);
    else if (clash->is_close_season)
        setLegionVsLegionTips("MENU_LOL_PAUSE_TIPS", "LEADERBOARD_CHECK_LEVEL", true);
    else if (!grouped)
        setLegionVsLegionTips("LEGION_VS_LEGION_NOT_IN_LEADERBOARD", "LEADERBOARD_CHECK_LEVEL", false);

    // The player's own legion shows his cups before the legion's, such as "3/40", and other
    // legions show just "40".
    const auto cups = [clash](uint32_t legions, bool own) {
        return score((own ? to_string(clash->my_lvl_cup) + "/" : "") + to_string(legions),
                     "number.legion_vs_legion");
    };
    // `place` is also NotPlaced without a group and in the closed season, so these two cases must
    // be tested before "100+". Without a legion, pinLegion() shows its tips and ignores this
    // standing.
    pinLegion(*clash, {.place = !grouped                 ? ""
                                : clash->is_close_season ? "--"
                                : place == NotPlaced     ? "100+"
                                                         : to_string(place),
                       .score = cups(clash->lvl_cup, true),
                       .open = legionOpener(Corps::id(), LEGION_INFO_TYPE::LEGION_VS_LEGION)});
    // The list is sorted already, so index + 1 equals the serial_number set above. The header is
    // left out when no legions are listed.
    showRows(count, listsLegions ? make<SeasonHeader>(*clash, place) : nullptr,
             [clash, cups](uint32_t index) {
                 const XMO_LegionVsLegionList_Ceil& row = *clash->army_list[index];
                 return make<LegionListUI>(
                     LegionRow, LegionListUI::Listed, legionOf(row),
                     Standing{.place = to_string(index + 1),
                              .score = cups(row.lvl_cup, row.army_id == Corps::id()),
                              .open = legionOpener(row.army_id, LEGION_INFO_TYPE::LEGION_VS_LEGION)});
             });
}

// `tips` and `button_text` are keys of translations, not finished texts. The time is shown only
// for the closed season.
void Self::setLegionVsLegionTips(const char* tips, const char* button_text, bool show_time) {
    const auto panel = find("legion_vs_legion");
    panel->setVisible(true);
    panel->find("legion_arena_time")->setVisible(show_time);
    panel->find<UIText>("legion_arena_background_text")->show(LTString(tips));
    panel->find<UIText>("button/text")->show(LTString(button_text));
}

// Explains the leagues or, if the player has no legion, opens the search for one.
void Self::onLegionArenaButtonClicked() {
    if (Corps::id() != 0) return enterLegionVsLegionIntroduceUI();
    lobby().enterMyLegionUI(PrevLegionStatus{num(MY_LEGION_MAIN_UI_TYPE::LEGION_SEARCH_MODE)});
}
