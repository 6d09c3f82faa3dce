#pragma once
#include "peers/battle/Fighter.h"

namespace arena {

class Battle;

// Drives a tank with the same commands as a player. It sees what a player would see, reacts with a delay, and
// aims worse at far and fast targets.
class Robot {
public:
    // Returns the data of the next robot for `team`. The robot plays one of the ticket's `mates` or `foes`
    // who is not in the battle yet. If none is left, its name and tank are chosen at random.
    static Entrant entrant(Battle& battle, const Ticket& first, uint32_t team);

    Robot(Battle& battle, Fighter& self);
    UserCmd command();

private:
    bool sees(const Fighter& foe) const;
    void look();
    Point chooseGoal();
    void fight(const Fighter& foe, UserCmd& command);
    void travel(UserCmd& command);
    void useSkills(const Fighter* foe, UserCmd& command) const;
    // Turns towards `point`, and returns the angle that is still missing.
    double turnTo(Point point, UserCmd& command) const;
    bool canRoll(int direction) const;
    void watchProgress(UserCmd& command);

    Battle& _battle;
    Fighter& _self;
    const double _talent;  // skill, from 0 (worst) to 1 (best)
    const double _range;   // preferred distance to the enemy

    int32_t _foe = -1, _fireAt = 0;
    double _aimError = 0;  // sideways error when aiming, as a multiple of the usual error
    int _roll = 0;         // driving direction in a fight: 1 forwards, -1 back, 0 none
    int32_t _rollUntil = 0;

    std::vector<Point> _path;
    int32_t _planAt = 0, _huntsSince = NEVER;
    bool _fleeing = false;

    Point _lastPlace{0, 0};
    int32_t _blockedFrames = 0, _backOffUntil = 0;
    int _backOffTurn = 0, _backOffDrive = 0;
};

}  // namespace arena
