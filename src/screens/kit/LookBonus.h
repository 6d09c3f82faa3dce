#pragma once
#include <string>

struct Reward;

// What a pattern, decal or composed pattern adds to the tank in use: "+5% Armor". Empty for a look which that
// tank cannot wear, and for any other reward.
std::string bonusOf(const Reward& look);
std::string bonusOrName(const Reward& look);
