#pragma once
#include "peers/battle/BattleServer.h"
#include "peers/hall/Hall.h"

struct XMO_GameResult_200;
struct XMO_Join_Battlefield;

namespace hall {

// The battle that a player signs up for.
struct Entry {
    arena::Terms terms;          // map 0 selects any map open to the player
    std::vector<uint32_t> maps;  // maps that the client has; empty for all
    bool takesAnother = false;   // if the client lacks the map, another one is chosen and named in the answer
    std::optional<uint32_t> fuel;  // overrides the cost of the battle type
    std::vector<arena::Legion> rivals;

    Entry() { terms.map = 0; }
    explicit Entry(const XMO_Join_Battlefield& request);
};

// A reserved place on a battle server.
struct Seat {
    uint32_t role_id, session_id, role_battle_id;
    std::string bs_ip;
    uint32_t bs_port;
    arena::Terms terms;

    // Converts to any of the three messages that name a battle server.
    template <class Message>
    Message as() const {
        Message message;
        message.session_id = session_id;
        message.role_battle_id = role_battle_id;
        message.bs_ip = bs_ip;
        message.bs_port = bs_port;
        message.activity_id = terms.activity_id;
        if constexpr (requires { message.role_id; }) message.role_id = role_id;
        if constexpr (requires { message.battle_type; }) message.battle_type = num(terms.type);
        if constexpr (requires { message.map_id; }) message.map_id = terms.map;
        return message;
    }
};

// Joining battles and their results: hall.part<Battles>(). By default XMO_Join_Battlefield is answered with a
// seat at once. A feature with queues or teams replaces the handler, and calls seat() when it is ready.
class Battles {
public:
    explicit Battles(Hall& hall);

    // Throws a Refusal if the type or map is unknown or there is too little fuel.
    void check(Role& role, const Entry& entry) const;
    // Checks the entry, charges the fuel and informs the battle server. The caller informs the client.
    Seat seat(Role& role, const Entry& entry) { return seat(std::vector{&role}, entry).front(); }
    // Reserves seats for a party in one team. Bots in the party get no seat, since the battle server plays
    // them.
    std::vector<Seat> seat(const std::vector<Role*>& party, Entry entry);
    static arena::Entrant entrantOf(Role& role);  // returns the role with its tank in use

    // Called before the battle server gets the ticket. Listeners add the legion's name; tests change the
    // terms.
    Hook<Role&, arena::Ticket&> onTicket;
    // Called when the player has got the battle's rewards. The result already lists them, but not yet the
    // player's new totals and level-ups. Not called for the first two lessons.
    Hook<Role&, const arena::Outcome&, XMO_GameResult_200&> onResult;
    // Called when the result also contains the player's new totals. Rewards given now are not part of these
    // totals: the client adds them itself.
    Hook<Role&, XMO_GameResult_200&> afterTotals;

    // Limits the duration of all future battles.
    void limitTo(uint32_t seconds) { _longestSeconds = seconds; }

    arena::BattleServer server;

private:
    arena::Ticket ticketOf(Role& role, const Entry& entry);
    void finished(const arena::Ticket& ticket, const arena::Outcome& outcome);

    Hall& _hall;
    std::optional<uint32_t> _longestSeconds;
};

}  // namespace hall
