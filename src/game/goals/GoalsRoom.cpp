#include "game/player/Rooms.h"

void addGoalsRoom(Rooms&) { unbuilt("addGoalsRoom"); }
