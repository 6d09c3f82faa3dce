#pragma once
#include <string>

#include "data/Countdown.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Legion_Global_Toplist;
struct XMO_Legion_Season_TopList;
struct XMO_LegionVsLegionList_Response;
struct XMO_LegionVsLegionTime_Response;
struct XMO_Personal_Global_Toplist;
struct XMO_Personal_Group_TopList;
struct XMO_Personal_Season_TopList;

// The leaderboards as the game hall has last sent them, and the ends of their seasons.
class TopListManager : public Single<TopListManager>, public Tracked {
public:
    enum class Board { PersonSeason, PersonGlobal, PersonGroup, LegionSeason, LegionGlobal, LegionVsLegion };
    // Fetches a board anew, behind the waiting indicator. It is stored when the callback comes.
    void requestTopList(Board board, Callback<> callback = {});

    // Each is null until it has come.
    Ref<XMO_Personal_Season_TopList> personSeasonToplist;
    Ref<XMO_Personal_Global_Toplist> personGlobalToplist;
    Ref<XMO_Personal_Group_TopList> personGroupToplist;  // the player's league
    Ref<XMO_Legion_Season_TopList> legionSeasonToplist;
    Ref<XMO_Legion_Global_Toplist> legionGlobalToplist;
    Ref<XMO_LegionVsLegionList_Response> legionVsLegionToplist;
    Ref<XMO_LegionVsLegionTime_Response> legionVsLegionTime;

    void getPersonSeasonTopList(Callback<> callback);  // unless it is there
    void getLegionVsLgeionTime(Callback<> callback = {});
    static void requestMainSeasonList();  // what the main page shows, into lobbyMemory().mainSeasonList

    // Milliseconds, below 0 once the season is over.
    int64_t seasonEndTime() const { return _seasonEndTime; }
    int64_t legionVsLegionEndTime() const { return _legionSeasonEnd; }
    std::string getSeasonEndTimeFormat() const;
    std::string getLVLSeasonEndTimeFormat() const;
    static bool isLegionSeasonOpen();  // legions fight each other

    void setTopListNotification() const;  // the device tells of the season's end
    void update();

private:
    template <class Op>
    void storing(Ref<typename Op::Reply> TopListManager::*list, Callback<> callback);

    Countdown _seasonEndTime{-1}, _legionSeasonEnd{0}, _legionListEnd{0};
};

inline TopListManager& topLists() { return *TopListManager::instance(); }
