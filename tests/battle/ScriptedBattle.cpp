/*
 * Plays the battle server for the real client and records what the client does. `received` answers
 * the login and the start of the battle with the prepared messages; after that, the tests hand
 * messages straight to the world. Fakes for the HUD and the tanks write their calls to `_shown`
 * through `note`. Time passes only in `tick`, because `deliver` takes the client's frame steps out
 * while the network runs.
 */
#include "tests/battle/ScriptedBattle.h"

#include "app/GameplayState.h"
#include "data/BattleInfo.h"
#include "engine/scene/MainScene.h"
#include "net/SessionManager.h"
#include "net/messages/BattleEntryMessages.h"
#include "runtime/base/Numbers.h"
#include "shell/NotifyCenter.h"
#include "shell/StateController.h"
#include "ui/core/UIWindow.h"

struct ScriptedBattle::Hud : BattleHud {
    explicit Hud(ScriptedBattle& battle) : battle(battle) {}
    ScriptedBattle& battle;

    void setGameOver() override { battle.note("setGameOver"); }
    // Keeps the callback, so that a test can pay for the rebirth by calling `revive`.
    void prepareDeadScoreDialog(Callback<> pay, double seconds, bool canPay) override {
        battle.revive = pay;
        battle.note("dead", {seconds, double(canPay)});
    }
    void dismissScoreDialog() override { battle.note("dismiss"); }
    void setScoreImageNumber(int32_t value, const std::string& style) override {
        battle.note(style, {double(value)});
    }
    void showTip(const std::string& key, const std::string&) override { battle.note(key); }
};

struct ScriptedBattle::Show : TankShow {
    Show(ScriptedBattle& battle, battle::Player& tank) : battle(battle), id(tank.id) {}
    ScriptedBattle& battle;
    // A double, since `note` takes its arguments as doubles.
    const double id;

    void explosion(dvec3, bool) override {
        // Records the replay's frame too, so that tests can check when an explosion was shown and
        // not just that it was.
        battle.note("explosion", {id, double(battle.frames().remoteGameFrame)});
    }
};

Ref<BattleHud> ScriptedBattle::Huds::hud(GameplayWorld&, Kind) { return make<Hud>(battle); }
Ref<TankShow> ScriptedBattle::Display::tank(battle::Player& tank) { return make<Show>(battle, tank); }

// Appends one call, such as "dead(5,1) ". The space at the end separates the calls and is part of
// what the tests compare.
void ScriptedBattle::note(const std::string& call, std::initializer_list<double> arguments) {
    std::string list;
    for (const double argument : arguments) list += (list.empty() ? "" : ",") + numberText(argument);
    _shown += call + "(" + list + ") ";
}

ScriptedBattle::ScriptedBattle(GameSetup setup, Looks looks) : game(std::move(setup)) {
    // A battle that is `Shown` leaves both empty and so keeps the real HUD and tanks.
    if (looks == Faked) _huds.emplace(*this), _display.emplace(*this);
    // The hall keeps the address of this object, so it must stay where it is while battles run.
    game.hall().battleServer = this;
    settings = MSG(XMO_BC_StaticGameInfo_1_8_0, m.gameTotalFrames = 3000, m.mapid = 1, m.rebornPayMoney = 5,
                   m.deathmatchtarget = 20, m.battle_score_target = 100, m.domination_win_point_target = 50);
    // Both clocks start at the same frame, so tests can count from 100.
    initialGameInfo.localFrame = initialGameInfo.remoteFrame = 100;
    initialGameInfo.infos = {{.serial = 1, .team_id = 1}, {.serial = 2, .team_id = 2}};
    // Only `Me` is the client's own tank, alone in team 1. The acceleration of 15'000 shows up in
    // the tank as 15.
    for (const uint32_t id : {Me, Foe, Third})
        tanks.push_back(MSG(XMO_BC_StaticPlayerInfo, m.id = id, m.isOwer = id == Me,
                            m.team = id == Me ? 1 : 2, m.role_id = id, m.nickname = "Tank", m.tankModelID = 1,
                            m.ammo = 4, m.defaultHP = 100, m.defaultLineAccFactor = 15'000,
                            m.defaultAngAccFactor = 1200, m.defaultTurretAccFactor = 2000,
                            m.defaultFireCoolDownFrames = 60, m.bodyWidth = 4, m.bodyLength = 6));
}

void ScriptedBattle::received(const Ref<hall::ClientConnection>& from, const Ref<XMO_Interface>& message) {
    connection = from;
    heard.push_back(message);
    // The fixed data go out at login and end with their own closing message. Positions and health
    // follow only when the client reports that it starts.
    if (dynamic_cast<XMO_BC_Login_BattleServer*>(message.get())) {
        connection->send(settings);
        for (const auto& tank : tanks) connection->send(tank);
        connection->send(XMO_BC_StaticGameInfoOver());
    } else if (dynamic_cast<XMO_BC_PlayerStartGame*>(message.get())) {
        for (const auto& tank : tanks)
            connection->send(MSG(XMO_BC_DynamicPlayerInfo, m.id = m.serial = tank.id, m.isAlive = 1,
                                 m.HP = 100, m.pos_x = Away + 100 * tank.id, m.pos_y = Away));
        connection->send(initialGameInfo);
    }
}

XMO_Single_Battle_Server_Info ScriptedBattle::serverInfo() {
    return MSG(XMO_Single_Battle_Server_Info, m.bs_ip = game.hall().host, m.bs_port = game.hall().battlePort,
               m.session_id = 77, m.battle_type = settings.battle_type, m.map_id = settings.mapid);
}

void ScriptedBattle::load() {
    StateController::instance()->enter(StateType::GameplayState,
                                       BattleEntry{make<BattleServerInfo>(serverInfo())});
}

void ScriptedBattle::enter(BATTLE_TYPE type) {
    settings.battle_type = num(type);
    load();
    game.awaitState(StateType::GameplayState);
    // The battle is ready once the local clock has passed its first frame.
    game.until([&] { return frames().localGameFrame > int32_t(initialGameInfo.localFrame); });
    // Fetches the messages still under way before the records are emptied; otherwise they would
    // turn up in the test's first `sent()`.
    deliver();
    heard.clear();
    _shown.clear();
}

void ScriptedBattle::leave() {
    NotifyCenter::instance()->notifyGameOver();
    game.awaitState(StateType::ExhibitionState);
}

GameplayWorld& ScriptedBattle::world() const {
    // The cast to a reference throws unless a battle is the current state, so this can be called
    // only between `enter` and `leave`.
    return *dynamic_cast<GameplayState&>(*StateController::instance()->current()).world();
}

void ScriptedBattle::tick(int times) {
    StateController& states = *StateController::instance();
    for (int i = 0; i < times; ++i) {
        // Keys are read first, then the world moves, then the display follows, so a key set before
        // a tick counts in that tick.
        states.updateInput(FRAME_SECONDS);
        states.current()->update(FRAME_SECONDS);
        states.current()->updateDisplay(FRAME_SECONDS);
    }
}

void ScriptedBattle::draw() {
    uiWindow().update(FRAME_SECONDS);
    MainScene::instance()->render();
}

// Delivers what the client has sent, without running the client's frames.
void ScriptedBattle::deliver() {
    StateController& states = *StateController::instance();
    // With the steps taken out, the wait below moves messages but not the battle. They have to be
    // put back afterwards, or the client would stay frozen.
    const auto steps = std::exchange(states.frame, {});
    sessions().flush();
    game.wait(40);
    states.frame = steps;
    states.updateNextGameTick();
}
