#pragma once
#include "net/XMO_Interface.h"

// The battle's settings.
BATTLE_MESSAGE(XMO_BC_StaticGameInfo_1_8_0,
    (u32, gameTotalFrames),
    (u32, mapid),
    (u32, battle_type),  // BATTLE_TYPE
    (u32, rebornPayMoney),  // diamonds for coming back at once, 0 when free
    (u32, rebornPayFund),
    (u32, activity_id),
    (u32, deathmatchtarget),  // kills that win a tank-season battle
    (u32, is_activity),
    (u32, bonus_type),  // BATTLE_BOUNS_TYPE
    (u32, bonus_rate),  // percent
    (u32, fall_rate),  // drops, percent
    (u32, global_clash_target),
    (u32, battle_score_target),  // wins a land-war battle
    (u32, domination_win_point_target),  // wins a domination battle
    (u32, domination_reborn_round_sec),  // seconds between the moments when all dead players return
    (u32, domination_distance));  // radius of a zone

// A technology fitted to the tank.
RECORD(XMO_BC_StaticPlayerInfo_techs_tech, (u32, tech_type));

// As XMO_Army_Icon.
RECORD(XMO_BC_StaticPlayerInfo_new_army_icon_new_army_icon_info,
    (u32, army_icon),
    (u32, shape),
    (u32, background),
    (u32, pattern));

// As XMO_Show_Info.
BATTLE_MESSAGE(XMO_BC_Show_Info,
    (u32, type),
    (u32, show));

// A player of the battle, with their tank.
BATTLE_MESSAGE(XMO_BC_StaticPlayerInfo,
    (u32, id),  // in this battle: every later message names the player by it
    (text, country_code),
    (text, nickname),  // a localisation key for a computer player
    (u32, army_id),  // 0 when none
    (text, army_name),
    (u32, army_icon),
    (u32, rankLevel),
    (u32, tankModelID),
    (u32, tankPatternID),  // 0 when none, as the next
    (u32, tankDecalID),
    (f32, tankPatternDurability),  // 1 when new, as the next
    (f32, tankDecalDurability),
    (u32, ammo),  // shells that share the cool-down
    (u8, isOwer),  // the player at this client
    (u8, team),  // TEAM_TYPE
    (u32, defaultHP),
    (u32, defaultLineAccFactor),  // thousandths, as the next two
    (u32, defaultAngAccFactor),
    (u32, defaultTurretAccFactor),
    (u32, defaultFireDamage),
    (u32, defaultFireCoolDownFrames),  // for the whole magazine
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
    (u32, serial),  // the order on screen
    (u32, score),
    (u32, killed_cnt),
    (u32, battle_score),
    (u32, team_id),  // TEAM_TYPE
    (u32, picked_battle_score),
    (u32, domination_value),  // percent of the occupation
    (u32, domination_win_point));

// The state of the battle. The first message sets the frame counters.
BATTLE_MESSAGE(XMO_BC_DynamicGameInfo,
    (u32, localFrame),  // at which the player's own tank continues
    (u32, remoteFrame),  // at which the others continue
    (u32, FAKTotalCnt),  // diamonds or fund to be found
    (u32, domination_state),  // DOMINATION_STATE
    (list8<XMO_BC_DynamicGameInfo_infos_team_info>, infos));

RECORD(XMO_BC_DynamicPlayerInfo_effectTable_item,
    (u32, type),  // EFFECT_TYPE
    (f32, value),
    (u32, leftFrames),
    (u32, totalFrames),
    (u32, from_player_id));

// A player's state at a frame. The player takes part in the battle from then on.
BATTLE_MESSAGE(XMO_BC_DynamicPlayerInfo,
    (u32, frame),
    (u32, id),
    (u8, isAlive),
    (u8, isDismissed),  // off the field until reborn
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
    (u32, rewardType),  // REWARD_TYPE: 35 or 39
    (i32, value));

BATTLE_MESSAGE(XMO_BC_PlayerStatus,
    (u32, frame),
    (u32, id),
    (u32, status));  // PLAYER_STATUS_TYPE
