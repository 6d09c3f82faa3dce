// The two battles of the tutorial. The server doesn't know the client's current step. So if the player
// destroys a dummy or takes a boost too early, a new one appears. Places are chosen relative to the player,
// and suit any map with some open ground.
#include <glm/geometric.hpp>

#include "data/rows/TankRows.h"
#include "net/messages/BattleGuideMessages.h"
#include "peers/battle/Battle.h"
#include "shell/QXUtility.h"

namespace arena {

namespace {

constexpr double Degree = std::numbers::pi / 180;
constexpr double Reached = 5.5, Range = 42, BushReach = 11, Aside = 15 * Degree;

class LessonMode : public Mode {
public:
    explicit LessonMode(Battle& battle) : Mode(battle, 0, 1) {
        frames = 9000;
        supplies.clear();
        superDrops.clear();
        sellsRebirth = protectsNewcomers = false;
        paysForKills = paysPlayers = false;  // the hall doesn't pay for lessons
    }

    double damageShare(const Fighter& victim, const Fighter&) const override { return victim.human ? 0 : 1; }

    // The player starts where most open ground lies ahead; a dummy returns to its old place.
    SpawnPoint spawnFor(const Fighter& fighter) override {
        if (!fighter.human) return _dummies.at(fighter.id);
        return std::ranges::max(_battle.ground.places, {}, [&](const SpawnPoint& place) {
            const double aside = std::max(freeDistance(place, Aside), freeDistance(place, -Aside));
            return std::min(freeDistance(place, 0), aside) * 10 + freeDistance(place, 3 * Aside) +
                   freeDistance(place, -3 * Aside);
        });
    }

    void reborn(Fighter& dummy) override {
        if (!_arrow.value && !_targetId) point(ARROW_TYPE::PLAYER, dummy.id);
    }

    void killed(Fighter& victim, Fighter&) override {
        ++_kills;
        if (_arrow.type == ARROW_TYPE::PLAYER && _arrow.id == uint32_t(victim.id))
            point(ARROW_TYPE::PLAYER, 0);
    }

    // The client ends a lesson by closing the connection, so this counts as leaving only if the lesson isn't
    // done.
    void judge(Outcome& outcome) const override {
        outcome.won = _done;
        outcome.left = !_done;
    }

protected:
    Fighter& pupil() const { return *_battle.fighters.front(); }

    double freeDistance(const SpawnPoint& from, double turn) const {
        double way = 0;
        const Point line = heading(from.angle + turn);
        while (way < Range + 10 && isInTheOpen(from.position + line * (way + 1))) ++way;
        return way;
    }

    // Excludes places near a bush, which would hide a dummy completely, and a target on the ground almost
    // completely.
    bool isInTheOpen(Point at) const {
        const auto isNear = [&](const SpawnPoint& bush) {
            return glm::distance(bush.position, at) < BushReach;
        };
        return _battle.ground.clearance(at) >= 4 &&
               std::ranges::none_of(_battle.ground.layout.brushwoodPoints, isNear);
    }

    // Returns a place that the player can reach in a straight line, as close as possible to the requested
    // one.
    Point ahead(double distance, double turn = 0) const {
        const Point from = pupil().position();
        // Prefers a wide way, since the tank may still be moving; a narrow way is the fallback.
        for (const auto& [way, room] : {std::pair(distance, 5.0),
                                        {distance * 0.7, 4},
                                        {distance, Ground::MIN_CLEARANCE},
                                        {14, Ground::MIN_CLEARANCE}}) {
            for (int step = 0; step < 72; ++step) {
                const double off = (step + 1) / 2 * 5 * Degree * (step % 2 ? 1 : -1);
                const Point at = from + heading(pupil().tank.aimAngle() + turn + off) * way;
                if (isInTheOpen(at) && _battle.ground.isDrivable(from, at, room) && !isBehindDummy(at))
                    return at;
            }
        }
        return _battle.ground.nearestOpen(_battle.ground.centre);
    }

    // Adds a dummy that turns its side to the player, and survives one centred hit but not two.
    void addDummy(Point at) {
        const auto& model = pupil().model;
        Entrant entrant;
        entrant.equip(model, {0, 0, double(model.movement), double(model.firespeed)});
        entrant.info.defaultHP =
            uint32_t(pupil().numbers.defaultFireDamage * model.explosion_injury_ratio * 1.7);
        entrant.info.nickname = "ROBOT_NAME_DUMMY";
        entrant.info.rankLevel = 1;
        Fighter& dummy = _battle.add(entrant, 0);
        _battle.enter(dummy, _dummies[dummy.id] = {.position = at,
                                                   .angle = angleOf(at - pupil().position()) + 70 * Degree});
        point(ARROW_TYPE::PLAYER, dummy.id);
    }

    // Marks one object at a time; `id` 0 removes the mark.
    void point(ARROW_TYPE type, uint32_t id) {
        if (_arrow.value) {
            _arrow.value = 0;
            _arrow.frame = _battle.frame();
            _battle.tell(_arrow);
        }
        _arrow = _battle.stamped<XMO_BC_RookieGuide_ArrowInfo_Notice>();
        _arrow.type = num(type);
        _arrow.id = id;
        _arrow.value = id != 0;
        if (id) _battle.tell(_arrow);
    }

    void placeTarget(Point at) {
        auto message = _battle.stamped<XMO_BC_RookieGuide_LightBow_Info>();
        message.id = _targetId = _battle.props.newId();
        message.type = num(PropType::Target);
        message.pos_x = at.x;
        message.pos_y = at.y;
        _battle.tell(message);
        _targetAt = at;
    }

    bool reachesTarget() {
        if (!_targetId || glm::distance(pupil().position(), _targetAt) > Reached) return false;
        auto message = _battle.stamped<XMO_BC_RookieGuide_LightBow_Remove>();
        message.id = std::exchange(_targetId, 0);
        _battle.tell(message);
        return true;
    }

    std::map<int32_t, SpawnPoint> _dummies;
    int _kills = 0;
    bool _requested = false, _done = false;

private:
    bool isBehindDummy(Point at) const {
        return std::ranges::any_of(_dummies, [&](const auto& dummy) {
            return QXUtility::b2PointToLineDistance(pupil().position(), at, dummy.second.position) < 7;
        });
    }

    XMO_BC_RookieGuide_ArrowInfo_Notice _arrow;
    uint32_t _targetId = 0;
    Point _targetAt{0, 0};
};

// Three targets to drive to, then a tank to shoot.
class FirstLesson : public LessonMode {
public:
    using LessonMode::LessonMode;

    void targetRequested() override {
        if (!std::exchange(_requested, true)) placeTarget(ahead(26));
    }

    void betweenFrames() override {
        _done = _kills > 0;
        if (!reachesTarget()) return;
        if (++_reached == 1) placeTarget(ahead(28, -45 * Degree));
        if (_reached == 2) placeTarget(ahead(30, 50 * Degree));
        if (_reached == 3) addDummy(ahead(34));
    }

private:
    int _reached = 0;
};

// Two tanks to shoot through the scope, a boost to pick up, and a target to rush to.
class SecondLesson : public LessonMode {
public:
    using LessonMode::LessonMode;

    // The joystick is hidden until the first kill, so the first dummy must stand exactly in the line of fire.
    void begin() override {
        _start = spawnFor(pupil());
        addDummy(_start.position + heading(_start.angle) * std::min(Range, freeDistance(_start, 0)));
    }

    void targetRequested() override {
        if (std::exchange(_requested, true)) return;
        point(ARROW_TYPE::PROP, 0);
        _battle.props.remove(_boost);
        placeTarget(ahead(70));
    }

    void betweenFrames() override {
        // Marks the first dummy here and not in begin(): at that time the client was still loading, and would
        // have missed the message.
        if (_battle.frame() == 1) point(ARROW_TYPE::PLAYER, _dummies.begin()->first);
        if (_kills >= 1 && _dummies.size() == 1) {
            _turn = freeDistance(_start, -Aside) >= freeDistance(_start, Aside) ? -Aside : Aside;
            addDummy(_start.position +
                     heading(_start.angle + _turn) * std::min(Range, freeDistance(_start, _turn)));
        }
        if (_battle.props.all().contains(_boost)) {
            _boostDueAt = _battle.frame() + 10 * FRAMES_PER_SECOND;
        } else if (_kills >= 2 && !_requested && _battle.frame() >= _boostDueAt) {
            // Places the boost to the side: straight ahead, the wreck, its smoke and the sight would hide it.
            point(ARROW_TYPE::PROP, _boost = _battle.props.put(PropType::Boost, ahead(22, 1.5 * _turn)));
        }
        keepFallenDown();
        _done = reachesTarget() || _done;
    }

private:
    // Keeps destroyed dummies out of the battle while another one stands, so that the player doesn't shoot
    // the same one again. After the last target is requested, none returns, since it would block the way.
    void keepFallenDown() {
        const auto stands = [](const auto& fighter) { return !fighter->human && fighter->tank.alive; };
        if (!_requested && std::ranges::none_of(_battle.fighters, stands)) return;
        for (const auto& fighter : _battle.fighters) {
            if (!fighter->human && !fighter->tank.alive) fighter->rebornAt = rebirthFrame();
        }
    }

    SpawnPoint _start;
    double _turn = 0;  // angle from the first dummy to the second
    uint32_t _boost = 0;
    int32_t _boostDueAt = 0;
};

}  // namespace

std::unique_ptr<Mode> lesson(Battle& battle) {
    if (battle.terms.lesson == Lesson::First) return std::make_unique<FirstLesson>(battle);
    return std::make_unique<SecondLesson>(battle);
}

}  // namespace arena
