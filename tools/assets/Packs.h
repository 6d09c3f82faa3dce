#pragma once
#include <map>
#include <string_view>

#include "tools/models/Solid.h"

// The functions that build the 3D models of the store's packs, by the names of their pictures. A pack
// consists of goods in heaps, trays or cases, on a floor at height 0.
extern const std::map<std::string_view, void (*)(Solid&)> Packs;

// A stopwatch with a king's crown on its dial. The ring around the crown is filled by `percent`.
Solid eliteWatch(int percent);
