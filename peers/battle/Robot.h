#pragma once
#include "peers/battle/Fighter.h"

namespace arena {

class Battle;

// Drives a tank by the same commands as a player. It sees what he would see, takes a moment to react, and
// misses the more the farther and faster its foe is.
class Robot {
public:
    // A name and a tank that is a fair match for the ticket's.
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
    double turnTo(Point point, UserCmd& command) const;  // gives the angle that is still missing
    bool canRoll(int direction) const;
    void watchProgress(UserCmd& command);

    Battle& _battle;
    Fighter& _self;
    const double _talent;  // 0 to 1
    const double _range;   // at which it likes to fight

    int32_t _foe = -1, _fireAt = 0;
    double _aimError = 0;  // across the line, in shares of the usual miss
    int _roll = 0;         // forwards or back in a fight
    int32_t _rollUntil = 0;

    std::vector<Point> _path;
    int32_t _planAt = 0, _huntsSince = NEVER;
    bool _fleeing = false;

    Point _lastPlace{0, 0};
    int32_t _blockedFrames = 0, _backOffUntil = 0;
    int _backOffTurn = 0, _backOffDrive = 0;
};

}  // namespace arena
