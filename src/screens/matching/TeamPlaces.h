#pragma once
#include <string>
#include <vector>

#include "runtime/base/Ref.h"

struct XMO_Team_Base_Info;
struct XMO_Team_Base_Member;

// Who stands where in a team, and what is worth telling when that changes. Members keep their order while
// others come and go: a gap closes, and a newcomer stands last.
class TeamPlaces {
public:
    struct Notice {
        std::string key, playerName;
        friend bool operator==(const Notice&, const Notice&) = default;
    };

    // Of the first news of a team only that it is full is told.
    std::vector<Notice> update(const XMO_Team_Base_Info& team, size_t places);
    void forgetTeam() { _firstJoinTeam = true; }
    const std::vector<Ref<XMO_Team_Base_Member>>& members() const { return _recordMembers; }

private:
    bool _firstJoinTeam = true;
    uint32_t _recordLeaderRoleID = 0;
    std::vector<Ref<XMO_Team_Base_Member>> _recordMembers;  // at most four
};
