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
    Target = 10,  // a place that the player must drive to, only in lessons
    Gem = 13,
    SuperAttack = 14,
    SuperScore = 16,
    Collection = 18,
};

// The items and mines on the field.
class Props {
public:
    static constexpr int32_t FALL_FRAMES = 45, ARMING_FRAMES = 30;

    struct Prop {
        PropType type;
        Point position;
        int32_t value;    // amount of the reward, 0 for the usual one
        int32_t landsAt;  // frame in which the item reaches the ground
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
        int32_t stays = INT32_MAX / 2;  // number of frames until the item disappears
    };
    uint32_t put(PropType type, Point position, Drop drop);
    uint32_t put(PropType type, Point position) { return put(type, position, Drop()); }
    void remove(uint32_t id);
    uint32_t newId() { return ++_lastId; }  // never reused, since a client throws on duplicates
    const std::map<uint32_t, Prop>& all() const { return _props; }
    const std::map<uint32_t, Mine>& mines() const { return _mines; }

    // Use up a mine or a boost. Return false if the player has none left, which the client may not know yet.
    bool layMine(Fighter& fighter);
    bool boost(Fighter& fighter);

    void step();
    void forget(const Fighter& leaver);
    void show(const Send& send) const;  // sends all items and mines to a client that has finished loading

private:
    void refill();
    void take(Fighter& fighter, const Prop& prop);
    void changeItem(Fighter& fighter, BATTLE_ITEM_TYPE item, bool gain);
    void tellEnd(uint32_t id, const Fighter* by) const;
    void stepMines();

    Battle& _battle;
    std::map<uint32_t, Prop> _props;
    std::map<uint32_t, Mine> _mines;
    std::vector<uint32_t> _onPoints;  // for each prop spawn point, the id of the last item put there
    uint32_t _lastId = 0;
};

}  // namespace arena
