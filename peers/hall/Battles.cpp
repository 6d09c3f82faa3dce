/*
 * Takes a player from the request for a battle to its rewards. An Entry is checked, one map is
 * chosen, the fuel is paid and an arena::Ticket goes to the battle server, while the client gets a
 * Seat with the same session. The server runs on the hall's clock and calls back to charge
 * diamonds and to report the end. The end passes through fixed stages: reportOf() notes the old
 * levels, reward() or promote() changes the role, and writeTotals() reads the new totals. Swapping
 * them would send wrong numbers.
 */
#include "peers/hall/Battles.h"

#include "data/BattleKind.h"
#include "peers/battle/Battle.h"

#include "data/GameStep.h"
#include "data/rows/BattleRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/TankRows.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/NoticeMessages.h"
#include "peers/battle/Mode.h"
#include "peers/hall/Economy.h"
#include "peers/hall/FuelFeature.h"
#include "peers/hall/Garage.h"

namespace hall {

namespace {

using arena::Lesson;
using enum BATTLE_TYPE;
using enum REWARD_TYPE;

bool hasReached(const Role& role, std::string_view step) {
    return stepOrdinal(resumedStep(role.new_status)) >= stepOrdinal(step);
}

// The client requests all three battles of the tutorial with the same type, so the player's progress decides
// which one it is.
Lesson lessonOf(const Role& role, BATTLE_TYPE type) {
    return type != ROOKIE_TYPE                                ? Lesson::None
           : !hasReached(role, GAMESTEP::NEW_AVATA)           ? Lesson::First
           : !hasReached(role, GAMESTEP::NEW_TO_THIRD_BATTLE) ? Lesson::Second
                                                              : Lesson::Easy;
}

bool isLandWar(BATTLE_TYPE type) { return BattleKind::of(type).goal == BattleKind::LAND; }

// Returns the fuel that a battle costs. The client calculates the cost itself, and must get the same result.
uint32_t fuelFor(Role& role, const Entry& entry) {
    // The tests run from the strongest rule to the weakest. An unfinished tutorial is free even if
    // the entry sets its own fuel, and that override in turn beats both the price of a land battle
    // and a sale.
    if (entry.terms.type == ROOKIE_TYPE && !hasReached(role, GAMESTEP::NEW_FINISHED)) return 0;
    if (entry.fuel) return *entry.fuel;
    if (isLandWar(entry.terms.type)) return FuelForALandBattle;
    const uint32_t sale = BattleKind::of(entry.terms.type).energySale;
    return sale ? discounted(role, SALE_TYPE::ENERGY, sale, FuelForABattle) : FuelForABattle;
}

// Returns the maps that the entry may be played on; an empty result makes check() refuse it. A map
// named by the player needs no level, while a free choice is limited to maps for the player's
// level.
std::vector<uint32_t> mapsFor(const Role& role, const Entry& entry) {
    const auto has = [&](uint32_t map) {
        return entry.maps.empty() || std::ranges::count(entry.maps, map) > 0;
    };
    // If the client lacks the named map and takes no other, the map still counts as named and the
    // loop finds nothing. With map 7 and the list {3, 5}, 7 fails has() and the others are not 7,
    // so the result is empty. With takesAnother set, 3 and 5 are judged by level instead.
    const bool named = entry.terms.map && (has(entry.terms.map) || !entry.takesAnother);
    std::vector<uint32_t> maps;
    for (const auto& row : table<DB_MAP_INFO>()) {
        if ((!row->allow_ffa && !row->allow_team) || !has(row->map_id)) continue;
        if (named ? entry.terms.map == row->map_id : role.profile.level >= row->level_required)
            maps.push_back(row->map_id);
    }
    return maps;
}

}  // namespace

arena::Entrant Battles::entrantOf(Role& role) {
    updateGarageTimers(role);
    const Tank& tank = tankInUse(role);
    const Attributes totals = attributesOf(role, tank);
    std::vector<arena::Skill> skills;
    for (const FittedTech& fitted : fittedTechs(role)) {
        if (const auto tech = table<DB_TECH>().find(&DB_TECH::id, fitted.type))
            skills.push_back({tech->skill_id, fitted.level});
    }
    arena::Entrant entrant;
    entrant.equip(
        modelOf(tank.model_id),
        {double(totals.armor), double(totals.attack), double(totals.movement), double(totals.firespeed)},
        skills);
    XMO_BC_StaticPlayerInfo& info = entrant.info;
    info.role_id = role.id();
    info.nickname = role.profile.nickname;
    info.country_code = role.profile.nationality;
    info.rankLevel = role.profile.rank_level;
    const Looks looks = looksOf(tank);
    info.tankPatternID = looks.pattern;
    info.tankDecalID = looks.decal;
    info.tankPatternComposedID = looks.composed_pattern;
    if (looks.skin) info.tankSkinID = looks.skin;
    info.tankPatternDurability = info.tankDecalDurability = 1;
    for (const auto& shown : tank.tank_shows) {
        info.show_infos.emplace_back().type = shown->type;
        info.show_infos.back().show = shown->show;
    }
    return entrant;
}

namespace {

// Raises the player to `level`, since the second lesson needs the boost, which is unlocked at level 2. The
// client ignores the experience in a lesson's result, so the new level is sent in a separate message.
void promote(Role& role, uint32_t level) {
    if (role.profile.level >= level) return;
    const auto row = table<DB_ROLE_LEVEL_MAP>().find(&DB_ROLE_LEVEL_MAP::level_value, level);
    // Adds exactly the experience missing to the threshold: with 100 required and 30 held, 70. The
    // level must have a row in the table.
    role.change(EXP, 0, int64_t{row->require_killed} - role.profile.killed);
    XMO_216_RookieGuide_LevelUp message;
    message.level_up_bonus_list = role.takeLevelUps();
    message.cur_level = role.profile.level;
    message.cur_exp = role.profile.killed;
    message.role_msg_id = role.serial();
    role.send(message);
}

XMO_GameResult_200 reportOf(const Role& role, const arena::Ticket& ticket, const arena::Outcome& outcome) {
    const arena::Tally& tally = outcome.own().tally;
    XMO_GameResult_200 result;
    result.role_battle_id = ticket.role_battle_id;
    result.battle_type = num(ticket.terms.type);
    result.activity_id = int32_t(ticket.terms.activity_id);
    result.frame = outcome.frame;
    result.winner = num(outcome.winner);
    // Team 0 stands for a battle without teams, where a single player wins.
    result.person_winner = outcome.won && outcome.own().team == 0;
    result.is_offline = outcome.left;
    result.order = int32_t(outcome.place + 1);
    result.killed = tally.kills;
    result.dead = tally.deaths;
    result.help_killed = tally.assists;
    result.one_shot_killed = tally.oneShotKills;
    result.fire_count = tally.shots;
    result.score_count = tally.hits;
    result.hit_percent = tally.shots ? tally.hits * 100 / tally.shots : 0;
    result.hit_value = tally.damage;
    result.be_hit_value = tally.damageTaken;
    result.be_hit_times = tally.hitsTaken;
    result.run_distance = uint32_t(tally.distance);
    result.role_level_old = role.profile.level;
    result.rank_level_old = role.profile.rank_level;
    return result;
}

// The player gets the fund and the score that the battle has shown, so that the result page has the same
// numbers. A player who leaves keeps what was picked up, but gets nothing for the battle itself.
void reward(Role& role, const arena::Ticket& ticket, const arena::Outcome& outcome,
            XMO_GameResult_200& result) {
    const arena::Terms& terms = ticket.terms;
    const arena::Tally& tally = outcome.own().tally;
    const bool draw = outcome.own().team != 0 && outcome.winner == TEAM_TYPE::TEAM_NONE;
    // Merit scales the reward: 4 for a win, 3 for a draw or one of the first three places, 2
    // otherwise. Leaving is tested first, so it gives 0 whatever the outcome was.
    const uint32_t merit = outcome.left ? 0 : outcome.won ? 4 : draw || outcome.place < 3 ? 3 : 2;
    const auto boosted = [&](BATTLE_BOUNS_TYPE type, uint32_t amount) {
        // The rate is a percentage of the whole amount, not an extra: 150 turns 70 into 105, and
        // fractions are dropped. An activity changes only the one kind of reward that it names.
        return terms.activity_id && terms.bonus_type == type ? amount * terms.bonus_rate / 100 : amount;
    };
    using Bonus = BATTLE_BOUNS_TYPE;
    result.pick_money = tally.diamonds;
    result.pick_fund = tally.fund - tally.killFund;
    result.kill_fund = tally.killFund;
    result.picked_collection = tally.collection;
    result.fund = boosted(Bonus::FUND, tally.fund);
    result.money = boosted(Bonus::DIAMOND, tally.diamonds);
    result.energy = boosted(Bonus::FUEL, tally.fuel);
    // A win with 3 kills and 2 assists gives 40 + 24 + 6 = 70. With merit 0, kills and assists
    // count for nothing either.
    result.EXP = boosted(Bonus::EXP, merit ? 10 * merit + 8 * tally.kills + 3 * tally.assists : 0);
    result.exploit = boosted(Bonus::SCORE, merit ? tally.score + tally.contribution : 0);
    if (terms.type == DOMINATION) {
        result.domination_item_id = PaintTin;
        result.domination_item_num = 2 * merit;
        result.domination_score = merit ? tally.contribution : 0;
    }
    if (isLandWar(terms.type)) {
        result.voucher = result.voucher_from_team_performance = 5 * merit;
        result.fund_from_team_performance = result.fund;
    }
    result.total_fund = result.fund;

    addRegainedFuel(role);
    const auto give = [&](REWARD_TYPE type, uint32_t number, uint32_t id = 0) {
        if (number) role.change(type, id, number);
    };
    give(FUND, result.total_fund);
    give(DIAMOND, result.money);
    give(FUEL, result.energy);
    give(EXP, result.EXP);
    give(SCORE, result.exploit);
    give(VOUCHER, result.voucher);
    give(COLLECTION, result.picked_collection);
    give(ITEM, result.domination_item_num, PaintTin);
    ++role.profile.total_war_count;
    role.profile.total_win_count += outcome.won;
}

void writeTotals(Role& role, XMO_GameResult_200& result) {
    result.fund_from_battle = uint32_t(role.savedNumber("fund from battles") += result.total_fund);
    result.diamond_from_battle = uint32_t(role.savedNumber("diamonds from battles") += result.money);
    result.diamond_on_revive = uint32_t(role.savedNumber("diamonds on rebirth"));
    const XMO_Attribute_Info_200& profile = role.profile;
    const uint32_t diamonds = profile.money;
    // The fund is read before takeLevelUps() adds the rewards for new levels, since `level_up_bonus_list`
    // reports those separately.
    result.current_fund = profile.fund;
    result.level_up_bonus_list = role.takeLevelUps();
    // The diamonds for new levels are the difference across the call: 50 before and 80 after give
    // 30. Unlike the fund, current_money includes them.
    result.level_up_money = profile.money - diamonds;
    result.current_money = profile.money;
    result.current_energy = profile.energy;
    result.current_voucher = profile.current_voucher;
    result.battle_collection = profile.battle_collection;
    result.current_exp = profile.killed;
    result.requirement = profile.requirement;
    result.current_exploit = profile.exploit;
    result.exploit_next = profile.exploit_next;
    result.rank_name = profile.rank_name;
    result.rank_name_next = profile.rank_name_next;
    result.role_level_new = profile.level;
    result.rank_level_new = profile.rank_level;
    result.total_battle_count = profile.total_war_count;
    result.total_win_count = profile.total_win_count;
    if (result.domination_item_id) result.domination_item_cur_num = uint32_t(role.total(ITEM, PaintTin));
}

const Feature battles(15, [](Hall& hall) {
    Battles& battles = hall.part<Battles>();
    hall.battleServer = &battles.server;
    hall.onUpdate.add([&] { battles.server.update(); });
    hall.onConfigure.add([](Json& settings) {
        settings.set("ffa_winner",
                     Json::Array(std::begin(arena::Mode::Winners), std::end(arena::Mode::Winners)));
    });
    hall.on<XMO_Join_Battlefield, XMO_Join_Battlefield_Result>(
        [&](Role& role, const XMO_Join_Battlefield& request) {
            role.send(battles.seat(role, Entry(request)).as<XMO_Battlefield_BattleServerInfo>());
        });
});

}  // namespace

// No fuel is set and takesAnother stays false, so a named map that is missing from a non-empty
// list is refused. The type is a bare cast here; check() tests it.
Entry::Entry(const XMO_Join_Battlefield& request) {
    terms.type = BATTLE_TYPE(request.battle_type);
    terms.map = request.map_id;
    terms.activity_id = request.activity_id;
    for (const auto& map : request.map_ids) maps.push_back(map->map_id);
}

// The server is declared before _hall and so is built first, which is why the callbacks capture
// the parameter. finished() does use _hall, so it must not be called while the server is being
// built.
Battles::Battles(Hall& hall)
    : server([&hall] { return hall.ms(); },
             {.canPay = [&hall](uint32_t role,
                                uint32_t price) { return hall.find(role)->total(DIAMOND) >= price; },
              .pay =
                  [&hall](uint32_t role, uint32_t price) {
                      hall.find(role)->pay(DIAMOND, price);
                      hall.find(role)->savedNumber("diamonds on rebirth") += price;
                  },
              .finished = [this](const auto& ticket, const auto& outcome) { finished(ticket, outcome); }}),
      _hall(hall) {}

// The type is tested first, since fuelFor() looks up its kind. Regained fuel is credited before
// the comparison, so the role may change here although nothing is paid yet. Bots need no fuel.
void Battles::check(Role& role, const Entry& entry) const {
    require(BattleKind::of(entry.terms.type).isKnown());
    require(!mapsFor(role, entry).empty(), "SERVER_ERROR_NO_MAP");
    addRegainedFuel(role);
    require(role.kind == Role::Bot || role.profile.energy >= fuelFor(role, entry),
            "SERVER_ERROR_NOT_ENOUGH_OF_ENERGY");
}

std::vector<Seat> Battles::seat(const std::vector<Role*>& party, Entry entry) {
    // The whole party is checked before anybody pays, so one member without fuel costs the others
    // nothing.
    for (Role* role : party) check(*role, entry);
    // One map is drawn for all, from those open to the first member. The entry is a copy, so the
    // caller's stays as it was.
    entry.terms.map = _hall.dice.pick(mapsFor(*party.front(), entry));
    std::vector<arena::Entrant> bots;
    for (Role* role : party) {
        // Bots are gathered before any player's ticket is sent, because each of those tickets
        // lists all of them as mates.
        if (role->kind == Role::Bot) bots.push_back(ticketOf(*role, entry).entrant);
    }
    const uint32_t number = party.size() > 1 ? uint32_t(++_hall.savedNumber("parties")) : 0;
    std::vector<Seat> seats;
    for (Role* role : party) {
        if (role->kind == Role::Bot) continue;
        if (const uint32_t fuel = fuelFor(*role, entry)) role->pay(FUEL, fuel);
        // The promotion comes before the ticket, which is then made from the role at its new
        // level.
        if (lessonOf(*role, entry.terms.type) == Lesson::Second) promote(*role, 2);
        arena::Ticket ticket = ticketOf(*role, entry);
        ticket.mates = bots;
        if (number) ticket.party = number;
        // The seat copies the ticket's fields before the ticket is moved away. It does so after
        // onTicket, so the client gets the terms as the listeners left them.
        seats.push_back(
            {ticket.role, ticket.session, ticket.role_battle_id, _hall.host, _hall.battlePort, ticket.terms});
        server.expect(std::move(ticket));
    }
    return seats;
}

arena::Ticket Battles::ticketOf(Role& role, const Entry& entry) {
    arena::Ticket ticket{.role = role.id(),
                         .session = 1 + _hall.dice.below(INT32_MAX),
                         .role_battle_id = uint32_t(++_hall.savedNumber("battles")),
                         .terms = entry.terms,
                         .entrant = entrantOf(role),
                         .rivals = entry.rivals};
    ticket.terms.lesson = lessonOf(role, entry.terms.type);
    // The limit can only shorten a battle. The multiplication is done in 64 bits, since more than
    // 4,294,967 seconds times 1000 would overflow 32. If a frame lasted 50 ms, 60 seconds would
    // allow 1200 frames.
    if (_longestSeconds)
        ticket.terms.frames = int32_t(std::min<int64_t>(
            ticket.terms.frames, int64_t{*_longestSeconds} * 1000 / arena::Battle::FRAME_MS));
    // Listeners come last, so a change they make to the terms stands even against the time limit.
    onTicket.tell(role, ticket);
    _hall.touch();
    return ticket;
}

void Battles::finished(const arena::Ticket& ticket, const arena::Outcome& outcome) {
    Role& role = *_hall.find(ticket.role);
    XMO_GameResult_200 result = reportOf(role, ticket, outcome);
    // The lesson comes from the ticket and not from lessonOf(), since the player's progress may
    // have moved on in the meantime. The first two lessons give no rewards: a win lifts the player
    // to level 2 or 3, and a loss changes nothing. Lesson::Easy is rewarded like an ordinary
    // battle.
    if (ticket.terms.lesson == Lesson::First || ticket.terms.lesson == Lesson::Second) {
        if (outcome.won) promote(role, ticket.terms.lesson == Lesson::First ? 2 : 3);
    } else {
        reward(role, ticket, outcome, result);
        onResult.tell(role, outcome, result);
    }
    writeTotals(role, result);
    afterTotals.tell(role, result);
    result.role_message_id = role.serial();
    _hall.touch();
    role.send(result);
}

}  // namespace hall
