#pragma once
#include "peers/battle/Combat.h"

namespace arena {

// The rows of the table `skill`. Their numbers are in `skill_upgrade`; what they do is in Skills.cpp.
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
    // Every press of a button gets one answer from either.
    void cast(Fighter& fighter, UserCmd& command);
    void refuse(const Fighter& fighter, const UserCmd& command) const;

    double shellHits(Fighter& shooter, Fighter& victim);  // gives the damage that it adds
    void shellBursts(Fighter& shooter, Point at);
    double damageShare(Fighter& victim, const Hit& hit);  // what gets through

    void step();
    void forget(const Fighter& leaver);
    void show(const Send& send) const;  // to one who starts

private:
    struct Strike {
        int32_t owner, dueAt;
        Point position;
        double radius, damage;
    };

    bool use(Fighter& fighter, const Skill& skill);
    bool happens(Fighter& fighter, uint32_t passive);
    void callStrike(const Fighter& fighter, Point at, int32_t frames, double radius, double damage);
    void repairAround(Fighter& fighter, const Lasting& running);
    void stepLasting(Fighter& fighter);
    Fighter* foeAimedAt(const Fighter& fighter) const;

    Battle& _battle;
    std::vector<Strike> _strikes;
};

}  // namespace arena
