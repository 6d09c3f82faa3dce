#pragma once
#include "net/XMO_Interface.h"

// One byte of a packed command. NetPackager documents the format.
RECORD(XMO_BC_PlayerUserCmds_vector_player_cmdVec_userCmd, (u8, cmdByte));

// A tank's position and velocity after a frame.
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
    (u8, cmdType),  // the packing format, see NetPackager
    (list8<XMO_BC_PlayerUserCmds_vector_player_cmdVec_userCmd>, cmdVec),
    (list8<XMO_BC_PlayerUserCmds_vector_player_moveVec_moveState>, moveVec));

// What players did with their controls in a few frames. The client sends this for its own player, the server
// for all players.
BATTLE_MESSAGE(XMO_BC_PlayerUserCmds,
    (u16, frame),  // the frame after the last command
    (list8<XMO_BC_PlayerUserCmds_vector_player>, vector));

// Sent once a second. The server answers with the same message, which measures the ping.
BATTLE_MESSAGE(XMO_BC_FrameSync,
    (u32, lag),  // frames by which the client's own tank is ahead of the others
    (u32, frame));

// Corrects the position and velocity of the local tank.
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
