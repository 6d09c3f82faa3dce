/*
 * Chooses the rules of a battle and answers what differs between battle types: which items appear,
 * where tanks are born and who wins. Mode::of picks the class from the battle's terms. The base
 * constructor creates the teams and the weighted supplies first, and derived constructors then
 * trim or replace them, which Props::refill reads later. In item battles the score travels in the
 * items: each carries its worth as the reward for picking it up, and a death turns part of the
 * victim's tally back into items.
 */
#include "peers/battle/Mode.h"

#include <glm/geometric.hpp>

#include "data/BattleKind.h"
#include "peers/battle/Battle.h"

namespace arena {

namespace {

using enum PropType;

constexpr int32_t Second = FRAMES_PER_SECOND;

// A battle for items on the ground. A tank that dies drops half of its items.
class ItemMode : public Mode {
public:
    ItemMode(Battle& battle, PropType prop, int32_t worth) : Mode(battle), _prop(prop), _worth(worth) {
        // The base constructor may have listed the item already. Without this, Props::refill would
        // also put it on the spawn points, outside the control of drop and spill.
        std::erase(supplies, prop);
    }

    // Adding 1 before halving rounds up: a tank with 5 items drops 3, and one with a single item
    // loses it.
    void killed(Fighter& victim, Fighter&) override { spill(victim, (held(victim) + 1) / 2); }
    void leaves(Fighter& fighter) override {
        // Only a human leaving a Gem battle drops nothing. Robots, and humans in the other item
        // battles, spill everything they hold.
        if (!fighter.human || _prop == Gem) spill(fighter, held(fighter));
    }

    std::optional<Point> objective(const Fighter& fighter) const override {
        std::optional<Point> nearest;
        // Items at a distance of 90 or more are ignored, and the result is empty if none is
        // nearer. Items still falling count too, so a robot can set out before they land.
        double least = 90;
        for (const auto& [id, prop] : _battle.props.all()) {
            const double distance = glm::distance(prop.position, fighter.position());
            if (prop.type == _prop && distance < least) least = distance, nearest = prop.position;
        }
        return nearest;
    }

protected:
    void drop(double radius, bool falls) {
        _battle.props.put(_prop, somewhereNear(_battle.ground.centre, radius),
                          {.value = _worth, .falls = falls});
    }

    const PropType _prop;
    const int32_t _worth;

private:
    int32_t held(const Fighter& fighter) const {
        const Tally& tally = fighter.tally;
        // Counts whole items. With a worth of 200, a fund of 1100 gives 5, and the remaining 100
        // cannot be spilled.
        return (_prop == Diamond ? tally.diamonds : _prop == Fund ? tally.fund : tally.gems) / _worth;
    }

    void spill(Fighter& fighter, int32_t count) {
        if (count == 0) return;
        using enum REWARD_TYPE;
        // The negative reward takes away exactly what the new items are worth: spilling 3 fund
        // items costs the fighter 600 and puts three items of 200 on the ground.
        _battle.combat.reward(fighter,
                              _prop == Diamond ? DIAMOND
                              : _prop == Fund  ? FUND
                                               : PICKED_BATTLE_SCORE,
                              -count * _worth);
        for (int32_t i = 0; i < count; ++i)
            _battle.props.put(_prop, somewhereNear(fighter.position(), 9), {.value = _worth});
    }
};

class FindAndKeep : public ItemMode {
public:
    // The number of items follows the fall rate within limits: a rate of 100 gives 24, 50 or less
    // gives 12, and 300 or more gives 72.
    FindAndKeep(Battle& battle, PropType prop, int32_t worth)
        : ItemMode(battle, prop, worth), _count(24 * std::clamp(battle.terms.fall_rate, 50u, 300u) / 100) {
        // Only the items that this battle is about give diamonds or fund. Clients rank the players by both,
        // but show only one of them, so the ranking could look wrong otherwise.
        std::erase_if(supplies, [](PropType type) { return type == Diamond || type == Fund; });
        paysForKills = paysPlayers = false;
    }

    XMO_BC_DynamicGameInfo dynamicInfo() const override {
        XMO_BC_DynamicGameInfo info = Mode::dynamicInfo();
        // Counted in units of the reward, not in items: 24 fund items make 4800.
        info.FAKTotalCnt = _count * _worth;
        return info;
    }

    // A third of the items is there from the start, and the rest falls within the first two thirds of the
    // battle.
    void step() override {
        // With 24 items, 8 are due in frame 0 and 8 + 16 = 24 after two thirds of the frames.
        // Later the sum exceeds the count, hence the cap in the loop. Items of frame 0 lie on the
        // ground at once instead of falling.
        const int32_t due = _count / 3 + _count * _battle.frame() / frames;
        for (; _dropped < std::min(due, _count); ++_dropped) drop(70, _battle.frame() > 0);
    }

private:
    const int32_t _count;
    int32_t _dropped = 0;
};

class LandWar : public ItemMode {
public:
    explicit LandWar(Battle& battle) : ItemMode(battle, Gem, 2) {
        _target = 100;
        // Replaces the list from the base constructor, so super drops come even where that left it
        // empty.
        superDrops = {SuperAttack, SuperScore};
    }

    XMO_BC_StaticGameInfo_1_8_0 staticInfo() const override {
        auto info = Mode::staticInfo();
        info.battle_score_target = _target;
        return info;
    }

    void step() override {
        if (_battle.frame() % (6 * Second) == 0) drop(40, _battle.frame() > 0);
    }

    void killed(Fighter& victim, Fighter& killer) override {
        // The effect's value is added to 1, so the value 1 that Props::take gives for SuperScore
        // raises the reward from 5 to 10.
        const int32_t factor = 1 + int32_t(killer.valueOf(EFFECT_TYPE::MULTI_BATTLE_SCORE));
        _battle.combat.reward(killer, REWARD_TYPE::BATTLE_SCORE, 5 * factor);
        ItemMode::killed(victim, killer);
    }
};

class DeathMatch : public Mode {
public:
    explicit DeathMatch(Battle& battle) : Mode(battle) { _target = 15; }

    XMO_BC_StaticGameInfo_1_8_0 staticInfo() const override {
        auto info = Mode::staticInfo();
        info.deathmatchtarget = _target;
        return info;
    }
};

}  // namespace

std::unique_ptr<Mode> Mode::of(Battle& battle) {
    const Terms& terms = battle.terms;
    // These two lessons override the battle type, so they are checked before it. Lesson::Easy
    // keeps the ordinary mode and differs in damageShare.
    if (terms.lesson == Lesson::First || terms.lesson == Lesson::Second) return lesson(battle);
    switch (BattleKind::of(terms.type).goal) {
        case BattleKind::SCORE:
            break;
        case BattleKind::KILLS:
            return std::make_unique<DeathMatch>(battle);
        case BattleKind::LAND:
            return std::make_unique<LandWar>(battle);
        case BattleKind::STRONGHOLD:
            return domination(battle);
        case BattleKind::DIAMONDS:
            return std::make_unique<FindAndKeep>(battle, Diamond, 1);
        case BattleKind::FUND:
            return std::make_unique<FindAndKeep>(battle, Fund, 200);
    }
    return std::make_unique<Mode>(battle);
}

Mode::Mode(Battle& battle)
    : Mode(battle, BattleKind::of(battle.terms.type).teams, int(BattleKind::of(battle.terms.type).teamSize)) {
}

Mode::Mode(Battle& battle, uint32_t teamCount, int teamSize)
    : teams(std::max(teamCount, 1u)), teamSize(teamSize), frames(battle.terms.frames), _battle(battle) {
    for (uint32_t i = 0; i < teams.size(); ++i) {
        teams[i].serial = i + 1;
        // Without teams there is still one entry, with team_id 0, so teamOf has something to
        // return while hasTeams() is false.
        teams[i].team_id = teamCount ? i + 1 : 0;
    }
    // The numbers are weights: the list gets 37 entries, 8 of them Repair. Everyday battles add 2
    // for Collection.
    for (const auto& [type, often] : {std::pair(Repair, 8),
                                      {Coolant, 4},
                                      {Attack, 4},
                                      {Mine, 4},
                                      {Boost, 5},
                                      {Fund, 6},
                                      {Score, 4},
                                      {Diamond, 1},
                                      {Fuel, 1}})
        supplies.insert(supplies.end(), often, type);
    const BattleKind& kind = BattleKind::of(battle.terms.type);
    if (kind.isEveryday) supplies.insert(supplies.end(), 2, Collection);
    if (kind.goal == BattleKind::KILLS || kind.goal == BattleKind::STRONGHOLD) {
        // These battles give fund only for kills, since their result pages show no other. They pay the
        // winners with more flags or paint instead.
        std::erase(supplies, Fund);
        paysPlayers = false;
    }
    // An empty list turns super drops off, since Props::refill checks for it.
    if (kind.type != BATTLE_TYPE::ROOKIE_TYPE) superDrops = {SuperAttack};
}

Team& Mode::teamOf(const Fighter& fighter) { return teams[hasTeams() ? fighter.team() - 1 : 0]; }

Point Mode::somewhereNear(Point point, double radius) const {
    // The square root spreads the points evenly over the area instead of crowding them in the
    // middle. The bound 0.1 keeps them off the centre: for a radius of 9 the distance is about 2.8
    // to 9, before nearestOpen adjusts the point.
    const double distance = radius * std::sqrt(_battle.dice.within(0.1, 1));
    return _battle.ground.nearestOpen(point +
                                      heading(_battle.dice.within(0, 2 * std::numbers::pi)) * distance);
}

XMO_BC_StaticGameInfo_1_8_0 Mode::staticInfo() const {
    const Terms& terms = _battle.terms;
    XMO_BC_StaticGameInfo_1_8_0 info;
    info.gameTotalFrames = frames;
    info.mapid = terms.map;
    info.battle_type = num(terms.type);
    info.rebornPayMoney = Combat::REBIRTH_PRICE;
    info.activity_id = terms.activity_id;
    info.is_activity = terms.activity_id != 0;
    info.bonus_type = terms.bonus_type;
    info.bonus_rate = terms.bonus_rate;
    info.fall_rate = terms.fall_rate;
    return info;
}

XMO_BC_DynamicGameInfo Mode::dynamicInfo() const {
    XMO_BC_DynamicGameInfo info;
    info.infos = teams;
    return info;
}

// Prefers places just out of the enemies' reach, since a long drive back is boring.
SpawnPoint Mode::spawnFor(const Fighter& fighter) {
    constexpr double Safe = 75, Free = 8;
    const Ground& ground = _battle.ground;
    const auto& places = !hasTeams()         ? ground.places
                         : teams.size() == 2 ? ground.bases[fighter.team() - 1]
                                             : ground.ringBases[fighter.team() - 1];
    // The chosen list must not be empty, because front() is undefined then.
    const SpawnPoint* best = &places.front();
    double most = -INFINITY;
    for (const SpawnPoint& place : places) {
        double foe = 1000;
        bool taken = false;
        for (const auto& other : _battle.fighters) {
            if (other.get() == &fighter || !other->tank.active || other->dismissed) continue;
            const double distance = glm::distance(other->position(), place.position);
            // A dead tank that is still active blocks the place as well, although it does not
            // count as a foe below.
            taken = taken || distance < Free;
            if (other->tank.alive && other->isFoeOf(fighter)) foe = std::min(foe, distance);
        }
        // The worth peaks at a foe distance of 75 and then falls by a quarter of the excess: 40
        // gives 40, 75 gives 75 and 115 gives 65. The dice vary the choice among similar places.
        // Without foes the worth is about -156, still far above any taken place, so a taken one is
        // used only if all are.
        const double worth =
            (foe < Safe ? foe : Safe - (foe - Safe) / 4) + _battle.dice.within(0, 6) - (taken ? 1000 : 0);
        if (worth > most) most = worth, best = &place;
    }
    return *best;
}

int32_t Mode::rebirthFrame() const { return _battle.frame() + Combat::REBIRTH_FRAMES; }

// In the easy battle robots do little damage, even to each other, which leaves the kills to the player.
double Mode::damageShare(const Fighter&, const Fighter& attacker) const {
    return _battle.terms.lesson == Lesson::Easy && !attacker.human ? 0.3 : 1;
}

uint32_t Mode::points(const Team& team) const {
    return uint32_t(BattleKind::of(_battle.terms.type).points(team));
}

bool Mode::targetReached() const {
    return _target && std::ranges::any_of(teams, [&](const Team& team) { return points(team) >= _target; });
}

TEAM_TYPE Mode::winner() const {
    const auto pointsOf = [&](const Team& team) { return points(team); };
    // max_element returns the first of several equal teams, so the count detects a tie: with 12,
    // 12 and 5 points nobody wins.
    const Team& best = *std::ranges::max_element(teams, {}, pointsOf);
    const bool alone = std::ranges::count(teams, points(best), pointsOf) == 1;
    return hasTeams() && alone ? TEAM_TYPE(best.team_id) : TEAM_TYPE::TEAM_NONE;
}

void Mode::judge(Outcome& outcome) const {
    // Winners ends at 8 players, so larger battles use its last entry. Places count from 0: with 5
    // players, places 0 and 1 win.
    const size_t players = std::min(outcome.standings.size(), std::size(Winners) - 1);
    outcome.won = !outcome.left &&
                  (hasTeams() ? outcome.own().team == outcome.winner : outcome.place < Winners[players]);
}

}  // namespace arena
