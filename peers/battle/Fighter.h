#pragma once
#include <deque>
#include <memory>

#include "field/FieldTank.h"
#include "field/TankNumbers.h"
#include "net/messages/BattleCommandMessages.h"
#include "peers/battle/Ground.h"
#include "peers/battle/Ticket.h"

namespace arena {

class Robot;

using Send = std::function<void(const XMO_Interface&)>;

constexpr int32_t NEVER = -100'000;  // frame number of an event that has not happened

// The player of a tank, and the state of the connection.
struct Human {
    Ticket ticket;
    Send send;  // empty when disconnected
    bool playing = false, settled = false;

    std::deque<UserCmd> commands;       // for future frames, in order
    int32_t commandsReceivedUntil = 0;  // all commands before this frame have arrived or are not expected
    // After the server has moved the tank, the client still sends commands for the old place. To ignore
    // these, the server obeys no command while any move is unacknowledged, and then only those for the frame
    // `commandsValidFrom` and later ones.
    int32_t unacknowledged = 0, commandsValidFrom = 0;
    int32_t lag = 0;  // frames by which the player's view of the other tanks is delayed
    bool wantsRebirth = false;
};

// An effect that clients show on a tank until they receive its end.
struct ActiveEffect {
    // Says whether `type` is an EFFECT_TYPE, a SKILL_SPECIAL_EFFECT_TYPE or a skill's id.
    enum Kind { Effect, Mark, Skill };

    Kind kind;
    uint32_t type;
    int32_t from;  // id of the tank that caused the effect
    double value;
    int32_t first, last;  // first and last frame of the effect
};

// One tank of a battle.
struct Fighter {
    Fighter(PhysicsWorld& physics, int32_t id, uint32_t team, Entrant entrant);
    ~Fighter();

    const int32_t id;
    Entrant entrant;
    const DB_TANK_MODEL& model;
    TankNumbers numbers;
    FieldTank tank;
    std::optional<Human> human;
    std::unique_ptr<Robot> robot;  // drives the tank while no player does; null for dummies in lessons

    Tally tally;
    uint32_t mines = 0, boosts = 0;
    std::vector<ActiveEffect> activeEffects;
    std::array<int32_t, 3> skillReadyAt{};
    bool dismissed = false;
    int32_t bornAt = 0, diedAt = NEVER, rebornAt = NEVER, revealedAt = NEVER;
    // Kills since the last death, and the id of the tank that caused that death.
    int32_t streak = 0, lastKillerId = -1;
    std::map<int32_t, int32_t> hitBy;  // frame of each attacker's last hit since the last rebirth

    UserCmd command;                            // for the frame being simulated
    XMO_BC_PlayerUserCmds_vector_player batch;  // commands not relayed yet
    struct Pose {
        Point position;
        double angle;
    };
    static constexpr int32_t REMEMBERED_POSES = 30;
    std::array<Pose, REMEMBERED_POSES> poses{};  // ring buffer, indexed by frame

    uint32_t team() const { return tank.team; }
    Point position() const { return tank.hull.position(); }
    bool fights() const { return tank.active && tank.alive; }
    bool isFoeOf(const Fighter& other) const { return !tank.isSameTeam(other.tank); }
    bool isPlayed() const { return human && human->playing; }
    double health() const { return numbers.HP() / numbers.defaultHP; }
    PLAYER_STATUS_TYPE status() const;

    const ActiveEffect* find(ActiveEffect::Kind kind, uint32_t type) const;
    double valueOf(EFFECT_TYPE type) const;  // 0 if no effect of this type is active
    const Skill* skill(uint32_t id) const;

    void place(const SpawnPoint& at, int32_t frame);
    void relayCommand();
    XMO_BC_DynamicPlayerInfo dynamicInfo(int32_t frame) const;
    Standing standing() const;
};

}  // namespace arena
