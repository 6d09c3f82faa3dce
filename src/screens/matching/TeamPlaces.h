#pragma once
#include <string>
#include <vector>

#include "runtime/base/Ref.h"

struct XMO_Team_Base_Info;
struct XMO_Team_Base_Member;

// The order of a team's members, and the notices about changes. Members keep their order when others leave,
// and new ones are added at the end.
class TeamPlaces {
public:
    struct Notice {
        std::string key, playerName;
        friend bool operator==(const Notice&, const Notice&) = default;
    };

    // Returns the notices to show. When the player has just joined the team, the only possible notice is that
    // the team is full.
    std::vector<Notice> update(const XMO_Team_Base_Info& team, size_t places);
    void forgetTeam() { _firstJoinTeam = true; }
    const std::vector<Ref<XMO_Team_Base_Member>>& members() const { return _recordMembers; }

private:
    bool _firstJoinTeam = true;
    uint32_t _recordLeaderRoleID = 0;
    std::vector<Ref<XMO_Team_Base_Member>> _recordMembers;  // at most four
};
