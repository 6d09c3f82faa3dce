#pragma once
#include "field/Aiming.h"
#include "field/MapPhysicalObject.h"
#include "peers/battle/Combat.h"
#include "peers/battle/Mode.h"
#include "peers/battle/Props.h"
#include "peers/battle/Skills.h"
#include "peers/hall/Dice.h"

namespace arena {

// One battle. It has no socket or clock of its own: it gets a seed, messages and the time, and sends
// messages.
class Battle {
public:
    static constexpr int64_t FRAME_MS = 66;  // equals the clients' tick, slightly less than 1/15 s
    // The result is decided this many frames before the end. Clients end the battle slightly earlier than the
    // server, and must have received the result by then.
    static constexpr int32_t CEASEFIRE_FRAMES = 12;

    Battle(const Terms& terms, uint64_t seed, Host host = {});
    ~Battle();

    // --- Players, identified by role ID ---
    bool admits(const Ticket& ticket) const;
    bool knows(uint32_t role, uint32_t session) const;
    void login(const Ticket& ticket, Send send);  // a returning player gets the same tank back
    void receive(uint32_t role, const XMO_Interface& message);
    void dropped(uint32_t role);
    void advance(int64_t ms);  // simulates the frames that are due; `ms` is the time of any steady clock
    bool deserted() const;     // true when no client is connected any more

    // --- Events that are rare in normal play ---
    void correct(Fighter& fighter);
    void finishClash();

    // --- For the battle's parts and for tests ---
    const Terms terms;
    const Ground& ground;
    const Host host;
    hall::Dice dice;
    const std::unique_ptr<PhysicsWorld> physics;
    MapPhysicalObject map;
    std::vector<std::unique_ptr<Fighter>> fighters;  // in the order of their ids
    const std::unique_ptr<Mode> mode;
    Combat combat{*this};
    Props props{*this};
    Skills skills{*this};

    int32_t frame() const { return _frame; }  // the frame being simulated; between frames, the next one
    bool decided() const { return _decided; }
    bool over() const { return _over; }
    Fighter* fighter(int32_t id) const;
    Fighter* fighterOf(uint32_t role) const;
    Aiming aiming() const { return {*physics, _tanks}; }

    Fighter& add(Entrant entrant, uint32_t team);  // creates the tank; enter() puts it on the field
    void enter(Fighter& fighter, const SpawnPoint& at);
    void remove(Fighter& fighter);
    // Must be called after the server has moved a tank. The player's commands are then ignored until the
    // client acknowledges the new place.
    void displace(Fighter& fighter);

    template <class Message>
    Message stamped() const {
        Message message;
        message.frame = _frame;
        return message;
    }
    void tell(const XMO_Interface& message) const;  // sends to every player whose client has finished loading
    void standingsChanged() { _standingsChanged = true; }

private:
    std::optional<uint32_t> teamFor(const Ticket& ticket) const;
    // Returns the team's robot with the role ID `role`, else its robot with the lowest score, or null.
    Fighter* robotOf(uint32_t team, uint32_t role = 0) const;
    void fillWithRobots(const Ticket& first);
    void sendStaticInfo(const Fighter& to) const;
    void start(Fighter& fighter);
    void quit(Fighter& fighter);
    void tellStatus(const Fighter& fighter, PLAYER_STATUS_TYPE status) const;
    Outcome outcomeOf(const Fighter& fighter, bool left) const;
    void settle(Fighter& fighter, bool left);
    void payPlayers();
    void decide();
    void finish();

    void takeCommands(Fighter& fighter, const XMO_BC_PlayerUserCmds& message);
    bool isDue() const;
    void step();
    UserCmd nextCommand(Fighter& fighter);
    void adopt(Fighter& fighter, const MoveState& reported);
    void act(Fighter& fighter);
    void relay(int32_t upTo);
    XMO_BC_DynamicGameInfo gameInfo() const;

    std::vector<FieldTank*> _tanks;
    int64_t _now = 0;
    std::optional<int64_t> _startedAt;
    int32_t _frame = 0, _clockFrame = 0, _relayedUntil = 0, _lastId = 0;
    bool _standingsChanged = false, _decided = false, _over = false;
    XMO_BC_PlayerUserCmds _batch;
};

}  // namespace arena
