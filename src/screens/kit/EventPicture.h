#pragma once
#include <string>

struct BattleActivityInfo;
struct DB_MAP_INFO;

// The functions below return the paths of the wide pictures on the battle page's cards.
std::string mapPicture(const DB_MAP_INFO& map);
// Returns a general picture if `slot` is null, which means that no battle is scheduled.
std::string eventPicture(const BattleActivityInfo* slot);
