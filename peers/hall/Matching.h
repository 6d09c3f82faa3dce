#pragma once
#include "peers/hall/Battles.h"

struct XMO_Legion_Arena_Fight_Info;
struct XMO_LegionTeamMsg;
struct XMO_Team_Base_Create;

namespace hall {

// Players who want to fight side by side. A team does not outlast the hall, nor its battle's start.
struct Team {
    int32_t id;
    Entry entry;
    uint32_t land_id;
    std::vector<Role*> members;      // in the order of joining; the first leads
    std::optional<int64_t> matchAt;  // while it waits for a battle
};

// The queue and the teams: hall.part<Matching>().
class Matching {
public:
    explicit Matching(Hall& hall);

    int64_t matchMs = 4000;       // until a battle is found
    int64_t answerMs = 2500;      // until a bot takes an invitation, or starts the team that he leads
    int64_t courtesyMs = 20'000;  // the former, while another player of the legion could take it

    // Also for a bot, whose team the player can then join. It is an invitation to the leader's legion as
    // well.
    Team& found(Role& leader, const XMO_Team_Base_Create& request);
    Team* teamOf(const Role& role);
    bool awaitsBattle(const Role& role);  // alone or with his team
    void leave(Role& role);               // his team, if he has one
    void closeLandTeams();                // their stage of the war is over

    // What a team does, for the news of the sender's legion; whoever posts it gives it its msg_id.
    Hook<Role&, XMO_LegionTeamMsg&> onNews;
    // A player founds or joins a team for a land, or it is about to queue: the land war may refuse him.
    Hook<Role&, BATTLE_TYPE, uint32_t /*land_id*/> onEnteringLand;
    // Before the team is seated: the legions fill in who is met. The client is told for legion against
    // legion.
    Hook<const Team&, Entry&, XMO_Legion_Arena_Fight_Info&> onMatched;

private:
    enum class News { Invite = 2, Join = 3, Full = 4, Refuse = 5, Prepare = 6, Battle = 7, Close = 11 };
    struct Waiting {
        Entry entry;
        int64_t matchAt;
    };

    void joinAlone(Role& role, const XMO_Join_Battlefield& request);
    void matchAlone(Role& role, const Entry& entry);
    void invite(Team& team, Role& sender);
    void callBot(const Team& team);
    std::vector<Role*> idleComrades(const Team& team);
    void join(Team& team, Role& role);
    void prepare(Team& team);
    void match(Team& team);
    void update();

    Entry admitted(Role& role, const Entry& entry, uint32_t land_id = 0);
    Team& teamLedBy(const Role& role);
    Team* teamNumbered(int32_t id);
    void tell(const Team& team) const;
    void post(News news, const Team& team, Role& sender, const std::string& rival = {});
    void close(const Team& team, Role& sender);  // dissolves it, and its legion's news tell so
    void dissolve(const Team& team);

    Hall& _hall;
    Battles& _battles;
    std::map<uint32_t, Waiting> _queue;  // by role, as the next
    std::map<uint32_t, Seat> _lastTeamSeat;
    std::map<int32_t, Team> _teams;
};

}  // namespace hall
