/*
 * Turns shots, blasts and lasting effects into damage, kills, points and messages. Shells and
 * blasts both end in hurt(), which alone decides whether a hit counts; a lethal one passes through
 * credit() to the mode, and step() later revives the tank. Lasting effects are listed in
 * Fighter::activeEffects: keep() adds them, and endWhere() removes them and tells the clients.
 * step() has to run for each fighter in every frame, since the dismissal of a wreck is tied to one
 * exact frame.
 */
#include "peers/battle/Combat.h"

#include <glm/geometric.hpp>

#include "data/rows/TankRows.h"
#include "net/messages/BattleEventMessages.h"
#include "net/messages/BattleSkillMessages.h"
#include "peers/battle/Battle.h"

namespace arena {

namespace {

constexpr int32_t KillScore = 20, AssistScore = 8, StreakScore = 4, FeatScore = 4;
constexpr int32_t AssistFrames = 8 * FRAMES_PER_SECOND;
constexpr double LongestShot = 400;

// Lag compensation: puts the enemies where the shooter saw them, for the lifetime of this object.
class Rewind {
public:
    Rewind(const Battle& battle, const Fighter& shooter) : _battle(battle), _shooter(shooter) {
        // Robots keep a lag of 0, and nothing is moved for them. The limit prevents a negative
        // index early in the battle: in frame 10, a lag of 15 becomes 10 and gives the pose of
        // frame 0.
        if (shooter.isPlayed()) _lag = std::min(shooter.human->lag, battle.frame());
        show(_lag);
    }
    // Puts the enemies back to their poses of the current frame, which must therefore be recorded
    // before anyone fires.
    ~Rewind() { show(0); }

private:
    void show(int32_t framesAgo) const {
        for (const auto& other : _battle.fighters) {
            // The same tanks must pass this test in both calls, or one would stay in the past. So
            // nobody may be hurt while a Rewind exists.
            if (_lag == 0 || !other->fights() || !other->isFoeOf(_shooter)) continue;
            // `poses` is a ring indexed by frame: in frame 100 with a lag of 3, this reads the
            // entry of frame 97. A lag of REMEMBERED_POSES or more would read a newer pose
            // instead.
            const auto& pose = other->poses[(_battle.frame() - framesAgo) % Fighter::REMEMBERED_POSES];
            other->tank.hull.body().setPose(pose.position, pose.angle);
        }
    }

    const Battle& _battle;
    const Fighter& _shooter;
    int32_t _lag = 0;
};

XMO_BC_SpecialEffect markMessage(const Battle& battle, const Fighter& on, uint32_t type, bool starts) {
    auto message = battle.stamped<XMO_BC_SpecialEffect>();
    message.special_effect_type = type;
    message.player_id = on.id;
    message.pos_x = on.position().x;
    message.pos_y = on.position().y;
    message.is_start = starts;
    return message;
}

XMO_BC_SkillTrigged skillMessage(const Battle& battle, const Fighter& on, const Skill& skill) {
    auto message = battle.stamped<XMO_BC_SkillTrigged>();
    message.skill_type = skill.id;
    message.skill_level = skill.level;
    message.player_id = on.id;
    return message;
}

}  // namespace

void Combat::fire(Fighter& shooter) {
    shooter.numbers.fire();
    shooter.revealedAt = _battle.frame();
    const Point muzzle = shooter.tank.getFireStartPoint(), line = shooter.tank.getTurretForwardDir();
    Aiming aiming = _battle.aiming();
    if (!shooter.isPlayed()) aiming.correction = 0;  // no aim assistance for robots
    Fighter* victim = nullptr;
    // Without a victim, the shell bursts at the first wall, or at the end of its range if there is
    // none.
    Point burst =
        aiming.detectWall(muzzle, muzzle + line * LongestShot).value_or(muzzle + line * LongestShot);
    Point offset{0, 0};
    double addition = 0;
    {
        // Lives only in this block, so the enemies are back in their present places before damage
        // is dealt.
        const Rewind past(_battle, shooter);
        const auto target = aiming.sight(shooter.tank);
        // A target found by aiming counts only if no wall stands between it and the muzzle.
        // Otherwise the straight path of the shell decides.
        if (target && !aiming.detectWall(muzzle, target->hitPosition)) {
            victim = _battle.fighter(target->hitPlayer->id);
            // Moves the burst from the hit position towards the shooter by half the hull's width:
            // with a width of 4, a hit 50 away along the line bursts at 48.
            burst = target->hitPosition - line * (victim->tank.hull.bodyWidth() / 2);
            addition = target->hitAddition;
        } else if (const auto shot = aiming.detectFireCollision(shooter.tank);
                   shot.targetPlayer && !shot.targetPlayer->isSameTeam(shooter.tank)) {
            // Clients show this shell hitting a corner of the tank, so it counts as a grazing hit.
            victim = _battle.fighter(shot.targetPlayer->id);
            burst = shot.point;
            addition = TankNumbers::MIN_HIT_ADDITION;
        }
        // Measured while the victim is still in the past, and added to its present position below.
        // If it was seen at x = 10 and hit at 9, the offset is -1; if it is now at 14, the hit is
        // reported at 13.
        if (victim) offset = burst - victim->position();
    }
    // Once the result is decided, a shot is still shown to the clients but changes no tally and
    // does no damage.
    if (!_battle.decided()) {
        ++shooter.tally.shots;
        if (victim) {
            ++shooter.tally.hits;
            // The two bonuses are added, not multiplied: 0.2 and 0.1 give a power of 1.3. With a
            // default damage of 100 and a hit addition of 1.5, the shell does 195.
            const double power =
                1 + shooter.valueOf(EFFECT_TYPE::DAMAGE) + shooter.valueOf(EFFECT_TYPE::DAMAGE_SUPER);
            double damage = shooter.numbers.defaultFireDamage * addition * power;
            // Damage from skills is added after the multiplication, so neither `power` nor the hit
            // addition raises it.
            if (!victim->numbers.isInvincible) damage += _battle.skills.shellHits(shooter, *victim);
            hurt(*victim, shooter, {Hit::Shell, damage, victim->position() + offset, addition});
        }
        _battle.skills.shellBursts(shooter, burst);
    }
    // Sent for misses too. `burst` stays where the shooter saw it, even if the victim has moved on
    // since.
    auto explosion = _battle.stamped<XMO_BC_Explosion>();
    explosion.id = shooter.id;
    explosion.pos_x = burst.x;
    explosion.pos_y = burst.y;
    explosion.distance = glm::distance(muzzle, burst);
    explosion.fireOverheatingFrames = shooter.numbers.fireOverheatingFrames();
    _battle.tell(explosion);
}

void Combat::blast(Fighter& attacker, Point at, double radius, double damage) {
    for (const auto& victim : _battle.fighters) {
        const double distance = glm::distance(victim->position(), at);
        // With a damage of 100 and a radius of 10, a tank at distance 5 takes 75, and one just
        // inside the edge about 50. A radius of 0 hits nobody, so there is no division by zero.
        // Tanks that don't fight are sorted out by hurt().
        if (victim->isFoeOf(attacker) && distance < radius)
            hurt(*victim, attacker, {Hit::Blast, damage * (1 - distance / radius / 2), at});
    }
}

void Combat::hurt(Fighter& victim, Fighter& attacker, Hit hit) {
    if (!victim.fights() || victim.numbers.isInvincible || _battle.decided()) return;
    const double share = _battle.mode->damageShare(victim, attacker);
    // Must come before the minimum of 1 below, which would turn a forbidden hit into a point of
    // damage.
    if (share == 0) return;
    // Fractions are cut off, but a hit that counts does at least 1: 40.9 becomes 40, and 0.3
    // becomes 1.
    const int32_t damage = std::max(1, int32_t(hit.damage * share * _battle.skills.damageShare(victim, hit)));
    // Both values describe the victim before this hit, so they must be read before hitted() is
    // called. The tallies below count the full damage, even where it exceeds the hit points that
    // were left.
    const bool unhurt = victim.health() == 1, lethal = damage >= victim.numbers.HP();
    const int32_t frame = _battle.frame();
    attacker.tally.damage += damage;
    victim.tally.damageTaken += damage;
    victim.tally.hitsTaken += hit.kind == Hit::Shell;
    // A later hit by the same attacker overwrites the frame, so the time limit for an assist runs
    // from the last hit.
    victim.hitBy[attacker.id] = frame;

    auto message = _battle.stamped<XMO_BC_PlayerGettingShot>();
    message.id = victim.id;
    message.byWhoId = attacker.id;
    message.isAlive = !lethal;
    message.dp = damage;
    message.type = hit.kind;
    message.localPos_x = hit.at.x - victim.position().x;
    message.localPos_y = hit.at.y - victim.position().y;
    message.distance = glm::distance(attacker.position(), victim.position());
    message.shock = hit.kind != Hit::Fire;
    message.hitAddition = hit.addition;
    victim.numbers.hitted(damage, attacker.id, message.shock);
    if (!lethal) return _battle.tell(message);

    // Ends all effects before the death message is sent: a client ignores changes to a dead tank, and would
    // keep showing the effects.
    endWhere(victim, [](const ActiveEffect&) { return true; });
    victim.tank.alive = false;
    victim.diedAt = frame;
    victim.rebornAt = _battle.mode->rebirthFrame();
    message.rebornTime = double(victim.rebornAt - frame) / FRAMES_PER_SECOND;
    message.canRebornPay = mayPay(victim);
    _battle.tell(message);
    attacker.tally.oneShotKills += unhurt;
    attacker.tally.mineKills += hit.kind == Hit::Mine;
    // Only a shell with the attacker's highest hit addition counts as a head shot. The mode hears
    // of the kill last, when tallies and team scores already include it.
    credit(victim, attacker, hit.kind == Hit::Shell && hit.addition >= attacker.numbers.MAX_HIT_ADDITION());
    _battle.mode->killed(victim, attacker);
}

// Announces a kill, and the rewards for the killer and the helpers. Clients get only the rewards from these
// messages, and count kills and deaths themselves.
void Combat::credit(Fighter& victim, Fighter& killer, bool headShot) {
    // Takes the event by value, so the rewards added for one player don't appear in the next
    // player's message. Rewards of 0 are left out.
    const auto announce = [&](Fighter& to, XMO_BC_BattleSpecialEvent event, int32_t score, int32_t fund) {
        event.id = to.id;
        for (const auto& [type, value] : {std::pair(REWARD_TYPE::SCORE, score), {REWARD_TYPE::FUND, fund}}) {
            if (value == 0) continue;
            event.rewards.emplace_back().reward_type = num(type);
            event.rewards.back().reward_value = value;
        }
        to.tally.score += score;
        to.tally.fund += fund;
        to.tally.killFund += fund;
        _battle.mode->teamOf(to).score += score;
        _battle.tell(event);
    };
    ++victim.tally.deaths;
    ++killer.tally.kills;
    ++_battle.mode->teamOf(killer).killed_cnt;
    _battle.standingsChanged();
    // Revenge means killing the tank that last killed you. The ID is then cleared, so another kill
    // of the same tank is no revenge until it has killed you again.
    const bool revenge = killer.lastKillerId == victim.id;
    if (revenge) killer.lastKillerId = -1;
    victim.lastKillerId = killer.id;
    victim.streak = 0;
    // A tank can still score after its own death, for example with a mine, but this doesn't start
    // a streak for its next life.
    killer.streak = killer.tank.alive ? killer.streak + 1 : 0;
    killer.tally.longestStreak = std::max(killer.tally.longestStreak, killer.streak);

    auto event = _battle.stamped<XMO_BC_BattleSpecialEvent>();
    event.type = num(SPECIAL_EVENT_TYPE::KILLED_EVENT);
    // The first kill of the battle is sent as 0. Later ones send the streak, raised to 1 for a
    // killer who is dead and has a streak of 0.
    event.subType = std::exchange(_firstBlood, false) ? 0 : std::max(killer.streak, 1);
    event.additionType =
        (headShot ? num(KILL_WAY_TYPE::HEAD_SHOT) : 0) | (revenge ? num(KILL_WAY_TYPE::REVENGE) : 0);
    // The third kill in a row, with a head shot, gives 20 + 4 * 2 + 4 = 32. The streak bonus stops
    // growing at 20, with the sixth kill.
    const int32_t score =
        KillScore + StreakScore * std::clamp(killer.streak - 1, 0, 5) + FeatScore * (headShot + revenge);
    announce(killer, event, score, _battle.mode->paysForKills ? int32_t(victim.model.prop_fund) : 0);

    event.type = num(SPECIAL_EVENT_TYPE::ASSIST_EVENT);
    event.subType = event.additionType = 0;
    // Emptying the list keeps hits from this life from earning assists in the next one. A helper
    // may have left the battle by now, hence the test for null.
    for (const auto& [id, frame] : std::exchange(victim.hitBy, {})) {
        Fighter* helper = _battle.fighter(id);
        if (!helper || helper == &killer || _battle.frame() - frame > AssistFrames) continue;
        ++helper->tally.assists;
        announce(*helper, event, AssistScore, 0);
    }
}

void Combat::reward(Fighter& fighter, REWARD_TYPE type, int32_t value) {
    using enum REWARD_TYPE;
    // Maps each reward to the tally that counts it. at() throws for a type that is missing here,
    // so a new reward type needs an entry.
    static const std::map<REWARD_TYPE, int32_t Tally::*> counts{
        {DIAMOND, &Tally::diamonds},        {FUND, &Tally::fund},
        {SCORE, &Tally::pickedScore},       {FUEL, &Tally::fuel},
        {COLLECTION, &Tally::collection},   {BATTLE_SCORE, &Tally::battleScore},
        {PICKED_BATTLE_SCORE, &Tally::gems}};
    fighter.tally.*counts.at(type) += value;
    Team& team = _battle.mode->teamOf(fighter);
    // Picked-up score counts twice in the tally: separately in pickedScore, and in the total
    // together with the score from kills.
    if (type == SCORE) fighter.tally.score += value, team.score += value;
    if (type == BATTLE_SCORE) team.battle_score += value;
    if (type == PICKED_BATTLE_SCORE) team.picked_battle_score += value;
    if (type == SCORE || type == BATTLE_SCORE || type == PICKED_BATTLE_SCORE) _battle.standingsChanged();

    const auto tell = [&](auto message) {
        message.playerID = fighter.id;
        message.rewardType = num(type);
        message.value = value;
        _battle.tell(message);
    };
    if (type == BATTLE_SCORE)
        tell(_battle.stamped<XMO_BC_PlayerResourceInfo>());
    else
        tell(_battle.stamped<XMO_BC_PlayerReward>());
}

void Combat::keep(Fighter& on, ActiveEffect added) {
    // The same effect from two different tanks is kept as two entries, while a mark or skill
    // exists once per type, whoever caused it.
    std::erase_if(on.activeEffects, [&](const ActiveEffect& one) {
        return one.kind == added.kind && one.type == added.type &&
               (one.from == added.from || one.kind != ActiveEffect::Effect);
    });
    // With 0 frames, `last` is one less than `first`, so an effect that is applied once is never
    // listed.
    if (added.last >= added.first) on.activeEffects.push_back(added);
}

void Combat::effect(Fighter& on, EFFECT_TYPE type, double value, int32_t frames, const Fighter& from,
                    double upTo) {
    const int32_t frame = _battle.frame();
    value = float(value);  // the message contains a float, so the server must use the same rounded value
    on.numbers.applyEffect(num(type), value, upTo, frame, frames, frames, from.id);
    // The last frame is included: 45 frames from frame 100 end with frame 144.
    keep(on, {ActiveEffect::Effect, num(type), from.id, value, frame, frame + frames - 1});
    auto message = _battle.stamped<XMO_BC_PlayerEffect>();
    message.id = on.id;
    message.type = num(type);
    message.value = value;
    message.leftFrames = message.totalFrames = frames;
    message.max_value = upTo;
    message.from_player_id = from.id;
    _battle.tell(message);
}

void Combat::mark(Fighter& on, SKILL_SPECIAL_EFFECT_TYPE type, int32_t frames, const Fighter& from,
                  double value) {
    // `value` is only kept on the server; the message to the clients doesn't contain it.
    keep(on, {ActiveEffect::Mark, num(type), from.id, value, _battle.frame(), _battle.frame() + frames - 1});
    _battle.tell(markMessage(_battle, on, num(type), true));
}

void Combat::trigger(Fighter& on, const Skill& skill, int32_t frames) {
    // keep() would replace a running skill silently. Ending it first lets the clients see it stop
    // before it starts again.
    end(on, ActiveEffect::Skill, skill.id);
    keep(on, {ActiveEffect::Skill, skill.id, on.id, 0, _battle.frame(), _battle.frame() + frames - 1});
    _battle.tell(skillMessage(_battle, on, skill));
}

void Combat::protect(Fighter& fighter) {
    effect(fighter, EFFECT_TYPE::INVINCIBLE, 1, PROTECTED_FRAMES, fighter);
}

template <class Test>
void Combat::endWhere(Fighter& on, Test test) {
    // `test` runs twice for an entry, here and in the final erase, so it must give the same answer
    // both times. Otherwise an effect could be ended for the clients but stay in the list.
    for (const ActiveEffect& one : on.activeEffects) {
        if (!test(one)) continue;
        if (one.kind == ActiveEffect::Mark) {
            _battle.tell(markMessage(_battle, on, one.type, false));
        } else if (one.kind == ActiveEffect::Skill) {
            auto message = _battle.stamped<XMO_BC_Skill_Over>();
            message.skill_id = one.type;
            message.player_id = on.id;
            _battle.tell(message);
        } else {
            on.numbers.unapplyEffect(one.type, _battle.frame(), one.from);
            // Value and frames keep their defaults in this message, unlike in the one that
            // effect() sends.
            auto message = _battle.stamped<XMO_BC_PlayerEffect>();
            message.id = on.id;
            message.type = one.type;
            message.from_player_id = one.from;
            _battle.tell(message);
        }
    }
    std::erase_if(on.activeEffects, test);
}

void Combat::end(Fighter& on, ActiveEffect::Kind kind, uint32_t type) {
    endWhere(on, [&](const ActiveEffect& one) { return one.kind == kind && one.type == type; });
}

void Combat::forget(Fighter& leaver) {
    for (const auto& fighter : _battle.fighters)
        endWhere(*fighter,
                 [&](const ActiveEffect& one) { return fighter.get() == &leaver || one.from == leaver.id; });
}

// Sends only the active marks and skills, since Fighter::dynamicInfo() already contains the effects.
void Combat::showActiveEffects(const Fighter& fighter, const Send& send) const {
    for (const ActiveEffect& one : fighter.activeEffects) {
        if (one.kind == ActiveEffect::Mark) send(markMessage(_battle, fighter, one.type, true));
        // The skill is looked up by its ID and used without a test for null, so a fighter must
        // keep a skill while it is active.
        if (one.kind == ActiveEffect::Skill) send(skillMessage(_battle, fighter, *fighter.skill(one.type)));
    }
}

bool Combat::mayPay(const Fighter& fighter) const {
    return fighter.isPlayed() && _battle.mode->sellsRebirth && !_battle.decided() &&
           _battle.host.canPay(fighter.human->ticket.role, REBIRTH_PRICE);
}

void Combat::step(Fighter& fighter) {
    const int32_t frame = _battle.frame();
    if (!fighter.tank.alive) {
        // The request is cleared even if the player can't pay, so it isn't carried out
        // unexpectedly later.
        const bool paid =
            fighter.human && std::exchange(fighter.human->wantsRebirth, false) && mayPay(fighter);
        // Tested before the payment, so a player whose free rebirth is due in this frame isn't
        // charged.
        if (frame >= fighter.rebornAt) {
            revive(fighter, false);
        } else if (paid) {
            _battle.host.pay(fighter.human->ticket.role, REBIRTH_PRICE);
            ++fighter.tally.revivals;
            // True in just one frame, so the wreck is taken out of the physics and announced once.
            // A tank reborn within DISMISS_FRAMES is never dismissed.
            revive(fighter, true);
        } else if (frame == fighter.diedAt + DISMISS_FRAMES) {
            fighter.dismissed = true;
            fighter.tank.hull.body().setActive(false);
            auto message = _battle.stamped<XMO_BC_PlayerDismiss>();
            message.id = fighter.id;
            _battle.tell(message);
        }
    }
    fighter.numbers.cool(0, false);
    fighter.numbers.updateEffect();
    endWhere(fighter, [&](const ActiveEffect& one) { return one.last <= frame; });
}

void Combat::revive(Fighter& fighter, bool paid) {
    const SpawnPoint at = _battle.mode->spawnFor(fighter);
    fighter.place(at, _battle.frame());
    fighter.numbers.reset2DefaultValue(paid);
    // The server has moved the tank, so commands that the client sent from the old place must be
    // ignored.
    _battle.displace(fighter);
    auto message = _battle.stamped<XMO_BC_PlayerReborn>();
    message.id = fighter.id;
    message.pos_x = at.position.x;
    message.pos_y = at.position.y;
    message.ang = at.angle;
    message.isPaid = paid;
    _battle.tell(message);
    // Comes after the rebirth message, because clients ignore changes to a dead tank and would
    // miss the protection.
    if (_battle.mode->protectsNewcomers) protect(fighter);
    _battle.mode->reborn(fighter);
}

}  // namespace arena
