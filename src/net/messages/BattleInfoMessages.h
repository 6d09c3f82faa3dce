#pragma once
#include "net/XMO_Interface.h"

// The battle's settings.
BATTLE_MESSAGE(XMO_BC_StaticGameInfo_1_8_0,
    (u32, gameTotalFrames),
    (u32, mapid),
    (u32, battle_type),  // BATTLE_TYPE
    (u32, rebornPayMoney),  // diamonds that a destroyed tank pays to return at once; 0: free
    (u32, rebornPayFund),
    (u32, activity_id),
    (u32, deathmatchtarget),  // kills that win a tank-season battle
    (u32, is_activity),
    (u32, bonus_type),  // BATTLE_BOUNS_TYPE
    (u32, bonus_rate),  // percent of the normal reward
    (u32, fall_rate),  // how often items appear on the field, in percent of the normal rate
    (u32, global_clash_target),
    (u32, battle_score_target),  // score that wins a land-war battle
    (u32, domination_win_point_target),  // points that win a domination battle
    (u32, domination_reborn_round_sec),  // all destroyed tanks return together, every so many seconds
    (u32, domination_distance));  // radius of the zones to occupy

// A technology that is fitted to the tank.
RECORD(XMO_BC_StaticPlayerInfo_techs_tech, (u32, tech_type));

// The same fields as in XMO_Army_Icon.
RECORD(XMO_BC_StaticPlayerInfo_new_army_icon_new_army_icon_info,
    (u32, army_icon),
    (u32, shape),
    (u32, background),
    (u32, pattern));

// The same fields as in XMO_Show_Info.
BATTLE_MESSAGE(XMO_BC_Show_Info,
    (u32, type),
    (u32, show));

// A player of the battle, with their tank.
BATTLE_MESSAGE(XMO_BC_StaticPlayerInfo,
    (u32, id),  // identifies the player in all messages of this battle
    (text, country_code),
    (text, nickname),  // for a computer player, a localisation key
    (u32, army_id),  // 0: none
    (text, army_name),
    (u32, army_icon),
    (u32, rankLevel),
    (u32, tankModelID),
    (u32, tankPatternID),  // 0: none, like in the next field
    (u32, tankDecalID),
    (f32, tankPatternDurability),  // from 0 to 1 (new), like the next field
    (f32, tankDecalDurability),
    (u32, ammo),  // number of shells in the magazine
    (u8, isOwer),  // 1 for the player of this client
    (u8, team),  // TEAM_TYPE
    (u32, defaultHP),
    (u32, defaultLineAccFactor),  // in thousandths, like the next two fields
    (u32, defaultAngAccFactor),
    (u32, defaultTurretAccFactor),
    (u32, defaultFireDamage),
    (u32, defaultFireCoolDownFrames),  // frames until an empty magazine is full again
    (u32, role_id),  // 0 for a computer player
    (f32, tankGoldDurability),
    (f32, tankSilverDurability),
    (list16<XMO_BC_StaticPlayerInfo_techs_tech>, techs),
    (f32, bodyWidth),
    (f32, bodyLength),
    (list16<XMO_BC_StaticPlayerInfo_new_army_icon_new_army_icon_info>, new_army_icon),
    (u32, tankPatternComposedID),
    (u32, defaultSkillDamageBase),
    (u32, tankSkinID),
    (list16<XMO_BC_Show_Info>, show_infos));

RECORD(XMO_BC_DynamicGameInfo_infos_team_info,
    (u32, serial),  // the team's position on screen, from 1
    (u32, score),
    (u32, killed_cnt),
    (u32, battle_score),
    (u32, team_id),  // TEAM_TYPE
    (u32, picked_battle_score),
    (u32, domination_value),  // how far the team has occupied the zone, percent
    (u32, domination_win_point));

// The state of the battle. The client takes the two frame counters only from the first message.
BATTLE_MESSAGE(XMO_BC_DynamicGameInfo,
    (u32, localFrame),  // the next frame to simulate for the player's own tank
    (u32, remoteFrame),  // the next frame to simulate for the other tanks
    (u32, FAKTotalCnt),  // diamonds or fund that tanks can find in a find-and-keep battle
    (u32, domination_state),  // DOMINATION_STATE
    (list8<XMO_BC_DynamicGameInfo_infos_team_info>, infos));

RECORD(XMO_BC_DynamicPlayerInfo_effectTable_item,
    (u32, type),  // EFFECT_TYPE
    (f32, value),
    (u32, leftFrames),
    (u32, totalFrames),
    (u32, from_player_id));

// The state of a player's tank at a frame. A new player's tank is on the field from this message on.
BATTLE_MESSAGE(XMO_BC_DynamicPlayerInfo,
    (u32, frame),
    (u32, id),
    (u8, isAlive),
    (u8, isDismissed),  // 1: destroyed and not on the field
    (u32, status),  // PLAYER_STATUS_TYPE
    (u32, deadCnt),
    (u32, killedCnt),
    (u32, diamond),
    (u32, fund),
    (u32, score),
    (u32, pickedDiamond),
    (u32, pickedFund),
    (u32, pickedScore),
    (f32, pos_x),
    (f32, pos_y),
    (f32, ang),
    (f32, turretAng),  // relative to the hull
    (f32, lineVel_x),
    (f32, lineVel_y),
    (f32, angVel),
    (f32, turretVel),
    (u32, HP),
    (u32, haveMineCnt),
    (u32, haveN2OCnt),
    (list8<XMO_BC_DynamicPlayerInfo_effectTable_item>, effectTable),
    (u32, base_alloy),
    (u32, picked_alloy),
    (u32, serial),
    (u32, battle_score),
    (u32, picked_battle_score),
    (u32, picked_collection),
    (u32, domination_contribute));

BATTLE_MESSAGE(XMO_BC_PlayerResourceInfo,
    (u32, frame),
    (u32, playerID),
    (u32, rewardType),  // REWARD_TYPE: BATTLE_SCORE or PICKED_BATTLE_SCORE
    (i32, value));

BATTLE_MESSAGE(XMO_BC_PlayerStatus,
    (u32, frame),
    (u32, id),
    (u32, status));  // PLAYER_STATUS_TYPE
