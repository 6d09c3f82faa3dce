/*
 * Connects players to battles: a stored ticket is traded at login for a place in a battle, and
 * from then on the role's entry in _players leads messages from its connection to that battle. A
 * returning player has no matching ticket and is recognised by the battle itself. Battles are
 * advanced to the current time before they get a message or a login, so that both act on the
 * current frame.
 */
#include "peers/battle/BattleServer.h"

#include "net/messages/BattleSessionMessages.h"
#include "peers/battle/Battle.h"

namespace arena {

BattleServer::BattleServer(std::function<int64_t()> clock, Host host)
    : _clock(std::move(clock)), _host(std::move(host)) {}

BattleServer::~BattleServer() = default;

void BattleServer::expect(Ticket ticket) { _tickets.insert_or_assign(ticket.role, ticket); }

void BattleServer::update() {
    // Can't remove a new battle before its first player is in it, because login() creates the
    // battle and logs the player in within one call.
    std::erase_if(_battles, [](const Ref<Battle>& battle) { return battle->deserted(); });
    for (const Ref<Battle>& battle : _battles) battle->advance(_clock());
}

Battle* BattleServer::battleOf(uint32_t role) const {
    const auto player = _players.find(role);
    return player == _players.end() ? nullptr : player->second.battle.get();
}

// Passes a message to the player's battle, or logs the player in. The pre-login message gets no answer: the
// client may not have created its battle yet, and would miss the answer.
void BattleServer::received(const Ref<hall::ClientConnection>& connection,
                            const Ref<XMO_Interface>& message) {
    for (const auto& [role, player] : _players) {
        if (player.connection != connection) continue;
        player.battle->advance(_clock());
        return player.battle->receive(role, *message);
    }
    // Until a connection is logged in, anything but a login request is dropped silently.
    if (const auto* request = dynamic_cast<const XMO_BC_Login_BattleServer*>(message.get()))
        login(connection, request->role_id, request->session_id);
}

void BattleServer::login(const Ref<hall::ClientConnection>& connection, uint32_t role, uint32_t session) {
    const auto unused = _tickets.find(role);
    const bool fresh = unused != _tickets.end() && unused->second.session == session;
    const auto known = std::ranges::find_if(_battles, [&](const auto& b) { return b->knows(role, session); });
    // This return comes before the ticket is taken out, so a player refused by `refusal` can try
    // again with the same ticket.
    if (!refusal.empty() || (!fresh && known == _battles.end())) {
        XMO_BC_Battlefield_JoinWar_Failed failed;
        failed.result_type = 1;
        failed.error_code = refusal.empty() ? "BATTLE_ALREADY_OVER" : std::exchange(refusal, {});
        return connection->send(failed);
    }
    Ticket ticket{.role = role, .session = session};
    Ref<Battle> battle = fresh ? nullptr : *known;
    // The role may still be logged in on another connection. Within the same battle its entry is
    // just overwritten below, so when the old connection closes later, closed() finds no player
    // and the new login stays. A fresh login has no battle yet at this point, so the old one is
    // always released.
    if (const auto old = _players.find(role); old != _players.end()) {
        XMO_BC_Disconnected notice;
        notice.failed_description = "SERVER_ERROR_ALREADY_LOGINED";
        old->second.connection->send(notice);
        if (old->second.battle != battle) release(role);
    }
    if (fresh) {
        ticket = std::move(_tickets.extract(unused).mapped());
        battle = battleFor(ticket);
    }
    _players[role] = {connection, battle};
    battle->advance(_clock());
    // The lambda holds its own reference, so the connection exists for as long as the battle keeps
    // the lambda.
    battle->login(ticket, [connection](const XMO_Interface& message) { connection->send(message); });
}

Ref<Battle> BattleServer::battleFor(const Ticket& ticket) {
    for (const Ref<Battle>& battle : _battles) {
        if (battle->admits(ticket)) return battle;
    }
    return _battles.emplace_back(make<Battle>(ticket.terms, ticket.role_battle_id + seed, _host));
}

void BattleServer::closed(const Ref<hall::ClientConnection>& connection) {
    const auto player =
        std::ranges::find(_players, connection, [](const auto& entry) { return entry.second.connection; });
    if (player != _players.end()) release(player->first);
}

// Disconnects a player from the battle, but leaves the connection open until the client closes it. Otherwise
// the player would see a network error.
void BattleServer::release(uint32_t role) { _players.extract(role).mapped().battle->dropped(role); }

void BattleServer::correct(uint32_t role) {
    Battle* battle = battleOf(role);
    if (Fighter* fighter = battle ? battle->fighterOf(role) : nullptr) battle->correct(*fighter);
}

void BattleServer::finishClash(uint32_t role) {
    if (Battle* battle = battleOf(role)) battle->finishClash();
}

// Simulates a crash. The battles are not settled, since a crashed server reports no results.
void BattleServer::crash() {
    // _players is emptied before the first hangUp(), so a call of closed() from there would find
    // no player and drop nobody from a battle.
    for (const auto& [role, player] : std::exchange(_players, {})) player.connection->hangUp();
    _battles.clear();
    _tickets.clear();
}

}  // namespace arena
