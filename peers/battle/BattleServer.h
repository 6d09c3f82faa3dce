#pragma once
#include "peers/battle/Ticket.h"
#include "peers/hall/ClientConnection.h"

namespace arena {

class Battle;

// Admits players who have a ticket, and passes messages between their connections and their battles.
class BattleServer : public hall::Server {
public:
    // `clock` returns the milliseconds of a steady clock
    BattleServer(std::function<int64_t()> clock, Host host);
    ~BattleServer() override;

    void expect(Ticket ticket);  // replaces an earlier ticket of the same role
    void update();               // must be called every few milliseconds
    Battle* battleOf(uint32_t role) const;
    uint64_t seed = 0;  // a battle's random seed is `seed` + the role_battle_id of its first ticket

    // --- Simulated faults ---
    std::string refusal;  // the next login is refused with this text key
    void correct(uint32_t role);
    void finishClash(uint32_t role);
    void crash();  // closes all connections

    void received(const Ref<hall::ClientConnection>& connection, const Ref<XMO_Interface>& message) override;
    void closed(const Ref<hall::ClientConnection>& connection) override;

private:
    struct Player {
        Ref<hall::ClientConnection> connection;
        Ref<Battle> battle;
    };

    void login(const Ref<hall::ClientConnection>& connection, uint32_t role, uint32_t session);
    Ref<Battle> battleFor(const Ticket& ticket);
    void release(uint32_t role);

    const std::function<int64_t()> _clock;
    const Host _host;
    std::map<uint32_t, Ticket> _tickets;  // unused tickets, by role ID
    std::map<uint32_t, Player> _players;
    std::vector<Ref<Battle>> _battles;
};

}  // namespace arena
