#pragma once
#include "net/XMO_Interface.h"

// In the tutorial: asks for a place to drive to.
BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Request);

// The answer to XMO_BC_RookieGuide_LightBow_Request: the place to drive to.
BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Info,
    (u32, frame),
    (u32, id),
    (u32, type),
    (f32, pos_x),
    (f32, pos_y),
    (f32, flysec));

// In the tutorial: the tank has reached the place to drive to.
BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Remove,
    (u32, id),
    (u32, frame));

// Shows an arrow above a tank or an item on the field.
BATTLE_MESSAGE(XMO_BC_RookieGuide_ArrowInfo_Notice,
    (u32, type),  // ARROW_TYPE
    (u32, id),
    (u32, value),  // 0 removes the arrow
    (u32, frame));
