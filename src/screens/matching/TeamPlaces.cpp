/*
 * Compares a team's new state with the remembered one and turns the differences into notices.
 * Members who left are dropped first, then new ones are added, and the leader and the full team
 * are checked last, on the finished list.
 */
#include "screens/matching/TeamPlaces.h"

#include <algorithm>
#include <utility>

#include "net/messages/LegionTeamMessages.h"

std::vector<TeamPlaces::Notice> TeamPlaces::update(const XMO_Team_Base_Info& team, size_t places) {
    using Member = XMO_Team_Base_Member;
    constexpr size_t MaxMembers = 4;
    // Both are read before the list changes, so the full team is announced only by the update that
    // fills it.
    const bool first = std::exchange(_firstJoinTeam, false), wasFull = _recordMembers.size() >= places;
    std::vector<Notice> notices;
    const auto tell = [&](const char* key, const Member& member) {
        if (!first) notices.push_back({key, member.role_nickname});
    };

    // Keeps the old order but stores the new objects: with 7, 8, 9 remembered and 9, 7, 5
    // received, the result is 7, 9, 5.
    for (const auto& shown : std::exchange(_recordMembers, {})) {
        const auto still = std::ranges::find(team.members, shown->role_id, &Member::role_id);
        if (still != team.members.end()) {
            _recordMembers.push_back(*still);
            continue;
        }
        tell("LEGION_ARENA_FLOAT_INFO_2", *shown);
        if (shown->role_id == _recordLeaderRoleID) _recordLeaderRoleID = 0;
    }
    for (const auto& member : team.members) {
        if (_recordMembers.size() == MaxMembers ||
            std::ranges::count(_recordMembers, member->role_id, &Member::role_id))
            continue;
        _recordMembers.push_back(member);
        tell("LEGION_ARENA_FLOAT_INFO_1", *member);
    }
    const auto leader = std::ranges::find_if(team.members, [&](const auto& member) {
        return member->is_team_leader && member->role_id != _recordLeaderRoleID;
    });
    if (leader != team.members.end()) {
        _recordLeaderRoleID = (*leader)->role_id;
        tell("LEGION_ARENA_FLOAT_INFO_3", **leader);
    }
    if (!wasFull && _recordMembers.size() >= places) notices.push_back({"LEGION_ARENA_FLOAT_INFO_4", {}});
    return notices;
}
