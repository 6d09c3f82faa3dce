/*
 * Applies the server's messages about a tank to its numbers, statistics and display, and to the
 * HUD if it is the local one. enter() fills a tank from a full snapshot, and the handlers then
 * change it message by message. A hit passes through gettingShotHandler() to gettingShot(), and on
 * to die() if the server says that the tank is dead. Nothing is stored here: the state is in the
 * tank and its world. Effects and items of unknown types are dropped, and frame numbers are capped
 * before use.
 */
#include "battle/PlayerNetworkObject.h"

#include "analytics/Trackers.h"
#include "battle/BattlePlayer.h"
#include "battle/GameplayWorld.h"
#include "battle/GameplayWorldNetworkObject.h"
#include "data/RewardCodes.h"
#include "data/rows/BattleRows.h"
#include "field/NetPackager.h"
#include "game/garage/SkillManager.h"
#include "net/ServerLog.h"
#include "net/messages/BattleSessionMessages.h"
#include "runtime/base/Numbers.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"

namespace {

using Tank = battle::Player;
using Hit = XMO_BC_PlayerGettingShot;
// Caps the server's frame numbers, so that later sums can't overflow.
constexpr auto frameOf = NetworkFrameSync::fromWire;

// A newer server may send other types, which are ignored.
bool isKnownEffect(uint32_t type) { return type < num(EFFECT_TYPE::MAX_EFFECT_TYPE); }
bool isKnownItem(uint32_t type) { return type == BATTLE_ITEM_TYPE::MINE || type == BATTLE_ITEM_TYPE::N2O; }

bool isShell(const Hit& hit) { return hit.type == 0; }

// Compares floats, since the server sends `hitAddition` as a float.
bool isCritical(const Hit& hit, const Tank& shooter) {
    // As a float, 1.3 is slightly less than the double 1.3, so without the casts a hit with
    // exactly the maximum could fail the test.
    return isShell(hit) && float(hit.hitAddition) >= float(shooter.numericalObject.MAX_HIT_ADDITION());
}

void gettingShot(Tank& victim, Tank& shooter, const Hit& hit) {
    PlayerNumericalObject& numbers = victim.numericalObject;
    // A hit without shock only changes the numbers: no shaking, no damage display and no alert.
    if (!hit.shock) return numbers.hitted(hit.dp, shooter.id, false);

    if (victim.isOwner) {
        victim.world.cameraController().setCameraShake(BattleCamera::Shake::Tank,
                                                       vec3(hit.localPos_x, 0, hit.localPos_y));
        if (isShell(hit)) NotifyCenter::instance()->notifyBeAttacked(shooter);
    }
    TankShow& show = victim.displayObject();
    // The damage shown is the drop to the next whole HP: with 100 HP, a hit of 30.4 leaves 69.6,
    // which is cut to 69, so 31 is shown. This has to be worked out before hitted() receives the
    // hit below. Only the local player's own hits are shown, and only if the result is positive,
    // as it is converted to unsigned.
    if (const double damage = numbers.HP() - std::trunc(numbers.HP() - hit.dp);
        shooter.isOwner && damage > 0) {
        victim.world.hud().showDamage();
        show.showDamage(toU32(damage),
                        victim.haveSpecialEffect(SKILL_SPECIAL_EFFECT_TYPE::CRITICAL_STRIKE)
                            ? TankShow::Hit::Critical
                        : isCritical(hit, shooter) ? TankShow::Hit::WeakPoint
                                                   : TankShow::Hit::Plain,
                        isShell(hit) && numbers.havaeReduceHit);
    }
    numbers.hitted(hit.dp, shooter.id, true);
    show.tankShake(hit.localPos_x, hit.localPos_y);
}

// `shooter` is null if that tank is no longer in the battle. The death still counts then, but
// nobody gets the kill.
void die(Tank& victim, Tank* shooter, const Hit& hit) {
    victim.soundObject().crush();
    victim.setScopeMode(false);
    victim.setAlive(false);
    // The dialog is given a pointer to the tank for its payment callback. removePlayer() never
    // destroys the local tank, so a leave message doesn't invalidate it.
    if (victim.isOwner)
        victim.world.hud().prepareDeadScoreDialog({&victim, &Tank::payToReborn}, hit.rebornTime,
                                                  hit.canRebornPay);
    PlayerStatisticObject::raise(victim.statisticObject.deadCnt, 1);
    if (shooter) {
        PlayerStatisticObject::raise(shooter->statisticObject.killedCnt, 1);
        NotifyCenter::instance()->notifyPlayerKilled(victim, *shooter);
    }
    if (BattleLesson* lesson = victim.world.lesson()) lesson->setPlayDead(hit);
}

}  // namespace

void PlayerNetworkObject::enter(Player& tank, const XMO_BC_DynamicPlayerInfo& info) {
    PlayerNumericalObject& numbers = tank.numericalObject;
    tank.statisticObject.init(info);
    tank.restoreMoveState(NetPackager::unpackMoveState(info));
    numbers.setHP(info.HP);
    // The two zeros take the places of the maximum value and the frame, which effectHandler()
    // passes from its message.
    for (const auto& effect : info.effectTable) {
        if (isKnownEffect(effect.type))
            numbers.applyEffect(effect.type, effect.value, 0, 0, effect.leftFrames, effect.totalFrames,
                                effect.from_player_id);
    }
    // The tank becomes active only once its statistics, position, HP and effects are in place.
    // From then on, updatePlayersRank() ranks it.
    tank.activate();
    tank.setDissmissed(info.isDismissed);
    tank.setAlive(info.isAlive);
    tank.setStatus(info.status);
    numbers.applyItem(num(BATTLE_ITEM_TYPE::MINE), info.haveMineCnt);
    numbers.applyItem(num(BATTLE_ITEM_TYPE::N2O), info.haveN2OCnt);
}

void PlayerNetworkObject::gettingShotHitRedPoint(Player& shooter, const Hit& hit) {
    if (isCritical(hit, shooter) && shooter.numericalObject.showRedExplosion()) shooter.hitsWeakPoint = true;
}

void PlayerNetworkObject::gettingShotHandler(Player& victim, const Hit& hit) {
    // A tank that is already dead ignores further hits, so its death can't be counted twice.
    if (!victim.isAlive()) return;
    Tank* shooter = victim.world.getPlayer(hit.byWhoId);
    // Without a shooter, the damage isn't applied and the case is logged. The tank can still die
    // below, since that depends on the message alone.
    if (shooter) {
        gettingShot(victim, *shooter, hit);
    } else {
        ServerLog::pushLog("LOG", "XMO_BC_PlayerGettingShot",
                           "playerGettingShotPackage.byWhoId is :" + std::to_string(hit.byWhoId), "");
    }
    if (BattleLesson* lesson = victim.world.lesson()) lesson->onPlayHited(hit);
    if (!hit.isAlive) die(victim, shooter, hit);
}

void PlayerNetworkObject::rebornHandler(Player& tank, const XMO_BC_PlayerReborn& birth) {
    GameplayWorld& world = tank.world;
    // Another player's paid rebirth must not reduce the local player's diamonds.
    if (birth.isPaid && tank.isOwner) {
        world.roleDiamond -= world.rebornPayMoney;
        Trackers::logRevive(world.rebornPayMoney);
    }
    tank.born({birth.pos_x, birth.pos_y}, birth.ang, birth.isPaid);
    // Only the local tank is acknowledged. The frame sent is counted on the local timeline, not on
    // the one that replays the others.
    if (tank.isOwner)
        world.networkObject().sendMsg(*NetPackager::packPlayerRebornAck(world.frameSync.localGameFrame + 1));
}

void PlayerNetworkObject::effectHandler(Player& tank, const XMO_BC_PlayerEffect& effect) {
    // The local tank's boost is treated as already predicted, so neither its start nor its end is
    // taken from the server.
    const bool isPredicted = tank.isOwner && effect.type == EFFECT_TYPE::N2O;
    if (!tank.isAlive() || isPredicted || !isKnownEffect(effect.type)) return;
    // A value of 0 ends the effect.
    if (effect.value != 0) {
        tank.numericalObject.applyEffect(effect.type, effect.value, effect.max_value, frameOf(effect.frame),
                                         effect.leftFrames, effect.totalFrames, effect.from_player_id);
    } else {
        tank.numericalObject.unapplyEffect(effect.type, frameOf(effect.frame), effect.from_player_id);
    }
}

void PlayerNetworkObject::itemHandler(Player& tank, const XMO_BC_PlayerItem& item) {
    // Checked for gains and losses alike, so an unknown item never reaches the tank's numbers.
    if (!isKnownItem(item.item)) return;
    if (item.gain) {
        tank.numericalObject.applyItem(item.item, item.cnt);
    } else {
        tank.numericalObject.unapplyItem(item.item, item.cnt);
    }
}

void PlayerNetworkObject::rewardHandler(Player& tank, const XMO_BC_PlayerReward& reward) {
    // add() returns false for a type that it doesn't handle.
    if (!tank.statisticObject.add(REWARD_TYPE(reward.rewardType), reward.value))
        QXUtility::Assert(false, "[PlayerNetworkObject][rewardHandler] unknown reward type:" +
                                     std::to_string(reward.rewardType));
}

void PlayerNetworkObject::resourceHandler(Player& tank, const XMO_BC_PlayerResourceInfo& gain) {
    // Other reward types are ignored here without an assertion, unlike in rewardHandler().
    if (gain.rewardType == REWARD_TYPE::BATTLE_SCORE || gain.rewardType == REWARD_TYPE::PICKED_BATTLE_SCORE)
        tank.statisticObject.add(REWARD_TYPE(gain.rewardType), gain.value);
}

void PlayerNetworkObject::battleResourceHandler(Player& tank, const XMO_BC_BattleResourceEvent& gain) {
    if (gain.resourceType == BATTLE_REWARD_TYPE::DOMINATION_CONTRIBUTE)
        PlayerStatisticObject::raise(tank.statisticObject.domination_contribute, gain.value);
}

void PlayerNetworkObject::specialEventHandler(Player& tank, const XMO_BC_BattleSpecialEvent& event) {
    for (const auto& reward : event.rewards) {
        if (reward.reward_type == REWARD_TYPE::FUND)
            tank.statisticObject.add(REWARD_TYPE::FUND, reward.reward_value);
        if (reward.reward_type == REWARD_TYPE::SCORE) tank.statisticObject.addScore(reward.reward_value);
    }
    // Sent after the loop, so listeners find the new totals in the statistics.
    NotifyCenter::instance()->notifySpecialEvent(tank, event.type, event.subType, event.additionType);
}

void PlayerNetworkObject::explosionHandler(Player& shooter, const XMO_BC_Explosion& explosion) {
    shooter.explosion({explosion.pos_x, explosion.pos_y});
    shooter.setLight(frameOf(explosion.frame));
}

// The message's content isn't needed, since its arrival is what dismisses the tank.
void PlayerNetworkObject::dismissHandler(Player& tank, const XMO_BC_PlayerDismiss&) {
    tank.setDissmissed(true);
}

void PlayerNetworkObject::skillTriggedHandler(Player& tank, const XMO_BC_SkillTrigged& skill) {
    // Empty for a skill that the table lacks, so each use below checks it first.
    const auto row = SkillManager::getSkillDB(skill.skill_type);
    if (row && row->trigger_mode == SKILL_TRIGGER_MODE_TYPE::TECH_TYPE_SKILL_ACTIVE)
        tank.setLight(frameOf(skill.frame));
    if (skill.skill_type == SKILL_TYPE::REDUCE_HIT && skill.skill_level >= 1)
        tank.numericalObject.havaeReduceHit = true;
    const uint32_t shownMode = Configuration::serverSetting.battle_show_skill_buff_type;
    // Mode 0 shows every skill; another mode shows only skills with that trigger mode. A skill
    // without a row therefore appears only in mode 0.
    if (tank.isOwner && (shownMode == 0 || (row && row->trigger_mode == shownMode)))
        tank.world.hud().setSkillBuff(skill.skill_type, skill.skill_level, skill.player_id);
}

void PlayerNetworkObject::skillOverHandler(Player& tank, const XMO_BC_Skill_Over& skill) {
    if (skill.skill_id == SKILL_TYPE::REDUCE_HIT) tank.numericalObject.havaeReduceHit = false;
    // Removal isn't filtered by the mode, so it may name a skill that setSkillBuff() never
    // received.
    if (tank.isOwner) tank.world.hud().delSkillBuff(skill.skill_id, skill.player_id);
}
