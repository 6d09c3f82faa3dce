#pragma once
#include "net/messages/LegionMessages.h"
#include "net/messages/SharedMessages.h"

// The player's own legion: the game hall's record, plus the first of its badges and colours. Its members are
// in Corps::members, not here.
struct ArmyInfo : XMO_Army_Info {
    XMO_Army_Icon icon_info;              // all 0 when the game hall has sent none
    Ref<XMO_Army_Color_Info> army_color;  // may be null
    std::vector<Ref<XMO_Army_Land_Info>> army_lands;
};
