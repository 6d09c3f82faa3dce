#pragma once
#include "net/XMO_Interface.h"

BATTLE_MESSAGE(XMO_BC_PlayerEffect,
    (u32, frame),
    (u32, id),
    (u32, type),
    (f32, value),
    (u32, leftFrames),
    (u32, totalFrames),
    (f32, max_value),
    (u32, from_player_id));

BATTLE_MESSAGE(XMO_BC_SpecialEffect,
    (u32, frame),
    (u32, special_effect_type),
    (i32, player_id),
    (f32, pos_x),
    (f32, pos_y),
    (u8, is_start),
    (u32, duration_time));

BATTLE_MESSAGE(XMO_BC_CastSkillResponse,
    (u8, cast_succeed),
    (u32, skill_counts),
    (f32, already_cooling_time),
    (f32, already_burst_cd),
    (f32, already_global_cd),
    (u32, skill_number));

RECORD(XMO_BC_PlayerSkillInfo_skills_skill,
    (u32, skill_type),
    (u32, skill_level),
    (u32, skill_number));

BATTLE_MESSAGE(XMO_BC_PlayerSkillInfo,
    (u32, id),
    (list16<XMO_BC_PlayerSkillInfo_skills_skill>, skills));

BATTLE_MESSAGE(XMO_BC_SkillTrigged,
    (u32, frame),
    (u32, skill_type),
    (u32, skill_level),
    (i32, player_id));

BATTLE_MESSAGE(XMO_BC_Skill_Over,
    (u32, frame),
    (u32, skill_id),
    (i32, player_id));

BATTLE_MESSAGE(XMO_BC_PathPoint,
    (u32, id),
    (f32, pos_x),
    (f32, pos_y),
    (u32, playerid),
    (u32, state));

BATTLE_MESSAGE(XMO_BC_AIState,
    (u32, id),
    (u32, state),
    (u32, targetID));
