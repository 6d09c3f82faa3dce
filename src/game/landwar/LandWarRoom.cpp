#include "game/player/Rooms.h"

void addLandWarRoom(Rooms&) { unbuilt("addLandWarRoom"); }
