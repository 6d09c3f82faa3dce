/*
 * Adds no pages: the function leaves the given Pages unchanged.
 */
#include "lobby/Pages.h"
#include "screens/kit/RoomPages.h"

void addTutorialPages(Pages&) {}
