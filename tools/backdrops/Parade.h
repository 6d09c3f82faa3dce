#pragma once
#include "Photo.h"

// Where what the player has won or reached is honoured: a lit stage in a dark hall, with the evening behind
// it. x is towards who looks, y to the right of the picture, in metres; the stage is in the middle.
void addParade(Photo& photo);

// The same under an evening sky with fireworks: a yard on which tanks have driven up.
void addSalute(Photo& photo);

// One such banner, by its upper edge; y is across it. A festive one is light.
void addBanner(Photo& photo, const mat4& place, bool isFestive = false);
