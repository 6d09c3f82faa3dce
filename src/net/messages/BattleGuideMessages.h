#pragma once
#include "net/XMO_Interface.h"

// Asks for a target to drive to.
BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Request);

// The answer: the target to drive to.
BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Info,
    (u32, frame),
    (u32, id),
    (u32, type),
    (f32, pos_x),
    (f32, pos_y),
    (f32, flysec));

// The tank has reached it.
BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Remove,
    (u32, id),
    (u32, frame));

// Marks a tank or a prop.
BATTLE_MESSAGE(XMO_BC_RookieGuide_ArrowInfo_Notice,
    (u32, type),  // ARROW_TYPE
    (u32, id),
    (u32, value),  // 0 removes the mark
    (u32, frame));
