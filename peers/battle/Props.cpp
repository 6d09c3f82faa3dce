/*
 * Keeps the items and mines on the field and tells the clients about each change. In each step it
 * refills the spawn points, then hands landed items to fighters in reach or removes expired ones,
 * and finally checks the mines. Items and mines live in separate maps but share one sequence of
 * ids, so tellEnd can announce the end of either by id alone. Mines refer to their owner by id and
 * look the fighter up when needed, so forget has to remove them before the owner is gone from the
 * battle.
 */
#include "peers/battle/Props.h"

#include <glm/geometric.hpp>

#include "data/rows/TankRows.h"
#include "net/messages/BattleEventMessages.h"
#include "peers/battle/Battle.h"

namespace arena {

namespace {

constexpr int32_t RefillFrames = 20 * FRAMES_PER_SECOND, SuperDropFrames = 60 * FRAMES_PER_SECOND;
constexpr int32_t BuffFrames = 15 * FRAMES_PER_SECOND, MineFrames = 90 * FRAMES_PER_SECOND;
constexpr double PropRadius = 1.5, MineRadius = 3, MineStrength = 2.5;

// Used both for the damage shown to clients and for the hit itself, so the two follow the same
// formula. The fraction is cut off: 101 becomes 252.
uint32_t mineDamage(const Fighter& owner) { return uint32_t(owner.numbers.defaultFireDamage * MineStrength); }

XMO_BC_PropInfo propInfo(const Battle& battle, uint32_t id, const Props::Prop& prop) {
    auto message = battle.stamped<XMO_BC_PropInfo>();
    message.id = id;
    message.type = num(prop.type);
    message.pos_x = prop.position.x;
    message.pos_y = prop.position.y;
    // The time left to fall, not the whole fall, so a client that joins later sees the item land
    // on time. If it lands in frame 145, a message in frame 130 reports 15 frames, and one after
    // the landing reports 0.
    message.flysec = std::max(prop.landsAt - battle.frame(), 0) * FRAME_SECONDS;
    return message;
}

XMO_BC_MineInfo mineInfo(const Battle& battle, uint32_t id, const Props::Mine& mine) {
    // The owner must still be in the battle, since the lookup's result is used without a check.
    const Fighter& owner = *battle.fighter(mine.owner);
    auto message = battle.stamped<XMO_BC_MineInfo>();
    message.id = id;
    message.pos_x = mine.position.x;
    message.pos_y = mine.position.y;
    message.team = owner.team();
    message.playerid = owner.id;
    message.damage = mineDamage(owner);
    return message;
}

// Returns the first match in the order of battle.fighters, not the nearest, or null if there is
// none.
template <class Test>
Fighter* firstFighter(const Battle& battle, Test test) {
    for (const auto& fighter : battle.fighters) {
        if (fighter->fights() && test(*fighter)) return fighter.get();
    }
    return nullptr;
}

}  // namespace

uint32_t Props::put(PropType type, Point position, Drop drop) {
    // The lifetime starts at the landing, not at the drop. The default for `stays` is only half of
    // INT32_MAX, which leaves room to add the frame number without overflow.
    const int32_t landsAt = _battle.frame() + (drop.falls ? FALL_FRAMES : 0);
    const uint32_t id = newId();
    _battle.tell(
        propInfo(_battle, id, _props[id] = {type, position, drop.value, landsAt, landsAt + drop.stays}));
    return id;
}

void Props::remove(uint32_t id) {
    // An unknown id, such as that of an item already taken, is ignored and no message is sent.
    if (_props.erase(id)) tellEnd(id, nullptr);
}

void Props::tellEnd(uint32_t id, const Fighter* by) const {
    auto message = _battle.stamped<XMO_BC_EntityEvent>();
    message.id = id;
    message.eventType = num(by ? ENTITY_EVENT::ENTITY_ACTION_EVENT : ENTITY_EVENT::ENTITY_DEAD_EVENT);
    message.playerID = by ? by->id : 0;
    _battle.tell(message);
}

void Props::show(const Send& send) const {
    for (const auto& [id, mine] : _mines) send(mineInfo(_battle, id, mine));
    for (const auto& [id, prop] : _props) send(propInfo(_battle, id, prop));
}

void Props::refill() {
    const Mode& mode = *_battle.mode;
    const auto& points = _battle.ground.layout.propSpawnPoints;
    // New entries are 0, which is no valid id because newId starts at 1. So every point counts as
    // empty at first and gets an item in the first refill.
    _onPoints.resize(points.size());
    if (_battle.frame() % RefillFrames == 0 && !mode.supplies.empty()) {
        for (size_t i = 0; i < points.size(); ++i) {
            // A point gets a new item only once its last one is gone, so items do not pile up. An
            // item taken just after a refill is replaced about 20 seconds later.
            if (!_props.contains(_onPoints[i]))
                _onPoints[i] = put(_battle.dice.pick(mode.supplies), points[i].position);
        }
    }
    // True once a minute, 40 seconds into it. The item then stays for 40 seconds after landing.
    if (_battle.frame() % SuperDropFrames == SuperDropFrames * 2 / 3 && !mode.superDrops.empty()) {
        auto event = _battle.stamped<XMO_BC_Event>();
        event.event_type = num(BATTLE_EVENT_TYPE::SUPER_PROP);
        event.event_value = FALL_FRAMES / FRAMES_PER_SECOND;
        _battle.tell(event);
        const PropType type = _battle.dice.pick(mode.superDrops);
        put(type, mode.somewhereNear(_battle.ground.centre, 30), {.falls = true, .stays = 2 * RefillFrames});
    }
}

void Props::step() {
    refill();
    const int32_t frame = _battle.frame();
    for (auto entry = _props.begin(); entry != _props.end();) {
        const auto& [id, prop] = *entry;
        const auto takes = [&](const Fighter& fighter) {
            // Longer tanks reach farther: a hull length of 6 gives 1.5 + 3 = 4.5. The squares are
            // compared, which saves a root.
            const double reach = PropRadius + fighter.tank.hull.bodyLength() / 2;
            const Point way = fighter.position() - entry->second.position;
            return glm::dot(way, way) <= reach * reach && (fighter.human || fighter.robot);
        };
        // An item cannot be taken while it falls. In the frame in which it expires, a fighter in
        // reach still gets it.
        Fighter* taker = frame < prop.landsAt ? nullptr : firstFighter(_battle, takes);
        if (!taker && frame < prop.goneAt) {
            ++entry;
            continue;
        }
        tellEnd(id, taker);
        // `prop` refers into the map, so the entry may be erased only after take has read it.
        if (taker) take(*taker, prop);
        entry = _props.erase(entry);
    }
    stepMines();
}

void Props::take(Fighter& fighter, const Prop& prop) {
    Combat& combat = _battle.combat;
    const auto buff = [&](EFFECT_TYPE type, double value) {
        combat.effect(fighter, type, value, BuffFrames, fighter);
    };
    const auto reward = [&](REWARD_TYPE type, int32_t usual) {
        // A value set by the mode goes first, such as the 200 of a fund item in FindAndKeep; 0
        // selects the usual amount.
        combat.reward(fighter, type, prop.value ? prop.value : usual);
    };
    switch (prop.type) {
        case PropType::Repair:
            return combat.effect(fighter, EFFECT_TYPE::MEDICAL, 0.5, 0, fighter);
        case PropType::Coolant:
            return buff(EFFECT_TYPE::COOLANT, 1);
        case PropType::Attack:
            return buff(EFFECT_TYPE::DAMAGE, 0.5);
        case PropType::SuperAttack:
            return buff(EFFECT_TYPE::DAMAGE_SUPER, 1);
        case PropType::SuperScore:
            return buff(EFFECT_TYPE::MULTI_BATTLE_SCORE, 1);
        case PropType::Mine:
            return changeItem(fighter, BATTLE_ITEM_TYPE::MINE, true);
        case PropType::Boost:
            return changeItem(fighter, BATTLE_ITEM_TYPE::N2O, true);
        case PropType::Diamond:
            return reward(REWARD_TYPE::DIAMOND, 1);
        case PropType::Fund:
            return reward(REWARD_TYPE::FUND, int32_t(fighter.model.prop_fund));
        case PropType::Score:
            return reward(REWARD_TYPE::SCORE, 6);
        case PropType::Fuel:
            return reward(REWARD_TYPE::FUEL, 1);
        case PropType::Collection:
            return reward(REWARD_TYPE::COLLECTION, 1);
        case PropType::Gem:
            return reward(REWARD_TYPE::PICKED_BATTLE_SCORE, 1);
        case PropType::Target:
            return;
    }
}

// Does not check the stock, so callers must make sure that there is one left before they pass
// `gain` as false.
void Props::changeItem(Fighter& fighter, BATTLE_ITEM_TYPE item, bool gain) {
    (item == BATTLE_ITEM_TYPE::MINE ? fighter.mines : fighter.boosts) += gain ? 1 : -1;
    auto message = _battle.stamped<XMO_BC_PlayerItem>();
    message.id = fighter.id;
    message.item = num(item);
    message.gain = gain;
    message.cnt = 1;
    _battle.tell(message);
}

bool Props::layMine(Fighter& fighter) {
    if (fighter.mines == 0) return false;
    changeItem(fighter, BATTLE_ITEM_TYPE::MINE, false);
    const uint32_t id = newId();
    _battle.tell(mineInfo(_battle, id, _mines[id] = {fighter.position(), fighter.id, _battle.frame()}));
    return true;
}

bool Props::boost(Fighter& fighter) {
    if (fighter.boosts == 0) return false;
    changeItem(fighter, BATTLE_ITEM_TYPE::N2O, false);
    _battle.combat.effect(fighter, EFFECT_TYPE::N2O, TankNumbers::N20_EFFECT_VALUE,
                          TankNumbers::N2O_EFFECT_LAST_FRAMES, fighter);
    return true;
}

void Props::stepMines() {
    for (auto entry = _mines.begin(); entry != _mines.end();) {
        // A copy, because the entry is erased before the hit below needs the position.
        const Mine mine = entry->second;
        Fighter& owner = *_battle.fighter(mine.owner);
        const int32_t age = _battle.frame() - mine.laidAt;
        const auto triggers = [&](const Fighter& fighter) {
            return fighter.isFoeOf(owner) && glm::distance(fighter.position(), mine.position) <= MineRadius;
        };
        // A new mine ignores foes for its first 30 frames. After 90 seconds it disappears without
        // a hit, unless a foe is within 3 in that very frame.
        Fighter* victim = age < ARMING_FRAMES ? nullptr : firstFighter(_battle, triggers);
        if (!victim && age < MineFrames) {
            ++entry;
            continue;
        }
        tellEnd(entry->first, victim);
        entry = _mines.erase(entry);
        if (victim)
            _battle.combat.hurt(*victim, owner, {Hit::Mine, double(mineDamage(owner)), mine.position});
    }
}

void Props::forget(const Fighter& leaver) {
    std::erase_if(_mines, [&](const auto& entry) {
        // Clients are told before the entry goes, or they would keep showing the mine. If it
        // stayed, stepMines would look up an owner who has left.
        if (entry.second.owner == leaver.id) tellEnd(entry.first, nullptr);
        return entry.second.owner == leaver.id;
    });
}

}  // namespace arena
