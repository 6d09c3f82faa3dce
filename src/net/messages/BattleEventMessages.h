#pragma once
#include "net/XMO_Interface.h"

// A tank has been hit, and may have been destroyed.
BATTLE_MESSAGE(XMO_BC_PlayerGettingShot,
    (u32, frame),
    (u32, id),  // the tank that was hit
    (u32, byWhoId),  // the attacker
    (u8, isAlive),
    (u32, dp),  // hit points lost
    (u32, type),  // 0: hit by a shell
    (f32, localPos_x),  // where the tank was hit, relative to its centre
    (f32, localPos_y),
    (f32, distance),
    (f32, rebornTime),  // seconds until a destroyed tank returns
    (u8, canRebornPay),  // the player may pay to return at once
    (u8, shock),  // the hit tank shakes and aims less precisely for a moment
    (f32, hitAddition));  // damage factor: from 0.5 (poor aim) to 1.5, higher for critical hits

// A shell has exploded.
BATTLE_MESSAGE(XMO_BC_Explosion,
    (u32, frame),
    (u32, id),  // the tank that fired the shell
    (f32, pos_x),
    (f32, pos_y),
    (f32, distance),  // how far the shell flew
    (u32, fireOverheatingFrames));

BATTLE_MESSAGE(XMO_BC_PlayerReborn,
    (u32, frame),
    (u32, id),
    (f32, pos_x),
    (f32, pos_y),
    (f32, ang),
    (u8, isPaid));  // the player paid to return at once; the tank keeps its effects and cool-down

// A destroyed tank disappears from the field.
BATTLE_MESSAGE(XMO_BC_PlayerDismiss,
    (u32, frame),
    (u32, id));

BATTLE_MESSAGE(XMO_BC_PlayerItem,
    (u32, frame),
    (u32, id),
    (u32, item),  // BATTLE_ITEM_TYPE
    (u8, gain),  // 1: gained, 0: used or lost
    (u32, cnt));

BATTLE_MESSAGE(XMO_BC_PlayerReward,
    (u32, frame),
    (u32, playerID),
    (u32, rewardType),  // REWARD_TYPE
    (i32, value));

BATTLE_MESSAGE(XMO_BC_BattleResourceEvent,
    (u32, frame),
    (u32, playerID),
    (u32, resourceType),  // BATTLE_REWARD_TYPE
    (i32, value));

RECORD(XMO_BC_BattleSpecialEvent_rewards_reward,
    (u32, reward_type),  // REWARD_TYPE
    (u32, reward_value));

// A kill or an assist, which the screen announces.
BATTLE_MESSAGE(XMO_BC_BattleSpecialEvent,
    (u32, frame),
    (u32, id),  // the player who made the kill or the assist
    (u32, type),  // SPECIAL_EVENT_TYPE
    (u32, subType),  // kills in a row; 0: the first kill by anyone in this battle
    (u32, additionType),  // KILL_WAY_TYPE bits
    (list16<XMO_BC_BattleSpecialEvent_rewards_reward>, rewards));

// An event that the screen announces to all players.
BATTLE_MESSAGE(XMO_BC_Event,
    (u32, frame),
    (i32, event_type),  // BATTLE_EVENT_TYPE
    (i32, event_value));

BATTLE_MESSAGE(XMO_BC_MineInfo,
    (u32, frame),
    (u32, id),  // id of the mine; no item on the field has the same id
    (f32, pos_x),
    (f32, pos_y),
    (u32, team),
    (u32, playerid),
    (u32, damage));

// An item has appeared that tanks can pick up.
BATTLE_MESSAGE(XMO_BC_PropInfo,
    (u32, frame),
    (u32, id),
    (u32, type),
    (f32, pos_x),
    (f32, pos_y),
    (f32, flysec));  // seconds of descent by parachute, 0 without one

// Something has happened to a mine or another item on the field.
BATTLE_MESSAGE(XMO_BC_EntityEvent,
    (u32, frame),
    (u32, id),
    (u32, eventType),  // ENTITY_EVENT
    (u32, playerID),
    (u32, entityType));
