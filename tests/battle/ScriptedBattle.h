#pragma once
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/GameplayWorldNetworkObject.h"
#include "battle/Joystick.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleEventMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "tests/Game.h"
#include "tests/fixture/Answering.h"

// A message with the fields that a test cares for: MSG(XMO_BC_PlayerDismiss, m.frame = 3, m.id = 2).
#define MSG(Type, ...) \
    [&] {              \
        Type m;        \
        __VA_ARGS__;   \
        return m;      \
    }()

// The real client in a battle whose server is the test: it builds the battle and then says only what it is
// told to. Unless it is `Shown`, a HUD and tanks that write down what they are asked stand in for the real
// ones.
class ScriptedBattle : hall::Server {
public:
    static constexpr int32_t Me = 1, Foe = 2, Third = 3;
    static constexpr double Away = 5000;  // where the tanks stand, 100 apart: no wall is that far out

    enum Looks { Noted, Shown };
    explicit ScriptedBattle(GameSetup setup = {}, Looks looks = Noted);

private:
    std::string _shown;  // until the game has ended

public:
    Game game;

    // What the next loading is told: three tanks of the teams 1, 2 and 2, at frame 100 of 3000.
    XMO_BC_StaticGameInfo_1_8_0 settings;
    std::vector<XMO_BC_StaticPlayerInfo> tanks;
    XMO_BC_DynamicGameInfo standing;

    XMO_Single_Battle_Server_Info serverInfo();
    void load();                                                       // only starts it
    void enter(BATTLE_TYPE type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE);  // until the first tick is over
    void leave();                                                      // for the lobby

    GameplayWorld& world() const;
    NetworkFrameSync& frames() const { return world().frameSync; }
    battle::Player& tank(int32_t id = Me) const { return *world().getPlayer(id); }

    // These let no time pass, so nothing else happens meanwhile.
    void tick(int times = 1);
    void draw();  // a frame of the views and the scene
    template <class Message>
    void tell(const Message& message) {
        world().networkObject().receive(make<Message>(message));
    }
    template <class Message>
    void happen(Message message) {  // at the frame that the replay is at, and steps over that
        message.frame = frames().remoteGameFrame;
        tell(message);
        relay(frames().remoteGameFrame + 1);
        tick();
    }
    void relay(int32_t upTo) { tell(MSG(XMO_BC_PlayerUserCmds, m.frame = upTo)); }  // without commands

    template <class Message>
    std::vector<Message> sent() {  // by the client, since this was last asked
        deliver();
        std::vector<Message> found;
        for (const auto& message : std::exchange(heard, {})) {
            if (const auto* typed = dynamic_cast<const Message*>(message.get())) found.push_back(*typed);
        }
        return found;
    }
    std::vector<Ref<XMO_Interface>> heard;
    Ref<hall::Line> line;

    std::string shown() {
        return std::exchange(_shown, {});
    }                   // "call(arguments) ", since this was last asked
    Callback<> revive;  // what the death dialog was given

private:
    struct Hud;
    struct Show;
    struct Huds : Answering<BattleHuds> {
        explicit Huds(ScriptedBattle& battle) : battle(battle) {}
        Ref<BattleHud> hud(GameplayWorld&, Kind) override;
        ScriptedBattle& battle;
    };
    struct Display : Answering<BattleDisplay> {
        explicit Display(ScriptedBattle& battle) : battle(battle) {}
        Ref<TankShow> tank(battle::Player&) override;
        ScriptedBattle& battle;
    };

    void received(const Ref<hall::Line>& from, const Ref<XMO_Interface>& message) override;
    void deliver();
    void note(const std::string& call, std::initializer_list<double> arguments = {});

    std::optional<Huds> _huds;
    std::optional<Display> _display;
};
