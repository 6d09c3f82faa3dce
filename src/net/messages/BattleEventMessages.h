#pragma once
#include "net/XMO_Interface.h"

BATTLE_MESSAGE(XMO_BC_PlayerGettingShot,
    (u32, frame),
    (u32, id),
    (u32, byWhoId),
    (u8, isAlive),
    (u32, dp),
    (u32, type),
    (f32, localPos_x),
    (f32, localPos_y),
    (f32, distance),
    (f32, rebornTime),
    (u8, canRebornPay),
    (u8, shock),
    (f32, hitAddition));

BATTLE_MESSAGE(XMO_BC_Explosion,
    (u32, frame),
    (u32, id),
    (f32, pos_x),
    (f32, pos_y),
    (f32, distance),
    (u32, fireOverheatingFrames));

BATTLE_MESSAGE(XMO_BC_PlayerReborn,
    (u32, frame),
    (u32, id),
    (f32, pos_x),
    (f32, pos_y),
    (f32, ang),
    (u8, isPaid));

BATTLE_MESSAGE(XMO_BC_PlayerDismiss,
    (u32, frame),
    (u32, id));

BATTLE_MESSAGE(XMO_BC_PlayerItem,
    (u32, frame),
    (u32, id),
    (u32, item),
    (u8, gain),
    (u32, cnt));

BATTLE_MESSAGE(XMO_BC_PlayerReward,
    (u32, frame),
    (u32, playerID),
    (u32, rewardType),
    (i32, value));

BATTLE_MESSAGE(XMO_BC_BattleResourceEvent,
    (u32, frame),
    (u32, playerID),
    (u32, resourceType),
    (i32, value));

RECORD(XMO_BC_BattleSpecialEvent_rewards_reward,
    (u32, reward_type),
    (u32, reward_value));

BATTLE_MESSAGE(XMO_BC_BattleSpecialEvent,
    (u32, frame),
    (u32, id),
    (u32, type),
    (u32, subType),
    (u32, additionType),
    (list16<XMO_BC_BattleSpecialEvent_rewards_reward>, rewards));

BATTLE_MESSAGE(XMO_BC_Event,
    (u32, frame),
    (i32, event_type),
    (i32, event_value));

BATTLE_MESSAGE(XMO_BC_MineInfo,
    (u32, frame),
    (u32, id),
    (f32, pos_x),
    (f32, pos_y),
    (u32, team),
    (u32, playerid),
    (u32, damage));

BATTLE_MESSAGE(XMO_BC_PropInfo,
    (u32, frame),
    (u32, id),
    (u32, type),
    (f32, pos_x),
    (f32, pos_y),
    (f32, flysec));

BATTLE_MESSAGE(XMO_BC_EntityEvent,
    (u32, frame),
    (u32, id),
    (u32, eventType),
    (u32, playerID),
    (u32, entityType));
