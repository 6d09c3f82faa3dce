#pragma once
#include <utility>

#include "game/legion/Corps.h"

// For a view that is made for the player's legion, or for one who has none. An officer's yes may come at any
// time, and so may his end there. In update():
//
//     if (_legion.hasChanged()) askAnew();
class LegionWatch {
public:
    bool hasChanged() { return std::exchange(_army_id, Corps::id()) != Corps::id(); }

private:
    uint32_t _army_id = Corps::id();
};
