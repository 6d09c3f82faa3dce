#pragma once

// The two elite requests. The hall answers neither directly: it pushes XMO_New_Vip_Info and a bonus.
struct Vip {
    static void getVipInfo(bool behindWaiting = false);  // nothing offline, or while one is pending
    static bool mayRenewVipInfo();
    static void getVipDayBonus();
};
