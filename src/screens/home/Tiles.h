#pragma once
#include "runtime/base/Ref.h"

class LightClip;
class UIView;

// The bar of five <tile>s at the foot of the main page and of the garage hub. Called before the page is
// placed.
void spreadTiles(UIView& bar);           // over the whole width of the window
Ref<LightClip> lightTile(UIView& tile);  // the slow glow round the way on

void showBadge(UIView& button, bool shown);
void lockExceptByTile(UIView& tile);
