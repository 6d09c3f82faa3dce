#pragma once
#include <string>

struct BattleActivityInfo;
struct DB_MAP_INFO;

// The wide pictures of the battle page's cards.
std::string mapPicture(const DB_MAP_INFO& map);
std::string eventPicture(const BattleActivityInfo* slot);  // null (not scheduled) gives a general picture
