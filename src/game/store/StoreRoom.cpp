#include "game/player/Rooms.h"

void addStoreRoom(Rooms&) { unbuilt("addStoreRoom"); }
