#pragma once

namespace hall {

class Role;

constexpr int Bots = 300;  // the people behind every list, chat and legion

// A new role's name, country, level, rank and purse. What he owns besides comes from the features.
void givePerson(Role& role);

}  // namespace hall
