#pragma once
#include "screens/kit/Joined.h"

// What the text of this key says before its first "#{number}", and between that and the next.
std::pair<std::string, std::string> aroundNumber(const std::string& key);

// What a pattern, decal or composed pattern adds to the tank in use: "+5% Armor". Empty if that has no such
// look.
std::string bonusOf(uint32_t reward_type, uint32_t model_id);
