/*
 * Turns fitted skills into tank values, and button presses and shell hits into effects. equip()
 * settles which skills a tank has and which button each active one gets, and the rest of the code
 * relies on that list. cast() checks a press and passes it to use(), which starts effects through
 * Combat or queues air strikes. The shell functions read the running effects, and step() advances
 * the lasting ones and drops the strikes that are due. forget() must remove a leaver's strikes
 * before the next step(), which looks up their owner.
 */
#include "peers/battle/Skills.h"

#include <glm/geometric.hpp>

#include "data/rows/BattleRows.h"
#include "data/rows/TankRows.h"
#include "field/NumberList.h"
#include "net/messages/BattleSkillMessages.h"
#include "peers/battle/Battle.h"
#include "peers/hall/HallTables.h"

namespace arena {

namespace {

using namespace SkillId;
using enum SKILL_SPECIAL_EFFECT_TYPE;

// With this factor, a tank withstands about five shells of a tank of its own class.
constexpr double HitPointsPerArmor = 1.7;
constexpr int32_t Second = FRAMES_PER_SECOND;
constexpr int32_t BurnSeconds = 4, AirburstShots = 3, AirburstFrames = 12 * Second,
                  WarningFrames = 2 * Second;
// A skill is accepted up to this many frames too early, since the client's button measures the cool-down with
// the wall clock.
constexpr int32_t EarlyFrames = 8;
// StrikeDistance is how far ahead of the gun a strike lands when foeAimedAt() finds no enemy.
// AimReach limits that function's search by direction, not the sight.
constexpr double JammerReach = 80, WorkshopReach = 20, StrikeDistance = 45, AimReach = 120;

constexpr bool UserCmd::* Buttons[] = {&UserCmd::skillButton1, &UserCmd::skillButton2,
                                       &UserCmd::skillButton3};

// The result is tested in equip(), which leaves out skills without a row. Later code can therefore
// read the rows of a tank's skills without a test.
Row<DB_SKILL> rowOf(uint32_t id) { return hall::table<DB_SKILL>().find(&DB_SKILL::id, id); }

Row<DB_SKILL_UPGRADE> levelOf(const Skill& skill) {
    return hall::table<DB_SKILL_UPGRADE>().find(&DB_SKILL_UPGRADE::skill_id, skill.id,
                                                &DB_SKILL_UPGRADE::level, skill.level);
}

int32_t framesOf(uint32_t ms) { return int32_t(int64_t(ms) * Second / 1000); }

// Returns a skill's strength: hit points if the table defines it by armor or attack, otherwise a factor.
double strength(const Fighter& fighter, uint32_t id) {
    // A missing skill gives 0, so that a product with 1 - strength() stays unchanged. reach() has
    // no such test and needs a tank that has the skill.
    const Skill* skill = fighter.skill(id);
    if (!skill) return 0;
    const double share = levelOf(*skill)->value_number / 100;
    switch (SKILL_VALUE_TYPE(rowOf(id)->value_type)) {
        case SKILL_VALUE_TYPE::SKILL_ARMOR_BASE_PROBABILITY:
            // Armor must be converted to hit points here, whereas defaultHP already contains the
            // factor. With armor 100 and a share of 0.2, the result is 34.
            return share * fighter.model.armor * HitPointsPerArmor;
        case SKILL_VALUE_TYPE::SKILL_ATTACK_BASE_PROBABILITY:
            return share * fighter.model.attack;
        case SKILL_VALUE_TYPE::SKILL_ARMOR_UPGRADE_BASE_PROBABILITY:
            return share * fighter.numbers.defaultHP;
        case SKILL_VALUE_TYPE::SKILL_ATTACK_UPGRADE_BASE_PROBABILITY:
            return share * fighter.numbers.defaultFireDamage;
        default:
            return share;
    }
}

double reach(const Fighter& fighter, uint32_t id) { return levelOf(*fighter.skill(id))->range; }

void answer(const Fighter& fighter, size_t button, bool succeeded) {
    if (!fighter.isPlayed()) return;
    XMO_BC_CastSkillResponse response;
    response.cast_succeed = succeeded;
    response.skill_number = uint32_t(button + 1);
    fighter.human->send(response);
}

// Returns the message that starts or ends an effect on the ground, such as the warning of an air strike.
// Clients find the warning to remove by its exact position.
XMO_BC_SpecialEffect onGround(const Battle& battle, SKILL_SPECIAL_EFFECT_TYPE type, Point at,
                              bool starts = true) {
    auto message = battle.stamped<XMO_BC_SpecialEffect>();
    message.special_effect_type = num(type);
    message.player_id = -1;
    message.pos_x = at.x;
    message.pos_y = at.y;
    message.is_start = starts;
    return message;
}

}  // namespace

void Entrant::equip(const DB_TANK_MODEL& model, Stats stats, std::vector<Skill> fitted) {
    // The model's own skills go first, so they get the first buttons and cannot be pushed out by
    // fitted ones.
    fitted.insert(fitted.begin(), {{uint32_t(model.skill_id_1)}, {uint32_t(model.skill_id_2)}});
    skills.clear();
    info.techs.clear();
    uint32_t buttons = 0;
    for (Skill skill : fitted) {
        if (!rowOf(skill.id) || !levelOf(skill)) continue;
        // A skill fitted twice keeps its first place and button, and takes the higher of the two
        // levels.
        if (const auto twice = std::ranges::find(skills, skill.id, &Skill::id); twice != skills.end()) {
            twice->level = std::max(twice->level, skill.level);
            continue;
        }
        const bool active = rowOf(skill.id)->trigger_mode == SKILL_TRIGGER_MODE_TYPE::TECH_TYPE_SKILL_ACTIVE;
        // An active skill that finds no free button is dropped entirely, but passive ones after it
        // are still added.
        if (active && buttons == std::size(Buttons)) continue;
        skill.slot = active ? ++buttons : 0;
        skills.push_back(skill);
        info.techs.emplace_back().tech_type = skill.id;
    }
    // This needs a second loop, because a later duplicate may still have raised a level during the
    // first.
    for (const Skill& skill : skills) {
        if (skill.id == FieldTracks) stats.movement *= 1 + levelOf(skill)->value_number / 100;
        if (skill.id == Autoloader) stats.firespeed *= 1 + levelOf(skill)->value_number / 100;
    }
    info.tankModelID = model.model_id;
    info.tankSkinID = model.default_skin_id;
    info.bodyWidth = leadingNumber(model.body_width);
    info.bodyLength = leadingNumber(model.body_length);
    info.ammo = model.ammo;
    info.defaultHP = uint32_t(std::max(stats.armor, 1.0) * HitPointsPerArmor);
    info.defaultFireDamage = info.defaultSkillDamageBase = uint32_t(stats.attack);
    // The time covers the whole magazine: firespeed 100 gives 22 frames with ammo 1 and 66 with
    // ammo 3. The lower limit of 1 prevents a division by zero.
    info.defaultFireCoolDownFrames = uint32_t(2200 / std::max(stats.firespeed, 1.0) * model.ammo);
    info.defaultLineAccFactor = uint32_t(stats.movement * 31);
    info.defaultAngAccFactor = 1400;
    info.defaultTurretAccFactor = 2000;
}

void Skills::prepare(Fighter& fighter) const {
    for (const Skill& skill : fighter.entrant.skills) {
        if (skill.slot)
            fighter.skillReadyAt[skill.slot - 1] = _battle.frame() + framesOf(rowOf(skill.id)->start_number);
        if (skill.id == SecondMine) fighter.mines = uint32_t(levelOf(skill)->value_number);
        if (skill.id == SpareBottle) fighter.boosts = uint32_t(levelOf(skill)->value_number);
    }
}

void Skills::refuse(const Fighter& fighter, const UserCmd& command) const {
    for (size_t button = 0; button < std::size(Buttons); ++button) {
        if (command.*Buttons[button]) answer(fighter, button, false);
    }
}

void Skills::cast(Fighter& fighter, UserCmd& command) {
    for (size_t button = 0; button < std::size(Buttons); ++button) {
        // This is a reference into the command, so after the call only the buttons of successful
        // casts are still set.
        bool& pressed = command.*Buttons[button];
        if (!pressed) continue;
        const auto& skills = fighter.entrant.skills;
        const auto skill = std::ranges::find(skills, button + 1, &Skill::slot);
        // use() has to come last, since it already starts the effects. A skill that is ready at
        // frame 500 is accepted from frame 492.
        pressed = skill != skills.end() && _battle.frame() + EarlyFrames >= fighter.skillReadyAt[button] &&
                  use(fighter, *skill);
        answer(fighter, button, pressed);
        // The cool-down counts from the actual cast. A refused press leaves the old time in place.
        if (pressed) fighter.skillReadyAt[button] = _battle.frame() + framesOf(levelOf(*skill)->skill_cd);
    }
}

// Returns the enemy under the sight, otherwise the nearest one in front of the gun, or null.
Fighter* Skills::foeAimedAt(const Fighter& fighter) const {
    if (const auto target = _battle.aiming().sight(fighter.tank))
        return _battle.fighter(target->hitPlayer->id);
    // Without a target under the sight, an enemy must lie within a cone around the gun. The dot
    // product is the part of the way along the gun, so 0.9 of the distance allows about 25 degrees
    // to each side.
    Fighter* nearest = nullptr;
    double least = AimReach;
    for (const auto& foe : _battle.fighters) {
        if (!foe->fights() || !foe->isFoeOf(fighter)) continue;
        const Point way = foe->position() - fighter.position();
        const double distance = glm::length(way);
        if (distance < least && glm::dot(way, fighter.tank.getTurretForwardDir()) > distance * 0.9)
            least = distance, nearest = foe.get();
    }
    return nearest;
}

bool Skills::use(Fighter& fighter, const Skill& skill) {
    Combat& combat = _battle.combat;
    const double value = strength(fighter, skill.id), radius = reach(fighter, skill.id);
    const int32_t frames =
        skill.id == Airburst ? AirburstFrames : std::max(framesOf(levelOf(skill)->duration_time), Second);
    Fighter* foe = foeAimedAt(fighter);
    // Refusing must come before trigger(), so that a useless press starts neither an effect nor a
    // cool-down. It also guarantees the enemy that SeedCharge dereferences below.
    if ((skill.id == RepairKit && fighter.health() == 1) || (skill.id == SeedCharge && !foe)) return false;

    combat.trigger(fighter, skill, frames);
    // Casting gives the tank away: for a while, bushes no longer hide it from robots.
    fighter.revealedAt = _battle.frame();
    const Point line = fighter.tank.getTurretForwardDir();
    const Point aim = foe ? foe->position() : fighter.position() + line * StrikeDistance;
    switch (skill.id) {
        case HuntersMark:
            if (foe) combat.mark(*foe, HUNTER_MARK, frames, fighter);
            break;
        case RadarJammer:
            combat.mark(fighter, RADAR_JAMMING, 0, fighter);
            for (const auto& other : _battle.fighters) {
                if (other->fights() && other->isFoeOf(fighter) &&
                    glm::distance(other->position(), fighter.position()) <= JammerReach)
                    combat.mark(*other, RADAR_JAMMING_RECEIVER, frames, fighter);
            }
            break;
        case FireExtinguisher:
            combat.end(fighter, ActiveEffect::Mark, num(HIGH_INJURY_FIRE));
            break;
        case RepairKit:
            combat.mark(fighter, REPAIR_PACKAGE, frames, fighter);
            combat.effect(
                fighter, EFFECT_TYPE::ADD_HP, std::ceil(value), 0, fighter,
                std::min<double>(fighter.numbers.HP() + std::ceil(value), fighter.numbers.defaultHP));
            break;
        case Coolant:
            combat.effect(fighter, EFFECT_TYPE::SKILL_COOLANT, value, frames, fighter);
            break;
        case Airburst:
            combat.effect(fighter, EFFECT_TYPE::AOE_FIRE_COUNT, AirburstShots, frames, fighter);
            break;
        case TacticalStrike:
            callStrike(fighter, aim, WarningFrames, radius, value);
            break;
        case CarpetStrike:
            // The three strikes follow the line of the gun, the nearest first and each 4 frames
            // after the last. With a radius of 10 they lie 10 apart and reach 6 each, so
            // neighbours overlap.
            for (int i = -1; i <= 1; ++i)
                callStrike(fighter, aim + line * (radius * i), WarningFrames + 4 * (i + 1), radius * 0.6,
                           value);
            break;
        case SmokeWall:
            combat.mark(fighter, ELECTROMAGNETIC, frames, fighter);
            break;
        case BattleDrill:
            combat.effect(fighter, EFFECT_TYPE::ADD_DAMAGE_UPGRADE_BASE_PERCENT, value, frames, fighter);
            break;
        case SeedCharge:
            // The damage travels as the value of the effect, and stepLasting() sets off the blast
            // on its last frame.
            combat.effect(*foe, EFFECT_TYPE::EXPLOSION_SEED, std::ceil(value), frames, fighter);
            break;
    }
    return true;
}

bool Skills::happens(Fighter& fighter, uint32_t passive) {
    const Skill* skill = fighter.skill(passive);
    // The probability is in ten-thousandths, so 1500 means 15 percent. Each call draws anew and
    // may show the skill, so call this once per event.
    if (!skill || _battle.dice.below(10000) >= levelOf(*skill)->trigger_probability) return false;
    _battle.combat.trigger(fighter, *skill, Second);
    return true;
}

double Skills::shellHits(Fighter& shooter, Fighter& victim) {
    Combat& combat = _battle.combat;
    double added = shooter.valueOf(EFFECT_TYPE::ADD_DAMAGE_UPGRADE_BASE_PERCENT);
    if (happens(shooter, CriticalStrike)) {
        combat.mark(victim, CRITICAL_STRIKE, 0, shooter);
        added += strength(shooter, CriticalStrike);
    }
    // The mark carries the damage of one second, and stepLasting() applies it once a second. A
    // strength of 40 burns 10 in each of the 4 seconds.
    if (happens(shooter, BurstingShell))
        combat.mark(victim, HIGH_INJURY_FIRE, BurnSeconds * Second, shooter,
                    strength(shooter, BurstingShell) / BurnSeconds);
    // The victim is marked for the skill's full duration, even if the shooter's own effect is
    // about to end.
    if (const ActiveEffect* hunt = shooter.find(ActiveEffect::Skill, HuntersMark))
        combat.mark(victim, HUNTER_MARK, hunt->last - hunt->first + 1, shooter);
    return added;
}

void Skills::shellBursts(Fighter& shooter, Point at) {
    const ActiveEffect* loaded = shooter.find(ActiveEffect::Effect, num(EFFECT_TYPE::AOE_FIRE_COUNT));
    if (!loaded) return;
    Combat& combat = _battle.combat;
    // The value is the number of shells left. Lowering it must not extend the time, so the
    // remaining frames are passed: with the last frame 500, at frame 480 these are 21.
    if (loaded->value > 1) {
        combat.effect(shooter, EFFECT_TYPE::AOE_FIRE_COUNT, loaded->value - 1,
                      loaded->last - _battle.frame() + 1, shooter);
    } else {
        combat.end(shooter, ActiveEffect::Effect, num(EFFECT_TYPE::AOE_FIRE_COUNT));
        combat.end(shooter, ActiveEffect::Skill, Airburst);
    }
    combat.blast(shooter, at, reach(shooter, Airburst), strength(shooter, Airburst));
}

double Skills::damageShare(Fighter& victim, const Hit& hit) {
    // The reductions multiply instead of adding up: 0.1, 0.2 and 0.25 leave 0.9 * 0.8 * 0.75 =
    // 0.54 of the damage.
    double share = 1 - strength(victim, SpacedArmor);
    if (victim.find(ActiveEffect::Skill, SmokeWall)) share *= 1 - strength(victim, SmokeWall);
    if (hit.kind == Hit::Shell && happens(victim, HardenedPlates))
        share *= 1 - strength(victim, HardenedPlates);
    return share;
}

void Skills::callStrike(const Fighter& fighter, Point at, int32_t frames, double radius, double damage) {
    // Radius and damage are fixed at the cast, so the strike falls as planned even if the owner's
    // effects change before then.
    _strikes.push_back({fighter.id, _battle.frame() + frames, at, radius, damage});
    _battle.tell(onGround(_battle, BOMBER_PREPARE, at));
}

void Skills::repairAround(Fighter& fighter, const ActiveEffect& running) {
    for (const auto& mate : _battle.fighters) {
        if (!mate->fights() || mate->isFoeOf(fighter) ||
            glm::distance(mate->position(), fighter.position()) > WorkshopReach)
            continue;
        // The repair gets the frames that the workshop has left, so that both end together.
        _battle.combat.effect(*mate, EFFECT_TYPE::ADD_HP_BY_BUFF, std::ceil(strength(fighter, FieldWorkshop)),
                              running.last - _battle.frame() + 1, fighter, mate->numbers.HP());
    }
}

void Skills::stepLasting(Fighter& fighter) {
    // Iterates over a copy, since an effect may end others or destroy the tank.
    for (const ActiveEffect& one : std::vector(fighter.activeEffects)) {
        if (!fighter.tank.alive) return;
        const int32_t age = _battle.frame() - one.first;
        Fighter& from = *_battle.fighter(one.from);
        // A workshop repairs at age 0 and then at every full second, while a burn first hurts at
        // the end of its first second.
        if (one.kind == ActiveEffect::Skill && one.type == FieldWorkshop && age % Second == 0) {
            repairAround(fighter, one);
        } else if (one.kind == ActiveEffect::Mark && one.type == HIGH_INJURY_FIRE &&
                   age % Second == Second - 1) {
            _battle.combat.hurt(fighter, from, {Hit::Fire, one.value, fighter.position()});
        } else if (one.kind == ActiveEffect::Effect && one.type == EFFECT_TYPE::EXPLOSION_SEED &&
                   _battle.frame() == one.last) {
            _battle.combat.mark(fighter, EXPLOSION_SEED_BOOM, 0, from);
            _battle.combat.blast(from, fighter.position(), reach(from, SeedCharge), one.value);
        }
    }
}

void Skills::step() {
    for (const auto& fighter : _battle.fighters) stepLasting(*fighter);
    // The condition also carries out the strike. Nothing called from it may change _strikes, since
    // erase_if is still going through the vector.
    std::erase_if(_strikes, [&](const Strike& strike) {
        if (strike.dueAt > _battle.frame()) return false;
        _battle.tell(onGround(_battle, BOMBER, strike.position));
        _battle.combat.blast(*_battle.fighter(strike.owner), strike.position, strike.radius, strike.damage);
        return true;
    });
}

void Skills::forget(const Fighter& leaver) {
    std::erase_if(_strikes, [&](const Strike& strike) {
        // The strike will not happen, so clients are told to remove its warning.
        if (strike.owner == leaver.id)
            _battle.tell(onGround(_battle, BOMBER_PREPARE, strike.position, false));
        return strike.owner == leaver.id;
    });
}

void Skills::show(const Send& send) const {
    // Uses the stored position, so that a later removal by forget() matches the warning on this
    // client too.
    for (const Strike& strike : _strikes) send(onGround(_battle, BOMBER_PREPARE, strike.position));
}

}  // namespace arena
