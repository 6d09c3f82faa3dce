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

// The leaderboards as last received from the game server, and the ends of their seasons.
class TopListManager : public Single<TopListManager>, public Tracked {
public:
    enum class Board { PersonSeason, PersonGlobal, PersonGroup, LegionSeason, LegionGlobal, LegionVsLegion };
    // Requests a leaderboard, showing the waiting indicator. It is stored before the callback is called.
    void requestTopList(Board board, Callback<> callback = {});

    // Each is null until it is received.
    Ref<XMO_Personal_Season_TopList> personSeasonToplist;
    Ref<XMO_Personal_Global_Toplist> personGlobalToplist;
    Ref<XMO_Personal_Group_TopList> personGroupToplist;  // the ranking of the player's league
    Ref<XMO_Legion_Season_TopList> legionSeasonToplist;
    Ref<XMO_Legion_Global_Toplist> legionGlobalToplist;
    Ref<XMO_LegionVsLegionList_Response> legionVsLegionToplist;
    Ref<XMO_LegionVsLegionTime_Response> legionVsLegionTime;

    void getPersonSeasonTopList(Callback<> callback);  // requests it if it is unknown
    void getLegionVsLgeionTime(Callback<> callback = {});
    static void requestMainSeasonList();  // the reply goes to lobbyMemory().mainSeasonList

    // Milliseconds until the season ends; negative when it is over.
    int64_t seasonEndTime() const { return _seasonEndTime; }
    int64_t legionVsLegionEndTime() const { return _legionSeasonEnd; }
    std::string getSeasonEndTimeFormat() const;
    std::string getLVLSeasonEndTimeFormat() const;
    static bool isLegionSeasonOpen();  // legions can fight each other now

    void setTopListNotification() const;  // schedules a notification of the season's end
    void update();

private:
    template <class Op>
    void storing(Ref<typename Op::Reply> TopListManager::* list, Callback<> callback);

    Countdown _seasonEndTime{-1}, _legionSeasonEnd{0}, _legionListEnd{0};
};

inline TopListManager& topLists() { return *TopListManager::instance(); }
