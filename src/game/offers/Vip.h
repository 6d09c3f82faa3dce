#pragma once
#include "runtime/base/Callback.h"

// The two elite requests. The hall answers neither directly: it pushes XMO_New_Vip_Info and a bonus.
struct Vip {
    // Does nothing while one is pending. The callback comes once the report has been taken.
    static void getVipInfo(Callback<> callback = {});
    static bool isSendGetVipInfo();
    static void getVipDayBonus();
};
