#pragma once
#include "net/XMO_Interface.h"

RECORD(XMO_BC_PlayerUserCmds_vector_player_cmdVec_userCmd, (u8, cmdByte));

RECORD(XMO_BC_PlayerUserCmds_vector_player_moveVec_moveState,
    (u16, frame),
    (f32, pos_x),
    (f32, pos_y),
    (f32, ang),
    (f32, turretAng),
    (f32, lineVel_x),
    (f32, lineVel_y),
    (f32, angVel),
    (f32, turretVel));

RECORD(XMO_BC_PlayerUserCmds_vector_player,
    (u16, id),
    (u8, cmdType),
    (list8<XMO_BC_PlayerUserCmds_vector_player_cmdVec_userCmd>, cmdVec),
    (list8<XMO_BC_PlayerUserCmds_vector_player_moveVec_moveState>, moveVec));

BATTLE_MESSAGE(XMO_BC_PlayerUserCmds,
    (u16, frame),
    (list8<XMO_BC_PlayerUserCmds_vector_player>, vector));

BATTLE_MESSAGE(XMO_BC_FrameSync,
    (u32, lag),
    (u32, frame));

BATTLE_MESSAGE(XMO_BC_PlayerMoveCorrect,
    (u32, frame),
    (u32, id),
    (f32, pos_x),
    (f32, pos_y),
    (f32, ang),
    (f32, turretAng),
    (f32, lineVel_x),
    (f32, lineVel_y),
    (f32, angVel),
    (f32, turretVel));

BATTLE_MESSAGE(XMO_BC_PlayerMoveCorrectAck, (u32, frame));
