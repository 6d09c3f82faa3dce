// Simulates the frames of a battle: waits for the players' commands, applies them and relays them.
#include <glm/geometric.hpp>

#include "field/NetPackager.h"
#include "peers/battle/Battle.h"
#include "peers/battle/Robot.h"

namespace arena {

namespace {

constexpr int32_t MaxWaitFrames = 8;  // frames that a battle with several players waits for missing commands
constexpr int32_t MaxFramesAhead = 600;  // frames by which a client may be ahead of the server's clock
constexpr double MaxAdoptedDistance = 8;

// False for NaN as well, since all comparisons with it are false.
bool isPlausible(const MoveState& state) {
    return std::abs(state.ang) < 1e4 && std::abs(state.turretAng) < 10 && glm::length(state.lineVel) < 60 &&
           std::abs(state.angVel) < 200 && std::abs(state.turretVel) < 200;
}

}  // namespace

void Battle::takeCommands(Fighter& fighter, const XMO_BC_PlayerUserCmds& message) {
    Human& human = *fighter.human;
    for (const auto& player : message.vector) {
        if (player.id != uint32_t(fighter.id)) continue;
        const UserCmds commands = NetPackager::unpackUserCmds(player, int32_t(message.frame));
        for (const UserCmd& command : commands.userCmds()) {
            if (command.frame < human.commandsReceivedUntil || command.frame > _clockFrame + MaxFramesAhead)
                continue;
            human.commandsReceivedUntil = command.frame + 1;
            if (command.frame >= _frame) {
                human.commands.push_back(command);
                continue;
            }
            // This command is too late: its frame was simulated without it. If the tank is now too far from
            // where the client shows it, corrects the client. This blocks the player's keys for a while,
            // which lets the client catch up.
            skills.refuse(fighter, command);
            const bool obeyed = human.unacknowledged == 0 && command.frame >= human.commandsValidFrom;
            if (obeyed && fighter.tank.alive && command.moveState &&
                !(glm::distance(command.moveState->pos, fighter.position()) <= MaxAdoptedDistance))
                correct(fighter);
        }
    }
}

void Battle::advance(int64_t ms) {
    _now = ms;
    if (!_startedAt) return;
    _clockFrame = int32_t(std::min<int64_t>((ms - *_startedAt) / FRAME_MS, INT32_MAX / 2));
    while (isDue()) step();
}

bool Battle::isDue() const {
    if (_over || _frame > _clockFrame) return false;
    int players = 0, missing = 0;
    for (const auto& fighter : fighters) {
        if (!fighter->isPlayed()) continue;
        ++players;
        missing += fighter->human->commandsReceivedUntil <= _frame;
    }
    return missing == 0 || (players > 1 && _clockFrame >= _frame + MaxWaitFrames);
}

UserCmd Battle::nextCommand(Fighter& fighter) {
    UserCmd command(_frame);
    if (fighter.robot && fighter.tank.alive) command = fighter.robot->command();
    if (!fighter.isPlayed()) return command;
    Human& human = *fighter.human;
    if (human.commands.empty() || human.commands.front().frame != _frame) return command;
    if (fighter.tank.alive && human.unacknowledged == 0 && _frame >= human.commandsValidFrom) {
        command = human.commands.front();
        command.joystickY = std::clamp(command.joystickY, -FieldTank::MAX_STICK_Y, FieldTank::MAX_STICK_Y);
    } else {
        skills.refuse(fighter, human.commands.front());
    }
    human.commands.pop_front();
    return command;
}

// Simulates one frame, in the same order as a client's tick, so that a tank moves here as it did on its own
// client.
void Battle::step() {
    std::vector<Fighter*> active;
    for (const auto& fighter : fighters) {
        if (fighter->tank.active) active.push_back(fighter.get());
    }
    for (Fighter* fighter : active) fighter->command = nextCommand(*fighter);
    for (Fighter* fighter : active) {
        fighter->tank.hull.killOrthogonalVelocity();
        fighter->tank.steer(fighter->command.joystickX, fighter->command.joystickY);
    }
    physics->step(FRAME_SECONDS);
    physics->clearForces();
    for (Fighter* fighter : active) {
        fighter->tank.compensateHullTurn();
        if (fighter->command.moveState) adopt(*fighter, *fighter->command.moveState);
        const auto pose = [&](int32_t frame) -> auto& {
            return fighter->poses[frame % Fighter::REMEMBERED_POSES];
        };
        const Point before = pose(_frame + Fighter::REMEMBERED_POSES - 1).position;
        fighter->tally.distance += glm::distance(before, fighter->position());
        pose(_frame) = {fighter->position(), fighter->tank.hull.angle()};
    }
    for (Fighter* fighter : active) act(*fighter);
    if (!_decided) {
        props.step();
        skills.step();
        mode->step();
    }
    for (Fighter* fighter : active) {
        combat.step(*fighter);
        // Must come after the frame's events: clients apply these events first, and then compare their state
        // of the tank with the one in the relayed command.
        fighter->relayCommand();
    }

    const bool won = !_decided && mode->targetReached();
    const bool ends = won || _frame + 1 >= mode->frames - CEASEFIRE_FRAMES;
    // Must belong to this frame: if the battle ends now, clients never replay the next one.
    if (ends && !_decided && mode->paysPlayers) payPlayers();
    ++_frame;
    mode->betweenFrames();
    if (ends) decide();
    if (std::exchange(_standingsChanged, false)) tell(gameInfo());
    if (won || _frame >= mode->frames) return finish();
    if (_frame % terms.batch == 0) relay(_frame);
}

// Adopts the reported state if it is plausible. Clients see the other tanks in the past, so their collisions
// are never exactly the same as here. Correcting the client each time would block the player's keys for a
// second.
void Battle::adopt(Fighter& fighter, const MoveState& reported) {
    if (glm::distance(reported.pos, fighter.position()) <= MaxAdoptedDistance && isPlausible(reported) &&
        !map.isInWall(reported.pos))
        fighter.tank.restoreMoveState(reported);
    else
        correct(fighter);
}

void Battle::correct(Fighter& fighter) {
    if (!fighter.isPlayed()) return;
    auto message = stamped<XMO_BC_PlayerMoveCorrect>();
    message.id = fighter.id;
    NetPackager::packMoveState(message, fighter.tank.moveState());
    fighter.human->send(message);
    displace(fighter);
}

void Battle::displace(Fighter& fighter) {
    if (fighter.isPlayed()) ++fighter.human->unacknowledged;
}

// Removes those button presses from the command that have no effect. The other clients get this command, too,
// and would show the presses.
void Battle::act(Fighter& fighter) {
    UserCmd& command = fighter.command;
    const bool alive = fighter.tank.alive;
    fighter.numbers.scopeMode = alive && command.scopeMode;
    command.fireButton = alive && command.fireButton;
    command.mineButton = alive && command.mineButton && props.layMine(fighter);
    command.n2oButton = alive && command.n2oButton && props.boost(fighter);
    if (alive && !_decided)
        skills.cast(fighter, command);
    else
        skills.refuse(fighter, command);
    if (command.fireButton) combat.fire(fighter);
}

// Sends the players' commands to all clients, even if there is only one player: a client applies events only
// up to the frame for which it has commands.
void Battle::relay(int32_t upTo) {
    if (std::exchange(_relayedUntil, upTo) == upTo) return;
    _batch.frame = upTo;
    _batch.vector.resize(
        std::ranges::count_if(fighters, [](const auto& f) { return !f->batch.cmdVec.empty(); }));
    auto entry = _batch.vector.begin();
    for (const auto& fighter : fighters) {
        if (fighter->batch.cmdVec.empty()) continue;
        *entry++ = fighter->batch;
        fighter->batch.cmdVec.clear();
        fighter->batch.moveVec.clear();
    }
    tell(_batch);
}

}  // namespace arena
