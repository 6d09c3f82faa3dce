#pragma once
#include "data/RewardCodes.h"
#include "peers/battle/Fighter.h"

namespace arena {

class Battle;

struct Hit {
    enum Kind : uint32_t { Shell, Mine, Fire, Blast };  // clients only distinguish Shell from the others

    Kind kind;
    double damage;
    Point at;
    double addition = 1;
};

// Handles shots, damage, death, rebirth, rewards and lasting effects. Each function makes the change and
// sends it to the clients.
class Combat {
public:
    static constexpr int32_t DISMISS_FRAMES = 45, REBIRTH_FRAMES = 75, PROTECTED_FRAMES = 45;
    static constexpr uint32_t REBIRTH_PRICE = 5;  // diamonds

    explicit Combat(Battle& battle) : _battle(battle) {}

    void fire(Fighter& shooter);
    void hurt(Fighter& victim, Fighter& attacker, Hit hit);
    // Damages all enemies within `radius`; the damage falls to half at the edge.
    void blast(Fighter& attacker, Point at, double radius, double damage);
    void reward(Fighter& fighter, REWARD_TYPE type, int32_t value);

    // Starts or renews an effect. With 0 frames, the effect is applied once and doesn't last. `upTo` is the
    // number of hit points after a repair, for the client's repair bar.
    void effect(Fighter& on, EFFECT_TYPE type, double value, int32_t frames, const Fighter& from,
                double upTo = 0);
    void mark(Fighter& on, SKILL_SPECIAL_EFFECT_TYPE type, int32_t frames, const Fighter& from,
              double value = 0);
    void trigger(Fighter& on, const Skill& skill, int32_t frames);
    void end(Fighter& on, ActiveEffect::Kind kind, uint32_t type);
    void protect(Fighter& fighter);

    void step(Fighter& fighter);
    void forget(Fighter& leaver);
    // Sends the marks and skills that are active on `fighter` to a player who joins late.
    void showActiveEffects(const Fighter& fighter, const Send& send) const;

private:
    template <class Test>
    void endWhere(Fighter& on, Test test);
    void keep(Fighter& on, ActiveEffect added);
    void credit(Fighter& victim, Fighter& killer, bool headShot);
    void revive(Fighter& fighter, bool paid);
    bool mayPay(const Fighter& fighter) const;

    Battle& _battle;
    bool _firstBlood = true;
};

}  // namespace arena
