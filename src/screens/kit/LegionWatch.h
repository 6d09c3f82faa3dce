#pragma once
#include <utility>

#include "game/legion/Corps.h"

// Detects that the player has joined or left a legion, which may happen at any time, since officers accept
// and dismiss members. For views whose contents depend on the legion. In update():
//
//     if (_legion.hasChanged()) askAnew();
class LegionWatch {
public:
    bool hasChanged() { return std::exchange(_army_id, Corps::id()) != Corps::id(); }

private:
    uint32_t _army_id = Corps::id();
};
