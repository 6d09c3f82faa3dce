#include "game/player/Rooms.h"

void addOffersRoom(Rooms&) { unbuilt("addOffersRoom"); }
