#pragma once
#include <string>

struct Good;

// The bonus that a pattern, decal or composed pattern gives to the tank in use: "+5% Armor". Empty if this
// tank cannot wear it, and for all other rewards.
std::string bonusOf(const Good& look);
std::string bonusOrName(const Good& look);
