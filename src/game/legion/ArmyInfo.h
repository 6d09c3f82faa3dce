#pragma once
#include "net/messages/LegionMessages.h"
#include "net/messages/SharedMessages.h"

// The player's own legion: the game server's record, and the badge and colour that the legion uses now. The
// members are in Corps::members, not here.
struct ArmyInfo : XMO_Army_Info {
    XMO_Army_Icon icon_info;              // all 0 when the game server has sent none
    Ref<XMO_Army_Color_Info> army_color;  // may be null
    std::vector<Ref<XMO_Army_Land_Info>> army_lands;
};
