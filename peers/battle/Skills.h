#pragma once
#include "peers/battle/Combat.h"

namespace arena {

// The ids in the table `skill`. The skills' values are in the table `skill_upgrade`, their effects in
// Skills.cpp.
namespace SkillId {
enum : uint32_t {
    CriticalStrike = 1,
    BurstingShell,
    Rangefinder,
    HuntersMark,
    RadarJammer,
    FireExtinguisher,
    FieldTracks,
    RepairKit,
    SpacedArmor,
    Autoloader,
    Coolant,
    FieldWorkshop,
    Airburst,
    SecondMine,
    SpareBottle,
    HardenedPlates,
    TacticalStrike,
    SmokeWall,
    BattleDrill,
    CarpetStrike,
    SeedCharge,
};
}

class Skills {
public:
    explicit Skills(Battle& battle) : _battle(battle) {}

    void prepare(Fighter& fighter) const;
    // Each press of a skill's button must be answered once, by cast() or by refuse().
    void cast(Fighter& fighter, UserCmd& command);
    void refuse(const Fighter& fighter, const UserCmd& command) const;

    double shellHits(Fighter& shooter, Fighter& victim);  // returns the additional damage
    void shellBursts(Fighter& shooter, Point at);
    double damageShare(Fighter& victim, const Hit& hit);  // the share of the damage that the victim takes

    void step();
    void forget(const Fighter& leaver);
    void show(const Send& send) const;  // sends the warnings of air strikes to a client that has loaded

private:
    struct Strike {
        int32_t owner, dueAt;
        Point position;
        double radius, damage;
    };

    bool use(Fighter& fighter, const Skill& skill);
    bool happens(Fighter& fighter, uint32_t passive);
    void callStrike(const Fighter& fighter, Point at, int32_t frames, double radius, double damage);
    void repairAround(Fighter& fighter, const ActiveEffect& running);
    void stepLasting(Fighter& fighter);
    Fighter* foeAimedAt(const Fighter& fighter) const;

    Battle& _battle;
    std::vector<Strike> _strikes;
};

}  // namespace arena
