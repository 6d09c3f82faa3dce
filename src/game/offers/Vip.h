#pragma once

// The two requests about elite status. The hall answers by pushing XMO_New_Vip_Info and a bonus.
struct Vip {
    static void getVipInfo(bool withIndicator = false);  // does nothing while offline or while one is pending
    static bool mayRenewVipInfo();
    static void getVipDayBonus();
};
