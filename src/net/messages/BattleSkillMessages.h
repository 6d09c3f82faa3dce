#pragma once
#include "net/XMO_Interface.h"

// Starts, renews or ends an effect on a tank.
BATTLE_MESSAGE(XMO_BC_PlayerEffect,
    (u32, frame),
    (u32, id),
    (u32, type),  // EFFECT_TYPE
    (f32, value),  // 0 ends the effect
    (u32, leftFrames),
    (u32, totalFrames),
    (f32, max_value),  // hit points after a repair
    (u32, from_player_id));  // who caused the effect; effects of different players are independent

// Shows a skill's effect on a tank or on the ground.
BATTLE_MESSAGE(XMO_BC_SpecialEffect,
    (u32, frame),
    (u32, special_effect_type),  // SKILL_SPECIAL_EFFECT_TYPE
    (i32, player_id),  // -1 for the ground
    (f32, pos_x),
    (f32, pos_y),
    (u8, is_start),
    (u32, duration_time));

// The answer after the player has pressed a skill button. The press is sent in XMO_BC_PlayerUserCmds.
BATTLE_MESSAGE(XMO_BC_CastSkillResponse,
    (u8, cast_succeed),
    (u32, skill_counts),
    (f32, already_cooling_time),  // ignored, like the next two fields: the client measures these times itself
    (f32, already_burst_cd),
    (f32, already_global_cd),
    (u32, skill_number));  // the button, 1 to 3

RECORD(XMO_BC_PlayerSkillInfo_skills_skill,
    (u32, skill_type),
    (u32, skill_level),
    (u32, skill_number));  // the button, 1 to 3; 0: no button

BATTLE_MESSAGE(XMO_BC_PlayerSkillInfo,
    (u32, id),
    (list16<XMO_BC_PlayerSkillInfo_skills_skill>, skills));

// A skill has been triggered, by its button or automatically.
BATTLE_MESSAGE(XMO_BC_SkillTrigged,
    (u32, frame),
    (u32, skill_type),
    (u32, skill_level),
    (i32, player_id));

BATTLE_MESSAGE(XMO_BC_Skill_Over,
    (u32, frame),
    (u32, skill_id),
    (i32, player_id));

// The place that a computer player drives to, for debugging.
BATTLE_MESSAGE(XMO_BC_PathPoint,
    (u32, id),
    (f32, pos_x),
    (f32, pos_y),
    (u32, playerid),
    (u32, state));  // 0 removes the point

BATTLE_MESSAGE(XMO_BC_AIState,
    (u32, id),
    (u32, state),
    (u32, targetID));  // a tank or an item on the field
