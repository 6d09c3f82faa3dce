#include "game/player/Rooms.h"

void addMatchingRoom(Rooms&) { unbuilt("addMatchingRoom"); }
