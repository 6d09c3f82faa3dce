/*
 * Runs a battle in memory, frame by frame, and checks what its players are told. Match owns the
 * battle and its FakeClients: join() logs a client in and starts it, and run() advances the battle
 * and lets each client send a command. A FakeClient passes whatever it receives through the
 * network format and keeps it in `heard`. Afterwards a ClientModel can be built from that list; it
 * replays the messages in order, reports contradictions, and expectAgreement() compares the
 * outcome with the battle itself.
 */
#pragma once
// A battle of the battle server without sockets, and the players connected to it.
#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <set>

#include "data/rows/TankRows.h"
#include "field/NetPackager.h"
#include "net/DataType.h"
#include "net/messages/BattleEventMessages.h"
#include "net/messages/BattleGuideMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/BattleSkillMessages.h"
#include "peers/battle/Battle.h"
#include "peers/battle/Robot.h"
#include "peers/hall/HallTables.h"

namespace arena {

using enum BATTLE_TYPE;

// A connected player. He keeps the messages that he receives as they would arrive over the network,
// acknowledges them like a client, and sends `stick` for every frame, or the commands of `driver`.
struct FakeClient {
    Battle& battle;
    Ticket ticket;
    std::vector<Ref<XMO_Interface>> heard;
    UserCmd stick{0};  // its buttons are released after one frame
    std::unique_ptr<Robot> driver;
    int32_t frame = 0;  // the frame of the next command
    // A silent client is skipped by Match::run() and sends nothing. With `acknowledges` off it
    // still sends commands, but leaves rebirths and corrections unconfirmed.
    bool silent = false, acknowledges = true;
    // Index in `heard` of the first message that tick() has not yet looked at. It stands still
    // while `acknowledges` is off, so switching that on again confirms the backlog.
    size_t answered = 0;

    void login() {
        // The callback captures `this`, so the client must already be at its final place in
        // Match::clients.
        battle.login(ticket, [this](const XMO_Interface& message) {
            // Packs the message and parses it into a new object of the same type. What the format
            // does not carry is therefore lost here as well, and tests cannot rely on it by
            // accident.
            Bytes bytes;
            message.packetData(bytes, true, false, false);
            heard.push_back(
                DataType::classType(*DataType::classTypeByName(message.recordType().name))->make());
            heard.back()->parseData(bytes, 0, false, false);
        });
    }
    void start() {
        say(XMO_BC_PlayerStartGame());
        // The battle dictates the frame at which the client's commands begin, so login() has to
        // come first.
        frame = int32_t(all<XMO_BC_DynamicGameInfo>().back()->localFrame);
    }
    void say(const XMO_Interface& message) { battle.receive(ticket.role, message); }
    Fighter& tank() const { return *battle.fighterOf(ticket.role); }

    void tick() {
        // Confirmations go out before the command of this frame, and carry its number.
        for (; acknowledges && answered < heard.size(); ++answered) {
            const auto* reborn = dynamic_cast<XMO_BC_PlayerReborn*>(heard[answered].get());
            // Other tanks' rebirths are reported too, but a client confirms only its own.
            if (reborn && reborn->id == uint32_t(tank().id)) say(*NetPackager::packPlayerRebornAck(frame));
            if (dynamic_cast<XMO_BC_PlayerMoveCorrect*>(heard[answered].get()))
                say(*NetPackager::packPlayerMoveCorrectAck(frame));
        }
        UserCmd command = driver && tank().tank.alive ? driver->command() : stick;
        // The command gets the current frame, and the message the one after it: a command for
        // frame 40 travels in a message with frame 41. ClientModel::batch() reads the number in
        // the same way, as the next frame needed.
        command.frame = frame++;
        // Done after the copy, so this frame's command still has the buttons and the movement. The
        // direction of the joystick stays for the following frames.
        stick.setJoystickState(stick.joystickX, stick.joystickY);
        stick.moveState.reset();
        XMO_BC_PlayerUserCmds message;
        message.frame = frame;
        auto& player = message.vector.emplace_back();
        player.id = tank().id;
        player.cmdType = UserCmd::CMD_TYPE_NEWBATTLE;
        // One command takes three words, which is why ClientModel::batch() divides by 3.
        player.cmdVec.resize(3);
        NetPackager::packUserCmdNewBattle(std::span(player.cmdVec).first<3>(), command);
        if (command.moveState) NetPackager::packUserMove(player.moveVec.emplace_back(), command);
        say(message);
    }

    template <class Message>
    std::vector<const Message*> all() const {
        // The pointers refer to messages owned by `heard`, and stay valid while it keeps them,
        // even as it grows.
        std::vector<const Message*> found;
        for (const auto& message : heard) {
            if (const auto* typed = dynamic_cast<const Message*>(message.get())) found.push_back(typed);
        }
        return found;
    }
    // The names of the messages since `from`, without prefixes and repetitions.
    std::string names(size_t from = 0) const {
        std::string text, last;
        for (size_t i = from; i < heard.size(); ++i) {
            // Cuts off the 7 characters of "XMO_BC_". Only neighbouring repetitions are merged, so
            // A A B A becomes "A B A".
            const std::string name(heard[i]->recordType().name.substr(7));
            if (std::exchange(last, name) != name) text += (text.empty() ? "" : " ") + name;
        }
        return text;
    }
};

struct Match {
    std::map<uint32_t, Outcome> outcomes;
    // One purse for the whole match: the callbacks below ignore which player pays. It and
    // `outcomes` are declared before `battle`, so they exist for as long as the battle can call
    // back.
    uint32_t diamonds = 7;
    Battle battle;
    // A deque, because the battle's callbacks and the references returned by join() point to the
    // elements.
    std::deque<FakeClient> clients;
    int64_t now = 0;

    explicit Match(Terms terms = {}, uint64_t seed = 1)
        : battle(terms, seed,
                 {[this](uint32_t, uint32_t price) { return diamonds >= price; },
                  [this](uint32_t, uint32_t price) { diamonds -= price; },
                  [this](const Ticket& ticket, const Outcome& outcome) {
                      EXPECT_TRUE(outcomes.emplace(ticket.role, outcome).second)
                          << "a player must get only one result";
                  }}) {}

    // Adds a client without logging it in, for tests that control the entry themselves. Roles are
    // numbered from 1000 in the order of the calls, and `model` must exist in the table of tanks.
    FakeClient& invite(std::vector<Skill> skills = {}, uint32_t model = 8) {
        Ticket ticket{.role = uint32_t(1000 + clients.size()), .session = 1, .terms = battle.terms};
        const auto& row = *hall::table<DB_TANK_MODEL>().find(&DB_TANK_MODEL::model_id, model);
        ticket.entrant.equip(
            row, {double(row.armor), double(row.attack), double(row.movement), double(row.firespeed)},
            skills);
        clients.push_back({battle, ticket});
        return clients.back();
    }
    FakeClient& join(std::vector<Skill> skills = {}, uint32_t model = 8) {
        FakeClient& client = invite(skills, model);
        client.login();
        client.start();
        return client;
    }
    void run(int frames) {
        for (; frames > 0; --frames, now += Battle::FRAME_MS) {
            battle.advance(now);
            for (FakeClient& client : clients) {
                // Null for a client that has not logged in or whose tank has been removed.
                const Fighter* tank = battle.fighterOf(client.ticket.role);
                // Holds back a client whose next frame is still ahead of the battle's time. One
                // that has fallen behind sends just one command per frame here, and so does not
                // catch up in a burst.
                if (tank && tank->isPlayed() && !client.silent && client.frame <= now / Battle::FRAME_MS)
                    client.tick();
            }
        }
    }

    // Returns the player and one enemy, who stands `distance` ahead with his side towards the player. They
    // are alone on an empty field, and no longer protected.
    std::pair<FakeClient&, Fighter&> duel(std::vector<Skill> skills = {}, double distance = 30) {
        // Without supplies and drops, nothing on the field can change the counters or the HP
        // between the test's own actions.
        battle.mode->supplies.clear();
        battle.mode->superDrops.clear();
        FakeClient& client = join(skills);
        while (battle.fighters.size() > 2) battle.remove(*battle.fighters.back());
        Fighter& foe = *battle.fighters.back();
        // Without its robot the enemy neither drives nor shoots, so it stays where it is placed.
        foe.robot.reset();
        foe.entrant.skills.clear();
        // Takes the first starting place with 45 units of drivable ground ahead. This covers the
        // default distance of 30 with 15 to spare; a larger `distance` than 45 would put the enemy
        // on unchecked ground.
        const SpawnPoint at = *std::ranges::find_if(battle.ground.places, [&](const SpawnPoint& place) {
            return battle.ground.isDrivable(place.position, place.position + heading(place.angle) * 45.0, 4);
        });
        client.tank().place(at, 0);
        // Moved along the player's heading, then turned by a quarter circle, which presents his
        // side.
        foe.place({.position = at.position + heading(at.angle) * distance,
                   .angle = at.angle + std::numbers::pi / 2},
                  0);
        // One frame more than the protection lasts, so the first hit of the test counts.
        run(Combat::PROTECTED_FRAMES + 1);
        return {client, foe};
    }
    // Uses the normal path for a shell, with more damage than a tank can bear, so that counters
    // and messages follow as after a real hit.
    void kill(Fighter& victim, Fighter& killer) { battle.combat.hurt(victim, killer, {Hit::Shell, 1e6, {}}); }
};

// Reads a player's messages by the client's rules, and reports everything that would mislead a client.
struct ClientModel {
    struct Tank {
        Tally tally;
        double hp = 0, fullHp = 0;
        bool active = false, alive = true;
        // The frame after the last command that the client has for this tank. For an active tank
        // it must equal `expected` after each batch.
        int32_t nextCommand = 0;
        // Effects ('e', with type and sender) and marks ('m', with type and 0) that have begun and
        // not yet ended. The set must be empty when the tank is destroyed or leaves.
        std::set<std::tuple<char, uint32_t, uint32_t>> lasting;
    };
    std::map<uint32_t, Tank> tanks;
    // `entities` holds what lies on the field now, while `usedIds` also remembers what is gone, so
    // that reusing an id is noticed.
    std::set<uint32_t> entities, usedIds;
    int32_t expected = -1;  // the next frame for which the client needs commands

    explicit ClientModel(const FakeClient& client) {
        for (const auto& message : client.heard) {
            read(*message, &ClientModel::known, &ClientModel::entered, &ClientModel::status,
                 &ClientModel::game, &ClientModel::batch, &ClientModel::hit, &ClientModel::reborn,
                 &ClientModel::announced, &ClientModel::effect, &ClientModel::mark, &ClientModel::ended,
                 &ClientModel::contributed, &ClientModel::rewarded<XMO_BC_PlayerReward>,
                 &ClientModel::rewarded<XMO_BC_PlayerResourceInfo>, &ClientModel::placed<XMO_BC_PropInfo>,
                 &ClientModel::placed<XMO_BC_MineInfo>);
        }
    }

    template <class... Messages>
    void read(const XMO_Interface& message, void (ClientModel::*... readers)(const Messages&)) {
        // Compares the exact type, so at most one kind of reader accepts a message, and the others
        // return at once.
        const auto offer = [&]<class M>(void (ClientModel::*reader)(const M&)) {
            if (typeid(message) != typeid(M)) return;
            const M& typed = static_cast<const M&>(message);
            // Checked at compile time, because not every message has a frame. Until the first game
            // information, `expected` is -1 and does not restrict the order.
            if constexpr (requires { typed.frame; }) {
                EXPECT_GE(int32_t(typed.frame), expected)
                    << M::describe().name << " arrives after the client has replayed its frame";
            }
            (this->*reader)(typed);
        };
        (offer(readers), ...);
    }
    void known(const XMO_BC_StaticPlayerInfo& info) {
        EXPECT_TRUE(tanks.emplace(info.id, Tank{.fullHp = double(info.defaultHP)}).second);
    }
    void entered(const XMO_BC_DynamicPlayerInfo& info) {
        // at() throws if the tank was not introduced by its static information first, and so fails
        // the test.
        Tank& tank = tanks.at(info.id);
        EXPECT_FALSE(std::exchange(tank.active, true))
            << "a tank must not join twice, since its counters would be added twice";
        // The values fill the fields by position, so their order must follow the declaration of
        // Tally. Later events add to these starting values.
        tank.tally = {int(info.killedCnt),
                      int(info.deadCnt),
                      int(info.score),
                      int(info.pickedScore),
                      int(info.pickedDiamond),
                      int(info.pickedFund),
                      int(info.battle_score),
                      int(info.picked_battle_score),
                      int(info.picked_collection),
                      int(info.domination_contribute)};
        tank.hp = info.HP;
        tank.alive = info.isAlive;
        tank.nextCommand = int32_t(info.frame);
    }
    void status(const XMO_BC_PlayerStatus& message) {
        if (message.status != PLAYER_STATUS_TYPE::OFFLINE_PLAYER) return;
        EXPECT_TRUE(tanks.at(message.id).lasting.empty());
        // Forgetting the tank allows the same id to be introduced again, as happens when a player
        // returns.
        tanks.erase(message.id);
    }
    void game(const XMO_BC_DynamicGameInfo& info) {
        EXPECT_GE(info.localFrame, info.remoteFrame);
        // Only the first message sets the starting point; after that, the batches move it on.
        if (expected < 0) expected = int32_t(info.remoteFrame);
    }
    void batch(const XMO_BC_PlayerUserCmds& message) {
        // If the client stands at frame 40 and a batch with frame 42 arrives, each active tank
        // must receive two commands, or six words, to reach 42 as well.
        expected = int32_t(message.frame);
        for (const auto& player : message.vector)
            tanks.at(player.id).nextCommand += int32_t(player.cmdVec.size() / 3);
        // Goes over the known tanks and not just those in the batch, so a tank that the batch
        // leaves out is noticed too.
        for (const auto& [id, tank] : tanks) {
            if (tank.active && tank.nextCommand != expected)
                ADD_FAILURE() << "tank " << id << " is out of step at " << expected;
        }
    }
    void hit(const XMO_BC_PlayerGettingShot& message) {
        Tank &victim = tanks.at(message.id), &shooter = tanks.at(message.byWhoId);
        EXPECT_TRUE(victim.alive);
        // With 50 HP left, damage of 80 gives 0 and not -30. The message must then call the tank
        // destroyed, or the client and the battle would disagree.
        victim.hp = std::max(victim.hp - message.dp, 0.0);
        EXPECT_EQ(victim.hp > 0, bool(message.isAlive));
        if (message.isAlive) return;
        EXPECT_TRUE(victim.lasting.empty()) << "a tank's marks must end before it is destroyed";
        victim.alive = false;
        ++victim.tally.deaths;
        ++shooter.tally.kills;
    }
    void reborn(const XMO_BC_PlayerReborn& message) {
        Tank& tank = tanks.at(message.id);
        EXPECT_FALSE(std::exchange(tank.alive, true));
        tank.hp = tank.fullHp;
    }
    void announced(const XMO_BC_BattleSpecialEvent& event) {
        Tally& tally = tanks.at(event.id).tally;
        // Rewards in funds go to `fund`, and rewards of other types count as score.
        for (const auto& reward : event.rewards)
            (reward.reward_type == REWARD_TYPE::FUND ? tally.fund : tally.score) += reward.reward_value;
    }
    void effect(const XMO_BC_PlayerEffect& message) {
        Tank& tank = tanks.at(message.id);
        EXPECT_TRUE(tank.alive) << "the client ignores effects on a destroyed tank";
        // Type 1 repairs a share of the full HP, types 5 and 8 a fixed amount, and other types
        // nothing. With 800 of 1000 HP, a value of 0.25 of type 1 adds 250, and the limit makes it
        // 1000.
        const double repair = message.type == 1                        ? message.value * tank.fullHp
                              : message.type == 5 || message.type == 8 ? message.value
                                                                       : 0;
        // Rounds down after the limit is applied. expectAgreement() compares HP exactly, so the
        // rounding has to match the battle's.
        tank.hp = std::floor(std::min(tank.hp + repair, tank.fullHp));
        // A value of 0 ends an effect, and remaining frames begin or prolong it. Effects of the
        // same type from different players are kept apart.
        if (message.value == 0) tank.lasting.erase({'e', message.type, message.from_player_id});
        if (message.leftFrames) tank.lasting.insert({'e', message.type, message.from_player_id});
    }
    void mark(const XMO_BC_SpecialEffect& message) {
        // A negative id belongs to no tank, and the three listed types are not tracked as lasting.
        if (message.player_id < 0 || std::set{1u, 8u, 10u}.contains(message.special_effect_type)) return;
        auto& lasting = tanks.at(message.player_id).lasting;
        if (message.is_start) lasting.insert({'m', message.special_effect_type, 0});
        if (!message.is_start) lasting.erase({'m', message.special_effect_type, 0});
    }
    template <class Message>
    void placed(const Message& message) {
        EXPECT_TRUE(usedIds.insert(message.id).second);
        entities.insert(message.id);
    }
    // erase() returns how many it removed, so ending an entity that is unknown or already gone
    // fails.
    void ended(const XMO_BC_EntityEvent& event) { EXPECT_TRUE(entities.erase(event.id)); }
    void contributed(const XMO_BC_BattleResourceEvent& event) {
        tanks.at(event.playerID).tally.contribution += event.value;
    }
    template <class Message>
    void rewarded(const Message& message) {
        Tally& tally = tanks.at(message.playerID).tally;
        // Maps the reward types to their counters. at() throws for a type that is not listed, so a
        // new one cannot pass unnoticed.
        const std::map<uint32_t, int32_t*> counts{
            {0, &tally.diamonds},     {1, &tally.fund},  {2, &tally.score},      {3, &tally.fuel},
            {35, &tally.battleScore}, {39, &tally.gems}, {50, &tally.collection}};
        // Adds the value and checks the sum in one step. Values may be negative, for example for
        // spending, but the counter must not fall below 0.
        EXPECT_GE(*counts.at(message.rewardType) += message.value, 0);
    }

    void expectAgreement(const Battle& battle) const {
        const auto counted = [](const Tally& t) {
            // The fuel is left out, so a difference in it is not reported.
            return std::array{t.kills,       t.deaths, t.score,      t.diamonds,    t.fund,
                              t.battleScore, t.gems,   t.collection, t.contribution};
        };
        // Stops here if the numbers differ, since at() below would throw for a tank that the
        // client does not know.
        ASSERT_EQ(tanks.size(), battle.fighters.size());
        for (const auto& fighter : battle.fighters) {
            EXPECT_EQ(counted(tanks.at(fighter->id).tally), counted(fighter->tally))
                << "tank " << fighter->id;
            EXPECT_EQ(tanks.at(fighter->id).hp, fighter->numbers.HP()) << "tank " << fighter->id;
        }
        // Props and mines share one set on the client's side, so their numbers are added for the
        // comparison.
        EXPECT_EQ(entities.size(), battle.props.all().size() + battle.props.mines().size());
    }
};

}  // namespace arena
