/*
 * Gives a new role its starting profile. Values shared by all kinds of role are set first, and
 * then the role's kind decides which of them are replaced and what is added. A veteran gets fixed
 * numbers, while a bot's come from dice made from its id and are scaled by its level.
 */
#include "peers/hall/Population.h"

#include "data/rows/PlayerRows.h"
#include "peers/hall/Hall.h"

namespace hall {

namespace {

// Each name takes the next word of both lists. Their lengths have no common factor, so that every pair occurs
// once before the names repeat.
const char* const Beginnings[] = {"Iron", "Ash",  "Night", "Storm", "Rust", "Grim",  "Wild", "Dust",
                                  "Red",  "Cold", "Old",   "Moss",  "Sly",  "Flint", "Mud",  "Tin",
                                  "Fog",  "Oak",  "Salt",  "Grey",  "Pale", "Brass", "Mad"};
const char* const Endings[] = {"Fox",  "Badger", "Hammer", "Wolf", "Otter", "Anvil", "Crow",  "Boar", "Lynx",
                               "Moth", "Tread",  "Hound",  "Pike", "Heron", "Mole",  "Rivet", "Wren"};

// The lists have 23 and 17 words, which makes 391 pairs. Number 0 is "IronFox", 23 is "IronCrow",
// and 391 starts over as "IronFox2".
std::string nameNumber(size_t n) {
    constexpr size_t pairs = std::size(Beginnings) * std::size(Endings);
    const std::string name =
        std::string(Beginnings[n % std::size(Beginnings)]) + Endings[n % std::size(Endings)];
    return n < pairs ? name : name + std::to_string(n / pairs + 1);
}

}  // namespace

void setInitialProfile(Role& role) {
    XMO_Attribute_Info_200& profile = role.profile;
    Dice dice(role.id());
    // The role must already be in the hall's list: the first one then gets number 0, while an
    // empty list would make the subtraction wrap around.
    profile.nickname = nameNumber(role.hall.roles().size() - 1);
    profile.nationality = "gb";
    profile.energy = profile.energy_max = 10;
    profile.vip_level = 1;
    role.new_status = "GAMESTEP_FINISHED_V6";
    switch (role.kind) {
        case Role::Newcomer:
            profile.nickname = "NEW_NICKNAME";
            role.new_status = "none";
            role.setLevelAndRank(1, 1);
            break;
        case Role::Veteran:
            role.setLevelAndRank(32, 12);
            profile.killed += 410;
            profile.exploit += 1800;
            profile.money = 8'450;
            profile.fund = 1'284'600;
            profile.total_war_count = 1'240;
            profile.total_win_count = 655;
            profile.exist_day = 214;
            profile.login_times = 380;
            profile.role_flags |=
                128 | 2048;  // the tutorial on technologies and the tip about elite time were shown
            break;
        case Role::Bot: {
            const uint32_t level = dice.between(4, 55);
            // Level 30 gives 10 plus a roll below 3. The lowest level, 4, still gives at least 1.
            role.setLevelAndRank(level, level / 3 + dice.below(3));
            profile.killed += dice.below(8 * level);
            profile.exploit += dice.below(50 * profile.rank_level);
            profile.nationality = dice.pick(table<DB_NATIONALITY>().all())->code;
            profile.money = dice.below(3'000);
            profile.fund = dice.below(20'000 * level);
            profile.total_war_count = level * dice.between(20, 50);
            // The multiplication has to come first, because a percentage divided by 100 in whole
            // numbers would be 0.
            profile.total_win_count = profile.total_war_count * dice.between(35, 65) / 100;
            profile.exist_day = level * dice.between(3, 9);
        }
    }
    // This follows the switch because a bot's nationality is replaced there.
    profile.ip_country = profile.nationality;
}

}  // namespace hall
