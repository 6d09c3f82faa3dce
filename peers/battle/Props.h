#pragma once
#include "peers/battle/Fighter.h"

namespace arena {

class Battle;

enum class PropType : uint32_t {
    Repair = 1,
    Coolant = 2,
    Attack = 3,
    Mine = 4,
    Boost = 5,
    Diamond = 6,
    Fund = 7,
    Score = 8,
    Fuel = 9,
    Target = 10,  // a lesson's
    Gem = 13,
    SuperAttack = 14,
    SuperScore = 16,
    Collection = 18,
};

// What lies on the field: things to pick up, and mines.
class Props {
public:
    static constexpr int32_t FALL_FRAMES = 45, ARMING_FRAMES = 30;

    struct Prop {
        PropType type;
        Point position;
        int32_t value;    // of a reward; 0: the usual one
        int32_t landsAt;  // frames
        int32_t goneAt;
    };
    struct Mine {
        Point position;
        int32_t owner, laidAt;
    };

    explicit Props(Battle& battle) : _battle(battle) {}

    struct Drop {
        int32_t value = 0;
        bool falls = false;
        int32_t stays = INT32_MAX / 2;  // frames
    };
    uint32_t put(PropType type, Point position, Drop drop);
    uint32_t put(PropType type, Point position) { return put(type, position, Drop()); }
    void remove(uint32_t id);
    uint32_t newId() { return ++_lastId; }  // never used again: a client throws at a clash
    const std::map<uint32_t, Prop>& all() const { return _props; }
    const std::map<uint32_t, Mine>& mines() const { return _mines; }

    // False when he has none: a client learns its counts late.
    bool layMine(Fighter& fighter);
    bool boost(Fighter& fighter);

    void step();
    void forget(const Fighter& leaver);
    void show(const Send& send) const;  // to one who starts

private:
    void refill();
    void take(Fighter& fighter, const Prop& prop);
    void changeItem(Fighter& fighter, BATTLE_ITEM_TYPE item, bool gain);
    void tellEnd(uint32_t id, const Fighter* by) const;
    void stepMines();

    Battle& _battle;
    std::map<uint32_t, Prop> _props;
    std::map<uint32_t, Mine> _mines;
    std::vector<uint32_t> _onPoints;  // what was last put on each of the layout's points
    uint32_t _lastId = 0;
};

}  // namespace arena
