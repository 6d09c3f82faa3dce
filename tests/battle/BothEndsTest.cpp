// The real client against the real battle server.
#include <gtest/gtest.h>

#include "data/BattleInfo.h"
#include "data/Named.h"
#include "field/NetPackager.h"
#include "game/matching/BattleManager.h"
#include "game/player/BattleResults.h"
#include "net/DataType.h"
#include "net/QXNetworkMonitor.h"
#include "net/SessionManager.h"
#include "net/messages/BattleResultMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "peers/hall/Battles.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "tests/Game.h"
#include "tests/fixture/Fight.h"

namespace {

using enum BATTLE_TYPE;

// Compares the client's statistics of each tank with the server's tally. The nine numbers go into
// one array per side, so a mismatch prints them all. They correspond by position: a new one must
// go to the same place in both arrays. The ASSERT on the number of tanks leaves only this
// function, and the calling test goes on.
void expectAgreement(const Fight& fight) {
    ASSERT_EQ(Fight::world().players().size(), fight.server().fighters.size());
    for (const auto& fighter : fight.server().fighters) {
        const battle::Player& tank = Fight::tank(*fighter);
        const PlayerStatisticObject& seen = tank.statisticObject;
        const arena::Tally& real = fighter->tally;
        EXPECT_EQ((std::array{seen.killedCnt, seen.deadCnt, seen.score, seen.picked_diamond, seen.picked_fund,
                              seen.battle_score, seen.picked_battle_score, seen.picked_collection,
                              seen.domination_contribute}),
                  (std::array{real.kills, real.deaths, real.score, real.diamonds, real.fund, real.battleScore,
                              real.gems, real.collection, real.contribution}))
            << "tank " << tank.id;
    }
}

class EveryType : public testing::TestWithParam<bool> {};

// Checks that the screens know this type of battle. If a type is missing in a screen's table, it has no
// objective, or a win is shown as a defeat.
void expectKnown(const Fight& fight, const BattleKind& kind) {
    using enum BATTLE_RESULT_TYPE;
    const XMO_GameResult_200& result = *battleResults().gameResultInfo->gameResultPackage;
    // Only a team battle can be drawn. Without teams, TEAM_NONE says nothing about the outcome,
    // and person_winner decides.
    const bool isDrawn = kind.teams && result.winner == TEAM_TYPE::TEAM_NONE;
    const bool hasWon = kind.teams ? result.winner == fight.fighter().team() : result.person_winner;
    EXPECT_EQ(battles().getWinner(result), kind.isFindAndKeep() ? NULL_
                                           : isDrawn            ? DRAW
                                           : hasWon             ? WIN
                                                                : LOST);
}

TEST_P(EveryType, EndsWithTheSameScoresInClientAndServer) {
    const bool slow = GetParam();
    Game game({.delayMs = slow ? 150 : 0});
    Configuration::serverSetting.CLIENT_USER_CMD_BATCH_CNT = slow ? 3 : 1;
    Configuration::serverSetting.SERVER_USER_CMD_BATCH_CNT = slow ? 3 : 1;
    int kills = 0, ownHits = 0;
    for (const BATTLE_TYPE type : Named<BATTLE_TYPE>) {
        SCOPED_TRACE(num(type));
        Fight fight(game, {.type = type, .map = 1 + num(type) % 2, .frames = 600, .batch = slow ? 3 : 1});
        game.until([&] { return game.sees("battle_tips") && !game.text("battle_tips/text").empty(); },
                   "the objective");
        fight.playOut();
        // The last messages need time to cross the line, which is slow in one of the two runs;
        // without the wait, the client could still lack the final scores.
        game.wait(1500);
        expectAgreement(fight);
        expectKnown(fight, BattleKind::of(type));
        const XMO_GameResult_200& result = *battleResults().gameResultInfo->gameResultPackage;
        EXPECT_FALSE(result.is_offline);
        EXPECT_EQ(int32_t(result.killed), Fight::me().statisticObject.killedCnt);
        // Counts the kills of all tanks over all types. Two idle sides would agree on zeros, so
        // the sums checked after the loop show that there was something to compare.
        for (const auto& tank : Fight::world().players()) kills += tank->statisticObject.killedCnt;
        ownHits += fight.fighter().tally.hits;
        fight.leave();
    }
    EXPECT_GT(kills, 20);
    EXPECT_GT(ownHits, 10);
}
INSTANTIATE_TEST_SUITE_P(BothEnds, EveryType, testing::Bool(),
                         [](const auto& info) { return info.param ? "OnASlowLine" : "AtOnce"; });

TEST(BothEnds, AgreeOnThePositionOfALoneDriver) {
    for (const int64_t delayMs : {0, 150}) {
        Game game({.delayMs = delayMs});
        Fight fight(game, {.calm = true});
        double driven = 0;
        for (int leg = 0; leg < 12; ++leg) {
            const glm::dvec2 from = Fight::me().position();
            // Every fourth leg (3, 7 and 11) goes backwards, and every third from 0 on (0, 3, 6
            // and 9) turns with D instead of A. Leg 3 thus combines S with D, and leg 4 W with A.
            game.key(leg % 4 == 3 ? 'S' : 'W', true);
            game.hold(leg % 3 ? 'A' : 'D', 700);
            game.wait(2500);
            // Releases both keys, whichever was pressed, and then lets the tank come to rest.
            // While it moves, client and server may be at different frames and so at different
            // places.
            game.key('W', false), game.key('S', false);
            game.wait(1000);
            driven += glm::distance(from, Fight::me().position());
            EXPECT_LT(glm::distance(Fight::me().position(), fight.fighter().position()), 0.25);
        }
        // A tank that never moved would agree with the server as well, so the twelve legs must
        // cover an average of more than 5 each.
        EXPECT_GT(driven, 60);
        EXPECT_EQ(QXNetworkMonitor::instance()->correctTimes, 0);
    }
}

TEST(BothEnds, LetThePlayerKillUseMinesAndBoostsPayForARebirthAndQuit) {
    Game game;
    Fight fight(game, {.calm = true});
    arena::Fighter& foe = fight.duel();
    battle::Player& me = Fight::me();
    game.patienceMs = 60'000;
    // Each check fires, waits 200 ms and then looks at the foe, because the comma operator runs
    // the three in this order. The shooting thus goes on until he is dead.
    game.until([&] { return game.hold(' '), game.wait(200), !Fight::tank(foe).isAlive(); });
    EXPECT_EQ(me.statisticObject.killedCnt, 1);

    for (const auto prop : {arena::PropType::Mine, arena::PropType::Boost})
        fight.server().props.put(prop, me.position());
    game.wait(1000);
    const int32_t mines = me.numericalObject.mineCnt();
    const glm::dvec2 trap = me.position();
    game.hold('E');
    game.hold('R');
    game.wait(1000);  // the boost drives the tank away from the mine
    EXPECT_GT(glm::distance(me.position(), trap), 8);
    EXPECT_EQ(me.numericalObject.mineCnt(), mines - 1);
    EXPECT_EQ(fight.fighter().valueOf(EFFECT_TYPE::N2O), 0.5);
    EXPECT_EQ(me.numericalObject.N2OCnt(), int32_t(fight.fighter().boosts));
    arena::Fighter& other = *fight.foes().at(1);
    // The other foe is set down where the mine was laid, and his loss of HP shows that it has gone
    // off.
    fight.put(other, trap);
    game.until([&] { return Fight::tank(other).numericalObject.HP() < other.numbers.defaultHP; });

    const Amount diamonds = game.role().total(REWARD_TYPE::DIAMOND);
    fight.kill(fight.fighter(), foe);
    EXPECT_FALSE(me.isAlive());
    me.payToReborn();
    game.wait(500);
    EXPECT_TRUE(me.isAlive());
    EXPECT_EQ(game.role().total(REWARD_TYPE::DIAMOND), diamonds - Fight::world().rebornPayMoney);
    game.wait(5000);
    EXPECT_FALSE(me.isDissmissed());
    expectAgreement(fight);

    NotifyCenter::instance()->notifyGameQuit();
    game.until([&] { return Fight::world().gameOver(); });
    game.wait(500);
    EXPECT_FALSE(game.sees("NEW_GAMESTEP_BATTLE_NET_ERROE"));
    fight.leave();
}

TEST(BothEnds, RecoverFromAServerThatDiesOrRefuses) {
    Game game;
    arena::BattleServer& server = game.hall().part<hall::Battles>().server;
    Fight(game).play(3000);
    server.crash();
    for (const char* text : {"NETWORK_ERROR_DISCONNECTED_BATTLE", "NEW_GAMESTEP_BATTLE_NET_ERROE"}) {
        game.see(text);
        game.press("yes");
    }
    game.awaitState(StateType::ExhibitionState);
    game.settle();

    server.refusal = "BATTLE_ALREADY_OVER";
    battleResults().joinBattle();
    game.see("BATTLE_ALREADY_OVER");
    game.press("yes");
    game.awaitState(StateType::ExhibitionState);
    game.settle();

    Fight next(game, {.frames = 150});
    next.playOut();
    expectAgreement(next);
}

// Another player, with only as much of a client as the server needs. He drives in circles and fires.
class Other {
public:
    // Takes a seat in the hall, logs in with the ids from that seat and reports the start. The id
    // is read last, because fighter() looks the role up in its battle on the server. The hall's
    // update callback holds `this`, so the object must not be copied or moved; the test builds it
    // in place with emplace.
    Other(Game& game, const arena::Terms& terms) : _game(game) {
        hall::Role& role = game.hall().create(hall::Role::Veteran);
        role.profile.nickname = "Other";
        hall::Entry entry;
        entry.terms = terms;
        const hall::Seat seat = game.hall().part<hall::Battles>().seat(role, entry);
        _role = seat.role_id;
        _connection =
            make<hall::ClientConnection>(server(), hall::ClientConnection::Carrier{[](Span) {}, [] {}});
        server().received(_connection, NetPackager::packLoginBattleServer(seat.role_id, seat.session_id));
        server().received(_connection, NetPackager::packPlayerGameStart());
        id = fighter().id;
        game.hall().onUpdate.add([this] { drive(); });
    }
    arena::Fighter& fighter() const { return *server().battleOf(_role)->fighterOf(_role); }
    // Empties _connection before the server hears of the end, so drive() returns at once from then
    // on. Call it only once: a second call would pass a null connection.
    void vanish() { server().closed(std::exchange(_connection, nullptr)); }
    int32_t id;

private:
    arena::BattleServer& server() const { return _game.hall().part<hall::Battles>().server; }
    void drive() {
        if (!_connection) return;
        const int32_t frame = server().battleOf(_role)->frame();
        // Robots may kill him, and the server ignores his commands until he has acknowledged his rebirth.
        if (fighter().human->unacknowledged)
            server().received(_connection, NetPackager::packPlayerRebornAck(frame));
        // _frame is the next frame without a command. Commands go out for frames up to two ahead
        // of the server: at server frame 100 with _frame at 101, 101 and 102 are sent and _frame
        // ends at 103. If the server has overtaken him, std::max skips the frames that are past.
        // No frame gets two commands.
        for (_frame = std::max(_frame, frame); _frame < frame + 3; ++_frame) {
            UserCmd command(_frame);
            command.setJoystickState(10, 30, _frame % 45 == 0);
            command.createMoveState();
            UserCmds batch;
            batch.addUserCmd(command);
            const auto message = NetPackager::packPlayerUserCmds(id, batch);
            message->vector[0].moveVec.clear();
            server().received(_connection, message);
        }
    }

    Game& _game;
    uint32_t _role;
    Ref<hall::ClientConnection> _connection;
    int32_t _frame = 0;
};

TEST(BothEnds, LetTwoPlayersMeetEvenIfOneComesLate) {
    for (const bool isLate : {false, true}) {
        SCOPED_TRACE(isLate);
        Game game;
        std::optional<Other> other;
        // The late one is the tested client: he joins after the other has played alone for 40
        // seconds. In the other run, the other player comes 40 seconds into the client's battle,
        // with the terms of that battle, so that the two meet.
        if (isLate) other.emplace(game, arena::Terms()), game.wait(40'000);
        Fight fight(game, {.frames = 2700});
        if (!isLate) fight.play(40'000), other.emplace(game, fight.server().terms);
        fight.play(10'000);

        ASSERT_EQ(fight.server().fighter(other->id), &other->fighter());
        const battle::Player& seen = Fight::tank(other->fighter());
        EXPECT_EQ(seen.nickname, "Other");
        EXPECT_EQ(seen.tankInfo.tankSkinID, other->fighter().entrant.info.tankSkinID);
        EXPECT_LT(glm::distance(seen.position(), other->fighter().position()), 6);
        game.until([&] { return seen.isLight(); }, "a shot of his");

        other->vanish();
        game.until([&] { return seen.isRobotManagedPlayer(); });
        fight.server().finishClash();
        game.until([&] { return Fight::world().gameOver(); });
        game.wait(1000);
        expectAgreement(fight);
    }
}

// After the pause, the client must run the ticks that it has missed, but only once: otherwise it would get
// ahead of the server.
TEST(BothEnds, AreSynchronousAgainSoonAfterTheClientWasPaused) {
    // `withItsLine`: the connection pauses too, as on a phone during a call.
    for (const bool withItsLine : {false, true}) {
        SCOPED_TRACE(withItsLine);
        Game game({.delayMs = 40});
        Fight fight(game, {.frames = 2700});
        fight.play(3000);
        // With only one player in the battle, the server would stop and wait for him.
        const Other other(game, fight.server().terms);
        game.key('W', true);
        game.wait(1000);
        const NetworkFrameSync& frames = Fight::world().frameSync;
        EXPECT_GT(frames.localGameFrame, 55) << "the battle has been running from its start";
        // Positive if the client is ahead of the server. If it is 4 before the pause, it must be
        // between -1 and 9 one second afterwards, and below 9 another seven seconds later.
        const auto lead = [&] { return frames.localGameFrame - fight.server().frame(); };
        const int before = lead();
        if (withItsLine) {
            game.runtime().clock.advance(20'000);
        } else {
            StateController& states = *StateController::instance();
            // Without its frame steps the client stands still, while the wait keeps the server and
            // the line going, so messages pile up. The steps must be put back before the next
            // wait.
            const auto steps = std::exchange(states.frame, {});
            game.wait(20'000);
            states.frame = steps;
        }
        const auto& voices = game.runtime().audio.voices;
        const size_t heard = voices.size();
        game.wait(1000);
        EXPECT_NEAR(lead(), before, 5);
        EXPECT_LT(frames.lag(), 15);
        EXPECT_LT(voices.size() - heard, 12) << "the shots of the missed time must not all be heard at once";
        game.wait(7000);
        EXPECT_LT(lead(), before + 5);
    }
}

// Records all messages of a battle server, each with its time in milliseconds. The time starts with the first
// XMO_BC_FrameSync. Earlier messages build the battle, and have the time `Building`.
class BattleRecording : public hall::Server, public Tracked {
public:
    // The records one after another: four bytes of time, lowest byte first, then the packed
    // message. The message begins with its size in two bytes, which counts from the size itself,
    // and its class type in two more.
    Bytes bytes;

    void record(Game& game) {
        sessions().gameplaySession.signalMessageArrival.add(
            this, [this, &game](Connection&, const Ref<XMO_Interface>& message) {
                // The start is set before the time is computed, so the first XMO_BC_FrameSync
                // itself gets the time 0.
                if (!_since && dynamic_cast<XMO_BC_FrameSync*>(message.get())) _since = game.hall().ms();
                const uint32_t ms = _since ? game.hall().ms() - *_since : Building;
                for (const int shift : {0, 8, 16, 24}) bytes.push_back(ms >> shift);
                message->packetData(bytes, true, true, true);
            });
    }
    // Takes the place of the battle server. The hall keeps a pointer to this object, so it must
    // outlive the game; the test declares it first.
    void replay(Game& game) {
        _hall = &game.hall();
        _hall->battleServer = this;
        _hall->onUpdate.add([this] {
            if (_since) sendUntil(_hall->ms() - *_since);
        });
    }
    bool isOver() const { return _read == bytes.size(); }

private:
    // Read as a signed number this is -1, so these messages come before all others, which start at
    // 0.
    static constexpr uint32_t Building = ~0u;

    // The client's login releases the messages that build the battle, and its first
    // XMO_BC_FrameSync starts the clock and releases those with time 0. Later ones go out with the
    // updates of the hall. Whatever else the client sends has no effect.
    void received(const Ref<hall::ClientConnection>& connection, const Ref<XMO_Interface>& message) override {
        _connection = connection;
        if (dynamic_cast<XMO_BC_Login_BattleServer*>(message.get())) sendUntil(-1);
        if (_since || !dynamic_cast<XMO_BC_FrameSync*>(message.get())) return;
        _since = _hall->ms();
        sendUntil(0);
    }
    // Sends, from _read on, the messages whose time is at most `ms`, and stops at the first later
    // one. With a size of 20, the message takes the bytes from _read + 4 to _read + 23, and the
    // next record begins at _read + 24.
    void sendUntil(int64_t ms) {
        const auto word = [&](size_t at) { return bytes[_read + at] | uint32_t(bytes[_read + at + 1]) << 8; };
        while (!isOver() && int32_t(word(0) | word(2) << 16) <= ms) {
            const auto message = DataType::classType(word(6) & Connection::MESSAGE_CLASS_TYPE_MASK)->make();
            const size_t size = word(4);
            message->parseData(Span(bytes).subspan(_read + 4, size));
            _connection->send(*message);
            _read += 4 + size;
        }
    }

    hall::Hall* _hall = nullptr;
    Ref<hall::ClientConnection> _connection;
    std::optional<int64_t> _since;
    size_t _read = 0;
};

// Plays for twenty seconds, with the same keys in every call. Returns the client's state of the battle.
std::string playByRote(Game& game, bool exactly) {
    battleResults().joinBattle();
    game.awaitState(StateType::GameplayState);
    game.key('W', true);
    for (int second = 0; second < 20; ++second) {
        game.key('A', second % 5 == 1);
        game.key(' ', second % 2);
        game.wait(1020);
    }
    const GameplayWorld& world = Fight::world();
    std::ostringstream state;
    // Hexadecimal output keeps every bit of a double, so two positions that differ in the last bit
    // give different texts.
    state << std::hexfloat;
    if (exactly) state << world.frameSync.toString() << "\n";
    for (const auto& tank : world.players()) {
        state << tank->id << ": " << int(tank->numericalObject.HP()) << " hp, "
              << tank->statisticObject.killedCnt << ":" << tank->statisticObject.deadCnt << ", score "
              << tank->statisticObject.score;
        if (exactly)
            state << " at " << tank->position().x << " " << tank->position().y << " " << tank->aimAngle();
        state << "\n";
    }
    for (const auto& [id, entity] : world.entitiyTable()) state << id << " ";
    return state.str();
}

TEST(Replay, EndsInTheSameStateAsTheBattle) {
    BattleRecording live, again;
    std::string state;
    {
        Game game;
        live.record(game);
        state = playByRote(game, true);
    }
    again.bytes = live.bytes;
    Game game;
    again.replay(game);
    EXPECT_EQ(playByRote(game, true), state);
}

}  // namespace
