#pragma once
#include <functional>

#include "peers/hall/Legions.h"

// Shared by all rankings: Standings sorts players or legions, and describe() fills in their rows.
namespace hall {

// Sets a field if the row has it. Messages use several names for the same value.
#define FILL(field, value) \
    if constexpr (requires { row.field; }) row.field = value
template <class Row>
void describe(Row& row, const Role& role) {
    FILL(role_id, role.id());
    FILL(nickname, role.profile.nickname);
    FILL(role_nickname, role.profile.nickname);
    FILL(nationality, role.profile.nationality);
    FILL(role_nationality, role.profile.nationality);
    FILL(rank_level, role.profile.rank_level);
    FILL(role_rank_level, role.profile.rank_level);
    FILL(online_state, role.online());
}

template <class Row>
void describe(Row& row, const Legion& legion) {
    FILL(army_id, legion.army_id);
    FILL(army_name, legion.army_name);
    FILL(new_army_icon, legion.new_army_icon);
    FILL(army_member, static_cast<uint32_t>(legion.members.size()));
    FILL(total_member, static_cast<uint32_t>(legion.members.size()));
    FILL(limit_member, legion.limit_member);
}
#undef FILL

template <class Who>
struct Standings {
    struct Place {
        Who* who;
        uint64_t score;
    };
    std::vector<Place> places;  // best first, without those whose score is 0

    template <class All, class Score>
    Standings(const All& all, Score score) {
        for (const auto& one : all) {
            if (const uint64_t points = score(*one)) places.push_back({&*one, points});
        }
        std::ranges::stable_sort(places, std::greater{}, &Place::score);
    }

    uint32_t placeOf(const Who* who) const {  // from 1, or 0 if not listed
        const auto found = std::ranges::find(places, who, &Place::who);
        return found == places.end() ? 0 : static_cast<uint32_t>(found - places.begin() + 1);
    }
    uint32_t scoreOf(const Who* who) const {
        const uint32_t place = placeOf(who);
        return place ? static_cast<uint32_t>(places[place - 1].score) : 0;
    }

    // Adds a row for each place from `first` to `last`, with its number, player or legion, and score.
    template <class Row, class Score>
    void list(std::vector<Ref<Row>>& rows, Score Row::* score, size_t last, size_t first = 1) const {
        for (size_t place = first; place <= std::min(last, places.size()); ++place) {
            Row& row = *rows.emplace_back(make<Row>());
            if constexpr (requires { row.serial; }) row.serial = static_cast<uint32_t>(place);
            if constexpr (requires { row.serial_number; }) row.serial_number = static_cast<uint32_t>(place);
            row.*score = static_cast<uint32_t>(places[place - 1].score);
            describe(row, *places[place - 1].who);
        }
    }
};

// Appends an entry to a list, with its fields in the order of their declaration.
template <class Entry, class... Fields>
Entry& append(std::vector<Ref<Entry>>& list, Fields&&... fields) {
    return *list.emplace_back(make<Entry>(Entry{static_cast<uint32_t>(fields)...}));
}

Standings<Role> seasonStandings(Hall& hall);

// Points and ranking in the land war; `type` is a LAND_WAR_TOPLIST_TYPE.
uint32_t landPointsOf(const Member& member, uint32_t type);
Standings<Legion> landWarLegions(Hall& hall, uint32_t type);

// The number of hall-of-fame tickets. Players and legions without such a ticket are not in the hall of fame.
uint32_t fameTickets(Role& role);
uint32_t fameTickets(Hall& hall, const Legion& legion);

XMO_State_Data statisticsOf(Role& role);

}  // namespace hall
