#pragma once
#include "net/XMO_Interface.h"

// See NetPackager for what the bytes hold.
RECORD(XMO_BC_PlayerUserCmds_vector_player_cmdVec_userCmd, (u8, cmdByte));

// A tank's position and motion after a frame.
RECORD(XMO_BC_PlayerUserCmds_vector_player_moveVec_moveState,
    (u16, frame),
    (f32, pos_x),
    (f32, pos_y),
    (f32, ang),
    (f32, turretAng),  // relative to the hull
    (f32, lineVel_x),
    (f32, lineVel_y),
    (f32, angVel),
    (f32, turretVel));

RECORD(XMO_BC_PlayerUserCmds_vector_player,
    (u16, id),
    (u8, cmdType),  // how the commands are packed
    (list8<XMO_BC_PlayerUserCmds_vector_player_cmdVec_userCmd>, cmdVec),
    (list8<XMO_BC_PlayerUserCmds_vector_player_moveVec_moveState>, moveVec));

// Players' commands of a few frames. The client sends its own player's, the server everybody's.
BATTLE_MESSAGE(XMO_BC_PlayerUserCmds,
    (u16, frame),  // the frame after the last command
    (list8<XMO_BC_PlayerUserCmds_vector_player>, vector));

// Sent once a second and returned by the server, to measure the ping.
BATTLE_MESSAGE(XMO_BC_FrameSync,
    (u32, lag),  // how far the client's own tank is ahead of the others
    (u32, frame));

// Corrects the position and motion of the local tank.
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
