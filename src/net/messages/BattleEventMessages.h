#pragma once
#include "net/XMO_Interface.h"

// A hit, and perhaps a death.
BATTLE_MESSAGE(XMO_BC_PlayerGettingShot,
    (u32, frame),
    (u32, id),  // who was hit
    (u32, byWhoId),  // by whom
    (u8, isAlive),
    (u32, dp),  // hit points lost
    (u32, type),  // 0 a shell
    (f32, localPos_x),  // from the victim's centre
    (f32, localPos_y),
    (f32, distance),
    (f32, rebornTime),  // seconds
    (u8, canRebornPay),  // may pay to be back at once
    (u8, shock),  // the victim is shaken
    (f32, hitAddition));  // how well it was aimed: 0.5 to 1.5, and more for the best

// Where a shell ends.
BATTLE_MESSAGE(XMO_BC_Explosion,
    (u32, frame),
    (u32, id),  // who fired it
    (f32, pos_x),
    (f32, pos_y),
    (f32, distance),  // how far it flew
    (u32, fireOverheatingFrames));

BATTLE_MESSAGE(XMO_BC_PlayerReborn,
    (u32, frame),
    (u32, id),
    (f32, pos_x),
    (f32, pos_y),
    (f32, ang),
    (u8, isPaid));  // the tank keeps its effects and cool-down

// The wreck leaves the field.
BATTLE_MESSAGE(XMO_BC_PlayerDismiss,
    (u32, frame),
    (u32, id));

BATTLE_MESSAGE(XMO_BC_PlayerItem,
    (u32, frame),
    (u32, id),
    (u32, item),  // BATTLE_ITEM_TYPE
    (u8, gain),  // 0: used or lost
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

// A kill or an assist that is announced.
BATTLE_MESSAGE(XMO_BC_BattleSpecialEvent,
    (u32, frame),
    (u32, id),  // to whose credit
    (u32, type),  // SPECIAL_EVENT_TYPE
    (u32, subType),  // kills in a row; 0 the first of the battle
    (u32, additionType),  // KILL_WAY_TYPE bits
    (list16<XMO_BC_BattleSpecialEvent_rewards_reward>, rewards));

// An event that is announced to everybody.
BATTLE_MESSAGE(XMO_BC_Event,
    (u32, frame),
    (i32, event_type),  // BATTLE_EVENT_TYPE
    (i32, event_value));

BATTLE_MESSAGE(XMO_BC_MineInfo,
    (u32, frame),
    (u32, id),  // of the mine; mines and props share one range of ids
    (f32, pos_x),
    (f32, pos_y),
    (u32, team),
    (u32, playerid),
    (u32, damage));

// Something to pick up.
BATTLE_MESSAGE(XMO_BC_PropInfo,
    (u32, frame),
    (u32, id),
    (u32, type),
    (f32, pos_x),
    (f32, pos_y),
    (f32, flysec));  // seconds of descent by parachute, 0 without one

// What happens to a mine or a prop.
BATTLE_MESSAGE(XMO_BC_EntityEvent,
    (u32, frame),
    (u32, id),
    (u32, eventType),  // ENTITY_EVENT
    (u32, playerID),
    (u32, entityType));
