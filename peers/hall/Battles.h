#pragma once
#include "peers/battle/BattleServer.h"
#include "peers/hall/Hall.h"

struct XMO_GameResult_200;
struct XMO_Join_Battlefield;

namespace hall {

// What somebody signs up for.
struct Entry {
    arena::Terms terms;            // map 0: any that is open to him
    std::vector<uint32_t> maps;    // those that his client has; empty: all
    bool takesAnother = false;     // map, if he lacks the one in the terms: the answer names it
    std::optional<uint32_t> fuel;  // in place of the type's own cost
    std::vector<arena::Legion> rivals;

    Entry() { terms.map = 0; }
    explicit Entry(const XMO_Join_Battlefield& request);
};

// Where he is expected.
struct Seat {
    uint32_t role_id, session_id, role_battle_id;
    std::string bs_ip;
    uint32_t bs_port;
    arena::Terms terms;

    // Any of the three messages that name a battle server.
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

// The way into a battle and the result of it: hall.part<Battles>(). XMO_Join_Battlefield is answered with a
// seat at once; a feature with queues or teams takes the request over, and seats them when it likes.
class Battles {
public:
    explicit Battles(Hall& hall);

    void check(Role& role,
               const Entry& entry) const;  // a Refusal for an unknown type or map, or too little fuel
    // Checks, takes the fuel and tells the battle server. The caller tells the client.
    Seat seat(Role& role, const Entry& entry) { return seat(std::vector{&role}, entry).front(); }
    // They fight in one team. Bots among them are driven by robots, and get no seat.
    std::vector<Seat> seat(const std::vector<Role*>& party, Entry entry);
    static arena::Entrant entrantOf(Role& role);  // with the tank that he uses

    // Before the battle server has it: the legion's name, a test's terms.
    Hook<Role&, arena::Ticket&> onTicket;
    // The battle's own rewards are given and written down; totals and level-ups follow. Not for lessons.
    Hook<Role&, const arena::Outcome&, XMO_GameResult_200&> onResult;
    // The totals are written. For what the client applies after them, with totals of its own: the chest.
    Hook<Role&, XMO_GameResult_200&> afterTotals;

    // From now on no battle is given more time than this.
    void limitTo(uint32_t seconds) { _longestSeconds = seconds; }

    arena::BattleServer server;

private:
    arena::Ticket ticketOf(Role& role, const Entry& entry);
    void finished(const arena::Ticket& ticket, const arena::Outcome& outcome);

    Hall& _hall;
    std::optional<uint32_t> _longestSeconds;
};

}  // namespace hall
