#pragma once
#include "runtime/base/Ref.h"

class LightClip;
class UIView;

// Functions for the bar of five <tile>s at the bottom of the main page and of the garage hub. The first two
// are called before the page is placed.
void spreadTiles(UIView& bar);           // spreads the tiles over the whole width of the window
Ref<LightClip> lightTile(UIView& tile);  // adds a slow glow to the tile that the player should tap next

void showBadge(UIView& button, bool shown);
void lockExceptByTile(UIView& tile);
