#pragma once
#include <string>

struct Good;

// What a pattern, decal or composed pattern adds to the tank in use: "+5% Armor". Empty for a look which that
// tank cannot wear, and for any other reward.
std::string bonusOf(const Good& look);
std::string bonusOrName(const Good& look);
