#pragma once

// The two requests about elite status. The game server answers by pushing XMO_New_Vip_Info and a bonus.
struct Vip {
    // Does nothing while offline or while a request is pending.
    static void getVipInfo(bool withIndicator = false);
    static bool canRequestVipInfoAgain();
    static void getVipDayBonus();
};
