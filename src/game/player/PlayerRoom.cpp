#include "game/player/Rooms.h"

void addPlayerRoom(Rooms&) { unbuilt("addPlayerRoom"); }
