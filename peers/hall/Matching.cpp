/*
 * Collects players who wait for a battle, alone or in teams, and gets them places through Battles
 * once their wait is over. Message handlers change the queue and the teams; update() regularly
 * looks for a matchAt that has passed and hands the entry to matchAlone() or match(). A team is
 * founded, joined, prepared and matched in that order, and is erased when its battle starts, its
 * event ends or only bots are left. Each change is told to the members with tell(), and most are
 * also posted as news for the legion.
 */
#include "peers/hall/Matching.h"

#include "data/BattleKind.h"
#include "data/LegionCodes.h"
#include "data/rows/LegionRows.h"
#include "net/messages/BattleEntryMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SeasonMessages.h"
#include "peers/hall/Garage.h"
#include "peers/hall/Schedule.h"
#include "runtime/base/Error.h"

namespace hall {

namespace {

using enum BATTLE_TYPE;

const char* const CannotJoin = "SERVER_ERROR_TEAM_CAN_NOT_JOIN";

bool isBot(const Role* role) { return role->kind == Role::Bot; }
size_t placesIn(const Team& team) { return BattleKind::of(team.entry.terms.type).teamSize; }
// A team that waits for its battle counts as full, so neither a player nor a delayed bot can join
// after prepare().
bool hasRoom(const Team& team) { return !team.matchAt && team.members.size() < placesIn(team); }

// In LAND_WAR_3V3V3 one member is enough, unless the land is BIG. A land_id without a row in the
// table also gives 1. All other types need 2.
size_t membersNeeded(const Team& team) {
    if (team.entry.terms.type != LAND_WAR_3V3V3) return 2;
    const auto land = table<DB_LAND_INFO>().find(&DB_LAND_INFO::id, team.land_id);
    return land && land->type_id == LAND_TYPE::BIG ? 2 : 1;
}

// Returns the maps that the client can load.
template <class Request>
std::vector<uint32_t> mapsOf(const Request& request) {
    std::vector<uint32_t> maps;
    for (const auto& map : request.map_ids) maps.push_back(map->map_id);
    return maps;
}

void list(XMO_Legion_Arena_Fight_Info& meeting, Role& role) {
    auto& member = *meeting.members.emplace_back(make<XMO_Legion_Arena_Fight_Info_members_member>());
    member.nick_name = role.profile.nickname;
    member.tank_model_id = tankInUse(role).model_id;
    member.rank_level = role.profile.rank_level;
}

const Feature matching(25, [](Hall& hall) { hall.part<Matching>(); });

}  // namespace

// The handlers capture this, so the object must stay at its address for as long as the hall can
// call them.
Matching::Matching(Hall& hall) : _hall(hall), _battles(hall.part<Battles>()) {
    hall.on<XMO_Join_Battlefield, XMO_Join_Battlefield_Result>(std::bind_front(&Matching::joinAlone, this));
    hall.on<XMO_Leave_Battlefield, XMO_Leave_Battlefield_Result>([this](Role& role, const auto&) {
        require(_queue.erase(role.id()), "SERVER_ERROR_NOT_MATCHING");
        role.send(XMO_Leave_Battlefield_Result());
    });

    // The reply is sent last, since the client must already know its team when the reply arrives.
    hall.on<XMO_Team_Base_Create, XMO_Team_Base_Create_Result>([this](Role& role, const auto& request) {
        found(role, request);
        role.send(XMO_Team_Base_Create_Result());
    });
    hall.on<XMO_Team_Base_Invite>([this](Role& role, const auto&) {
        if (Team* team = teamOf(role)) invite(*team, role);
    });
    hall.on<XMO_Team_Base_Join, XMO_Team_Base_Join_Result>([this](Role& role, const auto& request) {
        // Checks everything before changing the team, so that a refused player leaves it as it
        // was. The number comes from the client and may belong to a team that is already gone.
        Team* const team = teamNumbered(request.team_id);
        require(team && hasRoom(*team) && team->members[0]->profile.army_id == role.profile.army_id,
                CannotJoin);
        require(!teamOf(role) && !_queue.contains(role.id()), CannotJoin);
        // A copy; its maps are limited below to those that the new member can load.
        Entry entry = team->entry;
        // An empty list means no restriction, on either side. With team maps {1, 2, 3} and
        // loadable maps {2, 3, 4}, {2, 3} remain; with an empty team list, the new member's list
        // is taken over.
        const std::vector<uint32_t> loadable = mapsOf(request);
        if (entry.maps.empty()) entry.maps = loadable;
        if (!loadable.empty())
            std::erase_if(entry.maps, [&](uint32_t map) { return !std::ranges::count(loadable, map); });
        require(loadable.empty() || !entry.maps.empty(), "SERVER_ERROR_NO_MAP");
        // Only the maps are taken from the admitted entry; the other terms of the team stay
        // unchanged.
        team->entry.maps = admitted(role, entry, team->land_id).maps;
        join(*team, role);
        role.send(XMO_Team_Base_Join_Result());
    });
    hall.on<XMO_Team_Base_Refuse_Join, XMO_Team_Base_Refuse_Join_Result>(
        [this](Role& role, const auto& request) {
            if (const Team* team = teamNumbered(request.team_id)) post(News::Refuse, *team, role);
            role.send(XMO_Team_Base_Refuse_Join_Result());
        });
    hall.on<XMO_Team_Base_Leave, XMO_Team_Base_Leave_Result>([this](Role& role, const auto&) {
        require(teamOf(role) != nullptr, "SERVER_ERROR_NOT_MATCHING");
        leave(role);
        role.send(XMO_Team_Base_Leave_Result());
    });
    hall.on<XMO_Team_Base_Prepare, XMO_Team_Base_Prepare_Result>([this](Role& role, const auto&) {
        prepare(teamLedBy(role));
        role.send(XMO_Team_Base_Prepare_Result());
    });
    hall.on<XMO_Team_Base_Unprepare, XMO_Team_Base_Unprepare_Result>([this](Role& role, const auto&) {
        Team& team = teamLedBy(role);
        // Without matchAt, update() no longer matches the team, and hasRoom() lets others join
        // again.
        team.matchAt.reset();
        tell(team);
        role.send(XMO_Team_Base_Unprepare_Result());
    });
    hall.on<XMO_Team_Base_Request_Battle_Server_Info, XMO_Team_Base_Request_Battle_Server_Info_Result>(
        [this](Role& role, const auto&) {
            // The seat is kept after match() has dissolved the team, so a client can still ask for
            // its battle server then. A later team battle replaces it.
            require(_lastTeamSeat.contains(role.id()));
            role.send(_lastTeamSeat.at(role.id()).as<XMO_Team_Base_Battle_Server_Info>());
        });

    // update() dereferences the role that it finds for a queued id, and teams hold plain pointers
    // to roles, so both places must be cleared here.
    hall.onSignedOut.add([this](Role& role) {
        _queue.erase(role.id());
        leave(role);
    });
    hall.onUpdate.add([this] { update(); });
}

// Returns the entry as the schedule has it now, which can differ from the one passed in, so
// callers must go on with the result. A land_id of 0 means that no land is concerned, and the land
// hook is skipped for bots as well.
Entry Matching::admitted(Role& role, const Entry& entry, uint32_t land_id) {
    if (land_id && !isBot(&role)) onEnteringLand.tell(role, entry.terms.type, land_id);
    const Entry now = scheduled(role, entry);
    _battles.check(role, now);
    return now;
}

void Matching::update() {
    const int64_t now = _hall.nowMs();
    // The iterator moves on before the entry is extracted, since extracting invalidates the
    // iterator to it. The entry is out of the queue before matchAlone() runs, so a refusal can't
    // make it come up again in the next update.
    for (auto next = _queue.begin(); next != _queue.end();) {
        const auto waiting = next++;
        if (waiting->second.matchAt > now) continue;
        const auto found = _queue.extract(waiting);
        matchAlone(*_hall.find(found.key()), found.mapped().entry);
    }
    // Here, too, the iterator moves on first, because close() and match() can erase the team. The
    // end of the event is checked before matchAt, so a team whose time is up is closed even if its
    // battle was due.
    for (auto next = _teams.begin(); next != _teams.end();) {
        Team& team = next++->second;
        if (!isOpen(_hall, team.entry.terms.activity_id)) {
            close(team, *team.members[0]);  // the time slot of the team's event has ended
        } else if (team.matchAt && *team.matchAt <= now) {
            match(team);
        }
    }
}

// --- Single players ---

void Matching::joinAlone(Role& role, const XMO_Join_Battlefield& request) {
    require(!teamOf(role));
    const auto type = BATTLE_TYPE(request.battle_type);
    const bool queues = type == LEGION_ENCOUNTER_TYPE || type == TANK_SEASON || type == DOMINATION;
    Entry asked(request);
    asked.takesAnother = queues;
    // If this refuses, an earlier place in the queue is kept, because the queue is changed only
    // afterwards.
    const Entry entry = admitted(role, asked);
    // Types that don't queue get their seat at once. The ticket is taken after seat(), so a
    // refusal there costs none.
    if (!queues) {
        _queue.erase(role.id());
        role.send(_battles.seat(role, entry).as<XMO_Battlefield_BattleServerInfo>());
        return takeTicket(role, request.activity_id);
    }
    // Asking again while queued replaces the entry and starts the wait anew.
    _queue.insert_or_assign(role.id(), Waiting{entry, _hall.nowMs() + matchMs});
    XMO_Join_Battlefield_Result reply;
    // The wait in whole seconds plus one: 4000 ms gives 5.
    reply.ref_match_time = static_cast<int32_t>(matchMs / 1000 + 1);
    reply.activity_id = request.activity_id;
    reply.battle_type = request.battle_type;
    role.send(reply);
}

// The entry is scheduled again because time has passed since joinAlone(). A refusal is caught
// here, since it would otherwise break off update() for everybody after this player.
void Matching::matchAlone(Role& role, const Entry& entry) {
    try {
        role.send(_battles.seat(role, scheduled(role, entry)).as<XMO_Single_Battle_Server_Info>());
        takeTicket(role, entry.terms.activity_id);
    } catch (const Refusal& refusal) {  // the event's time slot has ended, which the client notices itself
        logLine("[Hall] a player was removed from the queue: " + refusal.key);
    }
}

// --- Teams ---

Team* Matching::teamOf(const Role& role) {
    for (auto& [id, team] : _teams) {
        if (std::ranges::count(team.members, &role)) return &team;
    }
    return nullptr;
}

// Being in a team isn't enough: the leader must have prepared it.
bool Matching::awaitsBattle(const Role& role) {
    const Team* const team = teamOf(role);
    return _queue.contains(role.id()) || (team && team->matchAt);
}

Team* Matching::teamNumbered(int32_t id) {
    const auto found = _teams.find(id);
    return found == _teams.end() ? nullptr : &found->second;
}

Team& Matching::teamLedBy(const Role& role) {
    Team* const team = teamOf(role);
    require(team && team->members[0] == &role, "SERVER_ERROR_NOT_MATCHING");
    return *team;
}

Team& Matching::found(Role& leader, const XMO_Team_Base_Create& request) {
    require(BattleKind::of(request.battle_type).teams);
    require(!teamOf(leader) && !_queue.contains(leader.id()));
    Entry entry;
    entry.terms.type = BATTLE_TYPE(request.battle_type);
    entry.terms.map = request.cur_map_id;
    entry.terms.activity_id = request.activity_id;
    entry.maps = mapsOf(request);
    // A refusal leaves before the number is raised, so a failed attempt uses up no id.
    entry = admitted(leader, entry, request.land_id);

    // The counter is a saved number, so ids go on after a restart instead of beginning again at 1.
    const auto id = static_cast<int32_t>(++_hall.savedNumber("teams"));
    Team& team = _teams.emplace(id, Team{id, entry, request.land_id, {&leader}, {}}).first->second;
    tell(team);
    invite(team, leader);
    return team;
}

// Each invitation by a player also makes one bot of the legion join, after a delay.
void Matching::invite(Team& team, Role& sender) {
    post(News::Invite, team, sender);
    if (!isBot(&sender)) callBot(team);
}

// With other teamless members of the legion online, the bot holds back for courtesyMs (20 s),
// otherwise for answerMs (2.5 s). Only the id is captured, since the team may be dissolved or full
// by then; in that case nothing happens.
void Matching::callBot(const Team& team) {
    const bool others = std::ranges::any_of(_hall.online(), [&](Role* role) {
        return role->profile.army_id == team.members[0]->profile.army_id && !teamOf(*role);
    });
    _hall.after(others ? courtesyMs : answerMs, [this, id = team.id] {
        Team* const team = teamNumbered(id);
        if (!team || !hasRoom(*team)) return;
        if (const auto idle = idleComrades(*team); !idle.empty()) join(*team, *_hall.dice.pick(idle));
    });
}

std::vector<Role*> Matching::idleComrades(const Team& team) {
    std::vector<Role*> idle = _hall.roles();
    std::erase_if(idle, [&](Role* role) {
        return !isBot(role) || role->profile.army_id != team.members[0]->profile.army_id || teamOf(*role);
    });
    return idle;
}

void Matching::join(Team& team, Role& role) {
    team.members.push_back(&role);
    tell(team);
    // The role is already counted here: with three places, the third member causes Full rather
    // than Join.
    post(hasRoom(team) ? News::Join : News::Full, team, role);
    // The ready room of a final has no button for invitations, so bots fill up the team.
    if (team.entry.terms.type == LAND_WAR_4V4 && isBot(&role) && hasRoom(team)) callBot(team);
    // A team led by a bot has nobody to press the button, so each join schedules a prepare(). If
    // two members join within answerMs, the second call is refused because matchAt is set, and is
    // only logged.
    if (!isBot(team.members[0])) return;
    _hall.after(answerMs, [this, id = team.id] {
        try {
            if (Team* team = teamNumbered(id)) prepare(*team);
        } catch (const Refusal& refusal) {
            logLine("[Hall] a bot cannot start its team: " + refusal.key);
        }
    });
}

// Removes a player from the team. If this was the leader, the next player leads the team. A team that has
// only bots left is closed.
void Matching::leave(Role& role) {
    Team* const team = teamOf(role);
    if (!team) return;
    auto& members = team->members;
    if (std::ranges::all_of(members, [&](Role* member) { return member == &role || isBot(member); }))
        return close(*team, role);
    XMO_Team_Base_Remove removal;
    removal.team_id = team->id;
    // The role must be told separately, since tell() below reaches only those who stay.
    role.send(removal);
    std::erase(members, &role);
    // The check above ensures that a player is left, so the search can't reach the end. Rotating
    // brings the first player to the front and keeps the others in order: {bot, bot, player}
    // becomes {player, bot, bot}. A player thus also takes over from a bot that led the team.
    const auto player = std::ranges::find_if_not(members, isBot);
    std::rotate(members.begin(), player, player + 1);
    // The wait is cancelled, so the leader must prepare the smaller team again.
    team->matchAt.reset();
    tell(*team);
}

// Admits every member again, each with the entry that the previous one left. matchAt is set only
// after all have passed, so a refusal leaves the team unqueued.
void Matching::prepare(Team& team) {
    require(!team.matchAt && team.members.size() >= membersNeeded(team));
    for (Role* member : team.members) team.entry = admitted(*member, team.entry, team.land_id);
    team.matchAt = _hall.nowMs() + matchMs;
    tell(team);
    post(News::Prepare, team, *team.members[0]);
}

void Matching::match(Team& team) {
    // Fills free places with bots of the legion. Otherwise the battle would fill them with robots that have
    // the legion's badge, but aren't its members. In a knockout, only a few members can fight for a legion,
    // so no bots are added.
    for (Role* comrade : idleComrades(team)) {
        // The size is checked for each bot, since every one added takes a place.
        if (team.entry.terms.type != LAND_WAR_3V3V3 && team.members.size() < placesIn(team))
            team.members.push_back(comrade);
    }
    XMO_Legion_Arena_Fight_Info meeting;
    std::vector<Seat> seats;
    try {
        for (Role* member : team.members) {
            team.entry = admitted(*member, team.entry, team.land_id);
            list(meeting, *member);
        }
        // Listeners change a copy, so rivals written for this attempt don't stay in the team's
        // entry if seat() refuses.
        Entry entry = team.entry;
        onMatched.tell(team, entry, meeting);
        seats = _battles.seat(team.members, entry);
        // If a member can't take part any more, the team leaves the queue, but isn't dissolved.
    } catch (const Refusal&) {
        team.matchAt.reset();
        return tell(team);
    }
    // Sends the battle before the team is dissolved, since the client takes the map from its team.
    for (const Seat& seat : seats) {
        Role& member = *_hall.find(seat.role_id);
        // The message is reused, with map and type set anew from each seat.
        meeting.map_id = seat.terms.map;
        meeting.battle_type = num(seat.terms.type);
        if (seat.terms.type == LEGION_VS_LEGION_TYPE) member.send(meeting);
        member.send(seat.as<XMO_Team_Base_Battle_Server_Info>());
        takeTicket(member, seat.terms.activity_id);
        _lastTeamSeat.insert_or_assign(seat.role_id, seat);
    }
    // Must come before dissolve(), which destroys the team that the news describes.
    post(News::Battle, team, *team.members[0], meeting.match_army_name);
    dissolve(team);
}

void Matching::closeLandTeams() {
    for (auto next = _teams.begin(); next != _teams.end();) {
        const Team& team = next++->second;
        if (team.land_id) close(team, *team.members[0]);
    }
}

void Matching::close(const Team& team, Role& sender) {
    post(News::Close, team, sender);
    dissolve(team);
}

void Matching::dissolve(const Team& team) {
    XMO_Team_Base_Remove removal;
    removal.team_id = team.id;
    for (const Role* member : team.members) member->send(removal);
    // Uses the id copied into the message, as the team itself is destroyed by this call. The
    // caller's reference is invalid afterwards.
    _teams.erase(removal.team_id);
}

// Sends only to the members, since a client regards the team in this message as its own.
void Matching::tell(const Team& team) const {
    XMO_Team_Base_Info info;
    info.team_id = team.id;
    info.map_id = team.entry.terms.map;
    info.activity_id = team.entry.terms.activity_id;
    info.battle_type = num(team.entry.terms.type);
    info.land_id = team.land_id;
    info.team_status = team.matchAt.has_value();
    info.has_self = 1;
    info.ref_match_time = static_cast<int32_t>(matchMs / 1000 + 1);
    for (Role* role : team.members) {
        auto& member = *info.members.emplace_back(make<XMO_Team_Base_Member>());
        member.role_id = role->id();
        member.role_nickname = role->profile.nickname;
        member.role_nationality = role->profile.nationality;
        member.rank_level = role->profile.rank_level;
        member.tank_model_id = tankInUse(*role).model_id;
        // The size already includes this member, so numbering starts at 1, and the member with 1
        // is the leader.
        member.join_idx = static_cast<uint32_t>(info.members.size());
        member.is_team_leader = member.join_idx == 1;
    }
    for (const Role* role : team.members) role->send(info);
}

// The sender needn't be a member: a player who refuses an invitation is named as sender, while the
// list shows the team. The rival's name is passed only for Battle.
void Matching::post(News news, const Team& team, Role& sender, const std::string& rival) {
    XMO_LegionTeamMsg item;
    item.msg_type = static_cast<uint32_t>(news);
    item.msg_time_stamp = _hall.now();
    item.sender_id = sender.id();
    item.sender_nickname = sender.profile.nickname;
    item.sender_nationality = sender.profile.nationality;
    item.team_id = team.id;
    item.map_id = team.entry.terms.map;
    item.activity_id = team.entry.terms.activity_id;
    item.battle_type = num(team.entry.terms.type);
    item.land_id = team.land_id;
    item.match_army_name = rival;
    for (Role* role : team.members) {
        auto& member = *item.members.emplace_back(make<XMO_LegionTeamMemberMsg>());
        member.role_id = role->id();
        member.role_nickname = role->profile.nickname;
        member.tank_model = tankInUse(*role).model_id;
    }
    onNews.tell(sender, item);
}

}  // namespace hall
