#pragma once

namespace hall {

class Role;

constexpr int Bots = 300;  // computer-controlled roles that fill the rankings, the chat and the legions

// Sets a new role's name, country, level, rank and money. The features add everything else.
void setInitialProfile(Role& role);

}  // namespace hall
