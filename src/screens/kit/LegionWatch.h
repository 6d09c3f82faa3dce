#pragma once
#include <utility>

#include "game/legion/Corps.h"

// Detects that the player's legion has changed, for views that were built for it, or for players without a
// legion. Officers may accept or dismiss the player at any time. In update():
//
//     if (_legion.hasChanged()) askAnew();
class LegionWatch {
public:
    bool hasChanged() { return std::exchange(_army_id, Corps::id()) != Corps::id(); }

private:
    uint32_t _army_id = Corps::id();
};
