#include "game/player/Rooms.h"

void addRankingsRoom(Rooms&) { unbuilt("addRankingsRoom"); }
