#pragma once
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Team_Base_Info;
struct XMO_Team_Base_Remove;

// The team with which the player goes into a legion's battles. Only the hall's pushes change it, no reply.
// Creating and joining declare the maps that this client can play.
class TeamManager : public Single<TeamManager>, public Tracked {
public:
    // Null without one. Each push brings a new record, with the members in the order of joining.
    Ref<XMO_Team_Base_Info> team;

    void createTeam(uint32_t activity_id, uint32_t cur_map_id, uint32_t battle_type, uint32_t land_id,
                    Callback<> callback = {});
    void joinTeam(int32_t team_id, Callback<> callback = {});
    void leaveTeam(Callback<> callback = {});
    void prepareTeam(Callback<> callback = {});
    void unPrepareTeam(Callback<> callback = {});
    void refuseTeam(int32_t team_id, Callback<> callback = {});
    static void inviteTeam();

    static bool isLed(const XMO_Team_Base_Info& team);                  // by the player
    static uint32_t minTeamStarNumber(const XMO_Team_Base_Info& team);  // members that it needs to start
    void showQuitTeamDialog(Callback<> callback);

    void handlerXMOLegionTeamInfo(const Ref<XMO_Team_Base_Info>& record);
    void handlerXMOLegionTeamRemove(const XMO_Team_Base_Remove& record);
};

inline TeamManager& teams() { return *TeamManager::instance(); }
