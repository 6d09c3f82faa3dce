#pragma once
#include <map>
#include <vector>

#include "runtime/base/Callback.h"

struct XMO_Land_War_Army_Detail;
struct XMO_Land_War_Army_Log_logs_log_info;
struct XMO_Land_War_Knockout_Near_List;
struct XMO_Land_War_Legion_Toplist;
struct XMO_Land_War_Person_Toplist;

// Reports and rankings of the land war; a base class of LandWarManager. Requests show the waiting indicator.
class LandWarReports {
public:
    using Logs = std::vector<Ref<XMO_Land_War_Army_Log_logs_log_info>>;

    // `type` is a LAND_WAR_LOG_TYPE. Logs are cached until a stage ends, except those of type OTHER.
    void getLandWarLog(uint32_t type, Callback<const Logs&> callback);
    static Logs addDayLog(Logs logs);  // newest first, with an entry of type DAY before each day

    // `land_type` is a LAND_WAR_TOPLIST_TYPE.
    static void landWarPersonToplist(uint32_t land_type,
                                     Callback<const Ref<XMO_Land_War_Person_Toplist>&> callback);
    static void landWarLegionToplist(uint32_t land_type,
                                     Callback<const Ref<XMO_Land_War_Legion_Toplist>&> callback);
    static void requestLandWarKnockoutNearList(uint32_t land_id,
                                               Callback<const XMO_Land_War_Knockout_Near_List&> callback);
    static void getLandWarArmyDetail(uint32_t army_id, Callback<const XMO_Land_War_Army_Detail&> callback,
                                     Callback<> failed = {});

protected:
    std::map<uint32_t, Logs> _logs;
};
