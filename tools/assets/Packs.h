#pragma once
#include <map>
#include <string_view>

#include "tools/models/Solid.h"

// What the store sells, by the names of the photographs: goods in heaps, trays and cases on a floor at height
// 0.
extern const std::map<std::string_view, void (*)(Solid&)> Packs;

// A stopwatch with a crown, of whose dial so much is filled.
Solid eliteWatch(int percent);
