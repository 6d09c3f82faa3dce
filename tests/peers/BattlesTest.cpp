// Tests how the hall starts a battle and handles its result, without a client.
#include "peers/hall/Battles.h"

#include <gtest/gtest.h>

#include <set>

#include "data/GameStep.h"
#include "field/NetPackager.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/NoticeMessages.h"
#include "peers/battle/Battle.h"
#include "peers/hall/Garage.h"
#include "peers/hall/Matching.h"
#include "peers/hall/Schedule.h"
#include "runtime/base/Error.h"

namespace {

using namespace hall;
using enum BATTLE_TYPE;

constexpr uint32_t Draco = 9;

// The client's end of a connection, after the greeting.
struct End {
    // The callbacks capture `this`, so an End must stay where it was built. HallBattles therefore
    // keeps its Ends in a deque, whose emplace_back does not move the elements already there.
    explicit End(Server& server)
        : server(server),
          connection(make<ClientConnection>(
              server, ClientConnection::Carrier{[this](Span bytes) { take(bytes); }, [] {}})) {
        // Last step of the constructor, since the server may answer at once and take() then needs
        // `greeted` and `heard` to exist.
        server.opened(connection);
    }
    void take(Span bytes) {
        // std::exchange returns the old value, so the first packet is dropped as the greeting, and
        // the later ones are parsed and kept.
        if (std::exchange(greeted, true)) heard.push_back(DataParser().getObject(bytes));
    }
    void say(const Ref<XMO_Interface>& message) { server.received(connection, message); }
    template <class Message>
    Ref<Message> last() const {
        // Searches from the newest message back, so a repeated message yields its latest copy. If
        // there is none, the throw fails the test, and callers can dereference the result without
        // a check.
        for (auto message = heard.rbegin(); message != heard.rend(); ++message) {
            if (auto typed = std::dynamic_pointer_cast<Message>(*message)) return typed;
        }
        throw Error("no " + std::string(Message::describe().name) + " has come");
    }

    Server& server;
    bool greeted = false;
    std::vector<Ref<XMO_Interface>> heard;
    // Declared last because members are initialized in this order, and the callbacks use the ones
    // above.
    const Ref<ClientConnection> connection;
};

struct HallBattles : testing::Test {
    ManualClock clock;
    Hall hall{clock};
    Battles& battles = hall.part<Battles>();
    End lobby{hall};
    // Holds connections to the battle server. References returned by enter() stay valid while
    // later calls add more.
    std::deque<End> ends;
    // The player for whom enter() and battle() act. Tests with several players point it at another
    // role before they call these.
    Role* role = nullptr;

    void signIn(Role::Kind kind) { hall.signIn(lobby.connection, *(role = &hall.create(kind, "me"))); }
    // Runs one update of the hall after the request, so that the tests can look for the answer in
    // `lobby` right after the call.
    void join(BATTLE_TYPE type, uint32_t map = 1) {
        const auto request = make<XMO_Join_Battlefield>();
        request->battle_type = num(type);
        request->map_id = map;
        lobby.say(request);
        hall.update();
    }
    // Walks through the client's whole entry: announcement, login, start of play. The start is
    // sent even if the login was refused, and the refusal can then be read from the returned End.
    End& enter(uint32_t session) {
        End& end = ends.emplace_back(battles.server);
        end.say(NetPackager::packPreLoginBattleServer(role->id(), session));
        // The announcement alone must bring no answer; the server speaks only after the login that
        // follows.
        EXPECT_TRUE(end.heard.empty());
        end.say(NetPackager::packLoginBattleServer(role->id(), session));
        end.say(NetPackager::packPlayerGameStart());
        return end;
    }
    // Uses the newest session that the lobby was told of, so two calls in a row present the same
    // ticket twice.
    End& enter() { return enter(lobby.last<XMO_Battlefield_BattleServerInfo>()->session_id); }
    arena::Battle& battle() { return *battles.server.battleOf(role->id()); }
};

TEST_F(HallBattles, ChargeFuelOnlyForASeatAndLetOnlyItsHolderIn) {
    signIn(Role::Veteran);
    // One point of fuel pays for exactly one battle. Setting the time of the last point to now
    // keeps elapsed time from adding another.
    role->profile.energy = 1;
    role->savedNumber("last fuel point") = hall.now();
    // Two requests that must be refused, one for its battle type and one for its map. Had either
    // cost the single point of fuel, the valid join after the loop would have none left to pay
    // with.
    for (const auto& [type, map] : {std::pair(BATTLE_TYPE(7), 1u), {FREE_MULTI_PLAY_TYPE, 99u}}) {
        // Without this, last() could find the refusal from the previous turn and hide a missing
        // answer.
        lobby.heard.clear();
        join(type, map);
        EXPECT_NE(lobby.last<XMO_Join_Battlefield_Result>()->err_code, 0);
    }
    join(FREE_MULTI_PLAY_TYPE);
    EXPECT_EQ(role->profile.energy, 0u);
    join(FREE_MULTI_PLAY_TYPE);
    EXPECT_EQ(lobby.last<XMO_Join_Battlefield_Result>()->err_info, "SERVER_ERROR_NOT_ENOUGH_OF_ENERGY");

    // A session that the hall did not hand out is refused like one whose battle has ended.
    EXPECT_EQ(enter(12345).last<XMO_BC_Battlefield_JoinWar_Failed>()->error_code, "BATTLE_ALREADY_OVER");
    // Both logins use the same session. The second takes over the seat, and the first connection
    // is told why it lost it.
    End& first = enter();
    End& second = enter();
    EXPECT_EQ(first.last<XMO_BC_Disconnected>()->failed_description, "SERVER_ERROR_ALREADY_LOGINED");
    battles.server.closed(first.connection);
    EXPECT_TRUE(battle().fighterOf(role->id())->isPlayed())
        << "the end of the old connection must not remove the player from the new one";

    // Quitting goes to the battle server, but the result comes through the lobby's connection. It
    // marks the player as offline and grants neither experience nor funds.
    second.say(make<XMO_BC_Quit>());
    const auto result = lobby.last<XMO_GameResult_200>();
    EXPECT_EQ(std::tuple(result->is_offline, result->EXP, result->total_fund), std::tuple(1u, 0u, 0u));
    EXPECT_EQ(enter().last<XMO_BC_Battlefield_JoinWar_Failed>()->result_type, 1)
        << "a ticket must be valid only once";
}

TEST_F(HallBattles, TakeAPhoneOnlyToMapsThatItHas) {
    // 4 * 3,600,000 = 14,400,000 ms, or four hours. Advancing the clock by this much brings the
    // next turn of the loop into another slot.
    constexpr int64_t SlotMs = 4 * 3'600'000;
    signIn(Role::Veteran);
    const auto ask = [&](BATTLE_TYPE type, uint32_t map, uint32_t activity) {
        const auto request = make<XMO_Join_Battlefield>();
        request->battle_type = num(type);
        request->map_id = map;
        request->activity_id = activity;
        // The phone reports maps 1 and 2, which makes map 3 the one it lacks.
        for (const uint32_t known : {1, 2})
            request->map_ids.emplace_back(make<XMO_Join_Battlefield_map_ids_map_info>())->map_id = known;
        lobby.say(request);
        hall.update();
    };
    const uint32_t fuel = role->profile.energy;
    // Refused: in this type of battle, the player chooses the map, and his phone lacks map 3.
    ask(FREE_MULTI_PLAY_TYPE, 3, 0);
    EXPECT_EQ(lobby.last<XMO_Join_Battlefield_Result>()->err_info, "SERVER_ERROR_NO_MAP");
    EXPECT_EQ(role->profile.energy, fuel);

    // The map changes with the time slot, but must be one that the phone has.
    for (int slot = 0; slot < 3; ++slot) {
        // Asks for the missing map 3 on purpose. Unlike above, this must succeed, since the hall
        // picks the map in this type of battle.
        ask(TANK_SEASON, 3, TankSeason);
        EXPECT_EQ(lobby.last<XMO_Join_Battlefield_Result>()->err_info, "");
        // The battle's address and map come only after the time for matching has passed and the
        // hall has been updated again.
        clock.advance(hall.part<Matching>().matchMs);
        hall.update();
        EXPECT_LT(lobby.last<XMO_Single_Battle_Server_Info>()->map_id, 3u) << slot;
        lobby.heard.clear();
        clock.advance(SlotMs);
    }
}

TEST_F(HallBattles, TellInTheResultAllThatTheRoleHasGained) {
    signIn(Role::Veteran);
    // One short of the requirement, so whatever experience the battle yields lifts the level.
    // `killed` holds the progress towards the next level, as the check of `current_exp` below
    // shows.
    role->profile.killed = role->profile.requirement - 1;
    // A copy, since the profile changes in place. It is taken before join(), so the fuel for the
    // battle counts as a change too.
    const XMO_Attribute_Info_200 before = copyOf(role->profile);
    join(FREE_MULTI_PLAY_TYPE);
    enter();
    arena::Fighter &me = *battle().fighterOf(role->id()), &foe = *battle().fighters.back();
    // A tank that is still invincible would not be destroyed by the hit below, and the victory
    // would be missing.
    foe.numbers.isInvincible = false;
    battle().combat.hurt(foe, me, {arena::Hit::Shell, 1e6, {}});
    battle().combat.reward(me, REWARD_TYPE::DIAMOND, 3);
    // Goes through the host, like a purchase during the battle, so the price leaves the role's own
    // account.
    battle().host.pay(role->id(), 5);
    battles.server.finishClash(role->id());

    const auto result = lobby.last<XMO_GameResult_200>();
    const XMO_Attribute_Info_200& after = role->profile;
    EXPECT_EQ(result->role_battle_id, lobby.last<XMO_Battlefield_BattleServerInfo>()->role_battle_id);
    EXPECT_EQ(std::tuple(result->person_winner, result->killed, result->is_offline), std::tuple(1u, 1u, 0u));
    // The bonus for the new level is paid in the same currency, so it is subtracted first. What
    // remains is 3 picked up less 5 spent, or 2 less than before.
    EXPECT_EQ(result->current_money - result->level_up_money, before.money + 3 - 5);
    EXPECT_EQ(result->current_money, after.money);
    EXPECT_EQ(result->current_fund.value(), before.fund.value() + result->total_fund);
    EXPECT_EQ(result->current_exp, before.killed + result->EXP);
    EXPECT_EQ(result->current_exploit, before.exploit + result->exploit);
    EXPECT_EQ(result->current_energy, before.energy - 1);
    EXPECT_EQ(result->role_level_new, before.level + 1);
    EXPECT_EQ(result->level_up_bonus_list.size(), 1u);
    EXPECT_EQ(result->total_win_count, before.total_win_count + 1);
}

TEST_F(HallBattles, ChooseTheLessonByTheReportedStepAndChargeNothingForIt) {
    using arena::Lesson;
    signIn(Role::Newcomer);
    const uint32_t fuel = role->profile.energy;
    // Pairs of a reported step and the lesson it must lead to. Two different steps lead to the
    // first lesson.
    for (const auto& [step, lesson] : {std::pair(GAMESTEP::START, Lesson::First),
                                       {GAMESTEP::NEW_NAME_FINISH, Lesson::First},
                                       {GAMESTEP::NEW_TO_SECOND_BATTLE, Lesson::Second},
                                       {GAMESTEP::NEW_TO_THIRD_BATTLE, Lesson::Easy}}) {
        role->new_status = step;
        join(ROOKIE_TYPE);
        const End& end = enter();
        EXPECT_EQ(battle().terms.lesson, lesson) << step;
        if (lesson == Lesson::Second) {
            EXPECT_EQ(lobby.last<XMO_216_RookieGuide_LevelUp>()->cur_level, 2u)
                << "the second lesson needs level 2, which unlocks the boost";
        }
        // Leaves this lesson before the next step is tried, so that battle() finds the new battle
        // and not this one.
        battles.server.closed(end.connection);
    }
    EXPECT_EQ(role->profile.energy, fuel);
}

TEST_F(HallBattles, SeatAPartyInOneTeamWithItsBots) {
    signIn(Role::Newcomer);
    Role &mate = hall.create(Role::Newcomer, "mate"), &bot = *hall.roles().front();
    // Leaves the bot with a single default tank, so that the test decides what it would bring into
    // battle. The check of strength below covers this bot too.
    bot.profile.tanks.clear();
    addTank(bot, Draco).is_default = true;
    Entry entry;
    entry.terms.type = LEGION_ENCOUNTER_TYPE;
    // Three members go in, but only two seats come out: the bot needs none because nobody connects
    // for it. The seats keep the order of the party.
    const std::vector<Seat> seats = battles.seat({role, &bot, &mate}, entry);
    ASSERT_EQ(seats.size(), 2u);
    enter(seats[0].session_id);
    // enter() logs in as `role`, so this must change before the second seat is used.
    role = &mate;
    enter(seats[1].session_id);
    // Durability times damage, multiplied as double so that the product cannot overflow an
    // integer. If the newcomer's value is 1000, each tank in the battle must stay below 1200.
    const auto strength = [](const arena::Fighter& fighter) {
        return double(fighter.entrant.info.defaultHP) * fighter.entrant.info.defaultFireDamage;
    };
    std::set<uint32_t> team;
    for (const auto& fighter : battle().fighters) {
        if (fighter->team() == 1) team.insert(fighter->entrant.info.role_id);
        // A bot with a strong tank would leave nothing to do for a newcomer.
        EXPECT_LT(strength(*fighter), 1.2 * strength(*battle().fighterOf(role->id())));
    }
    // Bots that stand for no role have the id 0, and the set merges them into one entry. So this
    // checks who is in the team, not how many tanks it has. The first player comes from his seat,
    // because `role` now points to the mate.
    EXPECT_EQ(team, (std::set{0u, bot.id(), seats[0].role_id, mate.id()}));
}

// Players with equal `terms` meet in one battle, except in battles for a land or between legions: strangers
// must not join these, and `terms` contain neither the land nor the legions.
TEST_F(HallBattles, KeepStrangersOutOfWhatLegionsFightForAndComradesTogetherElsewhere) {
    signIn(Role::Veteran);
    Role &first = *role, &comrade = hall.create(Role::Veteran, "comrade");
    // Each pair holds a type of battle and whether two players seated one after the other must
    // meet in it.
    for (const auto& [type, meet] : {std::pair(LEGION_ENCOUNTER_TYPE, true),
                                     {LEGION_VS_LEGION_TYPE, false},
                                     {LAND_WAR_3V3V3, false},
                                     {LAND_WAR_4V4, false}}) {
        SCOPED_TRACE(num(type));
        Entry entry;
        entry.terms.type = type;
        entry.terms.map = 1;
        arena::Battle* fought[2]{};
        uint32_t teams[2]{};
        for (int i = 0; i < 2; ++i) {
            role = i ? &comrade : &first;
            enter(battles.seat(*role, entry).session_id);
            fought[i] = &battle();
            teams[i] = battle().fighterOf(role->id())->team();
        }
        // Both players are still connected here, so both battles exist and equal addresses mean
        // the same battle.
        EXPECT_EQ(fought[0] == fought[1], meet);
        // Even in separate battles, comrades must get the same team number.
        EXPECT_EQ(teams[0], teams[1]);
        for (End& end : ends) end.say(make<XMO_BC_Quit>());
    }
}

}  // namespace
