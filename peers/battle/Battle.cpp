// Joining and leaving a battle, and the messages about it. Frames.cpp simulates the frames.
#include "peers/battle/Battle.h"

#include "data/BattleKind.h"
#include "data/rows/TankRows.h"
#include "net/messages/BattleGuideMessages.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/BattleSkillMessages.h"
#include "peers/battle/Robot.h"

namespace arena {

namespace {

// Players can join only if this many frames are left.
constexpr int32_t MinFramesToJoin = 45 * FRAMES_PER_SECOND;

// The pay for a battle, as a multiple of the fund that another player gets for destroying the tank.
constexpr int32_t WinnersPay = 15, OthersPay = 8;

// Two such battles can have equal terms, but different legions or lands. So a player can join one later only
// if the player's party is already in it.
bool isBetweenLegions(BATTLE_TYPE type) {
    using enum BATTLE_TYPE;
    return type == LEGION_VS_LEGION_TYPE || type == LAND_WAR_3V3V3 || type == LAND_WAR_4V4;
}

// A party of 0 means none, so two players without a party don't belong together.
bool isOfParty(const Fighter& fighter, const Ticket& ticket) {
    return fighter.human && ticket.party && fighter.human->ticket.party == ticket.party;
}

// Recognises a message type by the address of its description and gives null for another type, so
// receive() can try one type after another.
template <class Message>
const Message* as(const XMO_Interface& message) {
    return &message.recordType() == &Message::describe() ? static_cast<const Message*>(&message) : nullptr;
}

}  // namespace

// Members are built in the order of their declaration, not of this list. Mode::of() gets the
// battle while it is still under construction, so it can rely only on members declared before
// `mode`.
Battle::Battle(const Terms& terms, uint64_t seed, Host host)
    : terms(terms),
      ground(Ground::of(terms.map)),
      host(std::move(host)),
      dice(seed),
      physics(PhysicsWorld::make()),
      map(*physics),
      mode(Mode::of(*this)) {
    map.createPhysicalBodies(ground.layout.svgPhysicalObjects);
    map.createBrushwoods(ground.layout.svgBrushwoodObjects);
}

Battle::~Battle() = default;

Fighter* Battle::fighter(int32_t id) const {
    const auto found = std::ranges::find(fighters, id, &Fighter::id);
    return found == fighters.end() ? nullptr : found->get();
}

// Also finds a player whose connection was lost, because dropped() keeps `human`; that is how
// login() recognises someone who returns.
Fighter* Battle::fighterOf(uint32_t role) const {
    for (const auto& fighter : fighters) {
        if (fighter->human && fighter->human->ticket.role == role) return fighter.get();
    }
    return nullptr;
}

// Prefers the robot with the given role, otherwise takes the one with the lowest score, and the
// last of equals: scores of 5, 2, 2 select the third. Tanks that a robot drives for an absent
// player have `human` set and are left out. Returns null if the team has no robot.
Fighter* Battle::robotOf(uint32_t team, uint32_t role) const {
    Fighter* least = nullptr;  // the robot with the lowest score
    for (const auto& fighter : fighters) {
        if (fighter->human || fighter->team() != team) continue;
        if (role && fighter->entrant.info.role_id == role) return fighter.get();
        if (!least || fighter->tally.score <= least->tally.score) least = fighter.get();
    }
    return least;
}

// Relies on isPlayed() being true only while `send` is set; quit() and dropped() clear `send` and
// `playing` together.
void Battle::tell(const XMO_Interface& message) const {
    for (const auto& fighter : fighters) {
        if (fighter->isPlayed()) fighter->human->send(message);
    }
}

// Selects the team of the player's party, otherwise that of the player's legion, otherwise the one with the
// fewest players. A player can only join a team that has a robot to replace.
std::optional<uint32_t> Battle::teamFor(const Ticket& ticket) const {
    if (fighters.empty()) return mode->teams.front().team_id;
    const uint32_t legion = ticket.entrant.info.army_id;
    std::optional<uint32_t> best;
    // Pairs compare their first parts first, so a legion mate outweighs the numbers: (false, 4) is
    // less than (true, 0). Of equal teams, the first wins.
    std::pair fewest(true, INT32_MAX);
    for (const Team& team : mode->teams) {
        std::pair strangers(true, 0);  // first: the team has no legion mate; second: its number of players
        for (const auto& fighter : fighters) {
            if (fighter->team() != team.team_id) continue;
            // A party is not split: if its team has no robot left, the player gets no team at all.
            if (isOfParty(*fighter, ticket))
                return robotOf(team.team_id) ? std::optional(team.team_id) : std::nullopt;
            if (legion && fighter->entrant.info.army_id == legion) strangers.first = false;
            strangers.second += fighter->human.has_value();
        }
        if (strangers < fewest && robotOf(team.team_id)) fewest = strangers, best = team.team_id;
    }
    return best;
}

// Once a battle has fighters, a new player must pass this before login(), which takes for granted
// that teamFor() finds a team.
bool Battle::admits(const Ticket& ticket) const {
    return ticket.terms == terms && terms.lesson == Lesson::None && !_decided && !fighterOf(ticket.role) &&
           (_clockFrame == 0 || mode->frames - _clockFrame >= MinFramesToJoin) && teamFor(ticket) &&
           (!isBetweenLegions(terms.type) ||
            std::ranges::any_of(fighters, [&](const auto& f) { return isOfParty(*f, ticket); }));
}

// Turns false once settle() has reported the player's result.
bool Battle::knows(uint32_t role, uint32_t session) const {
    const Fighter* fighter = fighterOf(role);
    return fighter && fighter->human->ticket.session == session && !fighter->human->settled;
}

// Handles a player who returns to their own tank and a new one who replaces a robot or is the
// first in the battle. Both get the static information here, but take control of the tank only in
// start().
void Battle::login(const Ticket& ticket, Send send) {
    Fighter* own = fighterOf(ticket.role);
    if (own) {
        // The player was still playing over an earlier connection, so a robot drives until the new
        // client starts.
        if (own->isPlayed()) own->robot = std::make_unique<Robot>(*this, *own);
        own->human = Human{own->human->ticket};
    } else {
        const uint32_t team = teamFor(ticket).value();
        if (Fighter* robot = robotOf(team, ticket.role)) remove(*robot);
        own = &add(ticket.entrant, team);
        own->entrant.info.role_id = ticket.role;
        own->human = Human{ticket};
        // Only the first player enters the field here; later ones do so in start().
        if (fighters.size() == 1) {
            // The player enters first, since the robots choose places away from tanks that are already there.
            enter(*own, mode->spawnFor(*own));
            fillWithRobots(ticket);
            mode->begin();
        }
    }
    // Set only now, so that the tanks entering above aren't announced to this client before
    // sendStaticInfo() has sent its own.
    own->human->send = std::move(send);
    sendStaticInfo(*own);
}

// Players count too, so only free places are filled: a team of size 5 with 4 fighters gets one
// robot.
void Battle::fillWithRobots(const Ticket& first) {
    for (const Team& team : mode->teams) {
        auto count = std::ranges::count(fighters, team.team_id, [](const auto& f) { return f->team(); });
        for (; count < mode->teamSize; ++count) {
            Fighter& fighter = add(Robot::entrant(*this, first, team.team_id), team.team_id);
            fighter.robot = std::make_unique<Robot>(*this, fighter);
            enter(fighter, mode->spawnFor(fighter));
        }
    }
}

// Ids are counted up and not reused. Fighters are held by pointer, so the returned reference stays
// valid when the list grows. `_tanks` points into them, so remove() must update both lists.
Fighter& Battle::add(Entrant entrant, uint32_t team) {
    Fighter& fighter =
        *fighters.emplace_back(std::make_unique<Fighter>(*physics, ++_lastId, team, std::move(entrant)));
    _tanks.push_back(&fighter.tank);
    skills.prepare(fighter);
    return fighter;
}

// Puts a tank on the field and announces it. Clients that are still loading get only its static information;
// they get its state when they start.
void Battle::enter(Fighter& fighter, const SpawnPoint& at) {
    fighter.place(at, _frame);
    for (const auto& other : fighters) {
        if (other.get() == &fighter || !other->human || !other->human->send) continue;
        other->human->send(fighter.entrant.info);
        if (other->isPlayed()) other->human->send(fighter.dynamicInfo(_frame));
    }
    if (mode->protectsNewcomers) combat.protect(fighter);
}

// Destroys the fighter, so callers must copy beforehand what they still need, as quit() does with
// the ticket.
void Battle::remove(Fighter& fighter) {
    relay(_frame);
    if (fighter.human) fighter.human->playing = false;
    // Removes all that the tank has caused, since a client rejects damage by a tank that it no longer knows.
    mode->leaves(fighter);
    combat.forget(fighter);
    skills.forget(fighter);
    props.forget(fighter);
    if (fighter.tank.active) tellStatus(fighter, PLAYER_STATUS_TYPE::OFFLINE_PLAYER);
    std::erase(_tanks, &fighter.tank);
    std::erase_if(fighters, [&](const auto& one) { return one.get() == &fighter; });
}

// Unlike tell(), this also reaches clients that are still loading, since they already have the
// static information of the tanks.
void Battle::tellStatus(const Fighter& fighter, PLAYER_STATUS_TYPE status) const {
    auto message = stamped<XMO_BC_PlayerStatus>();
    message.id = fighter.id;
    message.status = num(status);
    for (const auto& other : fighters) {
        if (other.get() != &fighter && other->human && other->human->send) other->human->send(message);
    }
}

// Sends all tanks, the player's own first: a client treats every tank that arrives before its own as a
// friend.
void Battle::sendStaticInfo(const Fighter& to) const {
    const Send& send = to.human->send;
    XMO_BC_Battlefield_JoinWar_Succeed joined;
    joined.battlefield_id = to.human->ticket.role_battle_id;
    send(joined);
    send(mode->staticInfo());
    XMO_BC_StaticPlayerInfo own = to.entrant.info;
    // Only this copy is marked, so other clients get the tank without the mark.
    own.isOwer = true;
    send(own);
    for (const auto& other : fighters) {
        if (other.get() != &to && other->tank.active) send(other->entrant.info);
    }
    XMO_BC_PlayerSkillInfo skillInfo;
    skillInfo.id = to.id;
    for (const Skill& skill : to.entrant.skills) {
        auto& entry = skillInfo.skills.emplace_back();
        entry.skill_type = skill.id;
        entry.skill_level = skill.level;
        entry.skill_number = skill.slot;
    }
    send(skillInfo);
    send(XMO_BC_StaticGameInfoOver());
}

// Takes a client from loading to playing by sending it the current state. `playing` is set last,
// so that tell() doesn't reach the client before that state is complete.
void Battle::start(Fighter& fighter) {
    Human& human = *fighter.human;
    if (human.playing) return;
    if (!_startedAt) _startedAt = _now;
    relay(_frame);
    if (!fighter.tank.active) enter(fighter, mode->spawnFor(fighter));
    // Ends the robot that drove in the player's absence; the others are told only if there was
    // one.
    if (std::exchange(fighter.robot, nullptr)) tellStatus(fighter, fighter.status());
    for (const auto& other : fighters) {
        if (!other->tank.active) continue;
        human.send(other->dynamicInfo(_frame));
        combat.showActiveEffects(*other, human.send);
    }
    props.show(human.send);
    skills.show(human.send);
    const XMO_BC_DynamicGameInfo info = gameInfo();
    human.send(info);
    if (_over) human.send(XMO_BC_Battlefield_Clash_Finish());
    // Commands count from the very frame that the client has just been told.
    human.commandsReceivedUntil = human.commandsValidFrom = int32_t(info.localFrame);
    human.playing = true;
}

XMO_BC_DynamicGameInfo Battle::gameInfo() const {
    XMO_BC_DynamicGameInfo info = mode->dynamicInfo();
    info.remoteFrame = _frame;
    // The clock may be ahead of the simulation, but is capped at the battle's end: with 9000
    // frames in all, frame 8998 and a clock of 9005 give 9000.
    info.localFrame = std::max(_frame, std::min(_clockFrame, mode->frames));
    return info;
}

// Clients that are still loading can only synchronise, start or quit. Since quit() may destroy the
// fighter, code after the chain must not use `fighter` or `human`.
void Battle::receive(uint32_t role, const XMO_Interface& message) {
    Fighter* fighter = fighterOf(role);
    if (!fighter || !fighter->human->send) return;
    Human& human = *fighter->human;
    const auto acknowledged = [&](uint32_t frame) {
        // Without a pending correction, an acknowledgement must not change which commands are
        // valid.
        if (human.unacknowledged == 0) return;
        --human.unacknowledged;
        // The comparison is unsigned, so a huge frame is cut to the last one instead of turning
        // negative.
        human.commandsValidFrom = int32_t(std::min<uint32_t>(frame, mode->frames));
    };
    if (const auto* sync = as<XMO_BC_FrameSync>(message)) {
        // Limited to the poses that a fighter remembers.
        human.lag = int32_t(std::min<uint32_t>(sync->lag, Fighter::REMEMBERED_POSES - 1));
        XMO_BC_FrameSync answer;
        answer.frame = _clockFrame;
        human.send(answer);
    } else if (as<XMO_BC_PlayerStartGame>(message)) {
        start(*fighter);
    } else if (as<XMO_BC_Quit>(message)) {
        quit(*fighter);
    } else if (!human.playing) {
        return;
    } else if (const auto* commands = as<XMO_BC_PlayerUserCmds>(message)) {
        takeCommands(*fighter, *commands);
    } else if (const auto* corrected = as<XMO_BC_PlayerMoveCorrectAck>(message)) {
        acknowledged(corrected->frame);
    } else if (const auto* reborn = as<XMO_BC_PlayerRebornAck>(message)) {
        acknowledged(reborn->frame);
    } else if (as<XMO_BC_RebornPay>(message)) {
        human.wantsRebirth = !fighter->tank.alive;
    } else if (as<XMO_BC_RookieGuide_LightBow_Request>(message)) {
        mode->targetRequested();
    }
    advance(_now);
}

// The player leaves for good. The result is reported first, while the fighter is still in the
// standings; then a robot takes the place. If no connected client remains, the battle is decided
// instead, and if it was decided already, the tank stays.
void Battle::quit(Fighter& fighter) {
    settle(fighter, true);
    const Ticket ticket = fighter.human->ticket;
    fighter.human->send = nullptr;
    fighter.human->playing = false;
    if (deserted()) return decide();
    if (_decided) return;
    remove(fighter);
    fillWithRobots(ticket);
}

// The connection is lost, but the player keeps tank and ticket, and a robot drives until login()
// and start() bring them back. A player whose tank isn't on the field yet quits instead.
void Battle::dropped(uint32_t role) {
    Fighter* fighter = fighterOf(role);
    if (!fighter || !fighter->human->send) return;
    if (!fighter->tank.active) return quit(*fighter);
    fighter->human->send = nullptr;
    fighter->human->playing = false;
    if (deserted()) return decide();
    fighter->robot = std::make_unique<Robot>(*this, *fighter);
    tellStatus(*fighter, fighter->status());
}

// Clients that are still loading count as present.
bool Battle::deserted() const {
    return std::ranges::none_of(fighters, [](const auto& f) { return f->human && f->human->send; });
}

Outcome Battle::outcomeOf(const Fighter& fighter, bool left) const {
    Outcome outcome{.frame = _frame, .left = left, .winner = mode->winner()};
    for (const Team& team : mode->teams) outcome.points.push_back(mode->points(team));
    for (const auto& one : fighters) {
        // The fighter itself is included even if its tank is inactive, so that the search for its
        // place succeeds.
        if (one->tank.active || one.get() == &fighter) outcome.standings.push_back(one->standing());
    }
    // Sorts the best first and leaves equals in the order of `fighters`.
    std::ranges::stable_sort(outcome.standings, std::greater(), [&](const Standing& standing) {
        const Tally& tally = standing.tally;
        const BattleKind kind = BattleKind::of(terms.type);
        const int32_t score = kind.goal == BattleKind::LAND ? tally.battleScore + tally.gems : tally.score;
        return kind.rankingKey({tally.diamonds, tally.fund, score, tally.kills, tally.deaths});
    });
    outcome.place =
        std::ranges::find(outcome.standings, uint32_t(fighter.id), &Standing::id) - outcome.standings.begin();
    mode->judge(outcome);
    return outcome;
}

// The flag lets the host hear of a player's result only once, though quit() and decide() both lead
// here.
void Battle::settle(Fighter& fighter, bool left) {
    if (!std::exchange(fighter.human->settled, true))
        host.finished(fighter.human->ticket, outcomeOf(fighter, left));
}

// Pays before the results are made, so that a battle's last scoreboard and its result show the same fund.
void Battle::payPlayers() {
    for (const auto& fighter : fighters) {
        if (!fighter->isPlayed()) continue;
        // With a prop_fund of 100, a winner gets 1500 and another player 800.
        const int32_t factor = outcomeOf(*fighter, false).won ? WinnersPay : OthersPay;
        combat.reward(*fighter, REWARD_TYPE::FUND, factor * int32_t(fighter->model.prop_fund));
    }
}

// From now on admits() refuses newcomers. Players who aren't playing at this moment are reported
// as having left.
void Battle::decide() {
    _decided = true;
    for (const auto& fighter : fighters) {
        if (fighter->human) settle(*fighter, !fighter->isPlayed());
    }
}

// Only the first call has an effect. After finishClash(), the decide() in here reports nobody
// again, since the players are settled.
void Battle::finish() {
    if (std::exchange(_over, true)) return;
    decide();
    relay(_frame);
    tell(stamped<XMO_BC_GameOver>());
}

// Clients get the end of the clash before the game-over message that finish() sends.
void Battle::finishClash() {
    decide();
    tell(XMO_BC_Battlefield_Clash_Finish());
    finish();
}

}  // namespace arena
