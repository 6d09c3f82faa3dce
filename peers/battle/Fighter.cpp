/*
 * Builds one tank of a battle from an entrant and turns its state into messages for the clients.
 * The constructor copies the entrant's starting values into `numbers`, and `place` then puts the
 * tank on the field. In each simulated frame, `relayCommand` appends the current command to
 * `batch`, which grows until the battle sends and empties it. `dynamicInfo` and `standing` change
 * nothing and return snapshots.
 */
#include "peers/battle/Fighter.h"

#include "data/rows/TankRows.h"
#include "field/NetPackager.h"
#include "field/NumberList.h"
#include "field/TankInfo.h"
#include "peers/battle/Robot.h"
#include "peers/hall/HallTables.h"
#include "runtime/base/Error.h"

namespace arena {

namespace {

// Throws if the table has no such model. The fighter keeps the returned reference for its whole
// life, so the row must outlive it.
const DB_TANK_MODEL& modelOf(const Entrant& entrant) {
    const auto row = hall::table<DB_TANK_MODEL>().find(&DB_TANK_MODEL::model_id, entrant.info.tankModelID);
    if (!row) throw Error("[Fighter] there is no tank " + std::to_string(entrant.info.tankModelID));
    return *row;
}

// Rounds the tank's size to a float, as the message to the clients does, so that server and client simulate
// the same body.
TankInfo tankInfo(const Entrant& entrant) {
    return {.tankAmmo = entrant.info.ammo,
            .tankBodyLength = float(entrant.info.bodyLength),
            .tankBodyWidth = float(entrant.info.bodyWidth),
            .explosion_injury_ratio = modelOf(entrant).explosion_injury_ratio};
}

}  // namespace

// Members are initialised in the order of their declaration, whatever the order here. `entrant`
// must stay ahead of `model`, `numbers` and `tank`, which read it after `who` has been moved from.
Fighter::Fighter(PhysicsWorld& physics, int32_t id, uint32_t team, Entrant who)
    : id(id),
      entrant(std::move(who)),
      model(modelOf(entrant)),
      numbers(id, tankInfo(entrant), false),
      tank(physics, id, team, tankInfo(entrant), numberAt(model.turret_position, 2), numbers) {
    XMO_BC_StaticPlayerInfo& info = entrant.info;
    info.id = batch.id = id;
    info.team = team;
    batch.cmdType = UserCmd::CMD_TYPE_NEWBATTLE;
    numbers.defaultHP = info.defaultHP;
    numbers.defaultFireDamage = info.defaultFireDamage;
    numbers.defaultFireCoolDownFrames = int32_t(info.defaultFireCoolDownFrames);
    // The entrant holds these factors in thousandths, so 1500 becomes 1.5.
    numbers.defaultLineAccFactor = info.defaultLineAccFactor / 1000.0;
    numbers.defaultAngAccFactor = info.defaultAngAccFactor / 1000.0;
    numbers.defaultTurretAccFactor = info.defaultTurretAccFactor / 1000.0;
    // Must follow the assignments above, so that the reset uses this entrant's defaults.
    numbers.reset2DefaultValue();
}

// Defined here because the header only declares Robot, and destroying the unique_ptr needs the
// complete type.
Fighter::~Fighter() = default;

PLAYER_STATUS_TYPE Fighter::status() const {
    using enum PLAYER_STATUS_TYPE;
    // A tank without a human counts as a robot even if `robot` is null. With a human, the presence
    // of a robot decides, not whether the connection is up.
    return !human ? ROBOT_PLAYER : robot ? ROBOT_MANAGED_PLAYER : NORMAL_PLAYER;
}

// Compares the kind too, since the same number can mean an effect, a mark or a skill. The pointer
// is valid only until `activeEffects` changes.
const ActiveEffect* Fighter::find(ActiveEffect::Kind kind, uint32_t type) const {
    for (const ActiveEffect& one : activeEffects) {
        if (one.kind == kind && one.type == type) return &one;
    }
    return nullptr;
}

double Fighter::valueOf(EFFECT_TYPE type) const {
    const ActiveEffect* effect = find(ActiveEffect::Effect, num(type));
    return effect ? effect->value : 0;
}

const Skill* Fighter::skill(uint32_t skillId) const {
    const auto found = std::ranges::find(entrant.skills, skillId, &Skill::id);
    return found == entrant.skills.end() ? nullptr : &*found;
}

void Fighter::place(const SpawnPoint& at, int32_t frame) {
    tank.restoreMoveState({.pos = at.position, .ang = at.angle});
    tank.hull.body().setActive(true);
    tank.alive = tank.active = true;
    dismissed = false;
    bornAt = frame;
    // Overwrites the whole history. Otherwise the next frame would measure the distance driven
    // from the tank's old place and count the jump.
    poses.fill({at.position, at.angle});
}

void Fighter::relayCommand() {
    auto& bytes = batch.cmdVec;
    bytes.resize(bytes.size() + 3);
    NetPackager::packUserCmdNewBattle(std::span(bytes).last<3>(), command);
    // Every command is packed into three bytes, but only the last frame of each sync interval also
    // carries a move state.
    if ((command.frame + 1) % NetPackager::USER_SYNC_FRAME_INTERVAL != 0) return;
    // Replaces whatever the client reported with the server's own state at the end of the frame.
    command.moveState = tank.moveState();
    NetPackager::packUserMove(batch.moveVec.emplace_back(), command);
}

XMO_BC_DynamicPlayerInfo Fighter::dynamicInfo(int32_t frame) const {
    XMO_BC_DynamicPlayerInfo info;
    info.frame = frame;
    info.id = info.serial = id;
    info.isAlive = tank.alive;
    info.isDismissed = dismissed;
    info.status = num(status());
    info.deadCnt = tally.deaths;
    info.killedCnt = tally.kills;
    info.score = tally.score;
    info.pickedDiamond = tally.diamonds;
    info.pickedFund = tally.fund;
    info.pickedScore = tally.pickedScore;
    info.battle_score = tally.battleScore;
    info.picked_battle_score = tally.gems;
    info.picked_collection = tally.collection;
    info.domination_contribute = tally.contribution;
    NetPackager::packMoveState(info, tank.moveState());
    info.HP = uint32_t(numbers.HP());
    info.haveMineCnt = mines;
    info.haveN2OCnt = boosts;
    for (const ActiveEffect& one : activeEffects) {
        // Leaves out repairs, since the client would apply them a second time.
        if (one.kind != ActiveEffect::Effect || one.type == EFFECT_TYPE::ADD_HP_BY_BUFF) continue;
        auto& item = info.effectTable.emplace_back();
        item.type = one.type;
        item.value = one.value;
        // Both counts include the last frame. An effect from frame 101 to 130 has 10 frames left
        // at frame 121, out of 30.
        item.leftFrames = one.last - frame + 1;
        item.totalFrames = one.last - one.first + 1;
        item.from_player_id = one.from;
    }
    return info;
}

Standing Fighter::standing() const {
    const XMO_BC_StaticPlayerInfo& info = entrant.info;
    // The values are matched by position, so their order must follow the declaration of Standing.
    return {info.id,       info.role_id,      info.team,
            info.nickname, info.country_code, {info.army_id, info.army_name},
            tally};
}

}  // namespace arena
