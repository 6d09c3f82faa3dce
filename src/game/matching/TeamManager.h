#pragma once
#include "runtime/base/Callback.h"
#include "shell/Single.h"

struct XMO_Team_Base_Info;
struct XMO_Team_Base_Remove;

// The player's team for the legion's battles. Only pushed messages of the game server change it, not replies.
// Requests to create or join a team contain the maps that this client can load.
class TeamManager : public Single<TeamManager>, public Tracked {
public:
    // Null without a team. Each pushed message creates a new record, with members in order of joining.
    Ref<XMO_Team_Base_Info> team;

    void createTeam(uint32_t activity_id, uint32_t cur_map_id, uint32_t battle_type, uint32_t land_id,
                    Callback<> callback = {});
    void joinTeam(int32_t team_id, Callback<> callback = {});
    void leaveTeam(Callback<> callback = {});
    void prepareTeam(Callback<> callback = {});
    void unPrepareTeam(Callback<> callback = {});
    void refuseTeam(int32_t team_id, Callback<> callback = {});
    static void inviteTeam();

    static bool isLedByPlayer(const XMO_Team_Base_Info& team);          // the player is its leader
    static uint32_t minTeamStarNumber(const XMO_Team_Base_Info& team);  // members needed to start
    void showQuitTeamDialog(Callback<> callback);

    void handlerXMOLegionTeamInfo(const Ref<XMO_Team_Base_Info>& record);
    void handlerXMOLegionTeamRemove(const XMO_Team_Base_Remove& record);
};

inline TeamManager& teams() { return *TeamManager::instance(); }
