/*
 * Fetches reports on the land war from the game server and hands them to the caller. Each request
 * method puts its argument into a question and gives it to ask, which sends it as one of the
 * operations in ops and passes the reply on. The log alone is reworked and kept: addDayLog sorts
 * and groups it, then _logs holds the result by type, so that a later call for that type needs no
 * request.
 */
#include "game/landwar/LandWarReports.h"

#include "data/LegionCodes.h"
#include "game/landwar/LandWarManager.h"
#include "game/requests/Request.h"
#include "net/messages/LandWarMessages.h"

namespace ops {
struct LandWarGetLog : Op<XMO_Land_War_Army_Log_Get, XMO_Land_War_Army_Log> {};
struct LandWarPersonToplist : Op<XMO_Land_War_Person_Toplist_Get, XMO_Land_War_Person_Toplist> {};
struct LandWarLegionToplist : Op<XMO_Land_War_Legion_Toplist_Get, XMO_Land_War_Legion_Toplist> {};
struct LandWarKnockoutNearList : Op<XMO_Land_War_Knockout_Near_List_Get, XMO_Land_War_Knockout_Near_List> {};
struct LandWarArmyDetail
    : Op<XMO_Land_War_Get_Army_Detail, XMO_Land_War_Army_Detail, XMO_Land_War_Get_Army_Detail_Failed> {};
}  // namespace ops

namespace {

// Reply is deduced from the caller's callback, so one helper serves callbacks that take the
// message itself and those that take a Ref to it.
template <class Op, class Reply>
void ask(typename Op::Sent::Fields question, Callback<Reply> callback, Callback<> failed = {}) {
    LandWarManager* war = LandWarManager::instance();
    GameDataManager::requestData<Op>(std::move(question), {war, [callback](Reply reply) { callback(reply); }},
                                     std::move(failed));
}

}  // namespace

void LandWarReports::getLandWarLog(uint32_t type, Callback<const Logs&> callback) {
    // The callback gets a copy, which stays valid even if the callback leads to a change of _logs.
    if (const auto kept = _logs.find(type); kept != _logs.end()) return callback(Logs(kept->second));
    const auto take = [this, type, callback](const XMO_Land_War_Army_Log& reply) {
        // The day entries are added before the list is stored, so a kept list must not go through
        // addDayLog again.
        const Logs logs = addDayLog(reply.logs);
        if (type != LAND_WAR_LOG_TYPE::OTHER) _logs[type] = logs;
        callback(logs);
    };
    ask<ops::LandWarGetLog>({.type_id = type},
                            Callback<const XMO_Land_War_Army_Log&>(LandWarManager::instance(), take));
}

LandWarReports::Logs LandWarReports::addDayLog(Logs logs) {
    // Days are found by comparing neighbours, so the descending ids must also follow the time for
    // a day to get just one entry.
    std::ranges::stable_sort(logs, std::greater{}, [](const auto& log) { return log->log_id; });
    Logs withDays;
    for (const auto& log : logs) {
        // Whole days are compared: times 86,399 and 86,400 give 0 and 1, so a day entry goes
        // between them. It takes the time of the log that follows it.
        if (withDays.empty() || withDays.back()->log_time / 86'400 != log->log_time / 86'400)
            withDays.emplace_back(make<Logs::value_type::element_type>())->log_time = log->log_time;
        withDays.push_back(log);
    }
    return withDays;
}

void LandWarReports::landWarPersonToplist(uint32_t land_type,
                                          Callback<const Ref<XMO_Land_War_Person_Toplist>&> callback) {
    ask<ops::LandWarPersonToplist>({.land_type = land_type}, callback);
}

void LandWarReports::landWarLegionToplist(uint32_t land_type,
                                          Callback<const Ref<XMO_Land_War_Legion_Toplist>&> callback) {
    ask<ops::LandWarLegionToplist>({.toplist_type = land_type}, callback);
}

void LandWarReports::requestLandWarKnockoutNearList(
    uint32_t land_id, Callback<const XMO_Land_War_Knockout_Near_List&> callback) {
    ask<ops::LandWarKnockoutNearList>({.land_id = land_id}, callback);
}

void LandWarReports::getLandWarArmyDetail(uint32_t army_id,
                                          Callback<const XMO_Land_War_Army_Detail&> callback,
                                          Callback<> failed) {
    // The caller can learn of a failure here, since this operation also names a message for it.
    ask<ops::LandWarArmyDetail>({.army_id = army_id}, callback, failed);
}
