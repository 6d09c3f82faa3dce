#include "game/player/Rooms.h"

void addChatRoom(Rooms&) { unbuilt("addChatRoom"); }
