#pragma once
#include "peers/hall/Battles.h"

struct XMO_Legion_Arena_Fight_Info;
struct XMO_LegionTeamMsg;
struct XMO_Team_Base_Create;

namespace hall {

// Players who want to fight in one team. It exists until its battle starts, and is not saved.
struct Team {
    int32_t id;
    Entry entry;
    uint32_t land_id;
    std::vector<Role*> members;      // in the order of joining; the first leads
    std::optional<int64_t> matchAt;  // set while the team waits for a battle
};

// Players who wait for a battle, alone or in teams: hall.part<Matching>().
class Matching {
public:
    explicit Matching(Hall& hall);

    int64_t matchMs = 4000;   // time until a battle is found
    int64_t answerMs = 2500;  // time until a bot accepts an invitation, or starts the team that it leads
    // Time until a bot accepts, if another player of the legion could accept before it.
    int64_t courtesyMs = 20'000;

    // Creates a team and invites the leader's legion. The leader may be a bot; players can join its team.
    Team& found(Role& leader, const XMO_Team_Base_Create& request);
    Team* teamOf(const Role& role);
    bool awaitsBattle(const Role& role);  // whether the role waits for a battle, alone or with a team
    void leave(Role& role);               // leaves the role's team, if any
    void closeLandTeams();                // called when a stage of the land war ends

    // Called when something has happened in a team, such as a player joining. The message is news for
    // the sender's legion; Legions::post() sets its msg_id.
    Hook<Role&, XMO_LegionTeamMsg&> onNews;
    // Called when a player creates or joins a team for a land, or the team is about to queue. The land war
    // may refuse it.
    Hook<Role&, BATTLE_TYPE, uint32_t /*land_id*/> onEnteringLand;
    // Called before the team gets places on a battle server. Listeners write the rival legions into the Entry
    // and the message. The client gets this message only for battles of legion against legion.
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
    void close(const Team& team, Role& sender);  // dissolves the team and posts that in the legion's news
    void dissolve(const Team& team);

    Hall& _hall;
    Battles& _battles;
    std::map<uint32_t, Waiting> _queue;  // by role, like _lastTeamSeat
    std::map<uint32_t, Seat> _lastTeamSeat;
    std::map<int32_t, Team> _teams;
};

}  // namespace hall
