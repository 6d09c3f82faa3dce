/*
 * Drives computer-controlled tanks through the same UserCmd that a player sends. entrant() builds
 * a robot's data from the first ticket and scales its tank to the player's. After that, command()
 * leads: at intervals, look() picks an enemy and chooseGoal() a destination, and the calls between
 * them work from these stored results. Then fight() or travel() sets the sticks, useSkills()
 * presses buttons, and watchProgress() examines the finished command to notice a tank that is
 * stuck.
 */
#include "peers/battle/Robot.h"

#include <array>
#include <glm/geometric.hpp>

#include "data/rows/LookRows.h"
#include "data/rows/PlayerRows.h"
#include "data/rows/TankRows.h"
#include "peers/battle/Battle.h"
#include "peers/hall/HallTables.h"
#include "shell/QXUtility.h"

namespace arena {

namespace {

constexpr uint32_t Names = 32;  // robots have the names ROBOT_NAME_1 to ROBOT_NAME_32
constexpr int Full = FieldTank::MAX_STICK_Y;
constexpr int32_t LookFrames = 4, PlanFrames = 24, RevealedFrames = 60;
// Until this frame of the battle, a robot attacks a player only if that player has hit it.
constexpr int32_t GraceFrames = 10 * FRAMES_PER_SECOND;
constexpr double Sight = 72, NearSight = 30;  // bushes don't hide tanks nearer than NearSight

bool isEasy(const Battle& battle) { return battle.terms.lesson == Lesson::Easy; }

std::string freeName(Battle& battle) {
    for (;;) {
        const std::string name = "ROBOT_NAME_" + std::to_string(battle.dice.between(1, Names));
        if (std::ranges::none_of(battle.fighters,
                                 [&](const auto& f) { return f->entrant.info.nickname == name; }))
            return name;
    }
}

Legion legionOf(const Battle& battle, const Ticket& first, uint32_t team) {
    for (const auto& mate : battle.fighters) {
        const auto& info = mate->entrant.info;
        if (mate->team() == team) return {info.army_id, info.army_name};
    }
    // Team 2 gets rivals[0], team 3 gets rivals[1]. The test for 2 comes first because team is
    // unsigned, and team - 2 would wrap to a huge number for team 1.
    return team >= 2 && team - 2 < first.rivals.size() ? first.rivals[team - 2] : Legion{};
}

}  // namespace

Entrant Robot::entrant(Battle& battle, const Ticket& first, uint32_t team) {
    const Legion legion = first.rivals.empty() ? Legion{} : legionOf(battle, first, team);
    const bool isOwnTeam = team == battle.mode->teams.front().team_id;
    const std::vector<Entrant>& party = isOwnTeam ? first.mates : first.foes;
    // On other teams, a foe fits only if its army is the one found for this team. Comparing role
    // ids keeps the same person from entering the battle twice.
    const auto known = std::ranges::find_if(party, [&](const Entrant& one) {
        return (isOwnTeam || one.info.army_id == legion.id) &&
               std::ranges::none_of(battle.fighters, [&](const auto& fighter) {
                   return fighter->entrant.info.role_id == one.info.role_id;
               });
    });
    const bool isKnown = known != party.end();

    hall::Dice& dice = battle.dice;
    const auto& models = hall::table<DB_TANK_MODEL>();
    const XMO_BC_StaticPlayerInfo& player = first.entrant.info;
    const DB_TANK_MODEL& playerModel = *models.find(&DB_TANK_MODEL::model_id, player.tankModelID);
    std::vector<Row<DB_TANK_MODEL>> near;
    for (const auto& model : models) {
        if (model->usable &&
            std::abs(int(model->group_id) - int(playerModel.group_id)) <= (isEasy(battle) ? 0 : 1))
            near.push_back(model);
    }
    const DB_TANK_MODEL& model = isKnown ? *models.find(&DB_TANK_MODEL::model_id, known->info.tankModelID)
                                 : near.empty() ? playerModel
                                                : *dice.pick(near);

    // Keeps the ratios between the model's values, but scales them to about the player's strength. With the
    // exponent below 1, a player with upgrades keeps an advantage.
    const auto strength = [](const DB_TANK_MODEL& m) { return std::sqrt(double(m.armor) * m.attack); };
    // How far the player's damage exceeds that of the bare model. A value of 1.5 becomes 1.5^0.75,
    // about 1.36, and the random factor spreads this over 1.22 to 1.42, still below 1.5.
    const double upgraded = double(player.defaultFireDamage) / playerModel.attack;
    const double scale =
        strength(playerModel) / strength(model) * std::pow(upgraded, 0.75) * dice.within(0.9, 1.05);
    std::vector<Skill> skills;
    // below(2) is drawn at each test of the loop but matters just at the end: group 3 gives two or
    // three skills. Duplicates may come up, since equip() merges them.
    for (uint32_t i = 0; i + 1 < playerModel.group_id + dice.below(2) && !isEasy(battle); ++i)
        skills.push_back({dice.between(SkillId::CriticalStrike, SkillId::SeedCharge)});

    Entrant entrant = isKnown ? *known : Entrant{};
    entrant.equip(model,
                  {model.armor * scale * (isEasy(battle) ? 0.6 : 1), model.attack * scale,
                   double(model.movement), double(model.firespeed)},
                  skills);
    XMO_BC_StaticPlayerInfo& info = entrant.info;
    if (isKnown) {
        // equip() has just set the model's default skin, so the person's own skin is put back.
        info.tankSkinID = known->info.tankSkinID;
        return entrant;
    }
    info.nickname = freeName(battle);
    info.country_code = dice.pick(hall::table<DB_NATIONALITY>().all())->code;
    const int ranks = int(hall::table<DB_ROLE_RANK_MAP>().size());
    // Gives a rank from two below to one above the player's. The cast precedes the subtraction, so
    // a low rank turns negative and is clamped to 1 instead of wrapping.
    info.rankLevel = std::clamp(int(player.rankLevel + dice.below(4)) - 2, 1, ranks);
    // Ids of the camouflage patterns in the colours of the player's friends (green) and foes (red).
    constexpr std::array Green{5u, 11u}, Red{4u, 8u};
    const bool isFriend = team && team == battle.mode->teams.front().team_id;
    if (dice.chance(50)) info.tankPatternID = dice.pick(isFriend ? Green : Red);
    if (dice.chance(30)) info.tankDecalID = dice.pick(hall::table<DB_DECAL_MODEL>().all())->model_id;
    info.tankPatternDurability = info.tankDecalDurability = 1;
    info.army_id = legion.id;
    info.army_name = legion.name;
    return entrant;
}

Robot::Robot(Battle& battle, Fighter& self)
    : _battle(battle),
      _self(self),
      _talent(isEasy(battle) ? battle.dice.within(0, 0.2) : battle.dice.within(0.25, 0.85)),
      _range(battle.dice.within(22, 42)) {}

UserCmd Robot::command() {
    const int32_t frame = _battle.frame();
    UserCmd command(frame);
    // The old route and back-off belong to the time before this birth. A _planAt of 0 is already
    // past, so a new route is made in this same call.
    if (frame == _self.bornAt + 1) _planAt = _backOffUntil = 0;
    if ((frame + _self.id) % LookFrames == 0) look();
    // This also runs during a fight, because chooseGoal() sets _fleeing, which decides below
    // whether the robot fights or travels.
    if (frame >= _planAt) {
        _path = _battle.ground.path(_self.position(), chooseGoal());
        _planAt = frame + PlanFrames;
    }
    // Only the id is stored, since the enemy may leave or stop fighting between two looks.
    const Fighter* foe = _battle.fighter(_foe);
    if (foe && !foe->fights()) foe = nullptr;
    if (frame < _backOffUntil) {
        command.joystickX = _backOffTurn;
        command.joystickY = _backOffDrive;
        return command;
    }
    if (foe && !_fleeing)
        fight(*foe, command);
    else
        travel(command);
    useSkills(foe, command);
    watchProgress(command);
    return command;
}

// Jamming and bushes count only beyond NearSight and only for a tank without a hunter's mark,
// while distance and walls limit the view in any case. A tank in bushes that was revealed at frame
// 100 stays visible until frame 160.
bool Robot::sees(const Fighter& foe) const {
    const double distance = glm::distance(foe.position(), _self.position());
    if (distance > Sight) return false;
    if (distance > NearSight && !foe.find(ActiveEffect::Mark, num(SKILL_SPECIAL_EFFECT_TYPE::HUNTER_MARK))) {
        if (_self.find(ActiveEffect::Mark, num(SKILL_SPECIAL_EFFECT_TYPE::RADAR_JAMMING_RECEIVER)))
            return false;
        if (_battle.frame() - foe.revealedAt > RevealedFrames &&
            !_battle.map.brushwoodAt(foe.position()).empty())
            return false;
    }
    return !_battle.aiming().detectWall(_self.position(), foe.position());
}

void Robot::look() {
    const int32_t frame = _battle.frame();
    // On the way to an objective, ignores distant enemies unless they shoot at this tank.
    const auto objective = _battle.mode->objective(_self);
    const bool busy = objective && glm::distance(*objective, _self.position()) > 5;
    const Fighter* best = nullptr;
    // This limits the cost, not the plain distance. For a busy robot, an enemy at 55 who has just
    // hit it costs 55 - 25 = 30 and can be chosen, but a new, quiet one at 40 cannot.
    double least = busy ? 36 : Sight;
    for (const auto& foe : _battle.fighters) {
        if (!foe->fights() || !foe->isFoeOf(_self) || foe->numbers.isInvincible) continue;
        if (foe->isPlayed() && frame < GraceFrames && !_self.hitBy.contains(foe->id)) continue;
        double cost = glm::distance(foe->position(), _self.position());
        const auto hit = _self.hitBy.find(foe->id);
        if (hit != _self.hitBy.end() && frame - hit->second < RevealedFrames) cost -= 25;
        // Keeps the robot from switching between enemies at similar distances: the present one at
        // 40 costs 28 and still beats a new one at 30.
        if (foe->id == _foe) cost -= 12;
        // Prefers players whom few other robots attack.
        for (const auto& other : _battle.fighters) {
            if (foe->isPlayed() && other->robot && other->fights() && other.get() != &_self &&
                other->robot->_foe == foe->id)
                cost += isEasy(_battle) ? 50 : 18;
        }
        if (cost < least && sees(*foe)) least = cost, best = foe.get();
    }
    const int32_t chosen = best ? best->id : -1;
    // Seeing the same enemy again must not restart the reaction time or change the aim.
    if (chosen == _foe) return;
    _foe = chosen;
    _fireAt = frame + int32_t(22 - 14 * _talent);
    _aimError = _battle.dice.within(-1.5, 1.5);
    if (!best) _planAt = std::min(_planAt, frame);
}

Point Robot::chooseGoal() {
    const Point here = _self.position();
    const auto objective = _battle.mode->objective(_self);
    const bool hurt = _self.health() < 0.4;
    std::optional<Point> goal;
    double least = 0;
    _fleeing = false;
    for (const auto& [id, prop] : _battle.props.all()) {
        const bool repair = prop.type == PropType::Repair;
        const bool super = prop.type == PropType::SuperAttack || prop.type == PropType::SuperScore;
        // The worth is the distance the robot will go for the prop. A super prop at 50 scores -20
        // and beats an ordinary one at 10, which scores 10 - 24 = -14. At full health, repair is
        // worth 0 and is not chosen.
        const double worth = super ? 70 : repair ? (1 - _self.health()) * 75 : objective ? 12 : 24;
        const double distance = glm::distance(prop.position, here);
        if (distance - worth >= least) continue;
        least = distance - worth;
        goal = prop.position;
        _fleeing = repair && hurt && distance < 28 && !isEasy(_battle);
    }
    if (goal || objective) return goal ? *goal : *objective;

    // Drives to the centre first, unless an enemy is near. After reaching the centre, the robot hunts
    // enemies, preferably players.
    const Point centre = _battle.ground.centre;
    // A visit to the centre counts only if it is later than the birth: after a birth at frame 900,
    // a visit at 500 leaves the limit at 40.
    if (glm::distance(here, centre) < 25) _huntsSince = _battle.frame();
    least = _huntsSince > _self.bornAt ? QXUtility::FAR_AWAY : 40;
    for (const auto& foe : _battle.fighters) {
        if (!foe->fights() || !foe->isFoeOf(_self)) continue;
        // A player at 40 counts as 30 and is preferred to a robot at 35. sees() is not asked,
        // since this only decides where to drive, while shots depend on _foe.
        const double distance = glm::distance(foe->position(), here) * (foe->isPlayed() ? 0.75 : 1);
        if (distance < least) least = distance, goal = foe->position();
    }
    return goal.value_or(centre);
}

double Robot::turnTo(Point point, UserCmd& command) const {
    // The wrap gives the shorter way round: from 3.1 to -3.1 the plain difference is -6.2, but a
    // turn of about 0.08 is enough.
    const double missing =
        QXUtility::wrapRadianToPNPI(angleOf(point - _self.position()) - _self.tank.aimAngle());
    if (const auto control = _self.tank.turret.getControlValueFrom(missing))
        command.joystickX =
            int32_t(std::lround(std::clamp(control->control, -1.0, 1.0) * FieldTank::STICK_UNIT));
    return std::abs(missing);
}

// `direction` is 1 to drive where the gun points, -1 to drive the opposite way.
bool Robot::canRoll(int direction) const {
    const Point line = heading(_self.tank.hull.angle() + _self.tank.turret.headAng()) * double(direction);
    return _battle.ground.isDrivable(_self.position(), _self.position() + line * 7.0);
}

void Robot::fight(const Fighter& foe, UserCmd& command) {
    hall::Dice& dice = _battle.dice;
    const int32_t frame = _battle.frame();
    const Point way = foe.position() - _self.position();
    const double distance = std::max(glm::length(way), 1.0);
    const Point across = Point(way.y, -way.x) / distance;
    const double dodging = std::abs(glm::dot(foe.tank.hull.body().velocity(), across));
    // At distance 30 and a sideways speed of 5, the second factor is 3 + 1.2 + 1.5 = 5.7. Talent
    // 0.8 makes the usual miss 2.85, talent 0 makes it 7.41. _aimError sets the side and the
    // multiple.
    const double usualMiss = (1.3 - _talent) * (3 + distance * 0.04 + dodging * 0.3);
    const double missing = turnTo(foe.position() + across * (_aimError * usualMiss), command);

    if (frame >= _rollUntil) {
        const bool empty = !_self.numbers.canFire();
        // With a _range of 30, the robot advances beyond 38 and retreats below 20. Between these
        // it may retreat while it cannot fire, and otherwise advances in 30 percent of the draws
        // and stands in the rest.
        _roll = distance > _range + 8                                  ? 1
                : distance < _range - 10 || (empty && dice.chance(50)) ? -1
                                                                       : dice.chance(30);
        // An objective overrides this pause too. Since the gun points at the enemy, rolling
        // forwards approaches an objective on the enemy's side, and rolling back approaches one on
        // the other side.
        if (dice.chance(25)) _roll = 0;
        // A robot with an objective stays near it.
        if (const auto objective = _battle.mode->objective(_self))
            _roll = glm::distance(*objective, _self.position()) < 5    ? 0
                    : glm::dot(*objective - _self.position(), way) > 0 ? 1
                                                                       : -1;
        _rollUntil = frame + int32_t(dice.between(10, 26));
    }
    if (_roll && missing < 0.6 && canRoll(_roll) && (_roll < 0 || distance > 11))
        command.joystickY = _roll * (_roll > 0 ? Full : Full * 2 / 3);

    // The angle is measured to the point shifted by the aim error, not to the enemy, so a robot
    // with a large error fires and can miss.
    if (frame < _fireAt || missing > 0.03 || !_self.numbers.canFire()) return;
    command.fireButton = true;
    // Adds the time that a player would need to react, after each shell of a magazine and after reloading.
    const int32_t reload = _self.numbers.shells() > 1 ? 0 : _self.numbers.getFireCoolDownFramesPerFire();
    // With talent 0.5 outside the easy lesson, the pause is 14 - 6 = 8 frames plus the random
    // part. Reloading is added only when no further shell is left after this one.
    _fireAt = frame + reload + int32_t((isEasy(_battle) ? 24 : 14) - 12 * _talent + dice.below(10));
    _aimError = dice.within(-1, 1) + dice.within(-1, 1);
}

void Robot::travel(UserCmd& command) {
    // The path is stored backwards, with the next waypoint at the back and the goal at the front.
    // It must hold at least one point, and the loop never removes the last.
    const Point here = _self.position();
    // Heads for the farthest of the next waypoints that it can reach in a straight line.
    for (size_t skipped = 0; _path.size() > 1 && skipped < 8; ++skipped) {
        const bool passed = glm::distance(_path.back(), here) < 3;
        if (!passed && !_battle.ground.isDrivable(here, _path[_path.size() - 2], Ground::MIN_CLEARANCE + 0.5))
            break;
        _path.pop_back();
    }
    const double left = glm::distance(_path.back(), here);
    if (_path.size() == 1 && left < 3) return;
    const double missing = turnTo(_path.back(), command);
    // The angle between turret and hull is added because a gun on the right line does not mean
    // that the hull is on it too.
    const double askew = missing + std::abs(_self.tank.turret.angDifferWithHead());
    // In a sharp turn, the tank stands until the turret has turned, and then drives slowly, since the hull
    // turns only while driving.
    command.joystickY = missing > 1.3 ? 0 : askew > 0.7 || (askew > 0.2 && !canRoll(1)) ? 3 : Full;

    command.n2oButton = _self.boosts > 0 && !_self.valueOf(EFFECT_TYPE::N2O) && askew < 0.1 && left > 40;
    command.mineButton = _self.mines > 0 && !isEasy(_battle) && _battle.dice.below(_fleeing ? 15 : 150) == 0;
}

void Robot::useSkills(const Fighter* foe, UserCmd& command) const {
    if ((_battle.frame() + _self.id) % FRAMES_PER_SECOND != 0) return;
    bool* const buttons[] = {&command.skillButton1, &command.skillButton2, &command.skillButton3};
    for (const Skill& skill : _self.entrant.skills) {
        // Slot 0 marks a skill without a button. Testing it first keeps slot - 1 inside the
        // arrays.
        if (!skill.slot || _battle.frame() < _self.skillReadyAt[skill.slot - 1]) continue;
        const bool repairs = skill.id == SkillId::RepairKit || skill.id == SkillId::FieldWorkshop;
        const bool burns = _self.find(ActiveEffect::Mark, num(SKILL_SPECIAL_EFFECT_TYPE::HIGH_INJURY_FIRE));
        *buttons[skill.slot - 1] = repairs                                 ? _self.health() < 0.55
                                   : skill.id == SkillId::FireExtinguisher ? burns
                                                                           : foe && _battle.dice.chance(25);
    }
}

// If the tank is stuck, backs off with a turn and plans a new path.
void Robot::watchProgress(UserCmd& command) {
    if (command.joystickY == 0 || glm::distance(_lastPlace, _self.position()) > 1.2) {
        _lastPlace = _self.position();
        _blockedFrames = 0;
    }
    // Slow driving gets 40 frames to cover the distance above, faster driving 16.
    if (++_blockedFrames < (std::abs(command.joystickY) < Full / 2 ? 40 : 16)) return;
    _blockedFrames = 0;
    // Both times are equal, so the first command after backing off also plans a new route.
    _planAt = _backOffUntil = _battle.frame() + int32_t(_battle.dice.between(12, 22));
    _backOffDrive = command.joystickY > 0 ? -Full : Full;
    _backOffTurn = _battle.dice.chance(50) ? Full / 2 : -Full / 2;
}

}  // namespace arena
