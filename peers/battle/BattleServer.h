#pragma once
#include "peers/battle/Ticket.h"
#include "peers/hall/Line.h"

namespace arena {

class Battle;

// Lets those in who have a ticket, and carries messages between their lines and their battles.
class BattleServer : public hall::Server {
public:
    BattleServer(std::function<int64_t()> clock, Host host);  // steady milliseconds
    ~BattleServer() override;

    void expect(Ticket ticket);  // in place of an earlier one of that role
    void update();               // every few milliseconds
    Battle* battleOf(uint32_t role) const;
    uint64_t seed = 0;  // of a battle, together with the number of its first ticket

    // ---- The faults of a real server
    std::string refusal;  // the next login is refused with this text key
    void correct(uint32_t role);
    void finishClash(uint32_t role);
    void crash();  // hangs up on everybody

    void received(const Ref<hall::Line>& line, const Ref<XMO_Interface>& message) override;
    void closed(const Ref<hall::Line>& line) override;

private:
    struct Guest {
        Ref<hall::Line> line;
        Ref<Battle> battle;
    };

    void login(const Ref<hall::Line>& line, uint32_t role, uint32_t session);
    Ref<Battle> battleFor(const Ticket& ticket);
    void release(uint32_t role);

    const std::function<int64_t()> _clock;
    const Host _host;
    std::map<uint32_t, Ticket> _tickets;  // not used yet; by role, as the next
    std::map<uint32_t, Guest> _guests;
    std::vector<Ref<Battle>> _battles;
};

}  // namespace arena
