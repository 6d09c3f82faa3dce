#pragma once
#include <map>
#include <string_view>

#include "tools/models/Solid.h"

// Functions that build what the store sells, by the names of the pictures: goods in heaps, trays and cases on
// a floor at height 0.
extern const std::map<std::string_view, void (*)(Solid&)> Packs;

// A stopwatch with a crown, whose dial is filled by `percent`.
Solid eliteWatch(int percent);
