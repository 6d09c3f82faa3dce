// The leaderboards, the leagues, the tank championship and each player's statistics. Bots get new scores
// every season. A veteran starts each season near place 40, and climbs with the points earned in it.
#include "data/PlayerCodes.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/RankingMessages.h"
#include "net/messages/SeasonMessages.h"
#include "peers/hall/Battles.h"
#include "peers/hall/Garage.h"
#include "peers/hall/Mail.h"
#include "peers/hall/Standings.h"
#include "peers/hall/WarClock.h"

namespace hall {

namespace {

using enum REWARD_TYPE;

// Ranks players and legions by the points of the current season and hands out awards when the
// season changes. Standings are computed when they are needed, from saved numbers for players and
// from seeded dice for bots. countBattle() adds a battle's points to the saved numbers, the send
// functions turn standings into replies, and the update listener calls endSeason() once the
// clock's season differs from the saved one. The bots' dice depend on that saved season, so it may
// change only after endSeason() has finished.
constexpr size_t Rows = 100, VeteransPlace = 40;
// These strings are the keys of saved numbers, so renaming one abandons the values stored under
// the old name. The first belongs to the hall, the other two to each role.
const std::string SettledSeason = "settled season", Battled = "battles counted",
                  LeagueToTell = "league to tell";

// One kind of season ranking. Players are ranked by a saved number, bots by a score that is
// computed from the two limits.
struct Board {
    std::string earned;    // name of the savedNumber() that counts a player's points in this season
    uint32_t least, most;  // limits of the points that a bot gets for each of its levels
};
// A bot of level 10 gets 200 to 900 points on the season's board and 10 to 60 flags in the
// championship.
const Board Season{"season score", 20, 90}, Championship{"season flags", 1, 6};

// An award for a range of places or, in FlagPrizes, for a range of flags. A `last` of 0 means that
// the range has no upper end. A range with several awards takes several entries, and Award::add()
// grants all that match.
struct Prize {
    uint32_t first, last;
    REWARD_TYPE type;
    uint32_t number, model = 0;
};
constexpr Prize SeasonPrizes[] = {{1, 1, DIAMOND_CUP, 1}, {1, 1, DIAMOND, 500},  {2, 3, PERSON_CUP, 1},
                                  {2, 3, DIAMOND, 300},   {4, 10, DIAMOND, 150}, {11, 50, DIAMOND, 50}};
constexpr Prize LegionPrizes[] = {
    {1, 1, LEGION_CUP, 1}, {1, 1, DIAMOND, 200}, {2, 3, DIAMOND, 120}, {4, 10, DIAMOND, 40}};
// The last value of a skin piece entry is its model: places 1 to 3 get 40 pieces of model 5.
constexpr Prize ChampionshipPrizes[] = {{1, 3, TANK_SEASON_CUP, 1},      {1, 3, DIAMOND, 400},
                                        {1, 3, TANK_SKIN_PIECE, 40, 5},  {4, 10, DIAMOND, 150},
                                        {4, 10, TANK_SKIN_PIECE, 20, 5}, {11, 50, VOUCHER, 100},
                                        {11, 50, TANK_SKIN_PIECE, 10, 5}};
// These ranges are compared with the player's score, not with a place. 300 flags or more earn 60
// vouchers and 15 pieces, while fewer than 50 earn nothing.
constexpr Prize FlagPrizes[] = {{300, 0, VOUCHER, 60},    {300, 0, TANK_SKIN_PIECE, 15, 2},
                                {150, 299, FUND, 20'000}, {150, 299, TANK_SKIN_PIECE, 8, 2},
                                {50, 149, FUND, 5'000},   {50, 149, TANK_SKIN_PIECE, 4, 2}};
constexpr Prize ClashPrizes[] = {{1, 1, DIAMOND, 150}, {2, 3, DIAMOND, 80}, {4, 10, FUND, 10'000}};

Legions& legions(Hall& hall) { return hall.part<Legions>(); }
uint32_t secondsOfSeason(Hall& hall) { return hall.part<WarClock>().secondsOfSeason(); }

// --- Standings ---

uint64_t botScore(Role& bot, const Board& board) {
    // The seed consists of the bot, the settled season and the board, so a bot keeps its score
    // through a season without having it saved, as long as its level stays the same. Adding `most`
    // gives the two boards different rolls.
    Dice dice(bot.id() * 7919 + bot.hall.savedNumber(SettledSeason) * 31 + board.most);
    return dice.between(board.least * bot.profile.level, board.most * bot.profile.level);
}

// Builds the ranking in two passes, because a veteran's score depends on the bots' ranking. The
// result is a snapshot: points added later appear only in a new call.
Standings<Role> standings(Hall& hall, const Board& board) {
    // Ranks the bots alone, since everyone else scores 0 here.
    const Standings<Role> bots(
        hall.roles(), [&](Role& role) { return role.kind == Role::Bot ? botScore(role, board) : 0; });
    // One point more than the bot in place 40: if that bot has 3,000 points, a veteran starts with
    // 3,001. With fewer than 40 places there is no head start.
    const uint64_t headStart =
        bots.places.size() < VeteransPlace ? 0 : bots.places[VeteransPlace - 1].score + 1;
    return {hall.roles(), [&](Role& role) -> uint64_t {
                if (role.kind == Role::Bot) return botScore(role, board);
                // Only veterans get the head start. Other players are ranked by nothing but what
                // they have earned, so they begin a season with 0.
                return (role.kind == Role::Veteran ? headStart : 0) + role.savedNumber(board.earned);
            }};
}

// Adds up the season scores of the roles by their legion, including the bots' scores and the
// veterans' head starts. A legion without any scoring member gets 0 from the map.
Standings<Legion> legionSeason(Hall& hall) {
    std::map<uint32_t, uint64_t> sums;
    for (const auto& [role, score] : standings(hall, Season).places) sums[role->profile.army_id] += score;
    return {legions(hall).all(), [&](const Legion& legion) { return sums[legion.army_id]; }};
}

// League 1 is the highest, and so is division 1.
struct League {
    uint32_t main, secondary;
    bool operator==(const League&) const = default;
    // Rises by 15 with each step upwards: 80 in league 5, division 3, then 95 in division 2, up to
    // 290 in league 1, division 1.
    uint32_t fundForABattle() const { return 80 + 15 * (3 * (5 - main) + 3 - secondary); }
    // One step up, from division 1 to division 3 of the league above. Above league 1, division 1
    // comes {0, 0}, which means that there is no higher league and ends the loop in
    // listLeagueRewards().
    League next() const {
        return secondary > 1 ? League{main, secondary - 1} : League{main - 1, main > 1 ? 3u : 0};
    }
};
// Maps rank levels 3 to 17 to the 15 divisions, and limits other levels to that range. Level 17
// gives 0 and so league 1, division 1; level 10 gives 7 and so league 3, division 2; level 3 gives
// 14 and so league 5, division 3.
League leagueOf(const Role& role) {
    // The subtraction is unsigned and wraps around for levels above 14, but adding 3 brings it
    // back: for level 17 the result is 0.
    const uint32_t fromTheTop = 14 - std::clamp(role.profile.rank_level, 3u, 17u) + 3;
    return {fromTheTop / 3 + 1, fromTheTop % 3 + 1};
}

template <class Entry>
void listLeagueRewards(std::vector<Ref<Entry>>& list) {
    // Runs from the lowest division to the highest, which makes 15 entries. It is a template
    // because the league board and the battle result have different entry types.
    for (League league{5, 3}; league.main > 0; league = league.next()) {
        Entry& entry = *list.emplace_back(make<Entry>());
        entry.main_group = league.main;
        entry.secondary_group = league.secondary;
        entry.reward_type = num(FUND);
        entry.reward_number = league.fundForABattle();
    }
}

// --- Players' boards ---

template <class Reply>
Reply playersBoard(Role& role, const Standings<Role>& all) {
    // Fills what the players' boards have in common. The time to the season's end is set only in
    // replies that have such a field, so the all-time board can share this code.
    Reply reply;
    reply.role_serial = all.placeOf(&role);
    reply.role_rank_exploit = all.scoreOf(&role);
    if constexpr (requires { reply.season_end_time; }) reply.season_end_time = secondsOfSeason(role.hall);
    all.list(reply.top_list, &XMO_Personal_TopList_Ceil::exploit, Rows);
    for (const auto& row : reply.top_list)
        row->hof_ticket_person = fameTickets(*role.hall.find(row->role_id));
    return reply;
}

void sendSeason(Role& role, const XMO_Personal_Season_TopList_Request&) {
    auto reply = playersBoard<XMO_Personal_Season_TopList>(role, standings(role.hall, Season));
    reply.hof_ticket_person = fameTickets(role);
    for (const Prize& prize : SeasonPrizes)
        append(reply.bonus_list, prize.first, prize.last, prize.type, 0, prize.number);
    role.send(reply);
}

// Shows the season's board reduced to the player's own league. A player without a place in the
// season gets an empty board and no league, but still the list of league rewards.
void sendLeague(Role& role, const XMO_Personal_Group_TopList_Request&) {
    Standings<Role> rivals = standings(role.hall, Season);
    const League league = leagueOf(role);
    // Must be determined before the erasure below, which uses it to empty the whole list for a
    // player without a place.
    const bool placed = rivals.placeOf(&role) != 0;
    std::erase_if(rivals.places,
                  [&](const auto& place) { return !placed || leagueOf(*place.who) != league; });
    auto reply = playersBoard<XMO_Personal_Group_TopList>(role, rivals);
    if (placed) {
        reply.main_group = league.main;
        reply.secondary_group = league.secondary;
        reply.next_main_group = league.next().main;
        reply.next_secondary_group = league.next().secondary;
    }
    listLeagueRewards(reply.bonus_list);
    role.send(reply);
}

// Ranks everyone by the exploit in their profiles, which endSeason() doesn't reset. Bots and
// veterans get no computed points here.
void sendAllTime(Role& role, const XMO_Personal_Global_Toplist_Request&) {
    role.send(playersBoard<XMO_Personal_Global_Toplist>(
        role, {role.hall.roles(), [](const Role& one) { return one.profile.exploit; }}));
}

// --- Legions' boards ---

template <class Reply>
Reply legionsBoard(Role& role, const Standings<Legion>& all) {
    // The counterpart of playersBoard() for legions. `own` is null for a player without a legion,
    // and the legion's description is then left out.
    Reply reply;
    const Legion* own = legions(role.hall).of(role);
    if (own) describe(reply, *own);
    reply.army_serial = all.placeOf(own);
    reply.army_exploit = all.scoreOf(own);
    all.list(reply.top_list, &XMO_Legion_TopList_Ceil::exploit, Rows);
    for (const auto& row : reply.top_list)
        row->hof_ticket_army = fameTickets(role.hall, *legions(role.hall).find(row->army_id));
    return reply;
}

void sendLegionSeason(Role& role, const XMO_Legion_Season_TopList_Request&) {
    auto reply = legionsBoard<XMO_Legion_Season_TopList>(role, legionSeason(role.hall));
    reply.season_end_time = secondsOfSeason(role.hall);
    if (const Legion* own = legions(role.hall).of(role)) reply.hof_ticket_army = fameTickets(role.hall, *own);
    for (const Prize& prize : LegionPrizes)
        append(reply.bonus_list, prize.first, prize.last, 0, prize.type, 0, prize.number);
    role.send(reply);
}

void sendLegionsOfAllTime(Role& role, const XMO_Legion_Global_Toplist_Request&) {
    role.send(legionsBoard<XMO_Legion_Global_Toplist>(
        role, {legions(role.hall).all(), [](const Legion& legion) { return legion.total_exploit.value(); }}));
}

// Legions of other groups count as 0, so only the cups of legions in this group affect its
// ranking.
Standings<Legion> clashLeague(Hall& hall, uint32_t group) {
    return {legions(hall).all(),
            [&](const Legion& legion) { return legion.group_type == group ? legion.lvl_cup : 0; }};
}

// A player without a legion still gets the remaining time, the prizes and the five groups, but no
// ranking.
void sendClash(Role& role, const XMO_LegionVsLegionList_Request&) {
    XMO_LegionVsLegionList_Response reply;
    reply.season_left_time = secondsOfSeason(role.hall);
    if (const Legion* own = legions(role.hall).of(role)) {
        describe(reply, *own);
        reply.lvl_cup = own->lvl_cup;
        reply.my_lvl_cup = Legions::memberOf(*own, role.id())->lvl_cup;
        reply.legion_group_type = own->group_type;
        clashLeague(role.hall, own->group_type)
            .list(reply.army_list, &XMO_LegionVsLegionList_Ceil::lvl_cup, Rows);
    }
    for (const Prize& prize : ClashPrizes)
        append(reply.reward_list, prize.first, prize.last, prize.type, prize.number, 1);
    for (uint32_t group = 1; group <= 5; ++group) append(reply.group_list, group);
    role.send(reply);
}

// Sends the leaders that the main page shows in turn. With the latest possible `update_time`, the client
// never requests them again.
void sendLeaders(Role& role) {
    constexpr size_t Leaders = 5;
    XMO_Thumbnail_List reply;
    // Adds one page with its first five rows. The page and row types are deduced from the
    // arguments, so each row type passed here needs a field named `exploit`.
    const auto board = [&]<class Page, class Row>(std::vector<Ref<Page>>& pages,
                                                  std::vector<Ref<Row>> Page::* rows, const char* title,
                                                  const auto& all) {
        Page& page = *pages.emplace_back(make<Page>());
        page.title = title;
        page.update_time = UINT32_MAX;
        all.list(page.*rows, &Row::exploit, Leaders);
    };
    board(reply.individual_list, &XMO_Thumbnail_List_individual_list_individual_info::rank_info,
          "SEASON_LEADERS_PLAYERS", standings(role.hall, Season));
    board(reply.legion_list, &XMO_Thumbnail_List_legion_list_legion_info::rank_info, "SEASON_LEADERS_LEGIONS",
          legionSeason(role.hall));
    board(reply.land_list, &XMO_Thumbnail_List_land_list_land_list_info::land_rank_info,
          "SEASON_LEADERS_LANDS", landWarLegions(role.hall, num(LAND_WAR_TOPLIST_TYPE::TOTAL)));
    describe(reply, role);
    role.send(reply);
}

// --- The tank championship ---

void sendChampionshipInfo(Role& role, const XMO_Tank_Season_Info_Get&) {
    // Works on a copy of the saved record, so the remaining times filled in below don't get into
    // the saved data.
    XMO_Tank_Season_Info reply = role.savedRecord<XMO_Tank_Season_Info>();
    reply.season_end_left_sec = secondsOfSeason(role.hall);
    reply.battle_end_left_sec = role.hall.part<WarClock>().secondsOfChampionship();
    // A championship cup lasts until endSeason() clears it, hence the same time as the season's.
    reply.cur_cup_left_sec = role.profile.tank_toplist_cup ? reply.season_end_left_sec : 0;
    role.send(reply);
}

void sendChampionship(Role& role, const XMO_Tank_Toplist_Get&) {
    const Standings<Role> all = standings(role.hall, Championship);
    XMO_Tank_Toplist reply;
    reply.season_end_left_sec = secondsOfSeason(role.hall);
    reply.battle_end_left_sec = role.hall.part<WarClock>().secondsOfChampionship();
    reply.role_serial = all.placeOf(&role);
    reply.flag = all.scoreOf(&role);
    all.list(reply.top_list, &XMO_Tank_Toplist_Ceil::flag, Rows);
    const auto offer = [&](TANK_SEASON_REWARD_MODE mode, const Prize& prize) {
        // Numbers the offers through both lists: the prizes for places get 0 to 6, those for flags
        // 7 to 12.
        const size_t order = reply.reward_list.size();
        auto& entry = append(reply.reward_list, mode, prize.first, prize.last, order, order);
        append(entry.reward_list, prize.type, prize.model, prize.number);
    };
    for (const Prize& prize : ChampionshipPrizes) offer(TANK_SEASON_REWARD_MODE::RANK, prize);
    for (const Prize& prize : FlagPrizes) offer(TANK_SEASON_REWARD_MODE::FLAG, prize);
    role.send(reply);
}

// --- Battles and the end of a season ---

// A value of a battle's result that is added up in the player's statistics. Bots and veterans start with
// battles that were never fought: each adds a random value from `least` / 10 to `most` / 10.
struct Tally {
    // Key of the saved number in which countBattle() adds up this value. Renaming it loses what
    // players have collected.
    const char* name;
    // The field that is read from each battle's result, and below it the field of the statistics
    // that receives the sum.
    uint32_t XMO_GameResult_200::* inResult;
    uint32_t XMO_State_Data::* total;
    uint32_t least, most;
};
using Result = XMO_GameResult_200;
using Totals = XMO_State_Data;
// statisticsOf() rolls once for each entry, in this order and with a fixed seed. Inserting or
// moving an entry therefore changes the invented statistics of the entries after it.
constexpr Tally Tallies[] = {{"kills", &Result::killed, &Totals::total_killed, 12, 24},
                             {"deaths", &Result::dead, &Totals::total_dead, 6, 18},
                             {"damage", &Result::hit_value, &Totals::hit_value, 25'000, 60'000},
                             {"damage taken", &Result::be_hit_value, &Totals::be_hit_value, 20'000, 45'000},
                             {"hits taken", &Result::be_hit_times, &Totals::be_hit_times, 90, 180},
                             {"shots", &Result::fire_count, &Totals::fire_count, 300, 400},
                             {"hits", &Result::score_count, &Totals::score_count, 120, 260},
                             {"distance", &Result::run_distance, &Totals::run_distance, 9'000, 16'000},
                             {"assists", &Result::help_killed, &Totals::help_killed, 5, 9},
                             {"one-shot kills", &Result::one_shot_killed, &Totals::one_shot_killed, 1, 6}};

// Adds a battle to the player's statistics and season points, then fills in the result's ranking,
// league, clash and championship parts. A player who left early keeps the points and statistics
// but gets no league fund, clash cups or flags.
void countBattle(Role& role, const arena::Outcome& outcome, XMO_GameResult_200& result) {
    ++role.savedNumber(Battled);
    for (const Tally& tally : Tallies) role.savedNumber(tally.name) += result.*tally.inResult;

    // The points have to be added between the two snapshots, as their difference shows how far the
    // player has climbed.
    const Standings<Role> before = standings(role.hall, Season);
    role.savedNumber(Season.earned) += result.exploit;
    const Standings<Role> after = standings(role.hall, Season);
    if (const uint32_t place = after.placeOf(&role)) {
        result.role_new_serial = place;
        // A player who had no place before is shown as unmoved rather than as coming from place 0.
        result.role_old_serial = before.placeOf(&role) ? before.placeOf(&role) : place;
        // Lists three rows with as many of the overtaken players as possible. More rows would cover the
        // statistics of the result page.
        const uint32_t above = result.role_old_serial > place + 1 ? 0 : 1;
        // After a climb from 12 to 9 the rows are 9 to 11. After one from 12 to 11 they are 10 to
        // 12, with one rival above. The maximum keeps the first row at 1 for the leader, who has
        // nobody above.
        const uint32_t first = std::max(place, above + 1) - above;
        after.list(result.rank, &XMO_GameResult_200_rank_rank_list::exploit, first + 2, first);
    }
    const League league = leagueOf(role);
    result.main_group = league.main;
    result.secondary_group = league.secondary;
    listLeagueRewards(result.season_groups);
    if (!outcome.left) result.total_fund += role.change(FUND, 0, league.fundForABattle())->number;
    // The group is set even for a player who left, while the cups are then 0. The same number goes
    // to the legion and to the member, in line with beginClash(), where a legion's cups are the
    // sum of its members'.
    if (Legion* own = legions(role.hall).of(role);
        own && result.battle_type == BATTLE_TYPE::LEGION_VS_LEGION_TYPE) {
        result.lvl_cup = outcome.left ? 0 : Legions::clashCups(outcome.won);
        result.lvl_group_type = own->group_type;
        own->lvl_cup += result.lvl_cup;
        Legions::memberOf(*own, role.id())->lvl_cup += result.lvl_cup;
    }
    if (result.battle_type == BATTLE_TYPE::TANK_SEASON && !outcome.left &&
        role.hall.part<WarClock>().secondsOfChampionship() > 0) {
        // A victory with 4 kills brings 14 flags, a defeat with 4 kills brings 7. Nothing is
        // counted once the championship's time has run out, even if the season goes on.
        result.tank_toplist_flag = (outcome.won ? 10 : 3) + outcome.own().tally.kills;
        role.savedNumber(Championship.earned) += result.tank_toplist_flag;
    }
}

// A player's awards. add() puts cups into the profile at once; give() sends the rest by mail.
struct Award {
    Letter letter{"SEASON_MAIL_TITLE", "SEASON_MAIL_TEXT"};
    std::vector<Change> cups;

    // `reached` is a place or a number of flags, depending on the list. A place of 0, meaning
    // none, is below every range of places and earns nothing.
    void add(Role& role, std::span<const Prize> prizes, uint32_t reached) {
        for (const Prize& prize : prizes) {
            // Place 1 passes for both the cup and the 500 diamonds of SeasonPrizes. 450 flags pass
            // for the range that starts at 300, because its `last` is 0.
            if (reached < prize.first || (reached > prize.last && prize.last != 0)) continue;
            using enum REWARD_TYPE;
            if (std::ranges::count(std::array{PERSON_CUP, LEGION_CUP, DIAMOND_CUP, TANK_SEASON_CUP},
                                   prize.type))
                cups.push_back(role.change(prize.type, 0, prize.number));
            else
                letter.attach(num(prize.type), prize.model, prize.number);
        }
    }
    // Call this once, after all add() calls, since it moves the cups out. A player with cups but
    // no other awards still gets the letter, with a text of its own.
    void give(Role& role) {
        if (cups.empty() && letter.attached.empty()) return;
        if (!cups.empty()) letter.text = "SEASON_MAIL_TEXT_CUP";
        sendMail(role, letter);
        if (!cups.empty()) role.push(std::move(cups));
    }
};

// Announces the league once after each season that the player has fought in, if necessary at the next
// sign-in.
void announceLeague(Role& role) {
    // The check for being online must come first: the exchange clears the mark, and an offline
    // player would lose the notice.
    if (!role.online() || !std::exchange(role.savedNumber(LeagueToTell), 0)) return;
    XMO_Group_Notice notice;
    notice.main_group = leagueOf(role).main;
    notice.secondary_group = leagueOf(role).secondary;
    role.send(notice);
}

// Starts a new season of the legions' clash: players have no cups, and bots get all of theirs at once.
void beginClash(Hall& hall) {
    Dice dice(static_cast<uint32_t>(hall.savedNumber(SettledSeason)) + 8);
    for (const Ref<Legion>& legion : legions(hall).all()) {
        // Starts from 0 so that the legion's cups become exactly the sum of its members' new ones.
        // A bot gets its cups from dice seeded with the season.
        legion->lvl_cup = 0;
        for (const Ref<Member>& member : legion->members) {
            member->lvl_cup = hall.find(member->role_id)->kind == Role::Bot ? dice.below(90) : 0;
            legion->lvl_cup += member->lvl_cup;
        }
        legions(hall).tell(*legion, legions(hall).recordOf(*legion));
    }
}

// Gives the season's awards to the players who have fought in it. Cups last for one season.
void endSeason(Hall& hall) {
    // All three rankings are taken before the loop, because it clears each player's points in
    // turn. Computed inside it, they would rank later players against rivals already reset to 0.
    const Standings<Role> season = standings(hall, Season), championship = standings(hall, Championship);
    const Standings<Legion> ofLegions = legionSeason(hall);
    for (Role* role : hall.roles()) {
        // Bots have nothing to settle: their scores change by themselves when the saved season
        // does.
        if (role->kind == Role::Bot) continue;
        XMO_Attribute_Info_200& profile = role->profile;
        // Last season's cups go before the new ones are added. That way the championship cup read
        // further down can only come from this season.
        profile.person_cup = profile.legion_cup = profile.diamond_cup = profile.tank_toplist_cup = 0;
        Award award;
        // Reads the points and clears them in one step. Any points at all count as having fought.
        const bool fought = std::exchange(role->savedNumber(Season.earned), 0) != 0;
        if (fought) {
            award.add(*role, SeasonPrizes, season.placeOf(role));
            // Adds 1 for a place among the first three and 0 otherwise.
            role->savedNumber("fame tickets") += season.placeOf(role) <= 3;
            if (const Legion* own = legions(hall).of(*role)) {
                award.add(*role, LegionPrizes, ofLegions.placeOf(own));
                // This ranking can be computed inside the loop, as the legions' cups stay
                // untouched until beginClash() runs at the end.
                award.add(*role, ClashPrizes, clashLeague(hall, own->group_type).placeOf(own));
            }
        }
        auto& record = role->savedRecord<XMO_Tank_Season_Info>();
        // Stays 0 for a player who earned no flags in this season.
        record.last_season_serial = 0;
        if (std::exchange(role->savedNumber(Championship.earned), 0)) {
            const uint32_t place = record.last_season_serial = championship.placeOf(role);
            // A lower place is better, and 0 means that there is no best place yet. With a best of
            // 5, place 3 replaces it and place 8 doesn't.
            if (record.best_serial == 0 || place < record.best_serial) record.best_serial = place;
            award.add(*role, ChampionshipPrizes, place);
            award.add(*role, FlagPrizes, championship.scoreOf(role));
        }
        // Relies on add() having put the cup into the profile already. After two cups in a row,
        // another one makes the count 3, and a season without one sets it back to 0.
        record.total_tank_championship_cup += profile.tank_toplist_cup;
        record.consecutive_tank_championship_cup =
            profile.tank_toplist_cup ? record.consecutive_tank_championship_cup + 1 : 0;
        award.give(*role);
        // The OR keeps an older notice for a player who has been offline since then and didn't
        // fight in this season.
        role->savedNumber(LeagueToTell) |= fought;
        announceLeague(*role);
    }
    // Has to come after the loop, which still needs the old cups for the clash prizes.
    beginClash(hall);
}

// Gives a new veteran a plausible past. Third place last season is within the range that earns a
// championship cup, which fits the cup in the profile and the count of 1 in a row.
void decorateVeteran(Role& role) {
    if (role.kind != Role::Veteran) return;
    role.profile.person_cup = role.profile.legion_cup = role.profile.tank_toplist_cup = 1;
    auto& record = role.savedRecord<XMO_Tank_Season_Info>();
    record.consecutive_tank_championship_cup = 1;
    record.total_tank_championship_cup = 3;
    record.best_serial = 2;
    record.last_season_serial = 3;
}

// The order 50 lets these handlers replace the quiet ones of order 1, and puts countBattle()
// before the result steps of order 60, which need the clash group and the fund it sets.
const Feature rankings(50, [](Hall& hall) {
    hall.onCreated.add(decorateVeteran);
    hall.onUpdate.add([&hall] {
        const int64_t season = hall.part<WarClock>().season();
        // Compares for inequality only, so if several seasons pass between two updates, they are
        // settled together, once.
        if (hall.savedNumber(SettledSeason) == season) return;
        // Must run before the new season is saved. Otherwise the bots would have the new season's
        // scores, and the players' awards would depend on the wrong ranking.
        endSeason(hall);
        hall.savedNumber(SettledSeason) = season;
        hall.touch();
    });
    hall.afterProfile.add(sendLeaders);
    hall.afterProfile.add(announceLeague);
    hall.part<Battles>().onResult.add(countBattle);

    hall.on<XMO_Personal_Season_TopList_Request>(sendSeason);
    hall.on<XMO_Personal_Group_TopList_Request>(sendLeague);
    // Adds the legion's place within its own clash group to its record.
    legions(hall).onRecord.add([&hall](XMO_Army_Info& record) {
        record.lvl_serial = clashLeague(hall, record.group_type).placeOf(legions(hall).find(record.army_id));
    });
    hall.on<XMO_Personal_Global_Toplist_Request>(sendAllTime);
    hall.on<XMO_Legion_Season_TopList_Request>(sendLegionSeason);
    hall.on<XMO_Legion_Global_Toplist_Request>(sendLegionsOfAllTime);
    hall.on<XMO_LegionVsLegionList_Request>(sendClash);
    hall.on<XMO_LegionVsLegionTime_Request>([](Role& role, const auto&) {
        XMO_LegionVsLegionTime_Response reply;
        reply.season_left_time = secondsOfSeason(role.hall);
        role.send(reply);
    });
    hall.on<XMO_Thumbnail_Get_List>([](Role& role, const auto&) { sendLeaders(role); });
    hall.on<XMO_Tank_Season_Info_Get>(sendChampionshipInfo);
    hall.on<XMO_Tank_Toplist_Get>(sendChampionship);
    hall.on<XMO_State_Get_Data>([](Role& role, const auto& request) {
        // An unknown id is answered with the statistics of the player who asks.
        Role* viewed = role.hall.find(request.role_id);
        role.send(statisticsOf(viewed ? *viewed : role));
    });
});

}  // namespace

Standings<Role> seasonStandings(Hall& hall) { return standings(hall, Season); }

// Combines the profile, the saved counts and, for battles that were never fought here, invented
// values. The listeners of beforeProfile run first, so that their changes to the profile are
// included.
XMO_State_Data statisticsOf(Role& role) {
    role.hall.beforeProfile.tell(role);
    const XMO_Attribute_Info_200& profile = role.profile;
    XMO_State_Data data;
    describe(data, role);
    data.level = profile.level;
    data.cur_exp = profile.killed;
    data.exploit = profile.exploit;
    data.sign_info = role.savedRecord<XMO_Sign_Info_Change>().sign_info;
    data.vip_level = profile.vip_level;
    data.vip_exp = profile.vip_exp;
    data.vip_left_sec = profile.vip_left_sec;
    data.achievement_point = role.kind == Role::Bot ? 15 * profile.level : profile.achievement_point;

    // Seeded with the id alone, so a role shows the same invented averages each time.
    Dice dice(role.id());
    data.total_war_count = profile.total_war_count;
    // Battles in the profile that countBattle() hasn't counted. With 130 in total and 30 counted,
    // 100 remain; a roll of 15 for kills then gives 100 * 15 / 10 = 150, plus the kills really
    // counted.
    const int64_t seededBattles = std::max<int64_t>(profile.total_war_count - role.savedNumber(Battled), 0);
    for (const Tally& tally : Tallies) {
        data.*tally.total = static_cast<uint32_t>(seededBattles * dice.between(tally.least, tally.most) / 10 +
                                                  role.savedNumber(tally.name));
    }
    // The multiplication has 64 bits because hits times 100 can exceed 32 bits. 260 hits with 400
    // shots give 65, and no shots give 0 instead of a division by zero.
    data.hit_percent =
        data.fire_count ? static_cast<uint32_t>(uint64_t{data.score_count} * 100 / data.fire_count) : 0;

    const Tank& tank = tankInUse(role);
    data.tank_model = tank.model_id;
    data.pattern_model = looksOf(tank, true).pattern;
    data.decal_model = looksOf(tank, true).decal;
    data.combat_effectiveness = static_cast<uint32_t>(attributesOf(role, tank).combat_effectiveness);

    const Standings<Role> season = standings(role.hall, Season);
    data.season_exploit = season.scoreOf(&role);
    // Without points in this season, the league fields stay unset.
    if (data.season_exploit) {
        data.main_group = leagueOf(role).main;
        data.secondary_group = leagueOf(role).secondary;
    }
    // Bots' cups are derived from their fame tickets: 4 tickets show a person, a legion and a
    // championship cup, while the diamond cup takes 5. For others this is 0, and only the cups in
    // the profile count.
    const uint32_t botsCups = role.kind == Role::Bot ? fameTickets(role) : 0;
    data.person_cup = profile.person_cup + (botsCups > 0);
    data.legion_cup = profile.legion_cup + (botsCups > 2);
    data.diamond_cup = profile.diamond_cup + (botsCups > 4);
    data.tank_toplist_cup = profile.tank_toplist_cup + (botsCups > 3);
    data.has_person_cup = data.person_cup > 0;
    data.has_legion_cup = data.legion_cup > 0;
    data.land_toplist_cup = profile.land_toplist_cup;
    data.land_toplist_cup_left_sec = profile.land_toplist_cup_left_sec;

    if (const Legion* legion = legions(role.hall).of(role)) {
        describe(data, *legion);
        const Member& member = *Legions::memberOf(*legion, role.id());
        data.total_army_exploit = member.exploit_score;
        data.primary_land_win_point = landPointsOf(member, 1);
        data.middle_land_win_point = landPointsOf(member, 2);
        data.high_land_win_point = landPointsOf(member, 3);
    }
    return data;
}

}  // namespace hall
