#include "game/player/Rooms.h"

void addLegionRoom(Rooms&) { unbuilt("addLegionRoom"); }
