#pragma once
#include "net/XMO_Interface.h"

BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Request);

BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Info,
    (u32, frame),
    (u32, id),
    (u32, type),
    (f32, pos_x),
    (f32, pos_y),
    (f32, flysec));

BATTLE_MESSAGE(XMO_BC_RookieGuide_LightBow_Remove,
    (u32, id),
    (u32, frame));

BATTLE_MESSAGE(XMO_BC_RookieGuide_ArrowInfo_Notice,
    (u32, type),
    (u32, id),
    (u32, value),
    (u32, frame));
