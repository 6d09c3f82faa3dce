#pragma once
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/GameplayWorldNetworkObject.h"
#include "battle/Joystick.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/BattleEventMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "tests/Game.h"
#include "tests/fixture/ScopedImplementation.h"

// Creates a message and sets some of its fields: MSG(XMO_BC_PlayerDismiss, m.frame = 3, m.id = 2).
#define MSG(Type, ...) \
    [&] {              \
        Type m;        \
        __VA_ARGS__;   \
        return m;      \
    }()

// The real client in a battle whose server is the test. The server builds the battle and then sends only what
// the test tells it to. Unless the battle is `Shown`, fakes that record their calls replace the HUD and the
// tanks.
class ScriptedBattle : hall::Server {
public:
    static constexpr int32_t Me = 1, Foe = 2, Third = 3;
    // The tank with the id N starts at (Away + 100 * N, Away), far beyond the map's walls.
    static constexpr double Away = 5000;

    enum Looks { Faked, Shown };
    explicit ScriptedBattle(GameSetup setup = {}, Looks looks = Faked);

private:
    std::string _shown;  // declared before `game`, which writes to it until its end

public:
    Game game;

    // Sent when the next battle loads: three tanks in the teams 1, 2 and 2, at frame 100 of 3000.
    XMO_BC_StaticGameInfo_1_8_0 settings;
    std::vector<XMO_BC_StaticPlayerInfo> tanks;
    XMO_BC_DynamicGameInfo initialGameInfo;

    XMO_Single_Battle_Server_Info serverInfo();
    void load();  // starts the next battle; returns before it has loaded
    // Starts the next battle; returns after the first tick.
    void enter(BATTLE_TYPE type = BATTLE_TYPE::FREE_MULTI_PLAY_TYPE);
    void leave();  // returns to the lobby

    GameplayWorld& world() const;
    NetworkFrameSync& frames() const { return world().frameSync; }
    battle::Player& tank(int32_t id = Me) const { return *world().getPlayer(id); }

    // These functions don't advance the clock, so nothing else happens meanwhile.
    void tick(int times = 1);
    void draw();  // draws one frame of the views and the scene
    template <class Message>
    void tell(const Message& message) {
        world().networkObject().receive(make<Message>(message));
    }
    // Sends a message for the replay's current frame, and runs that frame.
    template <class Message>
    void tellAndTick(Message message) {
        message.frame = frames().remoteGameFrame;
        tell(message);
        confirmFramesUpTo(frames().remoteGameFrame + 1);
        tick();
    }
    // Tells the client that no more commands will come for the frames before `upTo`.
    void confirmFramesUpTo(int32_t upTo) { tell(MSG(XMO_BC_PlayerUserCmds, m.frame = upTo)); }

    // Returns the client's messages of this type since the last call, and drops all others.
    template <class Message>
    std::vector<Message> sent() {
        deliver();
        std::vector<Message> found;
        for (const auto& message : std::exchange(heard, {})) {
            if (const auto* typed = dynamic_cast<const Message*>(message.get())) found.push_back(*typed);
        }
        return found;
    }
    std::vector<Ref<XMO_Interface>> heard;
    Ref<hall::ClientConnection> connection;

    // Returns the calls that the fakes have recorded since the last time, as "call(arguments) ".
    std::string shown() { return std::exchange(_shown, {}); }
    Callback<> revive;  // what the death dialog calls when the player pays for his rebirth

private:
    struct Hud;
    struct Show;
    struct Huds : ScopedImplementation<BattleHudFactory> {
        explicit Huds(ScriptedBattle& battle) : battle(battle) {}
        Ref<BattleHud> hud(GameplayWorld&, Kind) override;
        ScriptedBattle& battle;
    };
    struct Display : ScopedImplementation<BattleDisplay> {
        explicit Display(ScriptedBattle& battle) : battle(battle) {}
        Ref<TankShow> tank(battle::Player&) override;
        ScriptedBattle& battle;
    };

    void received(const Ref<hall::ClientConnection>& from, const Ref<XMO_Interface>& message) override;
    void deliver();
    void note(const std::string& call, std::initializer_list<double> arguments = {});

    std::optional<Huds> _huds;
    std::optional<Display> _display;
};
