#include "game/player/Rooms.h"

void addGarageRoom(Rooms&) { unbuilt("addGarageRoom"); }
